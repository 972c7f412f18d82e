/*
 * Calls handlers that wrap plain functions, coroutines or nothing at all, and reads the outcome
 * from the returned task. The owner's scope decides whether a waiting call may go on. Captures and
 * arguments have to live as long as the run needs them, even when the handler itself is cleared
 * meanwhile.
 */
#include "engine/task/handler.h"

#include <gtest/gtest.h>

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
  // A call after the scope's end is cancelled as well and leaves the log as it was.
  EXPECT_EQ(handler("three").Status(), TaskStatus::Cancelled);
  EXPECT_EQ(log, "one!");
}

// Whatever the function does with the handler that it is in.
TEST(Handler, MayGoWhileItRuns) {
  Handler<void(std::string&)> now, later;
  now = [&now, tail = std::string("a tail that needs memory of its own")](std::string& text) {
    // Clears the handler whose function is running; the captured tail is read afterwards, so the
    // function must outlive this line.
    now = nullptr;
    text += tail;
  };
  std::string text;
  now(text).Forget();
  EXPECT_EQ(text, "a tail that needs memory of its own");

  Completion<> answer;
  later = [&, tail = text](std::string& copy) -> Task<> {
    later = nullptr;
    co_await answer.GetTask();
    text = copy + tail;
  };
  {
    std::string argument = "a copy of the argument, and ";
    // The argument dies at the closing brace, before the answer resumes the body, so the call
    // needs its own copy although the parameter is a reference.
    later(argument).Forget();
  }
  answer.Set();
  EXPECT_EQ(text, "a copy of the argument, and a tail that needs memory of its own");
}

TEST(Handler, GivesWhatTheFunctionGives) {
  struct {
    Handler<int(int)> handler;
    TaskStatus status;
  } cases[] = {
      {[](int i) { return i + 1; }, TaskStatus::Done},
      {[](int i) -> Task<int> { co_return i + 1; }, TaskStatus::Done},
      {[](int) -> int { throw std::runtime_error("no"); }, TaskStatus::Failed},
      {[](int) -> Task<int> {
         // The unreachable co_return is what makes this lambda a coroutine.
         throw Cancelled();
         co_return 0;
       },
       TaskStatus::Cancelled},
      {nullptr, TaskStatus::Cancelled},
  };
  for (auto& c : cases) {
    Task<int> task = c.handler(1);
    EXPECT_EQ(task.Status(), c.status) << &c - cases;
    if (c.status == TaskStatus::Done) EXPECT_EQ(task.Value(), 2);
    if (c.status == TaskStatus::Failed) EXPECT_TRUE(task.Failure());
  }
  // An empty handler without a result counts as done, while the empty one above, which owes an
  // int, is cancelled.
  EXPECT_EQ(Handler<void()>()().Status(), TaskStatus::Done);

  Loop loop;
  Task<> wait = Handler<void()>([] { return Seconds(1); })();
  EXPECT_EQ(wait.Status(), TaskStatus::Running);
  loop.Advance(1.1);
  EXPECT_EQ(wait.Status(), TaskStatus::Done);
}

}  // namespace
}  // namespace tidewheel
