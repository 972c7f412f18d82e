#pragma once

#include <memory>
#include <vector>

#include "engine/task/loop.h"
#include "engine/tween/tween.h"

namespace tidewheel {

// All tweens of the running game. One set lives at a time; whoever runs the game, or a test, makes it after
// the loop. It moves them on in the tweens' part of each frame, in the order in which they were started; so
// those that end in the same frame complete in that order.
class Tweens {
 public:
  explicit Tweens(Loop& loop);
  ~Tweens();
  Tweens(const Tweens&) = delete;
  static Tweens& Get();

  // Everywhere in the app, those inside sequences included. A nested one is completed only while it is under
  // way, not when its turn is still to come.
  static void Complete(const TweenTag& tag, Callbacks skipped = Callbacks::Run);
  static void Kill(const TweenTag& tag);
  // Those that write to it.
  static void KillTarget(const TweenTarget& target);

  // Those that play, are paused or kept; a sequence counts as one.
  size_t Count() const { return _tweens.size() - _holes; }

  Tween Add(std::unique_ptr<TweenNode> tween);
  // Out of the set, into a sequence.
  std::unique_ptr<TweenNode> Take(TweenNode& tween);
  void Remove(TweenNode& tween);
  // Plays from the next frame on, as the latest.
  void Start(TweenNode& tween);

  // Held during every call that may run code of the game. Memory is given back after the outermost one.
  class Call {
   public:
    Call() : _tweens(Get()) { ++_tweens._calls; }
    Call(const Call&) = delete;
    ~Call();

   private:
    Tweens& _tweens;
  };

 private:
  void Run();
  void KillAbandoned();
  template <class Test, class Change>
  static void ChangeThose(Test test, Change change);

  std::vector<std::unique_ptr<TweenNode>> _tweens;  // with holes where one has left
  size_t _holes = 0;
  std::vector<std::unique_ptr<TweenNode>> _gone;
  int _calls = 0;
  std::unique_ptr<Loop::Step> _step;
};

}  // namespace tidewheel
