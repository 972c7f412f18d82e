#pragma once

#include <concepts>
#include <cstdint>
#include <stdexcept>
#include <type_traits>

namespace tidewheel {

// Base of everything that weak references can watch: objects, components, services. Main thread only.
class Tracked {
 public:
  Tracked();
  Tracked(const Tracked&) = delete;
  Tracked& operator=(const Tracked&) = delete;
  virtual ~Tracked();

  struct Life {
    uint32_t slot = 0, generation = 0;
    bool IsOver() const { return _generations[slot] != generation; }
    friend bool operator==(const Life&, const Life&) = default;
  };
  Life GetLife() const;

 protected:
  // References read as none from here on, though the memory still lives.
  void EndLife();

 private:
  static constexpr uint32_t never = 1;
  static inline const uint32_t* _generations = &never;  // of each slot

  uint32_t _slot;
};

// Somebody used a reference whose target is gone. Caught where steps, handlers and tasks are run.
class GoneError : public std::runtime_error {
 public:
  GoneError() : std::runtime_error("the object that this reference named is gone, or was never set") {}
};

// A weak reference: none as soon as its target is gone. T is a tracked class or an interface that one offers.
// Using a reference that is none throws GoneError; where that is no fault, ask first.
template <class T>
class Ref {
 public:
  Ref() = default;
  Ref(std::nullptr_t) {}
  Ref(T* target) : _target(target) {
    if (target) _life = LifeOf(*target);
  }
  Ref(T& target) : Ref(&target) {}
  template <class U>
    requires(!std::same_as<T, U> && std::convertible_to<U*, T*>)
  Ref(const Ref<U>& other) : _target(other.Get()) {
    if (_target) _life = other.GetLife();
  }

  T* Get() const { return _target && !_life.IsOver() ? _target : nullptr; }
  explicit operator bool() const { return Get() != nullptr; }
  T* operator->() const { return &**this; }
  T& operator*() const {
    if (T* target = Get()) return *target;
    throw GoneError();
  }

  // Two references are equal when both read as none or both name the same living target.
  friend bool operator==(const Ref& a, const Ref& b) { return a.Get() == b.Get(); }
  friend bool operator==(const Ref& a, const T* b) { return a.Get() == b; }
  friend bool operator==(const Ref& a, std::nullptr_t) { return !a; }

  const Tracked::Life& GetLife() const { return _life; }

 private:
  static Tracked::Life LifeOf(const T& target) {
    if constexpr (std::derived_from<T, Tracked>)
      return target.GetLife();
    else
      return dynamic_cast<const Tracked&>(target).GetLife();
  }

  T* _target = nullptr;
  Tracked::Life _life;
};

}  // namespace tidewheel
