#include "engine/task/task.h"

#include <gtest/gtest.h>

#include <string>

namespace tidewheel {
namespace {

struct Window : Scoped {
  std::string log;
  Completion<int> never;

  Task<int> InnerAsync() {
    try {
      co_return co_await never.GetTask();
    } catch (const Cancelled&) {
      log += "inner ";
      throw;
    }
  }
  Task<int> MiddleAsync() {
    try {
      co_return co_await InnerAsync() + 1;
    } catch (const Cancelled&) {
      log += "middle ";
      throw;
    }
  }
  Task<> OuterAsync() {
    try {
      co_await MiddleAsync();
    } catch (const Cancelled&) {
      log += "outer";
      throw;
    }
  }
};

TEST(Task, OwnersEndCancelsInnermostFirst) {
  Window window;
  Task<> task = window.OuterAsync();
  EXPECT_EQ(task.Status(), TaskStatus::Running);
  window.EndScope();
  EXPECT_EQ(task.Status(), TaskStatus::Cancelled);
  EXPECT_EQ(window.log, "inner middle outer");
}

}  // namespace
}  // namespace tidewheel
