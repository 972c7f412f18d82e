#pragma once

#include "engine/inject/container.h"

namespace tidewheel {

// A service that a component needs: a member in its description, filled before its created step. It reads as
// none once the service is gone.
template <class T>
class Injected {
 public:
  // Says whether there is one.
  bool Fill(Container& container, TypeMark receiver = nullptr) {
    _service = container.Find(&typeMark<T>, receiver);
    return _service.object;
  }

  T* Get() const { return _service.IsGone() ? nullptr : static_cast<T*>(_service.object); }
  explicit operator bool() const { return Get(); }
  T* operator->() const { return &**this; }
  T& operator*() const {
    if (T* service = Get()) return *service;
    throw std::runtime_error("there is no " + TypeName(typeid(T)) +
                             ": nothing is bound, it has ended, or the member isn't described");
  }

 private:
  Container::Service _service;
};

// The same for one that may be missing: that is no fault.
template <class T>
class InjectedIfBound : public Injected<T> {
 public:
  bool Fill(Container& container, TypeMark receiver = nullptr) {
    Injected<T>::Fill(container, receiver);
    return true;
  }
};

// All that are bound as T, in the order of binding.
template <class T>
class InjectedAll {
 public:
  bool Fill(Container& container, TypeMark receiver = nullptr) {
    _services = container.All<T>(receiver);
    return true;
  }

  const std::vector<T*>& Get() const { return _services; }
  auto begin() const { return _services.begin(); }
  auto end() const { return _services.end(); }

 private:
  std::vector<T*> _services;
};

}  // namespace tidewheel
