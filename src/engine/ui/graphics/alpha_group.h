#pragma once

#include "engine/object/object.h"

namespace tidewheel {

// Somebody whose groups say whether players can use it.
class IGroupMember {
 public:
  virtual ~IGroupMember() = default;
  // That may have changed.
  virtual void GroupChanged() = 0;
};

// Fades its object and all below it together, and says whether players can use them.
class AlphaGroup : public Component {
 public:
  float GetAlpha() const { return alpha; }
  void SetAlpha(float value) { alpha = value; }
  // Off, fingers reach what lies behind.
  bool TakesPointer() const { return takesPointer; }
  void SetTakesPointer(bool value) { takesPointer = value; }
  // Off, controls keep the finger but do nothing.
  bool IsInteractable() const { return interactable; }
  void SetInteractable(bool value);
  // Groups above it then don't matter here.
  bool IgnoresParents() const { return ignoresParents; }

  // An answer to the player's touch, for the eye only: all keeps its place and size, so nothing shrinks away
  // under a finger. Scenes have no say in it.
  Color GetTint() const { return _tint; }
  void SetTint(Color value) { _tint = value; }
  float GetZoom() const { return _zoom; }
  void SetZoom(float value) { _zoom = value; }  // about the middle of the object
  // How far it moves while a picture of it is taken, in its own units: it is drawn blurred along that way, at
  // several times the cost.
  Vector2 GetBlur() const { return _blur; }
  void SetBlur(Vector2 way) { _blur = way; }

  // What the groups of an object and of those above it say together.
  static bool IsInteractable(const Object& object);

 private:
  void Enabled() override { Switched(); }
  void Disabled() override { Switched(); }
  void Switched();
  void TellMembers();

  float alpha = 1;
  bool takesPointer = true;
  bool interactable = true;
  bool ignoresParents = false;
  Color _tint;
  float _zoom = 1;
  Vector2 _blur;

  BOOST_DESCRIBE_CLASS(AlphaGroup, (Component), (SetAlpha, SetTakesPointer, SetInteractable), (),
                       (alpha, takesPointer, interactable, ignoresParents))
};

}  // namespace tidewheel
