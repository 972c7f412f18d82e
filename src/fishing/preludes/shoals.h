#pragma once

#include "fishing/preludes/formation.h"

namespace tidewheel::fishing {

// Moves shoals: objects whose children are fish, or stand for fish, and don't swim by themselves. A shoal
// goes along its right axis, and its origin lies at its tail. A freeze stops them all.
class ShoalFormation : public Formation {
 public:
  void Pause() override { _isFrozen = true; }
  void Resume() override { _isFrozen = false; }

 protected:
  using Formation::Formation;

  void Move(Object& shoal) const;
  // Each goes, with what is left of it, when its origin has passed the far edge. Ends when all have.
  Task<> CrossAsync(std::vector<Ref<Object>> shoals);

 private:
  float Speed = 96;
  bool _isFrozen = false;

  BOOST_DESCRIBE_CLASS(ShoalFormation, (Formation), (), (), (Speed))
};

// A shoal, and where it sets off.
struct EmitData {
  Ref<Object> TsShoalOfFish;
  Ref<FishGenerateWhenEnterWorld> LastFishEnterWorld;
  std::vector<Ref<Object>> TsPosStart;  // for one screen, and for two
};
BOOST_DESCRIBE_STRUCT(EmitData, (), (TsShoalOfFish, LastFishEnterWorld, TsPosStart))

// Shoals cross the whole world. It is over sooner when all their fish have come and are caught.
class ScenePrelude_Transition : public ShoalFormation {
 public:
  ScenePrelude_Transition() : ShoalFormation(0) {}

 private:
  void SetUp() override;
  Task<> RunAsync() override;
  Task<> EndWhenCaughtAsync();

  std::vector<EmitData> EmitDatas;
  bool IsDepthAdvanceAuto = true;  // each fish of a shoal lies before the last
  size_t _shoalsComplete = 0;

  BOOST_DESCRIBE_CLASS(ScenePrelude_Transition, (ShoalFormation), (), (), (EmitDatas, IsDepthAdvanceAuto))
};

// The same shoals drift over each screen, in any direction, until their fish have left.
class ScenePrelude_TransitionX : public ShoalFormation {
 public:
  ScenePrelude_TransitionX() : ShoalFormation(60) {}

 private:
  void SetUp() override;
  Task<> RunAsync() override { co_await FilledAndEmptySeaAsync(); }
  void Update() override;

  std::vector<Ref<Object>> TsShoalOfFish;  // as they lie about the middle of a screen
  std::vector<Ref<Object>> _drifting;

  BOOST_DESCRIBE_CLASS(ScenePrelude_TransitionX, (ShoalFormation), (), (), (TsShoalOfFish))
};

// Small fish come from above and below and line a road, on which two shoals meet. Then they swim on.
class ScenePrelude_Road : public ShoalFormation {
 public:
  ScenePrelude_Road() : ShoalFormation(60) {}

 private:
  void SetUp() override;
  Task<> RunAsync() override;
  Task<> LineRoadAsync();
  Task<> StopAfterAsync(Ref<Swimmer> swimmer, float seconds);

  Ref<Fish> Prefab_FishCompositeRoad;
  std::vector<Ref<Object>> TsLineFish;  // the first as it lies to the left edge, the second to the right one
  float RoadToLeftRightSpace = 38.4f;
  float RoadFishStartOffsetY = 76.8f;  // beyond the edge
  float RoadFishSwimDistance = 384, RoadFishSwimDistanceMax = 391.68f;
  std::vector<Ref<Swimmer>> _roadside;
  bool _isReleased = false;

  BOOST_DESCRIBE_CLASS(ScenePrelude_Road, (ShoalFormation), (), (),
                       (Prefab_FishCompositeRoad, TsLineFish, RoadToLeftRightSpace, RoadFishStartOffsetY,
                        RoadFishSwimDistance, RoadFishSwimDistanceMax))
};

}  // namespace tidewheel::fishing
