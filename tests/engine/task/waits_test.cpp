/*
 * Checks in which frame each kind of wait ends, in what order, and what becomes of it when its
 * owner, its loop, its condition or a cancel token cuts in. Frames are run by hand, and coroutines
 * note where they went on. A wait needs a loop when it begins and belongs to the scope of the
 * operation that awaits it, so it can be cancelled even after the loop is gone.
 */
#include "engine/task/waits.h"

#include <gtest/gtest.h>

#include "engine/base/log.h"

namespace tidewheel {
namespace {

// Notes in which frame, and at what time, a wait ended that was begun in the middle of frame 10's updates.
struct Noted {
  int64_t frame = 0;
  double time = 0;
};

template <class MakeWait>
Task<> Note(MakeWait makeWait, Noted& noted) {
  co_await makeWait();
  noted = {Time::Frame() - 10, Time::Now()};
}

TEST(Waits, EndInTheirFrame) {
  Loop loop;
  // At scale 2 a frame of 1/60 s moves game time by 1/30 s, so one game second takes 30 frames and
  // one real second 60.
  Time::SetScale(2);
  Time::SetFixedStep(0.1);
  // Nine frames, so that the step below first runs in frame 10, from which Note counts.
  loop.Advance(9 / 60.0);
  Noted next, third, zero, short_, scaled, real, fixed, end, condition;
  auto step = loop.Add(Phase::Update, [&, begun = false]() mutable {
    // The step runs again in later frames, but the waits may be begun just once.
    if (std::exchange(begun, true)) return;
    Note([] { return NextFrame(); }, next).Forget();
    Note([] { return Frames(3); }, third).Forget();
    Note([] { return Seconds(0); }, zero).Forget();
    Note([] { return Seconds(0.001); }, short_).Forget();
    Note([] { return Seconds(1); }, scaled).Forget();
    Note([] { return RealSeconds(1); }, real).Forget();
    Note([] { return FixedStep(); }, fixed).Forget();
    Note([] { return EndOfFrame(); }, end).Forget();
    Note([] { return Until([] { return Time::Frame() >= 15; }); }, condition).Forget();
  });
  loop.Advance(2);
  EXPECT_EQ(next.frame, 1);
  EXPECT_EQ(third.frame, 3);
  EXPECT_EQ(zero.frame, 1);
  EXPECT_EQ(short_.frame, 1);
  EXPECT_EQ(scaled.frame, 30);
  EXPECT_EQ(real.frame, 60);
  EXPECT_EQ(fixed.frame, 2);  // the game time of frame 12 is 0.4
  EXPECT_EQ(end.frame, 0);
  EXPECT_EQ(condition.frame, 5);
}

TEST(Waits, GoOnInTheOrderOfTheirBeginning) {
  Loop loop;
  std::string log;
  auto count = [](std::string& log, char name, int first) -> Task<> {
    co_await Frames(first);
    for (;;) {
      log += name;
      co_await NextFrame();
    }
  };
  // In frame 1 a and c go on. The wait of b began before their next ones, so frames 2 and 3 both
  // give b, a, c: ac, bac, bac.
  for (char name : {'a', 'b', 'c'}) count(log, name, name == 'b' ? 2 : 1).Forget();
  loop.Advance(3 / 60.0);
  EXPECT_EQ(log, "acbacbac");
}

// Waits that are destroyed by what runs in the same phase.
TEST(Waits, EndWithTheirOwnerInTheMiddleOfAPhase) {
  struct Owner : Scoped {
    Task<> WaitAsync(int kind) {
      switch (kind) {
        case 0:
          co_await NextFrame();
          break;
        case 1:
          co_await Seconds(0);
          break;
        case 2:
          co_await RealSeconds(5);
          break;
        case 3:
          co_await Until([] { return true; });
          break;
        case 4:
          co_await EndOfFrame();
          break;
        case 5:
          co_await FixedStep();
          break;
      }
      ADD_FAILURE() << "a wait of kind " << kind << " went on after its owner's end";
    }
  };
  for (int killer = 0; killer < 6; ++killer) {
    SCOPED_TRACE(killer);
    Loop loop;
    auto owner = MakeOwned<Owner>();
    // Belongs to no owner, so it survives the end that it brings about in the middle of the phase.
    auto kill = [](Owned<Owner>& owner, int kind) -> Task<> {
      if (kind == 0) co_await NextFrame();
      if (kind == 1) co_await Seconds(0);
      if (kind == 2) co_await RealSeconds(0);
      if (kind == 3) co_await Until([] { return true; });
      if (kind == 4) co_await EndOfFrame();
      if (kind == 5) co_await FixedStep();
      owner = {};
    };
    // Of its own kind, some begin before it and some after: all end with the owner.
    kill(owner, killer).Forget();
    std::vector<Task<>> waits;
    for (int i = 0; i < 3; ++i) waits.push_back(owner->WaitAsync(killer));
    // A wait that is still five seconds from its end must be cancelled as well.
    waits.push_back(owner->WaitAsync(2));
    loop.Frame(0.1);
    for (auto& wait : waits) EXPECT_EQ(wait.Status(), TaskStatus::Cancelled);
  }
}

TEST(Waits, ConditionMayEndItsOwnWaitOrFail) {
  Loop loop;
  struct Owner : Scoped {
    Task<> UntilAsync(std::function<bool()> condition) { co_await Until(std::move(condition)); }
  };
  auto owner = MakeOwned<Owner>();
  std::string text = "kept as long as the condition runs";
  Task<> ended = owner->UntilAsync([&owner, text] {
    // Destroys the owner of the wait that is calling this condition; text is read next, so the
    // function must stay alive until it returns.
    owner = {};
    return text.empty();
  });
  Owner other;
  // What the condition throws becomes the failure of the awaiting task.
  Task<> failed = other.UntilAsync([]() -> bool { throw std::runtime_error("no such reel"); });
  loop.Frame(0.1);
  EXPECT_EQ(ended.Status(), TaskStatus::Cancelled);
  EXPECT_EQ(Describe(failed.Failure()), "no such reel");
}

TEST(Waits, OutliveTheirLoop) {
  Scoped owner;
  std::vector<Task<>> waits;
  auto wait = [](int kind) -> Task<> {
    if (kind == 0) co_await NextFrame();
    if (kind == 1) co_await Seconds(1);
    if (kind == 2) co_await Until([] { return false; });
  };
  {
    Loop loop;
    // Puts the free operations into the owner's scope, so that they can be cancelled after the
    // loop is gone.
    Scope::Enter enter(owner.GetScope());
    for (int kind = 0; kind < 3; ++kind) waits.push_back(wait(kind));
  }
  owner.EndScope();
  for (auto& task : waits) EXPECT_EQ(task.Status(), TaskStatus::Cancelled);

  // Without a loop the wait fails, and the task has not been left half asleep.
  EXPECT_EQ(Describe(wait(0).Failure()), "no game loop is there");
  // The failed wait must also have restored the current scope.
  EXPECT_EQ(&Scope::Current(), &Scope::Root());
}

TEST(Waits, TokenEndsOnlyTheWait) {
  Loop loop;
  // The inner source is linked to the outer one's token, so cancelling outer ends the waits that
  // were given inner's.
  CancelSource outer, inner({outer.Token()});
  std::string log;
  auto operation = [](std::string& log) -> Task<> {
    co_await Seconds(1);
    log += "done";
  };
  // The token ends this wait on the task; the operation itself isn't touched and logs "done" a
  // second after its start.
  auto wait = [](Task<> task, CancelToken token) -> Task<> { co_await task.With(token); };
  auto pause = [](CancelToken token) -> Task<> { co_await Seconds(1).With(token); };
  Task<> task = operation(log), waits[] = {wait(task, inner.Token()), pause(inner.Token())};
  outer.Cancel();
  for (auto& each : waits) EXPECT_EQ(each.Status(), TaskStatus::Cancelled);
  // A token that is cancelled already ends a new wait at once.
  EXPECT_EQ(pause(inner.Token()).Status(), TaskStatus::Cancelled);
  loop.Advance(1.1);
  EXPECT_EQ(log, "done");
}

}  // namespace
}  // namespace tidewheel
