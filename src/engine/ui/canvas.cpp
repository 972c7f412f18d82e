/*
 * Makes a canvas cover what its camera shows, or the whole screen. Fit derives the box from the
 * view's pixels, then sets scale, rotation and place so that this box fills the view. Canvases in
 * the world are left as they are.
 */
#include "engine/ui/canvas.h"

#include "engine/ui/stage.h"

namespace tidewheel {

void Canvas::Enabled() {
  Object* parent = GetObject().Parent();
  if (!parent || !parent->GetInParents<Canvas>()) Fit();
}

Camera* Canvas::ShownBy() const {
  return camera ? camera.Get() : inWorld ? Stage::Get().MainCamera() : nullptr;
}

View Canvas::GetView() const {
  Camera* shows = ShownBy();
  return shows ? shows->GetView() : Stage::Get().ScreenView();
}

void Canvas::Fit() {
  if (inWorld) return;
  View view = GetView();
  // A reference of 1280 by 720 on 1600 by 720 pixels fits 1.25 and 1 times, so the width grows and
  // the box becomes 1600 by 720.
  Vector2 fit{view.pixels.width / referenceSize.x, view.pixels.height / referenceSize.y};
  CanvasBox box;
  box.size = referenceSize;
  if (fit.x > fit.y)
    box.size.x = referenceSize.y * view.pixels.width / view.pixels.height;
  else
    box.size.y = referenceSize.x * view.pixels.height / view.pixels.width;
  Object& object = GetObject();
  box.position = object.GetBox().position;
  object.SetBox(box);

  Object* parent = object.Parent();
  float scale = view.half.y * 2 / box.size.y;
  // Dividing by the parent's scale cancels it, so the box has the view's height in the world.
  Vector3 around = parent ? parent->WorldScale() : Vector3(1, 1, 1);
  object.SetLocalScale({scale / around.x, scale / around.y, scale / around.z});
  object.SetRotation(ShownBy() ? ShownBy()->GetObject().Rotation() : Quaternion());
  // Its depth is its own.
  Vector3 at = view.place.Point({});
  if (parent) at = parent->PointToLocal({at.x, at.y, object.Position().z});
  object.SetLocalPosition({at.x, at.y, object.LocalPosition().z});
}

Canvas* RootCanvas(const Object& object) {
  // The walk goes on to the top, so the last canvas found is the outermost.
  Canvas* root = nullptr;
  for (const Object* at = &object; at; at = at->Parent()) {
    if (auto* canvas = at->Get<Canvas>()) root = canvas;
  }
  return root;
}

}  // namespace tidewheel
