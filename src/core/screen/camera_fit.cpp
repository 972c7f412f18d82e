/*
 * Sets how much height a camera shows from the half height that the screen manager works out: one
 * component by subscription while it is enabled, another anew in its late update.
 */
#include "core/screen/camera_fit.h"

#include "core/screen/screen_manager.h"
#include "core/utils.h"

namespace tidewheel::core {

void CameraFovAdjuster::Enabled() {
  if (!_camera) _camera = GetObject().GetNeeded<Camera>();
  _changes = Utils::ScreenManager().ObserveFittingHalfHeight().Subscribe([this](float size) {
    // The camera is set before the event is raised, so listeners that look at it find the new
    // size.
    _camera->SetHalfHeight(size);
    sizeChanged.Raise(size);
  });
}

void AspectRatio::Created() { Utils::ScreenManager().SetOrientation(true, false); }

void CameraFovFollower::LateUpdate() {
  GetObject().GetNeeded<Camera>().SetHalfHeight(FovScale * Utils::ScreenManager().FittingHalfHeight());
}

}  // namespace tidewheel::core
