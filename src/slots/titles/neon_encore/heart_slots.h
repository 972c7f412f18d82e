#pragma once

#include "engine/props/path_mover.h"
#include "slots/titles/common/motion/flight.h"
#include "slots/titles/common/panels/counter_panels.h"
#include "slots/titles/neon_encore/film_slots.h"

namespace tidewheel::neon_encore {

class HeartLock : public Component {
 public:
  TweenSequence Unlock();
  void Resume();   // open, at once
  void Restore();  // shut
  bool IsUnlocked() const { return _unlocked; }

 private:
  void SetUnlocked(bool unlocked);

  Ref<Object> _lock, _unlockEffect;
  bool _unlocked = false;

  BOOST_DESCRIBE_CLASS(HeartLock, (Component), (), (), (_lock, _unlockEffect))
};

// Sends a heart to the height of a lock, and then across to it.
class HeartFlyer : public Component {
 public:
  TweenSequence Fly(Vector3 from, Vector3 to);

 private:
  Ref<PathMover> _heart;
  float _flyTime = 1;
  Ref<WaypointPath> path;  // of three

  BOOST_DESCRIBE_CLASS(HeartFlyer, (Component), (), (), (_heart, _flyTime, path))
};

// The free games with hearts: each opens a lock, the last first. The locks stay open from spin to spin.
class ZandrellesHeartSlots : public FilmSlots {
 public:
  // Shows a result of these free games, and the locks that were open after it.
  void Initialize(const slots::SpinResult& lastRunSpinResult);
  void Restore();  // shuts the locks
  bool IsStarted() const { return _introductionPanel->IsShown(); }
  void HideIntroduction() { _introductionPanel->Hide(); }

 private:
  void Enabled() override { _introductionPanel->Show(0, 0); }
  void Disabled() override { _introductionPanel->Hide(); }
  Steps CreateSpinRenderTasks() override;
  legacy::RenderTaskRef RenderHeartGame();
  Task<> RenderHeartsAsync();
  TweenSequence RenderMoreFreeSpins(const slots::Positions& cells);

  std::vector<Ref<HeartLock>> _locks;
  Ref<HeartFlyer> _heartFlyer;
  Ref<legacy::ZandrellesRemainTimesPanel> _introductionPanel;
  legacy::Flight _freeFlight;  // of a symbol that brings free spins
  Ref<Object> _freeCenter;     // to there
  Ref<Object> _freeEffect, _addFreeSpinEffect;

  BOOST_DESCRIBE_CLASS(ZandrellesHeartSlots, (FilmSlots), (), (),
                       (_locks, _heartFlyer, _introductionPanel, _freeFlight, _freeCenter, _freeEffect,
                        _addFreeSpinEffect))
};

}  // namespace tidewheel::neon_encore
