#include "engine/ui/cameras/camera_aspect.h"

#include <algorithm>

#include "engine/ui/stage.h"

namespace tidewheel {

void CameraAspect::SetAspect(float value) {
  aspect = value;
  Fit();
}

void CameraAspect::Enabled() {
  _resized = Stage::Get().GetScreen().Size().Values().Subscribe([this] { Fit(); });
}

void CameraAspect::Fit() {
  Camera* camera = GetObject().Get<Camera>();
  Vector2 screen = Stage::Get().GetScreen().Size().Current();
  if (!camera || screen.x <= 0 || screen.y <= 0) return;
  // In whole pixels, so that a screen of nearly this shape is filled.
  float width = std::min(std::round(screen.y * aspect) / screen.x, 1.f);
  float height = std::min(std::round(screen.x / aspect) / screen.y, 1.f);
  camera->SetPart({(1 - width) / 2, (1 - height) / 2, width, height});
}

}  // namespace tidewheel
