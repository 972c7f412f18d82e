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
  Vector2 shift;
  if (fills) {
    object.SetSize(room);
  } else {
    const bool stands = around.y > around.x;
    const float up = size.y / 2 + (stands ? above : 0), down = size.y / 2 + (stands ? below : 0);
    const float right = stands ? 0 : aside;
    const float scale = std::min({(room.x - right) / size.x, room.y / (up + down), largest});
    object.SetLocalScale({scale, scale, 1});
    shift.x = std::min(0.f, (room.x - size.x * scale) / 2 - right);
    if (beside) beside->SetSize({(room.x - size.x * scale) / 2 - shift.x - margin, beside->Size().y});
    shift.y = std::max(std::min(0.f, room.y / 2 - up * scale), down * scale - room.y / 2);
  }
  object.SetAnchoredPosition({shift.x, (bottom - top) / 2 + shift.y});
}

}  // namespace tidewheel::slots
