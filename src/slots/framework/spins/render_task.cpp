/*
 * Builds steps from a function that shows and one that speeds up, and groups them in turn or side
 * by side. The variants for tweens, timescale and delays all end in the same Step, whose two
 * functions work on what they have captured. A group passes the wish for speed on: a sequence to
 * the step on show, a join to all its members.
 */
#include "slots/framework/spins/render_task.h"

#include "engine/task/waits.h"
#include "engine/tween/sequence.h"

namespace tidewheel::slots {
namespace {

class Step : public IRenderTask {
 public:
  Step(Handler<void()> show, render_task::SpeedUp speedUp)
      : _show(std::move(show)), _speedUp(std::move(speedUp)) {}

  Task<> Render() override { return _show(); }
  void SpeedUp() override {
    // Without a function the step lets the wish pass.
    if (_speedUp) _speedUp();
  }

 private:
  Handler<void()> _show;
  render_task::SpeedUp _speedUp;
};

// The speed of the game, which is back to normal when this goes.
struct GameSpeed {
  explicit GameSpeed(bool& isRunning) : isRunning(isRunning) { isRunning = true; }
  ~GameSpeed() {
    isRunning = false;
    Time::SetScale(1);
  }
  bool& isRunning;
};

}  // namespace

RenderTaskRef render_task::Create(Handler<void()> show, SpeedUp speedUp) {
  return std::make_shared<Step>(std::move(show), std::move(speedUp));
}

RenderTaskRef render_task::Create(const Tween& tween, SpeedUp speedUp) {
  return Create([tween] { return tween.With({}); }, std::move(speedUp));
}

RenderTaskRef render_task::CreateSpeedUpByComplete(const Tween& tween) {
  return Create(tween, [tween] { tween.Complete(); });
}

RenderTaskRef render_task::CreateSpeedUpByTimescale(Handler<void()> show, float timescale) {
  // Both functions share this flag: a wish that comes before the show starts or after it ends must
  // not touch the speed of the game.
  auto isRunning = std::make_shared<bool>(false);
  return Create(
      [show = std::move(show), isRunning]() -> Task<> {
        // Lives in the coroutine, so that the speed goes back to 1 also when show() throws.
        GameSpeed speed(*isRunning);
        co_await show();
      },
      [isRunning, timescale] {
        if (*isRunning) Time::SetScale(timescale);
      });
}

RenderTaskRef render_task::Delay(double seconds) {
  return CreateSpeedUpByComplete(MakeSequence().Wait(seconds).SetRealTime());
}

RenderTaskRef render_task::DelayNoSpeedUp(double seconds) {
  return Create(MakeSequence().Wait(seconds).SetRealTime());
}

// The coroutine holds `self`, so the sequence stays alive even if its owner lets go of it halfway.
Task<> SequenceRenderTask::RenderAsync(std::shared_ptr<SequenceRenderTask> self) {
  struct Forget {
    ~Forget() { current = nullptr; }
    RenderTaskRef& current;
  } forget{self->_current};
  for (const Step& step : self->_steps) {
    self->_current = co_await step();
    // A step may turn out to be nothing; then the next one has its turn at once.
    if (self->_current) co_await self->_current->Render();
  }
}

void SequenceRenderTask::SpeedUp() {
  // The copy keeps the step alive, even if speeding it up ends it and clears _current.
  if (RenderTaskRef current = _current) current->SpeedUp();
}

Task<> JoinRenderTask::Render() {
  std::vector<Task<>> shown;
  for (const RenderTaskRef& each : _tasks) {
    if (each) shown.push_back(each->Render());
  }
  return WhenAll(std::move(shown));
}

void JoinRenderTask::SpeedUp() {
  for (const RenderTaskRef& each : _tasks) {
    if (each) each->SpeedUp();
  }
}

}  // namespace tidewheel::slots
