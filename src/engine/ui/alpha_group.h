#pragma once

#include "engine/object/object.h"

namespace tidewheel {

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
  void SetInteractable(bool value) { interactable = value; }
  // Groups above it then don't matter here.
  bool IgnoresParents() const { return ignoresParents; }
  void SetIgnoresParents(bool value) { ignoresParents = value; }

  // What the groups of an object and of those above it say together.
  static bool IsInteractable(const Object& object);

 private:
  float alpha = 1;
  bool takesPointer = true;
  bool interactable = true;
  bool ignoresParents = false;

  BOOST_DESCRIBE_CLASS(AlphaGroup, (Component), (SetAlpha, SetTakesPointer, SetInteractable), (),
                       (alpha, takesPointer, interactable, ignoresParents))
};

}  // namespace tidewheel
