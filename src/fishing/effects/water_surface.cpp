/*
 * Sizes a tiled image to the world once, in Started, then picks a frame from the clock in each
 * Update. The subclasses differ only in whether a frame is a material or a sprite.
 */
#include "fishing/effects/water_surface.h"

#include "engine/task/loop.h"
#include "fishing/base/plane.h"
#include "fishing/game/game_main.h"

namespace tidewheel::fishing {

void WaterSurface::Started() {
  constexpr float tileWidth = Defines::OriginWidthUnit / 4.f;
  _water = GetObject().GetNeeded<Image>();
  const Rect world = Game().WorldDimension();
  const float scale = tileWidth / _water->WantedSize().x;
  GetObject().SetLocalScale(Evenly(scale));
  // Divided by the scale, since the scale shrinks the size again: at 0.5 the image must be twice
  // the world.
  GetObject().SetSize({world.width / scale, world.height / scale});
  GetObject().SetPosition({0, 0, Defines::GlobleDepth_WaterWave});
}

void WaterSurface::Update() { ShowFrame(*_water, static_cast<size_t>(Time::Now() * Fps)); }

void Ef_WaterWave::ShowFrame(Image& water, size_t frame) const {
  if (!Mtrl_Waterwaves.empty()) water.SetMaterial(Mtrl_Waterwaves[frame % Mtrl_Waterwaves.size()]);
}

void Ef_WaterWave_pic::ShowFrame(Image& water, size_t frame) const {
  if (!Tex_Waterwaves.empty()) water.SetSprite(Tex_Waterwaves[frame % Tex_Waterwaves.size()]);
}

}  // namespace tidewheel::fishing
