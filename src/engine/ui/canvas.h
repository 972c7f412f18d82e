#pragma once

#include "engine/draw/frame.h"
#include "engine/ui/cameras/camera.h"
#include "engine/ui/sorted.h"

namespace tidewheel {

// A plane for flat pictures, 100 units of which are one unit of the world. What lies below its object is
// drawn in the order of the tree, all at the canvas's own place in the order of drawing.
//
// It covers what its camera shows, or without one the whole screen, over all cameras: its box, place and size
// follow. The reference size always fits in whole; what the screen has more in one direction, the box gets.
//
// Below another canvas it is a part of that one, at its place in the tree. It can take a layer and an order
// of its own, and give them up again: until then it is drawn by these, and masks above don't cut it.
//
// Switched off, it hides what lies on it.
class Canvas : public Component, public Sorted {
 public:
  Camera* GetCamera() const { return camera.Get(); }
  void SetCamera(Camera* value) { camera = value; }
  // It stays as it is placed, for its camera, or for all that see its layer.
  bool IsInWorld() const { return inWorld; }
  void SetReferenceSize(Vector2 size) { referenceSize = size; }

  // Counts below another canvas only.
  bool HasOwnOrder() const { return ownOrder; }
  void SetOwnOrder(bool own) { ownOrder = own; }

  // How it is seen.
  View GetView() const;
  // Takes the place and size of what it covers. That happens when it is shown, and in each frame before
  // anything else is laid out.
  void Fit();

 private:
  void Enabled() override;
  Camera* ShownBy() const;

  Ref<Camera> camera;
  bool inWorld = false;
  Vector2 referenceSize{frameLong, frameShort};
  bool ownOrder = false;

  BOOST_DESCRIBE_CLASS(Canvas, (Component, Sorted), (SetOwnOrder), (),
                       (camera, inWorld, referenceSize, ownOrder))
};

// The canvas that an object lies on, the outermost one.
Canvas* RootCanvas(const Object& object);

}  // namespace tidewheel
