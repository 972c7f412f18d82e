#pragma once

#include "fishing/preludes/formation.h"

namespace tidewheel::fishing {

// Big fish cross the world, all from the left or all from the right, their kinds in turn.
class SideEmitter : public Formation {
 protected:
  SideEmitter() : Formation(54) {}

  // How one of them sets off.
  struct Course {
    float y, depth;
    float deviation;  // from the horizontal
  };
  virtual Course NextCourse() = 0;
  // Ends when the last has had the time to cross.
  Task<> CrossAsync(std::vector<Ref<Fish>> kinds);

 private:
  float IntervalGenerateSharkMin = 0.5f, IntervalGenerateSharkMax = 1.5f;
  float SpeedShark = 76.8f;
  float TimeEmitShark = 10;

  BOOST_DESCRIBE_CLASS(SideEmitter, (Formation), (), (),
                       (IntervalGenerateSharkMin, IntervalGenerateSharkMax, SpeedShark, TimeEmitShark))
};

// Sharks fan out from the middle of one side, while small fish cross them in pairs from above and below.
class ScenePrelude_SharkEmitLR : public SideEmitter {
 private:
  Task<> RunAsync() override;
  Course NextCourse() override;
  Task<> SendPairsAsync();
  float NextDepth();

  std::vector<Ref<Fish>> Prefab_Sharks;
  float AngleGenerateShark = 20;
  Ref<Fish> Prefab_LaJiao;
  float EmitLaJiaoDelay = 1, IntervalEmitLaJiao = 1;
  float RoadToLeftRightSpace = 38.4f;  // that pairs keep from the sides
  float SpeedLaJiao = 115.2f;
  float _depthOffset = 0;

  BOOST_DESCRIBE_CLASS(ScenePrelude_SharkEmitLR, (SideEmitter), (), (),
                       (Prefab_Sharks, AngleGenerateShark, Prefab_LaJiao, EmitLaJiaoDelay, IntervalEmitLaJiao,
                        RoadToLeftRightSpace, SpeedLaJiao))
};

// They swim level, each at a height of its own.
class ScenePrelude_BigFishLineLR : public SideEmitter {
 private:
  Task<> RunAsync() override;
  Course NextCourse() override;

  std::vector<Ref<Fish>> Prefab_Fish;
  float EmitLineUpLimit = -384, EmitLineDownLimit = 384;

  BOOST_DESCRIBE_CLASS(ScenePrelude_BigFishLineLR, (SideEmitter), (), (),
                       (Prefab_Fish, EmitLineUpLimit, EmitLineDownLimit))
};

}  // namespace tidewheel::fishing
