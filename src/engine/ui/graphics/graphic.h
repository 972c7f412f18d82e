#pragma once

#include <optional>

#include "engine/object/object.h"
#include "engine/ui/assets.h"

namespace tidewheel {

class Brush;
class Sorted;

// Colours that flow into each other from top to bottom.
struct Shade {
  Color top, bottom;

  // At this height of a box.
  Color At(float y, const Rect& box) const {
    float part = std::clamp((y - box.y) / box.height, 0.f, 1.f);
    return {Lerp(bottom.r, top.r, part), Lerp(bottom.g, top.g, part), Lerp(bottom.b, top.b, part),
            Lerp(bottom.a, top.a, part)};
  }
  friend bool operator==(const Shade&, const Shade&) = default;
};

// Something that shows at the place of its object: a picture, a text. On a canvas it is drawn in the order of
// the tree; in the world, by its depth.
class Graphic : public Component {
 public:
  Color GetColor() const { return color; }
  void SetColor(Color value) { color = value; }
  float GetAlpha() const { return color.a; }
  void SetAlpha(float alpha) { color.a = alpha; }
  // In place of the colour, whose alpha still counts. Texts take it line by line, without their outlines and
  // pictures.
  const std::optional<Shade>& GetShade() const { return _shade; }
  void SetShade(std::optional<Shade> value) { _shade = value; }
  // How it is drawn; none is the usual way.
  const std::shared_ptr<const Material>& GetMaterial() const { return material; }
  void SetMaterial(std::shared_ptr<const Material> value) { material = std::move(value); }
  // Without its hues, unless it has a material of its own.
  bool IsGrey() const { return grey; }
  void SetGrey(bool value) { grey = value; }

  // Whether masks above cut it.
  bool IsMasked() const { return masked; }

  // Whether fingers can touch it; what they touch then asks it, or the nearest above it, to react (see
  // controls/pointer.h). An invisible one takes them too.
  bool TakesPointer() const { return takesPointer; }
  void SetTakesPointer(bool takes) { takesPointer = takes; }
  // A point in the object's own coordinates. The whole box, unless a graphic knows better.
  virtual bool Hit(Vector2 local) const { return GetObject().LocalRect().Contains(local); }

  // The size at which its object would just hold what it shows, known at once. None for what has no size of
  // its own.
  virtual Vector2 WantedSize() const { return {}; }
  // The same for its width, however narrow the object is now.
  virtual float WantedWidth() const { return WantedSize().x; }

  // Its own place in the order of drawing, for those that have one.
  virtual const Sorted* GetSorted() const { return nullptr; }

  // Once a frame, when it shows.
  virtual void Draw(Brush& brush) = 0;

 protected:
  Color color;
  std::shared_ptr<const Material> material;
  bool grey = false;
  bool masked = true;
  bool takesPointer = true;

 private:
  std::optional<Shade> _shade;

  BOOST_DESCRIBE_CLASS(Graphic, (Component), (SetColor, SetAlpha, SetGrey),
                       (color, material, grey, masked, takesPointer), ())
};

}  // namespace tidewheel
