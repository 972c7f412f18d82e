#include "slots/framework/bars/between_bars.h"

#include "engine/object/world.h"

namespace tidewheel::slots {
namespace {

float HeightOf(const Ref<Object>& bar) { return bar ? bar->Size().y * bar->LocalScale().y : 0; }

}  // namespace

void BetweenBars::Arrange(Axis) {
  Object& object = GetObject();
  if (!_bars) _bars = object.GetScene()->FindFirst<GameUiView>();
  if (!_bars) return;
  float top = HeightOf(_bars->Group().top), bottom = HeightOf(_bars->Group().bottom);
  Vector2 around = object.Parent()->Size(), size = object.Size();
  Vector2 room{around.x - 2 * margin, around.y - top - bottom - 2 * margin};
  float lowered = 0;
  if (fills) {
    object.SetSize(room);
  } else {
    float scale = std::min({room.x / size.x, room.y / size.y, largest});
    object.SetLocalScale({scale, scale, 1});
    const float spare = std::max(0.f, (room.y - size.y * scale) / 2);
    if (around.y > around.x) lowered = std::clamp(hanging - spare, 0.f, spare);
  }
  object.SetAnchoredPosition({0, (bottom - top) / 2 - lowered});
}

}  // namespace tidewheel::slots
