#pragma once

#include "fishing/game/swimmer.h"

namespace tidewheel::fishing {

// Steers the swimmer beside it. While it is paused, its time stands still.
class IFishAI : public Component {
 public:
  void Pause() { _isPaused = true; }
  void Resume() { _isPaused = false; }

 protected:
  void Created() override;
  bool IsPaused() const { return _isPaused; }
  // What this frame counts for it.
  float OwnFrameTime() const;
  Task<> WaitAsync(float seconds);

  Ref<Swimmer> _swimmer;

 private:
  bool _isPaused = false;

  BOOST_DESCRIBE_CLASS(IFishAI, (Component), (), (), ())
};

// When and how far a fish turns of its own accord; the ranges go either way.
struct Wandering {
  float RotateAngleRndRange = 30;
  float RotateInterval = 5, RotateIntervalRndRange = 1;

  float NextAngle() const;
  float NextPause() const;
};
BOOST_DESCRIBE_STRUCT(Wandering, (), (RotateAngleRndRange, RotateInterval, RotateIntervalRndRange))

// Turns a little now and then.
class FishAI_FreeSwimSingle : public IFishAI, public Wandering {
 private:
  void Started() override { _untilTurn = NextPause(); }
  void Update() override;

  float _untilTurn = 0;

  BOOST_DESCRIBE_CLASS(FishAI_FreeSwimSingle, (IFishAI, Wandering), (), (), ())
};

// Slows down, turns nearly on the spot, and darts off.
class FishAI_XiaoChouSingle : public IFishAI, public Wandering {
 private:
  void Started() override { SwimAsync().Forget(); }
  Task<> SwimAsync();
  Task<> SlowDownAsync(float seconds);
  Task<> TurnAsync(float angle, float seconds);

  float Accel = 20;

  BOOST_DESCRIBE_CLASS(FishAI_XiaoChouSingle, (IFishAI, Wandering), (), (), (Accel))
};

// One of a queue: turns where its leader has turned.
class FishAI_Follow : public IFishAI {
 public:
  void SetTarget(Swimmer& leader);

  float DistanceToLeader = 76.8f;

 private:
  Task<> TurnLaterAsync(float angle);

  Subscription _leaderTurns;

  BOOST_DESCRIBE_CLASS(FishAI_Follow, (IFishAI), (DistanceToLeader), (), ())
};

// One of a flock: heads where its leader does, is drawn to him the more the farther he is, and sways.
class FishAI_Flock : public IFishAI {
 public:
  void SetLeader(Swimmer& leader) { _leader = leader; }

  float DistanceToLeader = 38.4f;

 private:
  void Started() override;
  void Update() override;
  void BeginSway();

  Ref<Swimmer> _leader;
  float _cohesionDistance = 1;
  float _swayAngle = 0, _swaySpeed = 0;
  float _swayLeft = 0, _restLeft = 0;  // seconds, one after the other

  BOOST_DESCRIBE_CLASS(FishAI_Flock, (IFishAI), (DistanceToLeader), (), ())
};

}  // namespace tidewheel::fishing
