/*
 * Sets a random value on an animator after a random pause, then resets it, for as long as nothing
 * else is going on. Update starts this idle task, and the interrupting methods cancel it before
 * they set a value of their own.
 */
#include "slots/titles/hedgehog_arms/charactor_animator_driver.h"

#include "core/data/collections.h"
#include "engine/base/log.h"
#include "engine/base/random.h"
#include "engine/task/waits.h"

namespace tidewheel::hedgehog_arms {

void CharactorAnimatorDriver::Update() {
  if (!_randomAnimationNameList.empty() && !Driving()) _idling = IdleAsync();
}

bool CharactorAnimatorDriver::Driving() const {
  // The pause counts as driving too, which keeps Update from starting a second task each frame.
  return _idling.IsRunning() || (_animator && _animator->State() != _idleAnimationName);
}

Task<> CharactorAnimatorDriver::IdleAsync() {
  co_await Seconds(Random::Float(0, _maxWaitDuration));
  SetInteger(_randomAnimationKey, core::RandomItem(_randomAnimationNameList));
  co_await Seconds(0.2);
  SetInteger(_randomAnimationKey, _resetValue);
}

void CharactorAnimatorDriver::SetInteger(const std::string& key, int value) {
  if (!_animator) return LogWarning("CharactorAnimatorDriver", "animator is null : {}", key);
  _animator->SetValue(key, static_cast<float>(value));
}

void CharactorAnimatorDriver::InterruptAndSetInteger(const std::string& key, int value) {
  if (_idling.IsRunning()) {
    _idling.Cancel();
    // The cancelled task may have been between setting its value and resetting it, so the reset is
    // done here.
    SetInteger(_randomAnimationKey, _resetValue);
  }
  SetInteger(key, value);
}

Task<> CharactorAnimatorDriver::InterruptAndPlayAnimation(std::string key, int value, double duration) {
  InterruptAndSetInteger(key, value);
  co_await Seconds(duration);
}

}  // namespace tidewheel::hedgehog_arms
