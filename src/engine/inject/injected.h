#pragma once

#include "engine/base/log.h"
#include "engine/inject/container.h"

namespace tidewheel {

// A service that a component needs: a member in its description, filled before its created step.
template <class T>
class Injected {
 public:
  // Says whether there is one.
  bool Fill(Container& container) { return (_service = container.Find<T>()) != nullptr; }

  T* Get() const { return _service; }
  explicit operator bool() const { return _service; }
  T* operator->() const { return &**this; }
  T& operator*() const {
    if (!_service) throw std::runtime_error("nothing was injected as " + TypeName(typeid(T)));
    return *_service;
  }

 private:
  T* _service = nullptr;
};

// The same for one that may be missing: that is no fault.
template <class T>
class InjectedIfBound : public Injected<T> {
 public:
  bool Fill(Container& container) {
    Injected<T>::Fill(container);
    return true;
  }
};

}  // namespace tidewheel
