#pragma once

#include "engine/ui/assets.h"
#include "engine/ui/image.h"

namespace tidewheel::fishing {

// Plays once on the graphic beside it, and leaves it faded.
class Light : public Component {
 protected:
  virtual Task<> ShineAsync() = 0;
  // From the one to the other.
  Task<> FadeAsync(float seconds, float from, float to);
  // From how it stands.
  Task<> TurnAsync(float seconds, float angle);

  float RotationZ = 0;  // to begin with

 private:
  void Started() override { ShineAsync().Forget(); }

  BOOST_DESCRIBE_CLASS(Light, (Component), (), (RotationZ), ())
};

// A burst: it grows, turns a little, and fades.
class Moudle_light : public Light {
 private:
  Task<> ShineAsync() override;

  BOOST_DESCRIBE_CLASS(Moudle_light, (Light), (), (), ())
};

// A sparkle: it fades in, turns a little, and fades out.
class little_light1 : public Light {
 private:
  Task<> ShineAsync() override;

  float delayTime = 0.6f;
  float Alpha = 0;  // to begin with

  BOOST_DESCRIBE_CLASS(little_light1, (Light), (), (), (delayTime, Alpha))
};

// A glow that turns all the while: it grows, stays, and fades.
class back_light : public Light {
 private:
  Task<> ShineAsync() override;

  float delayTime = 0.5f;
  float ScaleX = 0, ScaleY = 0;              // to begin with
  float big = 0.5f, rot = 0.5f, dis = 0.5f;  // the seconds of the three

  BOOST_DESCRIBE_CLASS(back_light, (Light), (), (), (delayTime, ScaleX, ScaleY, big, rot, dis))
};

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
