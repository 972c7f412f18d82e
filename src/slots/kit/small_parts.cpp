/*
 * Small components that each stand alone: one turns swipes into angles, one hands a sprite's place
 * in its texture to a material, and one starts movers and keeps them upright.
 */
#include "slots/kit/small_parts.h"

#include <numbers>

#include "core/scene/sequences.h"
#include "engine/props/material_values.h"
#include "engine/task/waits.h"
#include "engine/ui/graphics/image.h"
#include "engine/ui/graphics/sprite_renderer.h"

namespace tidewheel::legacy {

void SwipeRecognizer::Created() {
  auto& swipe = GetObject().GetOrAdd<Swipe>();
  swipe.SetFingers(SwipeTouchCount);
  swipe.SetEnd(SwipeMode);
  auto tell = [this](Vector2 way) {
    // Up is (0, 1), which gives atan2(0, -1), so 180.
    OnSwipe.Raise(std::atan2(way.x, -way.y) * 180 / std::numbers::pi_v<float>);
  };
  swipe.Swiped().Subscribe(tell).EndWith(*this);
}

void SpriteOutliner::Created() { _material = OwnMaterial(GetObject().GetNeeded<Graphic>()); }

void SpriteOutliner::LateUpdate() {
  auto* image = GetObject().Get<Image>();
  const Sprite& sprite = image ? image->GetSprite() : GetObject().GetNeeded<SpriteRenderer>().GetSprite();
  // _previous begins empty, so the first sprite is written in either mode.
  if (!sprite || !_material || (UpdateOnlyOnSpriteChange && sprite == _previous)) return;
  _previous = sprite;
  const Rect& area = sprite.area;
  auto width = static_cast<float>(sprite.texture->Width()),
       height = static_cast<float>(sprite.texture->Height());
  // Left, bottom, right and top as parts of the texture: an area at x 256, 128 wide, in 1024 runs
  // from 0.25 to 0.375.
  _material->Set("_SpriteUVs", area.x / width, area.y / height, (area.x + area.width) / width,
                 (area.y + area.height) / height);
}

void PathMoverDelay::Started() {
  core::Delay(delay, {*this, [this] {
                        for (const Ref<PathMover>& each : _pathMovers) each->StartMove();
                      }});
  // This runs beside the delay, not after it, so the angles may be set before the movers start.
  KeepUprightAsync().Forget();
}

Task<> PathMoverDelay::KeepUprightAsync() {
  // The half second is waited once, the full second after each pass; the loop has no end of its
  // own.
  for (co_await Seconds(0.5);; co_await Seconds(1)) SetRotation();
}

void PathMoverDelay::SetRotation() {
  for (const Ref<PathMover>& each : _pathMovers) {
    Vector3 angles = each->GetObject().LocalAngles();
    // Only the turn about z is taken out.
    each->GetObject().SetLocalAngles({angles.x, angles.y, 0});
  }
}

}  // namespace tidewheel::legacy
