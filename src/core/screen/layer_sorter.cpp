/*
 * Keeps a stack of the canvases of open windows and gives a newly pushed one an order above the
 * top. Canvases that are gone are left out of the count at once, and dropped from the stack at the
 * next push.
 */
#include "core/screen/layer_sorter.h"

#include <algorithm>

namespace tidewheel::core {
namespace {

constexpr int step = 50;
constexpr float depth = -10;

}  // namespace

int LayerSorter::CanvasCount() const {
  return static_cast<int>(std::ranges::count_if(_canvases, [](const auto& each) { return bool(each); }));
}

void LayerSorter::Push(Object& window) {
  Ref<Canvas> canvas = window.GetNeeded<Canvas>();
  Vector3 place = window.LocalPosition();
  window.SetLocalPosition({place.x, place.y, depth});
  // This comes first because the last entry is used below, both to compare and to read its order.
  std::erase(_canvases, nullptr);
  if (!_canvases.empty() && _canvases.back() == canvas) return;
  std::erase(_canvases, canvas);
  // A window from further down moves up and leaves a gap: with orders 50, 100 and 150, pushing the
  // first again gives it 200. The top one, pushed again, keeps its order.
  canvas->SetOrder(_canvases.empty() ? step : _canvases.back()->GetOrder() + step);
  canvas->SetOwnOrder(true);
  _canvases.push_back(canvas);
}

void LayerSorter::Remove(Object& window) { std::erase(_canvases, window.Get<Canvas>()); }

Subscription LayerSorter::Set(Object& window) {
  Push(window);
  // Windows of a game that ends may go after this.
  return Subscription::AtEnd([self = Ref<LayerSorter>(this), window = Ref<Object>(window)] {
    if (self && window) self->Remove(*window);
  });
}

}  // namespace tidewheel::core
