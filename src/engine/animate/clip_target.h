#pragma once

#include "engine/animate/clip.h"
#include "engine/object/object.h"

namespace tidewheel {

// What a track of a clip moves: a member of an object, or a field of one of its components.
class ClipTarget {
 public:
  // Finds "scale" or "Image.color". Throws std::runtime_error that says what is not there.
  ClipTarget(Object& object, std::string_view name);

  bool IsGone() const { return !_object || (_field && !_component); }
  Numbers Read() const { return _kind->read(Place()); }
  // The same for a way to these numbers: angles with as many whole turns as make it the shortest.
  Numbers ReadNear(const Numbers& to) const;
  void Write(const Numbers& value) const { _kind->write(Place(), value); }
  size_t Size() const { return _kind->size; }
  // These are all that a track knows of the value: a single number scales all directions, and turns about z.
  Numbers With(const Numbers& numbers, size_t size) const;

  friend bool operator==(const ClipTarget&, const ClipTarget&) = default;

  struct Kind {
    size_t size;
    Numbers (*read)(const void* place);
    void (*write)(void* place, const Numbers& value);
  };

 private:
  void* Place() const { return _field ? _field : _object.Get(); }

  Ref<Object> _object;
  Ref<Component> _component;
  void* _field = nullptr;
  const Kind* _kind;
};

}  // namespace tidewheel
