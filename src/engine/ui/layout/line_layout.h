#pragma once

#include "engine/ui/layout/layout.h"

namespace tidewheel {

// What a layout does to the sizes of the children: nothing, make them as large as they want, or have them
// fill the room. Then they share what is left beside their wanted sizes, or give up what is missing.
enum class ChildSize { Own, Wanted, Fill };
BOOST_DESCRIBE_ENUM(ChildSize, Own, Wanted, Fill)

// The children side by side, or one below the other.
class LineLayout : public Layout {
 public:
  float GetSpacing() const { return spacing; }
  void SetSpacing(float value) { spacing = value; }

 protected:
  explicit LineLayout(Axis line) : _line(line) {}

  float spacing = 0;
  ChildSize width = ChildSize::Own, height = ChildSize::Own;

 private:
  ChildSize Sizes(Axis axis) const { return axis == Axis::X ? width : height; }
  bool Resizes(Axis axis) const override { return Sizes(axis) != ChildSize::Own; }
  float Need(Axis axis) const override;
  void Arrange(Axis axis, float room, std::vector<Place>& places) const override;
  void Share(float left, std::vector<Place>& places) const;

  Axis _line;

  BOOST_DESCRIBE_CLASS(LineLayout, (Layout), (SetSpacing), (spacing, width, height), ())
};

class HorizontalLayout : public LineLayout {
 public:
  HorizontalLayout() : LineLayout(Axis::X) {}

 private:
  BOOST_DESCRIBE_CLASS(HorizontalLayout, (LineLayout), (), (), ())
};

class VerticalLayout : public LineLayout {
 public:
  VerticalLayout() : LineLayout(Axis::Y) {}

 private:
  BOOST_DESCRIBE_CLASS(VerticalLayout, (LineLayout), (), (), ())
};

}  // namespace tidewheel
