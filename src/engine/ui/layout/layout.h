#pragma once

#include <vector>

#include "engine/ui/graphics/text.h"
#include "engine/ui/layout/arranger.h"

namespace tidewheel {

// What an object says about its place in a layout.
class LayoutItem : public Component {
 public:
  // A side below 0 is as long as what the object shows, or holds, needs.
  Vector2 GetWantedSize() const { return wantedSize; }
  void SetWantedSize(Vector2 value) { wantedSize = value; }
  // However much it shows; 0 for no limit.
  Vector2 GetLargestSize() const { return largestSize; }
  // Its share of the room that is left where children fill it. At 0 it keeps its wanted size.
  float GetShare() const { return share; }
  // It keeps the place that it has.
  bool IsIgnored() const { return ignored; }

 private:
  Vector2 wantedSize{-1, -1}, largestSize;
  float share = 1;
  bool ignored = false;

  BOOST_DESCRIBE_CLASS(LayoutItem, (Component), (), (), (wantedSize, largestSize, share, ignored))
};

// Free room around the children of a layout.
struct Padding {
  float left = 0, bottom = 0, right = 0, top = 0;
};
BOOST_DESCRIBE_STRUCT(Padding, (), (left, bottom, right, top))

// Puts the shown children of its object in order, whenever their number or sizes change, or its own. Between
// such changes they may be moved.
class Layout : public Arranger {
 public:
  const Padding& GetPadding() const { return padding; }
  void SetPadding(const Padding& value) { padding = value; }
  // Where they lie when there is more room than they need.
  void SetAlignment(TextAlignX x, TextAlignY y) {
    alignX = x;
    alignY = y;
  }

  // What the children need, padding included. As of the last time when they were put in order.
  Vector2 WantedSize() const { return _wantedSize; }

  void Measure(Axis axis) final;
  void Arrange(Axis axis) final;

 protected:
  struct Child {
    Object* object = nullptr;
    int id = 0;  // of the object: a new one may lie where the last one lay
    const LayoutItem* item = nullptr;
    const Layout* layout = nullptr;
    std::vector<const Graphic*> graphics;
    Vector2 size;  // as it wants to be, or as it is

    float Share() const { return item ? item->GetShare() : 1; }
  };
  // From the left or from the top of the room.
  struct Place {
    float start = 0, size = 0;

    friend bool operator==(const Place&, const Place&) = default;
  };

  // Whether the children become as large as they want, instead of staying as they are.
  virtual bool Resizes(Axis axis) const = 0;
  virtual float Need(Axis axis) const = 0;
  // Fills the place of each child.
  virtual void Arrange(Axis axis, float room, std::vector<Place>& places) const = 0;

  const std::vector<Child>& Children() const { return _children; }
  float Room(Axis axis) const;
  // How much of the free room comes before them.
  float Before(Axis axis) const;

  Padding padding;
  TextAlignX alignX = TextAlignX::Left;
  TextAlignY alignY = TextAlignY::Top;
  bool fitWidth = false, fitHeight = false;  // whether the object becomes as large as its children need

 private:
  void UpdateChildren();
  static float Wanted(const Child& child, Axis axis);

  std::vector<Child> _children;
  uint32_t _treeVersion = 0;
  Vector2 _wantedSize;
  std::vector<Place> _placed[2], _places;

  BOOST_DESCRIBE_CLASS(Layout, (Arranger), (), (padding, alignX, alignY, fitWidth, fitHeight), ())
};

}  // namespace tidewheel
