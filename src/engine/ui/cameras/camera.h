#pragma once

#include "engine/object/object.h"
#include "engine/ui/assets.h"
#include "engine/ui/cameras/view.h"

namespace tidewheel {

// Shows what stands before it, along its own z axis: the canvases that are on it, and of all else the layers
// that it sees. Those that draw pictures come first, then those that draw the screen, in their order.
class Camera : public Component {
 public:
  // In units: 3.6 shows the frame lying, 6.4 standing.
  float GetHalfHeight() const { return halfHeight; }
  void SetHalfHeight(float value) { halfHeight = value; }
  int GetOrder() const { return order; }
  void SetOrder(int value) { order = value; }
  // Of the screen or the picture, whose upper right corner is (1, 1).
  Rect GetPart() const { return part; }
  void SetPart(Rect value) { part = value; }
  // All when there are none.
  const std::vector<std::string>& GetLayers() const { return layers; }
  void SetLayers(std::vector<std::string> value) { layers = std::move(value); }
  // How far before its own plane it looks from, in units. What lies in that plane keeps its size, what comes
  // nearer grows, and what turns is foreshortened. At 0 it sees all depths alike.
  float GetEye() const { return eye; }
  void SetEye(float value) { eye = value; }
  // What is drawn before all else; without it, what other cameras drew there stays.
  bool Clears() const { return clears; }
  Color GetClearColor() const { return clearColor; }
  void SetClearColor(Color value) { clearColor = value; }
  // A picture to draw instead of the screen.
  const std::shared_ptr<RenderTarget>& GetTarget() const { return target; }
  void SetTarget(std::shared_ptr<RenderTarget> value) { target = std::move(value); }

  // As it is now. Converts points between screen, view and world.
  View GetView() const;

 private:
  float halfHeight = 3.6f;
  int order = 0;
  Rect part{0, 0, 1, 1};
  std::vector<std::string> layers;
  float eye = 0;
  bool clears = true;
  Color clearColor{0, 0, 0, 1};
  std::shared_ptr<RenderTarget> target;

  BOOST_DESCRIBE_CLASS(Camera, (Component), (SetHalfHeight), (),
                       (halfHeight, order, part, layers, eye, clears, clearColor, target))
};

}  // namespace tidewheel
