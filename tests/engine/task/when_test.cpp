/*
 * Awaits several tasks at once and reads the order in which they end from a shared string. The
 * tasks of Stage append to it as they finish, fail or are cancelled. One test lets the loop
 * advance until all is over; the other gives up after half a second, through the task or through
 * its scope.
 */
#include <gtest/gtest.h>

#include "engine/base/log.h"
#include "engine/task/waits.h"

namespace tidewheel {
namespace {

struct Stage : Scoped {
  std::string log;

  Task<> ShowAsync(std::string name, double seconds) {
    try {
      co_await Seconds(seconds);
      log += name + ' ';
      if (name[0] == '!') throw std::runtime_error(name);
    } catch (const Cancelled&) {
      log += "no " + name + ' ';
      throw;
    }
  }
  Task<> AnyAsync() {
    try {
      // Task 1 throws after one second and still wins: its index is the result, its failure goes
      // to the log, and the other two run on.
      log +=
          std::to_string(co_await WhenAny({ShowAsync("a", 3), ShowAsync("!b", 1), ShowAsync("c", 2)})) + ' ';
    } catch (const Cancelled&) {
      log += "outer ";
      throw;
    }
  }
  Task<> AllAsync() {
    try {
      // The failure passed on is the first in the list, !a, though !b failed two seconds earlier.
      co_await WhenAll({ShowAsync("!a", 3), ShowAsync("!b", 1), ShowAsync("c", 2)});
    } catch (const std::exception& e) {
      log += fmt::format("failed: {} ", e.what());
    } catch (const Cancelled&) {
      log += "outer ";
      throw;
    }
  }
};

TEST(When, AnyEndsWithTheFirstAndAllWithTheLast) {
  std::vector<std::string> lines;
  auto before =
      SetLogListener([&](LogLevel, std::string_view, std::string_view text) { lines.emplace_back(text); });
  Loop loop;
  Stage stage;
  stage.AnyAsync().Forget();
  loop.Advance(4);
  EXPECT_EQ(stage.log, "!b 1 c a ");
  stage.log.clear();
  stage.AllAsync().Forget();
  loop.Advance(4);
  EXPECT_EQ(stage.log, "!b c !a failed: !a ");
  SetLogListener(before);
  EXPECT_EQ(lines, std::vector<std::string>(2, "task failed: !b"));  // which nobody took

  auto number = [](int i) -> Task<int> {
    // They end in reverse, after 3, 2 and 1 seconds, yet the values follow the list.
    co_await Seconds(3 - i);
    co_return i;
  };
  auto numbers = WhenAll(std::vector{number(0), number(1), number(2)});
  loop.Advance(4);
  EXPECT_EQ(numbers.Value(), (std::vector{0, 1, 2}));
  EXPECT_EQ(WhenAll(std::vector<Task<>>()).Status(), TaskStatus::Done);
}

// However it is given up, what it awaits ends first.
TEST(When, GivenUpWithAllThatItAwaits) {
  Loop loop;
  for (bool scope : {false, true}) {
    for (auto run : {&Stage::AnyAsync, &Stage::AllAsync}) {
      Stage stage;
      Task<> task = (stage.*run)();
      // Shorter than the shortest wait, so all three are still pending.
      loop.Advance(0.5);
      if (scope) {
        stage.EndScope();
      } else {
        task.Cancel();
      }
      EXPECT_EQ(stage.log, run == &Stage::AnyAsync ? "no a no !b no c outer " : "no !a no !b no c outer ");
    }
  }
}

}  // namespace
}  // namespace tidewheel
