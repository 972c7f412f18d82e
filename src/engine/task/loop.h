#pragma once

#include <array>
#include <condition_variable>
#include <cstdint>
#include <functional>
#include <memory>
#include <mutex>
#include <vector>

#include "engine/base/list.h"

namespace tidewheel {

// The parts of a frame, in their order. Fixed steps run as often as their time has passed, perhaps not at
// all.
enum class Phase {
  FixedStep,
  Update,
  Waits,
  Animators,
  Tweens,
  LateUpdate,
  Destruction,
  Layout,
  Draw,
  EndOfFrame
};

class Waits;

// The frames and the time of the game. One lives at a time; whoever runs the game, or a test, makes it.
class Loop {
 public:
  Loop();
  ~Loop();
  Loop(const Loop&) = delete;
  static Loop& Get();

  // Runs one frame, this many real seconds after the one before.
  void Frame(double seconds);
  // Runs frames of 1/60 s until this much time has passed. For tests and the driver.
  void Advance(double seconds);

  // Something that runs in each frame, in the order of adding within its phase, until the handle goes. A
  // failure is logged and the frame goes on.
  class Step : public Link {
   public:
    explicit Step(std::function<void()> run) : _run(std::move(run)) {}

   private:
    friend class Loop;
    std::function<void()> _run;
  };
  [[nodiscard]] std::unique_ptr<Step> Add(Phase phase, std::function<void()> run);

  // From any thread: runs this on the main thread, at the beginning of the next frame.
  void Post(std::function<void()> run);

  // While somebody holds it, an answer from outside the game is awaited: a virtual clock stands still.
  class Hold {
   public:
    Hold();
    Hold(const Hold&) : Hold() {}
    ~Hold();
  };
  bool IsHeld() const { return _holds > 0; }
  // Sleeps until something is posted, or for this many real seconds.
  void AwaitPost(double seconds);

  // What coroutines wait for on this loop.
  tidewheel::Waits& Waits() { return *_waits; }

 private:
  friend class Time;
  void Run(Phase phase);
  void RunPosted();

  double _time = 0, _realTime = 0, _delta = 0, _realDelta = 0, _scale = 1;
  double _fixedStep = 0.02, _fixedTime = 0;
  int64_t _frame = 0;
  int _targetFrameRate = 60;
  int _holds = 0;

  std::array<List<Step>, static_cast<size_t>(Phase::EndOfFrame) + 1> _steps;
  std::unique_ptr<tidewheel::Waits> _waits;
  std::mutex _mutex;
  std::condition_variable _somethingPosted;
  std::vector<std::function<void()>> _posted;
};

// The time of the running game, in seconds.
class Time {
 public:
  static double Now() { return Loop::Get()._time; }       // scaled
  static double Real() { return Loop::Get()._realTime; }  // since the start
  static double Delta() { return Loop::Get()._delta; }    // of this frame, scaled
  static double RealDelta() { return Loop::Get()._realDelta; }
  static int64_t Frame() { return Loop::Get()._frame; }
  static double Scale() { return Loop::Get()._scale; }
  static void SetScale(double scale) { Loop::Get()._scale = scale; }
  static double FixedStep() { return Loop::Get()._fixedStep; }
  static void SetFixedStep(double seconds) { Loop::Get()._fixedStep = seconds; }
  static int TargetFrameRate() { return Loop::Get()._targetFrameRate; }
  static void SetTargetFrameRate(int frames) { Loop::Get()._targetFrameRate = frames; }
};

}  // namespace tidewheel
