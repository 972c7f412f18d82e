#include "engine/task/loop.h"

#include <chrono>
#include <exception>
#include <stdexcept>

#include "engine/base/log.h"
#include "engine/task/waits.h"

namespace tidewheel {
namespace {

Loop* running = nullptr;

// After a longer pause the game goes on where it was, instead of leaping ahead.
constexpr double longestFrame = 1.0 / 3;

}  // namespace

Loop::Loop() : _waits(std::make_unique<tidewheel::Waits>(*this)) { running = this; }
Loop::~Loop() { running = nullptr; }

Loop& Loop::Get() {
  if (!running) throw std::logic_error("no game loop is there");
  return *running;
}

void Loop::Frame(double seconds) {
  ++_frame;
  _realDelta = seconds;
  _realTime += seconds;
  _delta = std::min(seconds, longestFrame) * _scale;
  RunPosted();
  for (double end = _time + _delta; _fixedTime + _fixedStep <= end;) {
    _fixedTime += _fixedStep;
    Run(Phase::FixedStep);
  }
  _time += _delta;
  for (int phase = static_cast<int>(Phase::Update); phase <= static_cast<int>(Phase::EndOfFrame); ++phase) {
    Run(static_cast<Phase>(phase));
  }
}

void Loop::Advance(double seconds) {
  constexpr double frame = 1.0 / 60;
  for (double end = _realTime + seconds - frame / 1000; _realTime < end;) Frame(frame);
}

std::unique_ptr<Loop::Step> Loop::Add(Phase phase, std::function<void()> run) {
  auto step = std::make_unique<Step>(std::move(run));
  _steps[static_cast<size_t>(phase)].Add(*step);
  return step;
}

void Loop::Run(Phase phase) {
  auto& steps = _steps[static_cast<size_t>(phase)];
  for (Step* step = steps.First(); step; step = steps.After(*step)) {
    try {
      step->_run();
    } catch (...) {
      LogError("Loop", "a step of the frame failed: {}", Describe(std::current_exception()));
    }
  }
}

void Loop::Post(std::function<void()> run) {
  std::lock_guard lock(_mutex);
  _posted.push_back(std::move(run));
  _somethingPosted.notify_one();
}

void Loop::RunPosted() {
  std::vector<std::function<void()>> posted;
  {
    std::lock_guard lock(_mutex);
    posted.swap(_posted);
  }
  for (auto& run : posted) {
    try {
      run();
    } catch (...) {
      LogError("Loop", "work handed to the main thread failed: {}", Describe(std::current_exception()));
    }
  }
}

void Loop::AwaitPost(double seconds) {
  std::unique_lock lock(_mutex);
  _somethingPosted.wait_for(lock, std::chrono::duration<double>(seconds),
                            [this] { return !_posted.empty(); });
}

Loop::Hold::Hold() { ++Loop::Get()._holds; }
Loop::Hold::~Hold() {
  if (running) --running->_holds;
}

}  // namespace tidewheel
