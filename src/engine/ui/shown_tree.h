#pragma once

#include <unordered_map>
#include <vector>

#include "engine/draw/paint.h"
#include "engine/object/world.h"

namespace tidewheel {

class AlphaGroup;
class Arranger;
class Camera;
class Canvas;
class Collider;
class Graphic;
class Mask;

// What is shown, taken out of the object tree in its order: all that can be seen or touched, and the parts of
// the tree that are ordered, faded or cut as one.
class ShownTree {
 public:
  // All below an object with a canvas, a group or a mask; canvases and groups count for the object itself,
  // too. A part stands behind the one that it lies in. The first is the whole world.
  struct Part {
    uint32_t parent = 0;
    Object* object = nullptr;
    Canvas* canvas = nullptr;
    AlphaGroup* group = nullptr;
    Mask* mask = nullptr;
    Graphic* shape = nullptr;  // the graphic beside the mask
    Canvas* root = nullptr;    // the canvas that all of it lies on; none in the world

    // What that comes to in the current frame: the stage finds it out.
    struct State {
      bool isShown = true, takesPointer = true;
      float alpha = 1, depth = 0;
      Color tint;
      Vector3 blur;  // in the world
      SortKey key;
      uint32_t views = 0;   // who shows it, a bit for each
      uint32_t cut = 0;     // the innermost part whose mask cuts it; 0 for none
      uint32_t zoomed = 0;  // the innermost part that is drawn larger or smaller than it is; 0 for none
    } state;
    MaskId maskId = 0;
    Matrix zoom;  // in the world, with that of the parts around it
  };
  // A graphic, or a collider with the graphic beside it, if there is one.
  struct Member {
    Graphic* graphic = nullptr;
    Collider* collider = nullptr;
    Mask* mask = nullptr;  // the one that the graphic gives its shape to
    uint32_t part = 0;
  };

  // Walks the tree if it has changed since the last time.
  void Update(World& world);

  std::vector<Part> parts;
  std::vector<Member> members;
  std::vector<Camera*> cameras;
  std::vector<Arranger*> arrangers;

 private:
  enum class Role : uint8_t { None, Graphic, Collider, Camera, Canvas, Group, Mask, Arranger };
  Role RoleOf(const Component& component);
  void Add(Object& object, uint32_t part);
  uint32_t AddPart(Part part, uint32_t parent);

  std::unordered_map<const TypeInfo*, Role> _roles;
  uint32_t _version = 0;
};

}  // namespace tidewheel
