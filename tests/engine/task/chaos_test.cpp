/*
 * Drives coroutines, routines, sequences, completions and a cancel source through random but
 * repeatable interleavings. Each turn of the test begins an action and then runs a frame;
 * operations resumed by either act again from inside, so changes nest within one another. They
 * share the pools of owners, tasks and completions, which lets an operation destroy what it or its
 * caller is waiting for. The run passes when the count of waiting tasks is back where it began.
 */
#include <gtest/gtest.h>

#include <random>

#include "engine/task/handler.h"
#include "engine/task/routines.h"
#include "engine/task/sequence.h"
#include "engine/task/waits.h"

namespace tidewheel {
namespace {

// Owners whose operations await all that there is. After each wait, however it ended, they do more of the
// same: start, cancel, complete, destroy. The sanitizers watch.
class Chaos {
 public:
  explicit Chaos(unsigned seed) : _random(seed) {
    for (auto& owner : _owners) owner = MakeOwned<Owner>();
  }

  void Act() {
    // Act is re-entered from coroutines and conditions that run inside an action, so the depth is
    // capped: at most five actions nest.
    if (_depth > 4) return;
    ++_depth;
    ActNow();
    --_depth;
  }

  void End() {
    // Above the cap Act does nothing, so operations that catch their cancellation here can't put
    // new owners into the array being cleared.
    _depth = 100;
    for (auto& owner : _owners) owner = {};
  }

 private:
  struct Owner : Scoped {
    Routines routines;
    Sequence<std::string> sequence;

    Task<std::string> RunAsync(Chaos* chaos, std::string name) {
      for (int i = chaos->Any(4); i >= 0; --i) {
        try {
          co_await chaos->Wait(chaos->Any(13));
        } catch (...) {
          chaos->Act();
          // About half of the exceptions are swallowed, cancellations too, so the loop may try
          // another wait after its scope has ended.
          if (chaos->Any(2)) throw;
        }
        chaos->Act();
      }
      // The parameter must still be whole after the waits; forty characters exceed the usual
      // in-place string buffers, so the text lives on the heap.
      EXPECT_EQ(name.size(), 40);
      if (chaos->Any(5) == 0) throw Cancelled();
      co_return name;
    }
    Sequence<std::string> Values(Chaos* chaos, std::string name) {
      for (int i = chaos->Any(4); i >= 0; --i) {
        if (chaos->Any(2)) co_await chaos->Wait(chaos->Any(8));
        chaos->Act();
        co_yield name;
        chaos->Act();
      }
    }
  };

  void ActNow() {
    auto& owner = _owners[Any(3)];
    auto& task = _tasks[Any(8)];
    auto& completion = _completions[Any(3)];
    switch (Any(14)) {
      case 0:
        owner = MakeOwned<Owner>();
        return;
      case 1:
        if (owner) owner->EndScope();
        return;
      case 2:
        return task.Cancel();
      case 3:
        completion = {};
        return;
      case 4:
        completion.Set(Text());
        return;
      case 5:
        completion.Cancel();
        return;
      case 6:
        return _source.Cancel();
      case 7:
        _source = {};
        return;
      case 8:
        if (owner) owner->sequence = owner->Values(this, Text());
        return;
      case 9:
        if (owner) owner->routines.StopAll();
        return;
      case 10:
        if (owner) owner->routines.Start({*owner, [this] { return Wait(Any(13)); }}).Forget();
        return;
      default:
        if (!owner) return;
        auto started = owner->RunAsync(this, Text());  // which may replace the owner and the task
        task = started;
    }
  }

  // Free operations belong to whoever calls them.
  Task<> Wait(int kind) { return Await(this, kind); }
  static Task<> Await(Chaos* chaos, int kind) {
    switch (kind) {
      case 0:
        co_return co_await NextFrame();
      case 1:
        co_return co_await Seconds(0.15).With(chaos->_source.Token());
      case 2:
        // The condition acts too, so it can destroy the owner of the very wait that is evaluating
        // it.
        co_return co_await Until([=] { return chaos->Act(), chaos->Any(3) == 0; });
      case 3:
        co_return co_await EndOfFrame();
      case 4:
        co_return co_await FixedStep();
      case 5:
      case 6:
        co_await chaos->_completions[chaos->Any(3)].GetTask();
        co_return;
      case 7:
        co_await chaos->_tasks[chaos->Any(8)].With(chaos->_source.Token());
        co_return;
      case 8:
        // Any(8) gives 0 to 7, so the inner waits can't be another WhenAny or WhenAll.
        co_await WhenAny({Await(chaos, chaos->Any(8)), Await(chaos, chaos->Any(8))});
        co_return;
      case 9:
        co_return co_await WhenAll({Await(chaos, chaos->Any(8)), Await(chaos, chaos->Any(8))});
      case 10:
        if (auto& owner = chaos->_owners[chaos->Any(3)]) co_await owner->sequence.Next();
        co_return;
      case 11:
        co_return co_await chaos->_tasks[chaos->Any(8)].WhenEnded();
      default:
        if (auto& owner = chaos->_owners[chaos->Any(3)]) co_await owner->RunAsync(chaos, chaos->Text());
    }
  }

  int Any(int count) { return static_cast<int>(_random() % count); }
  std::string Text() { return std::string(40, static_cast<char>('a' + Any(26))); }

  std::mt19937 _random;
  int _depth = 0;
  Owned<Owner> _owners[3];
  Task<std::string> _tasks[8];
  Completion<std::string> _completions[3];
  CancelSource _source;
};

TEST(Chaos, LeavesNothingBehind) {
  // Compared with the count at the start, not with zero, since earlier tasks may still be waiting.
  const int before = RunningTask::WaitingCount();
  for (unsigned seed = 0; seed < 100; ++seed) {
    Loop loop;
    Chaos chaos(seed);
    for (int i = 0; i < 40; ++i) {
      chaos.Act();
      loop.Frame(0.1);
    }
    chaos.End();
    loop.Frame(0.1);
    ASSERT_EQ(RunningTask::WaitingCount(), before) << "seed " << seed;
  }
}

}  // namespace
}  // namespace tidewheel
