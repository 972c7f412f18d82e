#pragma once

#include "engine/ui/assets.h"
#include "engine/ui/graphics/image.h"

namespace tidewheel::fishing {

// Lays the tiled Image beside it over all screens, four tiles across each, and changes its frame by the
// clock.
class WaterSurface : public Component {
 protected:
  virtual void ShowFrame(Image& water, size_t frame) const = 0;

 private:
  void Started() override;
  void Update() override;

  float Fps = 10;
  Ref<Image> _water;

  BOOST_DESCRIBE_CLASS(WaterSurface, (Component), (), (), (Fps))
};

class Ef_WaterWave : public WaterSurface {
 private:
  void ShowFrame(Image& water, size_t frame) const override;

  std::vector<std::shared_ptr<const Material>> Mtrl_Waterwaves;

  BOOST_DESCRIBE_CLASS(Ef_WaterWave, (WaterSurface), (), (), (Mtrl_Waterwaves))
};

class Ef_WaterWave_pic : public WaterSurface {
 private:
  void ShowFrame(Image& water, size_t frame) const override;

  std::vector<Sprite> Tex_Waterwaves;

  BOOST_DESCRIBE_CLASS(Ef_WaterWave_pic, (WaterSurface), (), (), (Tex_Waterwaves))
};

}  // namespace tidewheel::fishing
