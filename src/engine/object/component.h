#pragma once

#include <boost/describe/class.hpp>

#include "engine/base/ref.h"
#include "engine/task/scope.h"

namespace tidewheel {

class Object;
class TypeInfo;

// The steps that run in every frame.
enum class FrameStep : uint8_t { FixedUpdate, Update, LateUpdate, EndOfFrame, Panel };
constexpr size_t frameSteps = 5;

// What an object does or looks like. Its fields are described once (BOOST_DESCRIBE_CLASS); scenes fill them,
// copies take them over. Each step below runs through the object tree from the top, and on one object in the
// order of its components.
class Component : public Scoped {
 public:
  Object& GetObject() const { return *_object; }
  const TypeInfo& Type() const { return *_type; }

  // Switched off, it gets no frame steps. Its object may be hidden all the same: it runs when both are on.
  bool IsOn() const { return _on; }
  void SetOn(bool on);
  bool IsRunning() const;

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

  virtual void FixedUpdate() { Skip(FrameStep::FixedUpdate); }
  virtual void Update() { Skip(FrameStep::Update); }
  virtual void LateUpdate() { Skip(FrameStep::LateUpdate); }
  virtual void EndOfFrame() { Skip(FrameStep::EndOfFrame); }
  virtual void Panel() { Skip(FrameStep::Panel); }

  virtual void AppPaused(bool paused) {}
  virtual void AppFocused(bool focused) {}
  virtual void Quitting() {}

 private:
  friend class Object;
  friend class World;
  friend class Copier;
  // The type doesn't have this step: it isn't asked again.
  void Skip(FrameStep step) const;

  Object* _object = nullptr;
  const TypeInfo* _type = nullptr;
  bool _on = true, _created = false, _enabled = false, _started = false;

  BOOST_DESCRIBE_CLASS(Component, (), (), (), (_on))
};

}  // namespace tidewheel
