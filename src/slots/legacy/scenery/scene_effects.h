#pragma once

#include <functional>

#include "engine/object/object.h"
#include "engine/tween/sequence.h"

// Things that happen to the scene about the reels.
namespace tidewheel::legacy {

// Throws its object about for a moment, each time when it is switched on.
class CamShakeEffect : public Component {
 public:
  void Restart();

 private:
  void Enabled() override;
  void Disabled() override;
  void Update() override;
  void PutBack();

  Vector3 angleShakeFrom, angleShakeTo{10, 10, 10};  // degrees
  float cycleTimeFrom = 0.1f, cycleTimeTo = 0.5f;    // seconds
  int cycleCountFrom = 2, cycleCountTo = 10;         // the last isn't reached
  float fCycleCount = 0;                             // above 0: so many cycles
  Vector3 positionShake;
  bool fixShake = false;  // doesn't fade
  bool unscaleTime = false;
  bool bothDir = true;      // to both sides
  bool autoDisable = true;  // when it has ended

  Vector3 _angles, _startPosition, _startAngles;
  float _cycleTime = 0.2f, _time = 0;
  int _cycles = 6, _cycle = 0;

  BOOST_DESCRIBE_CLASS(CamShakeEffect, (Component), (Restart), (),
                       (angleShakeFrom, angleShakeTo, cycleTimeFrom, cycleTimeTo, cycleCountFrom,
                        cycleCountTo, fCycleCount, positionShake, fixShake, unscaleTime, bothDir,
                        autoDisable))
};

// Jitters the camera, from DoShaking until PauseShakeAndRestore.
class ShakeCamera : public Component {
 public:
  void DoShaking() { _isShaking = true; }
  void PauseShakeAndRestore();
  // Puts it back, whether it still shakes or not.
  void RestoreCamera();

 private:
  void Enabled() override;
  void Update() override;

  Ref<Object> _cameraTf;  // the scene's "Main Camera", if it isn't set
  Vector3 _origin;
  bool _isShaking = false;

  BOOST_DESCRIBE_CLASS(ShakeCamera, (Component), (DoShaking, PauseShakeAndRestore), (), (_cameraTf))
};

// Draws a bolt from its origin to a place in the world: to where that is when it strikes.
class LightningEffect : public Component {
 public:
  TweenSequence RenderLightning(std::function<Vector3()> place);

 private:
  void Strike(Vector3 point);

  std::vector<Ref<Object>> lightnings;  // one of them, drawn downwards from its pivot
  Ref<Object> originPoint;
  float secondForOneLoop = 1.3f;

  BOOST_DESCRIBE_CLASS(LightningEffect, (Component), (), (), (lightnings, originPoint, secondForOneLoop))
};

// Marks places in the world as wild.
class WildCollectTrigger : public Component {
 public:
  void StartWild(const std::vector<Vector3>& positions);
  void FinishWild();
  TweenSequence RenderWild(std::vector<Vector3> positions);  // for 3 seconds

 private:
  Ref<Object> Prefab;
  std::vector<Ref<Object>> _wildSymbols;

  BOOST_DESCRIBE_CLASS(WildCollectTrigger, (Component), (), (), (Prefab))
};

// Lets the height of a mask wander, from Render until RenderRestory: it then stays as it is.
class ChangeReelMaskHeightEffect : public Component {
 public:
  void Render();
  void RenderRestory();

 private:
  Task<> WanderAsync();

  Ref<Object> _mask;
  float _minHeight = 0, _maxHeight = 0;
  Tween _change;
  Task<> _wandering;

  BOOST_DESCRIBE_CLASS(ChangeReelMaskHeightEffect, (Component), (Render, RenderRestory), (),
                       (_mask, _minHeight, _maxHeight))
};

}  // namespace tidewheel::legacy
