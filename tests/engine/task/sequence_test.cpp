/*
 * Exercises coroutines that make a value when Next is called, using a machine that waits a second
 * before each number and fails after the last. A guard inside the body logs when the body is left,
 * which shows when and how often it cleans up. Next returns a task that holds the value, an empty
 * optional at the end, or the failure. Dropping the sequence or ending its scope destroys a
 * suspended body.
 */
#include "engine/task/sequence.h"

#include <gtest/gtest.h>

#include "engine/base/log.h"
#include "engine/task/waits.h"

namespace tidewheel {
namespace {

// Spins of a machine: 0, 1, 2, … one a second.
struct Machine : Scoped {
  std::string log;

  Sequence<int> Spins(int count) {
    // Lives in the coroutine frame, so it logs on a throw as well as on destruction at a wait or a
    // yield, but not if the body never began.
    struct AtEnd {
      std::string& log;
      ~AtEnd() { log += "end "; }
    } atEnd{log};
    for (int i = 0; i < count; ++i) {
      co_await Seconds(1);
      log += std::to_string(i) + ' ';
      co_yield i;
    }
    throw std::runtime_error("no more coins");
  }
};

TEST(Sequence, MakesEachValueWhenAskedAndCleansUp) {
  Loop loop;
  Machine machine;
  auto takeTwo = [](Sequence<int> spins) -> Task<int> {
    co_await spins.Next();
    // Finishing destroys the parameter, which drops the sequence at its second co_yield: the third
    // value is never made and "end " follows "1 ".
    co_return *co_await spins.Next();
  };
  auto task = takeTwo(machine.Spins(3));
  loop.Advance(1.5);
  EXPECT_EQ(machine.log, "0 ");
  loop.Advance(1);
  EXPECT_EQ(task.Value(), 1);
  EXPECT_EQ(machine.log, "0 1 end ");
}

TEST(Sequence, GivesItsEndAgainWhenAskedAgain) {
  Loop loop;
  Machine machine;
  auto spins = machine.Spins(0);
  EXPECT_EQ(Describe(spins.Next().Failure()), "no more coins");
  EXPECT_EQ(Describe(spins.Next().Failure()), "no more coins");
  auto none = []() -> Sequence<int> { co_return; }();
  for (int i = 0; i < 2; ++i) EXPECT_EQ(none.Next().Value(), std::nullopt);
  EXPECT_EQ(Sequence<int>().Next().Value(), std::nullopt);
}

TEST(Sequence, AskedTwiceForAValueGivesBothTheSame) {
  Loop loop;
  Machine machine;
  auto spins = machine.Spins(2);
  // The second call comes while the first still waits; both get 0 and the body moves on once, as
  // the log shows.
  auto first = spins.Next(), second = spins.Next();
  loop.Advance(1.1);
  EXPECT_EQ(first.Value(), 0);
  EXPECT_EQ(second.Value(), 0);
  EXPECT_EQ(machine.log, "0 ");
}

// Wherever it stands when it is abandoned: whoever awaits its value gets a cancellation, and it cleans up
// once.
TEST(Sequence, MayBeAbandonedAnywhere) {
  enum Where { NotBegun, Waiting, Yielded, ScopeEnded, ScopeEndedWaiting, Ended };
  for (int where = NotBegun; where <= Ended; ++where) {
    SCOPED_TRACE(where);
    Loop loop;
    Machine machine;
    auto spins = machine.Spins(1);
    Task<std::optional<int>> next;
    if (where != NotBegun) next = spins.Next();
    if (where == Yielded || where == ScopeEnded || where == Ended) loop.Advance(1.1);
    if (where == Ended) next = spins.Next();
    if (where == ScopeEnded || where == ScopeEndedWaiting) {
      machine.EndScope();
      EXPECT_EQ(machine.log, where == ScopeEnded ? "0 end " : "end ");
      EXPECT_EQ(spins.Next().Status(), TaskStatus::Cancelled);
    }
    // After an ended scope the body is gone already, and this must not log a second end.
    spins = {};
    if (where == Waiting) EXPECT_EQ(next.Status(), TaskStatus::Cancelled);
    if (where == Ended) EXPECT_EQ(Describe(next.Failure()), "no more coins");
    EXPECT_EQ(machine.log, where == NotBegun                                ? ""
                           : where == Waiting || where == ScopeEndedWaiting ? "end "
                                                                            : "0 end ");
  }
}

// The value's receiver drops the sequence inside the co_yield, and the operation drops itself.
TEST(Sequence, MayBeAbandonedFromInside) {
  Loop loop;
  Machine machine;
  Sequence<int> spins = machine.Spins(5), self;
  auto drop = [](Sequence<int>& spins) -> Task<> {
    co_await spins.Next();
    spins = {};
  };
  drop(spins).Forget();
  loop.Advance(1.1);
  EXPECT_EQ(machine.log, "0 end ");

  auto dropItself = [](Sequence<int>& self, std::string& log) -> Sequence<int> {
    // Dropping itself does not stop the running body; it gets as far as the co_yield, and the
    // pending Next is cancelled.
    self = {};
    log += "still ";
    co_yield 1;
    log += "never";
  };
  // The body starts at Next, when self already holds the sequence that it will drop.
  self = dropItself(self, machine.log);
  EXPECT_EQ(self.Next().Status(), TaskStatus::Cancelled);
  EXPECT_EQ(machine.log, "0 end still ");
}

TEST(Sequence, EndsBeforeWhoeverAwaitsItInTheSameScope) {
  struct Player : Machine {
    Sequence<int> spins;
    Task<> PlayAsync() {
      spins = Spins(5);
      try {
        while (co_await spins.Next()) continue;
      } catch (const Cancelled&) {
        // The sequence shares the player's scope and began later; its end is logged before this
        // handler runs.
        log += "player";
      }
    }
  };
  Loop loop;
  Player player;
  player.PlayAsync().Forget();
  player.EndScope();
  EXPECT_EQ(player.log, "end player");
}

}  // namespace
}  // namespace tidewheel
