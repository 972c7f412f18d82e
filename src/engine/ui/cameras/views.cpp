/*
 * Puts the running cameras of a frame in order with the screen last, notes which of them see each
 * layer, and passes them on to the renderer. A view's index in `_all` is its bit in every mask, so
 * masks are good only until the next Update. The layers have to be set before Update, which sizes
 * the masks by them.
 */
#include "engine/ui/cameras/views.h"

#include "engine/base/log.h"
#include "engine/ui/cameras/camera.h"

namespace tidewheel {

void Views::SetLayers(std::vector<std::string> names) {
  if (std::ranges::find(names, "Default") == names.end()) names.insert(names.begin(), "Default");
  _layers = std::move(names);
  // The old index may lie outside the new list, and LayerOf uses it unchecked.
  _lastLayer = 0;
}

size_t Views::LayerOf(std::string_view name) {
  // Neighbours are mostly on the same one.
  if (_layers[_lastLayer] == name) return _lastLayer;
  auto layer = std::ranges::find(_layers, name);
  if (layer == _layers.end()) {
    // Always found, since SetLayers sees to it.
    layer = std::ranges::find(_layers, "Default");
    if (std::ranges::find(_unknown, name) == _unknown.end()) {
      _unknown.emplace_back(name);
      LogWarning("Stage", "there is no layer \"{}\"", name);
    }
  }
  return _lastLayer = layer - _layers.begin();
}

void Views::Update(const std::vector<Camera*>& cameras, const View& screen) {
  _all.clear();
  // Pictures first: the screen may show them.
  auto rank = [](const Shown& shown) { return std::pair(shown.isOnScreen, shown.camera->GetOrder()); };
  for (const Camera* camera : cameras) {
    if (!camera->IsRunning()) continue;
    Shown shown{camera, camera->GetView(), !camera->GetTarget()};
    // It goes behind those of equal rank, so cameras of the same order stay as they were given.
    _all.insert(std::ranges::upper_bound(_all, rank(shown), {}, rank), shown);
  }
  // A mask has 32 bits and the screen needs one: of 40 cameras the first 31 stay.
  if (_all.size() >= most) {
    if (!std::exchange(_isOverfull, true)) LogError("Stage", "{} cameras: some can't be drawn", _all.size());
    _all.resize(most - 1);
  }
  _all.push_back({nullptr, screen, true});

  _ofLayers.assign(_layers.size(), 0);
  for (size_t i = 0; i + 1 < _all.size(); ++i) {
    const std::vector<std::string>& seen = _all[i].camera->GetLayers();
    for (const std::string& layer : seen.empty() ? _layers : seen) _ofLayers[LayerOf(layer)] |= 1u << i;
  }
}

uint32_t Views::OfCamera(const Camera* camera) const {
  auto shown = std::ranges::find(_all, camera, &Shown::camera);
  return shown == _all.end() ? 0 : 1u << (shown - _all.begin());
}

void Views::AddTo(Renderer& renderer) const {
  // The black view goes in at most once, before the first one on the screen, and having no layers
  // it only clears. It is left out when that first camera clears the whole screen itself.
  bool isFirst = true;
  for (size_t i = 0; i < _all.size(); ++i) {
    const auto& [camera, view, isOnScreen] = _all[i];
    CameraView added{.projection = view.GetProjection(), .layers = 1u << i};
    if (camera) {
      added.part = camera->GetPart();
      if (camera->Clears()) added.clear = camera->GetClearColor();
      added.target = camera->GetTarget().get();
    }
    // What no camera draws is black.
    if (isOnScreen && std::exchange(isFirst, false) && (!added.clear || added.part != Rect{0, 0, 1, 1}))
      renderer.AddView({.clear = Color{0, 0, 0}, .layers = 0});
    renderer.AddView(added);
  }
}

}  // namespace tidewheel
