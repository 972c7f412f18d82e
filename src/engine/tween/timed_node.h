#pragma once

#include "engine/tween/node.h"

namespace tidewheel {

// A tween of a fixed length: an interval, or with Write, the change of something.
class TimedNode : public TweenNode {
 public:
  explicit TimedNode(double seconds, const TweenTarget& target = {}, Ease ease = defaultEase)
      : TweenNode(ease), _target(target), _seconds(Bounded(seconds)) {}

  bool IsEndless() const override { return rounds < 0 && _seconds > 0; }
  bool IsIdle() const override { return _target.IsGone() && TweenNode::IsIdle(); }
  bool WritesTo(const TweenTarget& target) const override {
    return _target == target && target != TweenTarget();
  }
  void Place(bool atEnd) override;

 protected:
  double RoundLength() const override { return _seconds; }
  void OnBegin() override;
  void OnGo(double seconds) override;
  double OnNextEvent() override { return Total() - _elapsed; }

  // Called while the target lives: before the first round, and for each step of the way, which is 0 at the
  // start and 1 at the end.
  virtual void ReadStart() {}
  virtual void Write(double way) {}

 private:
  double Rounds() const { return IsEndless() ? forever : std::abs(rounds); }
  double Total() const { return IsEndless() ? forever : _seconds * Rounds(); }
  // Rounds done, from 0 to all of them.
  void Show(double done);
  template <class Run>
  void Guarded(Run run);

  TweenTarget _target;
  bool _hasStart = false;
  double _seconds;
  double _elapsed = 0;
};

}  // namespace tidewheel
