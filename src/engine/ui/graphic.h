#pragma once

#include "engine/object/object.h"

namespace tidewheel {

class Brush;

// Something that shows within the box of its object: a picture, a text. Drawn in the order of the tree.
class Graphic : public Component {
 public:
  Color GetColor() const { return color; }
  void SetColor(Color value) { color = value; }
  float GetAlpha() const { return color.a; }
  void SetAlpha(float alpha) { color.a = alpha; }

  // Whether fingers can touch it; what they touch then asks it, or the nearest above it, to react (see
  // pointer.h).
  bool TakesPointer() const { return takesPointer; }
  void SetTakesPointer(bool takes) { takesPointer = takes; }
  // A point in the object's own coordinates. The whole box, unless a graphic knows better.
  virtual bool Hit(Vector2 local) const { return GetObject().LocalRect().Contains(local); }

  // Once a frame, when it shows.
  virtual void Draw(Brush& brush) = 0;

 protected:
  Color color;
  bool takesPointer = true;

  BOOST_DESCRIBE_CLASS(Graphic, (Component), (), (color, takesPointer), ())
};

}  // namespace tidewheel
