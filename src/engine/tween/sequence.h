#pragma once

#include "engine/tween/tween.h"

namespace tidewheel {

class SequenceNode;
enum class StepPlace : uint8_t;

// Steps that play after and beside one another: tweens, callbacks, intervals and other sequences.
//
//   MakeSequence().Append(Fade(hint, 1, 0.1)).Wait(2).Append(Fade(hint, 0, 0.5)).Append([=] { … });
//
// What is left of a frame goes to the next step. A callback may pause the sequence; what stands after it then
// waits until somebody plays the sequence on, perhaps before the callback returns. A step that is paused,
// slowed down, completed or killed by itself holds up, or lets go on, what was to follow it, and nothing
// else.
//
// A tween that is put into a sequence plays when its turn comes, even if it was paused. One that is none or
// gone is left out. What is added to a sequence that plays already begins when its time comes.
class TweenSequence : public Tween {
 public:
  TweenSequence() = default;

  // Begins when all that was added before has ended.
  TweenSequence Append(const Tween& step) const;
  TweenSequence Append(Handler<void()> callback) const;
  TweenSequence Wait(double seconds) const;
  // Begins together with the step that was added last. What is appended next follows the longer of them.
  TweenSequence Join(const Tween& step) const;
  TweenSequence Join(Handler<void()> callback) const;
  // Comes before all that is in it.
  TweenSequence Prepend(const Tween& step) const;
  TweenSequence Prepend(Handler<void()> callback) const;
  // Begins this many seconds after the sequence does.
  TweenSequence Insert(double seconds, const Tween& step) const;
  TweenSequence Insert(double seconds, Handler<void()> callback) const;

  // As those of Tween; an ease bends the time of the whole sequence.
  TweenSequence SetEase(Ease ease) const { return Tween::SetEase(ease), *this; }
  TweenSequence SetLoops(int rounds, LoopKind kind = LoopKind::Restart) const {
    return Tween::SetLoops(rounds, kind), *this;
  }
  TweenSequence SetSpeed(double speed) const { return Tween::SetSpeed(speed), *this; }
  TweenSequence SetRealTime() const { return Tween::SetRealTime(), *this; }
  TweenSequence SetTag(const TweenTag& tag) const { return Tween::SetTag(tag), *this; }
  TweenSequence Keep() const { return Tween::Keep(), *this; }
  TweenSequence OnComplete(Handler<void()> run) const { return Tween::OnComplete(std::move(run)), *this; }
  TweenSequence OnKill(Handler<void()> run) const { return Tween::OnKill(std::move(run)), *this; }

 private:
  friend TweenSequence MakeSequence();
  explicit TweenSequence(SequenceNode& node);
  TweenSequence Add(const Tween& step, StepPlace place, double seconds = 0) const;
  TweenSequence Add(Handler<void()> callback, StepPlace place, double seconds = 0) const;
};

// A new, empty sequence. Left empty, it ends in the next frame.
TweenSequence MakeSequence();

}  // namespace tidewheel
