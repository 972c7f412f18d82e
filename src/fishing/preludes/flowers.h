#pragma once

#include "fishing/base/defines.h"
#include "fishing/preludes/formation.h"

namespace tidewheel::fishing {

// Fish leave the middle of each screen in all directions, like a flower that opens.
class FlowerFormation : public Formation {
 protected:
  FlowerFormation() : Formation(32) {}

  // The first petal of each entry points so much further round than that of the one before.
  static constexpr float firstAngle = 90, angleStep = 45;

  virtual Task<> BloomAsync(Vector2 center) = 0;
  // It sets off so far to the left of the centre, seen along its way, and behind all before it.
  void SendPetal(const Fish& prefab, float speed, Vector2 center, float angle, float offset = 0);

 private:
  Task<> RunAsync() override;

  float _depth = Defines::GMDepth_Fish;

  BOOST_DESCRIBE_CLASS(FlowerFormation, (Formation), (), (), ())
};

struct BurstData {
  Ref<Fish> PrefabFish;
  float SwimSpd = 61.44f;
  float EmitInterval = 0.1f, EmitUseTime = 0.5f;  // between two bursts, and of all
};
BOOST_DESCRIBE_STRUCT(BurstData, (), (PrefabFish, SwimSpd, EmitInterval, EmitUseTime))

// Three fish lead the way from under a picture that then fades; bursts of six follow.
class ScenePrelude_FlowerEmit : public FlowerFormation {
 private:
  Task<> BloomAsync(Vector2 center) override;
  Task<> FadeAsync(Ref<Object> opening);

  Ref<Object> AniSpr_YunMu;  // the template of that picture
  Ref<Fish> Prefab_FirstFish;
  float SpeedFirstFish = 153.6f;
  std::vector<BurstData> FlowerEmitDatas;

  BOOST_DESCRIBE_CLASS(ScenePrelude_FlowerEmit, (FlowerFormation), (), (),
                       (AniSpr_YunMu, Prefab_FirstFish, SpeedFirstFish, FlowerEmitDatas))
};

struct WreathData {
  Ref<Fish> PrefabFish;
  int NumLine = 5;
  float SwimSpd = 61.44f;
  float EmitCooldown = 0.5f;  // after it, and a second more
};
BOOST_DESCRIBE_STRUCT(WreathData, (), (PrefabFish, NumLine, SwimSpd, EmitCooldown))

// One ring after the other, each evenly spread.
class ScenePrelude_FlowerEmitCircle : public FlowerFormation {
 private:
  Task<> BloomAsync(Vector2 center) override;

  std::vector<WreathData> FlowerEmitDatas;
  float OffsetYInitPos = -38.4f;

  BOOST_DESCRIBE_CLASS(ScenePrelude_FlowerEmitCircle, (FlowerFormation), (), (),
                       (FlowerEmitDatas, OffsetYInitPos))
};

}  // namespace tidewheel::fishing
