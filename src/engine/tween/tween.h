#pragma once

#include <functional>

#include "engine/task/handler.h"
#include "engine/tween/ease.h"
#include "engine/tween/tag.h"

namespace tidewheel {

class TweenNode;
class TweenWait;

enum class LoopKind : uint8_t { Restart, BackAndForth };
BOOST_DESCRIBE_ENUM(LoopKind, Restart, BackAndForth)

// What becomes of the callbacks that a completion skips.
enum class Callbacks : uint8_t { Run, Skip };

// A handle on something that plays over time: the change of a value, or a sequence of steps.
//
// It plays from the next frame on, whether somebody keeps the handle or not, on game time. After its end it
// is gone, unless it is to be kept; on a tween that is gone, or on none, every operation does nothing.
// Callbacks are free to start, pause, complete and kill any tween, also their own. They run in the scope of
// whoever hands them over, as handlers do; one that waits holds nothing up.
class Tween {
 public:
  static constexpr int endless = -1;

  Tween() = default;

  // From its making to its end: playing, paused, or still to begin.
  bool IsActive() const;

  Tween SetEase(Ease ease) const;
  Tween SetEase(std::function<double(double)> curve) const;
  // The start values of the first round count for all of them.
  Tween SetLoops(int rounds, LoopKind kind = LoopKind::Restart) const;
  Tween SetSpeed(double speed) const;
  // Plays on real time, whatever the scale. What is inside a sequence follows the sequence.
  Tween SetRealTime() const;
  Tween SetTag(const TweenTag& tag) const;
  // Is not gone after its end, so that it can be restarted; until it is killed.
  Tween Keep() const;

  // After its end, or its completion. Several run in the order of adding.
  Tween OnComplete(Handler<void()> run) const;
  // When it is killed before its end, by itself or with the sequence that it is in.
  Tween OnKill(Handler<void()> run) const;

  void Pause() const;
  void Play() const;
  // Puts the start values back and plays from the beginning, from the next frame on.
  void Restart() const;

  // Jumps to the end, also when paused: each callback that is skipped runs once, in order, those of nested
  // sequences included, unless they are not wanted; then the completion action runs. Of something that
  // repeats, the round under way is finished and the others are left out. What would never end can't be
  // completed, only killed; nor can a step whose turn is still to come.
  void Complete(Callbacks skipped = Callbacks::Run) const;
  // Stops where it is.
  void Kill() const;

  // co_await tween: until it has ended or was killed; at once if it is gone.
  TweenWait operator co_await() const;
  // co_await tween.With(token): the wait is cancelled when the token is; the tween goes on.
  TweenWait With(const CancelToken& token) const;

  friend bool operator==(const Tween&, const Tween&) = default;

 protected:
  friend class Tweens;
  friend class TweenWait;
  explicit Tween(TweenNode& node);
  static TweenNode* Node(const Tween& tween);  // none when it is gone

 private:
  Ref<TweenNode> _node;
};

class TweenWait : public Wait {
 public:
  TweenWait(const Tween& tween, const CancelToken& token) : _tween(tween) { SetToken(token); }

  bool await_ready() const { return !_tween.IsActive(); }
  template <class Promise>
  bool await_suspend(std::coroutine_handle<Promise> coroutine) {
    if (!Suspend(coroutine)) return false;
    Begin();
    return true;
  }
  void await_resume() const { Finish(); }

 private:
  void Begin();

  Tween _tween;
};

inline TweenWait Tween::operator co_await() const { return {*this, {}}; }
inline TweenWait Tween::With(const CancelToken& token) const { return {*this, token}; }

}  // namespace tidewheel
