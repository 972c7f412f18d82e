/*
 * Shares ownership by a count that lies in the object itself: copies of a Shared raise it, their
 * destructors lower it, and the last one deletes the object. So an object can also make a further
 * owner of itself from a plain reference.
 */
#pragma once

#include <cstdint>
#include <type_traits>
#include <utility>

namespace tidewheel {

// Base of what several own together; it goes with its last owner. Main thread only.
class Counted {
 public:
  Counted(const Counted&) = delete;
  Counted& operator=(const Counted&) = delete;

 protected:
  Counted() = default;
  virtual ~Counted() = default;

 private:
  template <class>
  friend class Shared;
  uint32_t _owners = 0;
};

// One of the owners.
template <class T>
class Shared {
 public:
  Shared() = default;
  // The object must come from new, since the last owner deletes it.
  explicit Shared(T& object) : _object(&object) { ++Count(); }
  Shared(const Shared& other) : _object(other._object) {
    if (_object) ++Count();
  }
  Shared(Shared&& other) noexcept : _object(std::exchange(other._object, nullptr)) {}
  template <class U>
    requires std::is_convertible_v<U*, T*>
  Shared(const Shared<U>& other) : _object(other.Get()) {
    if (_object) ++Count();
  }
  // Takes its argument by value, so the former object is let go only after the new one is in
  // place.
  Shared& operator=(Shared other) noexcept {
    std::swap(_object, other._object);
    return *this;
  }
  ~Shared() {
    if (_object && --Count() == 0) delete static_cast<Counted*>(_object);
  }

  T* Get() const { return _object; }
  T* operator->() const { return _object; }
  T& operator*() const { return *_object; }
  explicit operator bool() const { return _object; }

 private:
  uint32_t& Count() const { return static_cast<Counted*>(_object)->_owners; }

  T* _object = nullptr;
};

}  // namespace tidewheel
