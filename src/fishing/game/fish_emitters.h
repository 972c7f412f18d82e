#pragma once

#include "fishing/game/fish.h"

// These stand at the border, facing into the world. They let out fish of one kind behind a leader that nobody
// sees, and go.
namespace tidewheel::fishing {

// All at once, in a cloud.
class FishEmitter_Flock : public Component {
 public:
  void Generate();

  Ref<Fish> Prefab_Fish;
  float Radius = 384;
  int NumMin = 4, NumMax = 9;  // with the leader

 private:
  void Release(Swimmer& swimmer) const;

  BOOST_DESCRIBE_CLASS(FishEmitter_Flock, (Component), (Prefab_Fish, Radius, NumMin, NumMax), (), ())
};

// One behind the other; no more of them once spawning has stopped.
class FishEmitter_Queue : public Component {
 public:
  void Generate() { _releasing = ReleaseAsync(); }

  Ref<Fish> Prefab_Fish;
  float Distance = 76.8f;  // between two fish
  int NumMin = 2, NumMax = 3;
  float Fish_Speed = 192, Fish_RotateSpd = 90;
  float Fish_RotateAngleRndRange = 30, Fish_RotateInterval = 5, Fish_RotateIntervalRndRange = 1;

 private:
  void Created() override;
  Task<> ReleaseAsync();
  void Release(Swimmer& swimmer) const;

  Task<> _releasing;

  BOOST_DESCRIBE_CLASS(FishEmitter_Queue, (Component),
                       (Prefab_Fish, Distance, NumMin, NumMax, Fish_Speed, Fish_RotateSpd,
                        Fish_RotateAngleRndRange, Fish_RotateInterval, Fish_RotateIntervalRndRange),
                       (), ())
};

}  // namespace tidewheel::fishing
