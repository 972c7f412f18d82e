#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "engine/tween/tween.h"

namespace tidewheel::slots {

// One step of what a result looks like: the reels that stop, a win, a window, a pause.
class IRenderTask {
 public:
  virtual ~IRenderTask() = default;
  // Shows it, and ends when it is over. Once only.
  virtual Task<> Render() = 0;
  // The player wants to go on. It may come at any moment, and the step may let it pass.
  virtual void SpeedUp() = 0;
};
// None: nothing to show.
using RenderTaskRef = std::shared_ptr<IRenderTask>;

// Ways to make a step. What is to be done may wait, as handlers do.
namespace render_task {

using SpeedUp = std::function<void()>;

RenderTaskRef Create(Handler<void()> show, SpeedUp speedUp = {});
// Plays the tween to its end. A wish to go on leaves it alone, or completes it with its callbacks.
RenderTaskRef Create(const Tween& tween, SpeedUp speedUp = {});
RenderTaskRef CreateSpeedUpByComplete(const Tween& tween);
// Who wants to go on makes the whole game so many times as fast, until the step has ended, however it ends.
RenderTaskRef CreateSpeedUpByTimescale(Handler<void()> show, float timescale);
// In real time, whatever the speed of the game.
RenderTaskRef Delay(double seconds);
RenderTaskRef DelayNoSpeedUp(double seconds);

}  // namespace render_task

// Steps one after the other. Each is made when its turn has come, so that it can go by what the one before
// has left; the wish to go on reaches the one that is shown.
class SequenceRenderTask : public IRenderTask, public std::enable_shared_from_this<SequenceRenderTask> {
 public:
  using Step = Handler<RenderTaskRef()>;
  explicit SequenceRenderTask(std::vector<Step> steps) : _steps(std::move(steps)) {}

  Task<> Render() override { return RenderAsync(shared_from_this()); }
  void SpeedUp() override;

 private:
  static Task<> RenderAsync(std::shared_ptr<SequenceRenderTask> self);

  std::vector<Step> _steps;
  RenderTaskRef _current;
};

// Steps side by side; it ends with the last of them.
class JoinRenderTask : public IRenderTask {
 public:
  explicit JoinRenderTask(std::vector<RenderTaskRef> tasks) : _tasks(std::move(tasks)) {}

  Task<> Render() override;
  void SpeedUp() override;

 private:
  std::vector<RenderTaskRef> _tasks;
};

}  // namespace tidewheel::slots
