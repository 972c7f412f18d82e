#pragma once

#include <array>
#include <cstdint>
#include <functional>
#include <memory>
#include <vector>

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
class Workers;

// The frames and the time of the game. One lives at a time; whoever runs the game, or a test, makes it.
class Loop {
 public:
  Loop();
  ~Loop();
  Loop(const Loop&) = delete;
  static Loop& Get() { return _running ? *_running : Missing(); }

  // Runs one frame, this many real seconds after the one before.
  void Frame(double seconds);
  // Runs frames of 1/60 s until this much time has passed, held or not. For tests.
  void Advance(double seconds);
  // The virtual clock: runs frames of 1/60 s as quickly as it can until `done` holds, or, giving false, until
  // this much time has passed. While the loop is held, no time passes: it sleeps until something is posted.
  bool RunUntil(const std::function<bool()>& done, double seconds);

  // Something that runs in each frame, in the order of adding within its phase, until the handle goes. A
  // failure is logged and the frame goes on.
  class Step {
   private:
    friend class Loop;
    std::shared_ptr<std::function<void()>> _run;
  };
  [[nodiscard]] std::unique_ptr<Step> Add(Phase phase, std::function<void()> run);

  // From any thread: runs this on the main thread, at the beginning of the next frame.
  void Post(std::function<void()> run);

  // While somebody holds it, an answer from outside the game is awaited: the virtual clock stands still.
  class Hold {
   public:
    Hold() : Hold(1) {}
    Hold(const Hold& other) : Hold(other._count) {}
    Hold& operator=(const Hold&) { return *this; }  // each keeps its own
    ~Hold() { *_holds -= _count; }

   protected:
    explicit Hold(int count) : _holds(Loop::Get()._holds), _count(count) { *_holds += count; }

   private:
    std::shared_ptr<int> _holds;
    int _count;
  };
  // Makes up for one hold: for somebody outside who lets game time pass before giving the awaited answer.
  class Unhold : public Hold {
   public:
    Unhold() : Hold(-1) {}
  };
  bool IsHeld() const { return *_holds > 0; }
  // Sleeps until something is posted, or for this many real seconds; whether something was.
  bool AwaitPost(double seconds);

  // What coroutines wait for on this loop.
  tidewheel::Waits& Waits() { return *_waits; }
  // What OnWorker runs on.
  tidewheel::Workers& Workers();

 private:
  friend class Time;
  [[noreturn]] static Loop& Missing();
  void Run(Phase phase);
  void RunPosted();

  static inline Loop* _running = nullptr;

  double _time = 0, _realTime = 0, _delta = 0, _realDelta = 0, _scale = 1;
  double _fixedStep = 0.02, _fixedTime = 0;
  int64_t _frame = 0;
  int _targetFrameRate = 60;
  std::shared_ptr<int> _holds = std::make_shared<int>();

  std::array<std::vector<std::weak_ptr<std::function<void()>>>, static_cast<size_t>(Phase::EndOfFrame) + 1>
      _steps;
  std::unique_ptr<tidewheel::Waits> _waits;
  struct Posted;
  std::unique_ptr<Posted> _posted;
  std::unique_ptr<tidewheel::Workers> _workers;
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
  // That of the fixed steps: goes on by a whole step at a time.
  static double Fixed() { return Loop::Get()._fixedTime; }
  static double FixedStep() { return Loop::Get()._fixedStep; }
  static void SetFixedStep(double seconds) { Loop::Get()._fixedStep = seconds; }
  static int TargetFrameRate() { return Loop::Get()._targetFrameRate; }
  static void SetTargetFrameRate(int frames) { Loop::Get()._targetFrameRate = frames; }
};

}  // namespace tidewheel
