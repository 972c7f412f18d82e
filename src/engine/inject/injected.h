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
    auto service = container.Find(&typeMark<T>, receiver);
    _service = static_cast<T*>(service.object);
    _life = service.life;
    return _service;
  }

  T* Get() const { return _life.slot != 0 && _life.IsOver() ? nullptr : _service; }
  explicit operator bool() const { return Get(); }
  T* operator->() const { return &**this; }
  T& operator*() const {
    if (T* service = Get()) return *service;
    throw std::runtime_error("there is no " + TypeName(typeid(T)) +
                             ": nothing is bound, it has ended, or the member isn't described");
  }

 private:
  T* _service = nullptr;
  Tracked::Life _life;  // none for a value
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
