#pragma once

#include "slots/framework/render_task.h"
#include "slots/legacy/reel.h"

namespace tidewheel::legacy {

using slots::RenderTaskRef;
using Layout = std::vector<std::vector<std::string>>;  // the symbols of each reel, the lowest first

// A slot machine: its reels, and what a spin looks like on them. Titles derive from it and replace steps.
class Slots : public Component {
 public:
  void StartSpin();
  void AbortSpin();  // lands on what was shown last
  virtual void Spin();
  virtual void Snap();
  virtual void SetResult(const Layout& result);
  void SetOffset(const std::vector<bool>& halfCells);
  // Some reels spin once more: those whose entry isn't empty.
  void Respin(const Layout& result);
  // Runs once, 0.1 s after the last reel has landed.
  void OnceSpinFinished(Handler<void()> callback);
  // None: the layout of the scene.
  virtual void RenderInitial(const Layout& layout);

  // What the data of an event "spin" looks like. The reels turn already.
  virtual RenderTaskRef RenderSpinAsync(const Json& spinData);
  // The winning symbols of these lines, until the next spin.
  virtual void RenderWinning(const Json& lines);
  virtual TweenSequence RenderScatter(const Json& positions);
  virtual void StopWinRendering();

  bool SkipIdleSpinning = false, AutoSnap = false;  // the player's speed
  int lastRounds = 0;                               // of a bought re-spin: those already played

 protected:
  std::vector<Ref<Reel>> reels, extraReels;

  BOOST_DESCRIBE_CLASS(Slots, (Component), (), (reels, extraReels), ())
};

}  // namespace tidewheel::legacy
