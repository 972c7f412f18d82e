#pragma once

#include "engine/animate/animator.h"
#include "engine/task/task.h"

namespace tidewheel::hedgehog_arms {

// Keeps a figure busy: now and then it does one of a few small things. Whoever needs it for something else
// interrupts that.
class CharactorAnimatorDriver : public Component {
 public:
  void InterruptAndSetInteger(const std::string& key, int value);
  Task<> InterruptAndPlayAnimation(std::string key, int value, double duration);
  // Whether it is busy, by itself or because it was told to.
  bool Driving() const;

 private:
  void Update() override;
  Task<> IdleAsync();
  void SetInteger(const std::string& key, int value);

  Ref<Animator> _animator;
  std::vector<int> _randomAnimationNameList;
  int _resetValue = -1;
  std::string _randomAnimationKey = "idle";  // a value of the animator
  std::string _idleAnimationName = "idle";   // its state when there is nothing to do
  float _maxWaitDuration = 10;               // seconds between two of them
  Task<> _idling;

  BOOST_DESCRIBE_CLASS(CharactorAnimatorDriver, (Component), (), (),
                       (_animator, _randomAnimationNameList, _resetValue, _randomAnimationKey,
                        _idleAnimationName, _maxWaitDuration))
};

}  // namespace tidewheel::hedgehog_arms
