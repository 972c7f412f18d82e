/*
 * Each frame moves the clocks on, runs posted work, catches up on fixed steps and then goes
 * through the other phases in order. Advance and RunUntil feed in frames of constant length
 * instead of measured ones. Only the posted queue is locked; clocks and steps belong to the thread
 * that runs the frames.
 */
#include "engine/task/loop.h"

#include <chrono>
#include <condition_variable>
#include <mutex>
#include <stdexcept>

#include "engine/task/guard.h"
#include "engine/task/waits.h"
#include "engine/task/workers.h"

namespace tidewheel {
namespace {

// After a longer pause the game goes on where it was, instead of leaping ahead.
constexpr double longestFrame = 1.0 / 3;

constexpr double virtualFrame = 1.0 / 60;

}  // namespace

struct Loop::Posted {
  std::mutex mutex;
  std::condition_variable arrived;
  std::vector<std::function<void()>> work;
};

Loop::Loop() : _waits(std::make_unique<tidewheel::Waits>(*this)), _posted(std::make_unique<Posted>()) {
  _running = this;
}

Loop::~Loop() {
  _workers.reset();  // they may still post
  _running = nullptr;
}

Loop& Loop::Missing() { throw std::logic_error("no game loop is there"); }

void Loop::Frame(double seconds) {
  ++_frame;
  _realDelta = seconds;
  _realTime += seconds;
  // Only game time is capped: a pause of 2 s at scale 1 gives a _delta of 1/3, while _realTime
  // goes on by 2.
  _delta = std::min(seconds, longestFrame) * _scale;
  RunPosted();
  constexpr double rounding = 1e-6;
  // From zero, with steps of 0.02 and a _delta of 0.05, steps run at 0.02 and 0.04; the remaining
  // 0.01 counts towards the next frame. The rounding keeps a step that is just due from slipping a
  // frame.
  for (double end = _time + _delta + rounding; _fixedTime + _fixedStep <= end;) {
    _fixedTime += _fixedStep;
    Run(Phase::FixedStep);
  }
  _time += _delta;
  for (int phase = static_cast<int>(Phase::Update); phase <= static_cast<int>(Phase::EndOfFrame); ++phase) {
    Run(static_cast<Phase>(phase));
  }
}

void Loop::Advance(double seconds) {
  // The margin absorbs summed rounding errors, so that one second gives 60 frames, not 61.
  for (double end = _realTime + seconds - virtualFrame / 1000; _realTime < end;) Frame(virtualFrame);
}

bool Loop::RunUntil(const std::function<bool()>& done, double seconds) {
  for (double end = _realTime + seconds - virtualFrame / 1000; !done();) {
    if (_realTime >= end) return false;
    // A frame a second even so: whoever holds the loop may have forgotten it.
    if (IsHeld() && AwaitPost(1)) {
      RunPosted();
    } else {
      Frame(virtualFrame);
    }
  }
  return true;
}

std::unique_ptr<Loop::Step> Loop::Add(Phase phase, std::function<void()> run) {
  auto step = std::make_unique<Step>();
  step->_run = std::make_shared<std::function<void()>>(std::move(run));
  _steps[static_cast<size_t>(phase)].push_back(step->_run);
  return step;
}

void Loop::Run(Phase phase) {
  auto& steps = _steps[static_cast<size_t>(phase)];
  // By index, with the size read anew: a step may add others to this phase, which can move the
  // vector.
  for (size_t i = 0; i < steps.size(); ++i) {
    auto run = steps[i].lock();  // keeps it while it runs, even if its handle goes
    if (!run) continue;
    try {
      (*run)();
    } catch (...) {
      LogFailure("Loop", "a step of the frame");
    }
  }
  std::erase_if(steps, [](auto& step) { return step.expired(); });
}

void Loop::Post(std::function<void()> run) {
  std::lock_guard lock(_posted->mutex);
  _posted->work.push_back(std::move(run));
  _posted->arrived.notify_one();
}

void Loop::RunPosted() {
  std::vector<std::function<void()>> work;
  {
    std::lock_guard lock(_posted->mutex);
    // Taken out so that it runs unlocked and may itself post; that waits for the next call.
    work.swap(_posted->work);
  }
  for (auto& run : work) {
    try {
      run();
    } catch (...) {
      LogFailure("Loop", "work handed to the main thread");
    }
  }
}

bool Loop::AwaitPost(double seconds) {
  std::unique_lock lock(_posted->mutex);
  return _posted->arrived.wait_for(lock, std::chrono::duration<double>(seconds),
                                   [this] { return !_posted->work.empty(); });
}

tidewheel::Workers& Loop::Workers() {
  if (!_workers) _workers = std::make_unique<tidewheel::Workers>("Loop", 4);
  return *_workers;
}

}  // namespace tidewheel
