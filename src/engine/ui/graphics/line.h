#pragma once

#include "engine/draw/vertex.h"
#include "engine/ui/graphics/graphic.h"

namespace tidewheel {

// A line through points, in the object's own coordinates. From its start to its end it goes from one colour
// to another; the graphic's own colour tints them.
class Line : public Graphic {
 public:
  Line() { takesPointer = false; }

  const std::vector<Vector3>& GetPoints() const { return points; }
  void SetPoints(std::vector<Vector3> value) { points = std::move(value); }
  float GetWidth() const { return width; }
  void SetWidth(float value) { width = value; }
  void SetColors(Color start, Color end) {
    startColor = start;
    endColor = end;
  }

  void Draw(Brush& brush) override;

 private:
  std::vector<Vector3> points;
  float width = 1;
  float softness = 0;  // how far its edges fade out beyond that
  Color startColor, endColor;
  std::vector<Vertex> _corners;

  BOOST_DESCRIBE_CLASS(Line, (Graphic), (SetWidth), (), (points, width, softness, startColor, endColor))
};

}  // namespace tidewheel
