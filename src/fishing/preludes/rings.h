#pragma once

#include "fishing/preludes/formation.h"

namespace tidewheel::fishing {

struct RingData {
  Ref<Fish> Prefab_Fish;
  int NumToGenerate = 12;
  float EllipseA = 230.4f;  // half its width
  float RunOutDelay = 1;    // after the last turn
};
BOOST_DESCRIBE_STRUCT(RingData, (), (Prefab_Fish, NumToGenerate, EllipseA, RunOutDelay))

// All rings about one centre.
struct GenerateDatas {
  std::vector<RingData> GDs;
};
BOOST_DESCRIBE_STRUCT(GenerateDatas, (), (GDs))

// Circles: rings of fish turn clockwise about one that spins in the middle, and then all swim off.
class RingFormation : public Formation {
 protected:
  struct Manner {
    bool grows;                               // fish by fish from its right end; else a ring is whole at once
    float flatness;                           // its height to its width
    float centerDepth, ringDepth, depthStep;  // seen from the centre; and from one fish of a ring to the next
  };
  explicit RingFormation(Manner manner) : Formation(40), _manner(manner) {}

  // One for each circle.
  virtual std::vector<Vector3> Centers() const = 0;

  // These by circle.
  std::vector<Ref<Fish>> Prefabs_FishCenter;
  std::vector<GenerateDatas> DataGenFishs;
  std::vector<float> CenterFishRunoutTime;

 private:
  Task<> RunAsync() override;
  Task<> SpinAsync(size_t circle, Vector3 center);
  Task<> TurnAsync(RingData ring, Vector3 center);
  float AngleAfter(float seconds) const { return -360 * seconds / OneCircleTime; }

  static constexpr float turns = 2.5f;
  float OneCircleTime = 12;
  float FishRunoutSpeed = 230.4f;
  Manner _manner;

  BOOST_DESCRIBE_CLASS(RingFormation, (Formation), (),
                       (Prefabs_FishCenter, DataGenFishs, CenterFishRunoutTime),
                       (OneCircleTime, FishRunoutSpeed))
};

// An ellipse grows on each screen.
class ScenePrelude_TwoCircleRotate : public RingFormation {
 public:
  ScenePrelude_TwoCircleRotate()
      : RingFormation(
            {.grows = true, .flatness = 0.75f, .centerDepth = -0.1f, .ringDepth = 0, .depthStep = -0.005f}) {}

 private:
  std::vector<Vector3> Centers() const override;

  BOOST_DESCRIBE_CLASS(ScenePrelude_TwoCircleRotate, (RingFormation), (), (), ())
};

// Whole circles, of which the first two may change places.
class ScenePrelude_TwoCircleRotateSin : public RingFormation {
 public:
  ScenePrelude_TwoCircleRotateSin()
      : RingFormation({.grows = false, .flatness = 1, .centerDepth = 0, .ringDepth = 1, .depthStep = 0.1f}) {}

 private:
  std::vector<Vector3> Centers() const override;

  std::vector<Vector3> Locals_Center;  // on one screen; two spread them over both

  BOOST_DESCRIBE_CLASS(ScenePrelude_TwoCircleRotateSin, (RingFormation), (), (), (Locals_Center))
};

}  // namespace tidewheel::fishing
