#pragma once

#include "fishing/preludes/formation.h"

namespace tidewheel::fishing {

struct StreamData {
  Ref<Fish> Prefab_Fish;
  float Delay = 0, Elapse = 2;    // when it begins, and how long it lasts
  float IntervalGenerate = 0.2f;  // with one screen
  bool IsUp = true;               // it comes from above
};
BOOST_DESCRIBE_STRUCT(StreamData, (), (Prefab_Fish, Delay, Elapse, IntervalGenerate, IsUp))

// Streams of fish pour up and down through ten lanes a screen. No lane gets a fish before all have had one.
class ScenePrelude_UpDownFlow : public Formation {
 public:
  ScenePrelude_UpDownFlow() : Formation(60) {}

 private:
  Task<> RunAsync() override;
  Task<> PourAsync(StreamData stream);
  float GetRndLineX();

  std::vector<StreamData> GenData;
  float FishMoveSpd = 153.6f;
  float SpaceToLeftRight = 192;  // without lanes
  std::vector<int> _freeLanes;

  BOOST_DESCRIBE_CLASS(ScenePrelude_UpDownFlow, (Formation), (), (), (GenData, FishMoveSpd, SpaceToLeftRight))
};

}  // namespace tidewheel::fishing
