#pragma once

#include <boost/describe/class.hpp>
#include <memory>

#include "engine/base/ref.h"
#include "engine/task/scope.h"

namespace tidewheel {

class Object;
class Routines;
class TypeInfo;

// What a component is told in its life: once, when it is shown or hidden, and in every frame.
enum class Step : uint8_t {
  Created,
  Enabled,
  Started,
  Disabled,
  Destroyed,
  FixedUpdate,
  Update,
  LateUpdate,
  EndOfFrame,
  Panel
};
constexpr int steps = static_cast<int>(Step::Panel) + 1;

// What an object does or looks like. Its fields are described once (BOOST_DESCRIBE_CLASS); scenes fill them,
// copies take them over. Each step below runs through the object tree from the top, and on one object in the
// order of its components.
//
// Any step may change the tree in any way, and end the component itself: its memory stays until the frame's
// updates are done. Steps that a type doesn't override cost nothing.
class Component : public Scoped {
 public:
  Component();
  ~Component() override;

  // Not yet there in the constructor.
  Object& GetObject() const { return *_object; }
  const TypeInfo& Type() const { return *_type; }

  // Switched off, it gets no frame steps. Its object may be hidden all the same: it runs when both are on.
  bool IsOn() const { return _on; }
  void SetOn(bool on);
  bool IsRunning() const { return _enabled; }

  // Work that goes on from frame to frame. All of it stops when the object is hidden, and with the component.
  Routines& GetRoutines();

  // The path of its object and its type.
  std::string LogName() const override;

 protected:
  // Once, when the object is first shown: fields are filled, references resolved and services injected, in
  // all of the tree that comes with it. Whoever made the object sets its data after this.
  virtual void Created() {}
  // Each time it is shown and switched on, or the opposite.
  virtual void Enabled() {}
  virtual void Disabled() {}
  // Once, before its first frame.
  virtual void Started() {}
  // Once, if it was ever created; its tasks have ended.
  virtual void Destroyed() {}

  virtual void FixedUpdate() {}
  virtual void Update() {}
  virtual void LateUpdate() {}
  virtual void EndOfFrame() {}
  virtual void Panel() {}

  virtual void AppPaused(bool paused) {}
  virtual void AppFocused(bool focused) {}
  virtual void Quitting() {}

 private:
  friend class Object;
  friend class World;
  friend class Copier;

  Object* _object = nullptr;
  const TypeInfo* _type = nullptr;
  std::unique_ptr<Routines> _routines;  // made when first needed
  bool _on = true, _created = false, _enabled = false, _started = false;
  bool _ending = false, _destroyed = false;  // begun, done

  BOOST_DESCRIBE_CLASS(Component, (), (), (), ())
};

}  // namespace tidewheel
