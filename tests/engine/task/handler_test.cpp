#include "engine/task/handler.h"

#include <gtest/gtest.h>

#include "engine/task/sequence.h"
#include "engine/task/waits.h"

namespace tidewheel {
namespace {

TEST(Handler, WaitsInTheScopeOfWhoHandedItOver) {
  Loop loop;
  Scoped owner;
  std::string log;
  Handler<void(const std::string&)> handler(
      owner, [&log, tail = std::string("!")](const std::string& text) -> Task<> {
        co_await Seconds(1);
        log += text + tail;
      });
  auto first = handler("one");
  loop.Advance(1.1);
  EXPECT_EQ(log, "one!");
  auto second = handler("two");
  owner.EndScope();
  EXPECT_EQ(second.Status(), TaskStatus::Cancelled);
  EXPECT_EQ(handler("three").Status(), TaskStatus::Cancelled);
  EXPECT_EQ(log, "one!");
}

Sequence<int> Count(std::string& log) {
  struct AtEnd {
    std::string& log;
    ~AtEnd() { log += "end"; }
  } atEnd{log};
  for (int i = 0;; ++i) {
    co_await Seconds(1);
    log += std::to_string(i);
    co_yield i;
  }
}

TEST(Sequence, MakesEachValueWhenAskedAndCleansUp) {
  Loop loop;
  std::string log;
  auto take = [](std::string& log) -> Task<int> {
    auto counts = Count(log);
    co_await counts.Next();
    co_return *co_await counts.Next();
  };
  auto task = take(log);
  loop.Advance(1.5);
  EXPECT_EQ(log, "0");
  loop.Advance(1);
  EXPECT_EQ(task.Value(), 1);
  EXPECT_EQ(log, "01end");
}

}  // namespace
}  // namespace tidewheel
