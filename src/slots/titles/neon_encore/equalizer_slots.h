#pragma once

#include "engine/animate/animator.h"
#include "slots/titles/neon_encore/audio_visualization.h"
#include "slots/titles/neon_encore/film_slots.h"

namespace tidewheel::neon_encore {

// Its columns are the bars of an equalizer: while they turn, their windows follow the music. Then each
// settles at as many rows, from the lowest up, as the server says.
class ZandrellesEqualizerSlots : public ZandrellesSlots {
 public:
  // Takes over the "reels_length" and "multiplier" of the event "spin" to come, and shows the badge. Unless
  // it wants `onlyData`, the windows open fully before that, and the cover goes.
  TweenSequence RenderBeginEqualizer(const Json& data, bool onlyData);
  void Spin() override;

 protected:
  Steps CreateSpinRenderTasks() override;
  void OnReelStop(int reel) override { DoReelStop(reel).Forget(); }

 private:
  legacy::RenderTaskRef New_RenderResult();
  Task<> RenderToMusicAsync();
  Task<> DoReelStop(int index);
  void OpenFully();
  void ShowMultiplier(int multiplier);

  legacy::Objects _masks, _effects;  // each column's window, and the frame over it
  Ref<Animator> _multiplierObj;      // has a state "idle", and a "Double-3" for each multiplier
  Ref<Object> _transitionObj, _equalizerEffect;
  Ref<AudioVisualization> _audioVisualization;
  Vector3 _targetPos;  // of the badge, after it has played

  std::vector<int> _equalizerSpinData;  // rows of each column
  Tween _badge;

  BOOST_DESCRIBE_CLASS(ZandrellesEqualizerSlots, (ZandrellesSlots), (), (),
                       (_masks, _effects, _multiplierObj, _transitionObj, _equalizerEffect,
                        _audioVisualization, _targetPos))
};

}  // namespace tidewheel::neon_encore
