/*
 * Checks who ends a task, in what order, and what the awaiting code sees. Tests start coroutines
 * from owners with a scope, leave them waiting and then set the answer, cancel the task or end the
 * scope. Awaiting code resumes inside that very call, so the log can be compared right after it.
 * Cancellation arrives as an exception at the wait, which lets a coroutine log it, swallow it or
 * pass it on.
 */
#include "engine/task/task.h"

#include <gtest/gtest.h>

#include <string>
#include <vector>

#include "engine/base/log.h"
#include "engine/task/waits.h"

namespace tidewheel {
namespace {

// Something with operations of its own, each a chain of three that awaits an answer.
struct Window : Scoped {
  explicit Window(std::string& log) : log(log) {}
  std::string& log;
  Completion<int> answer;

  Task<int> InnerAsync() {
    try {
      co_return co_await answer.GetTask();
    } catch (const Cancelled&) {
      log += "inner ";
      // Rethrown so that this task ends as cancelled and not with a value.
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
      log += std::to_string(co_await MiddleAsync());
    } catch (const Cancelled&) {
      log += "outer";
      throw;
    }
  }
};

TEST(Task, OwnersEndCancelsInnermostFirst) {
  std::string log;
  Task<> task;
  {
    auto window = MakeOwned<Window>(log);
    task = window->OuterAsync();
    EXPECT_EQ(task.Status(), TaskStatus::Running);
  }
  EXPECT_EQ(task.Status(), TaskStatus::Cancelled);
  EXPECT_EQ(log, "inner middle outer");
}

struct Service : Scoped {
  std::string log;
  Completion<> answer;

  Task<> BuyAsync() {
    co_await answer.GetTask();
    log += "bought";
  }
};

TEST(Task, OperationOfAServiceOutlivesTheWindowThatAwaitsIt) {
  struct Store : Scoped {
    Task<> BuyAsync(Service& service) { co_await service.BuyAsync(); }
  };
  Service service;
  auto store = MakeOwned<Store>();
  Task<> wait = store->BuyAsync(service);
  store = {};
  // The store's operation is cancelled, but the one it awaited belongs to the service's scope and
  // still finishes below.
  EXPECT_EQ(wait.Status(), TaskStatus::Cancelled);
  service.answer.Set();
  EXPECT_EQ(service.log, "bought");
}

TEST(Task, GivesEachCallerItsValue) {
  Completion<std::string> answer;
  std::vector<std::string> got;
  auto ask = [](Task<std::string> task, std::vector<std::string>& got) -> Task<> {
    got.push_back(co_await task);
  };
  ask(answer.GetTask(), got).Forget();
  ask(answer.GetTask(), got).Forget();
  EXPECT_TRUE(answer.Set("first"));
  EXPECT_FALSE(answer.Set("second"));
  EXPECT_FALSE(answer.Cancel());
  ask(answer.GetTask(), got).Forget();
  EXPECT_EQ(got, std::vector<std::string>(3, "first"));
}

TEST(Task, WhoeverAwaitsGoesOnInsideTheCallThatEndsTheWait) {
  std::string log;
  Window window(log);
  window.OuterAsync().Forget();
  log += "before ";
  // Inner returns 1, Middle adds 1 and Outer logs 2, before Set returns.
  window.answer.Set(1);
  log += " after";
  EXPECT_EQ(log, "before 2 after");
}

TEST(Task, NeverEndingOnesCostNothingAtExit) {
  // The block runs in a child process; the pattern ^$ requires empty stderr, so nothing may be
  // reported about the two tasks that still wait.
  EXPECT_EXIT(
      {
        []() -> Task<> { co_await Forever(); }().Forget();
        [](Task<> never) -> Task<> { co_await never; }(Completion<>().GetTask()).Forget();
        std::exit(0);
      },
      testing::ExitedWithCode(0), "^$");
}

TEST(Task, FailureThatNobodyTakesIsLoggedOnce) {
  std::vector<std::string> lines;
  auto before = SetLogListener([&](LogLevel level, std::string_view who, std::string_view text) {
    lines.push_back(fmt::format("{}: {}", who, text));
  });
  struct Shop : Scoped {
    Completion<> never;
    Task<> FailAsync() {
      co_await never.GetTask();
      throw std::runtime_error("sold out");
    }
    Task<> NestedAsync() { co_await FailAsync(); }
    Task<> CaughtAsync() {
      try {
        co_await FailAsync();
      } catch (const std::exception&) {
      }
    }
  };
  {
    Shop shop;
    // The failure passes from FailAsync through NestedAsync, which nobody awaits, and gives a
    // single line, not one per task.
    shop.NestedAsync().Forget();
    shop.CaughtAsync().Forget();
    shop.never.Set();
    EXPECT_EQ(lines, std::vector<std::string>{"Shop: task failed: sold out"});
    // A fresh completion makes the next operation wait again; ending the scope then cancels it,
    // and a cancellation adds no line.
    shop.never = {};
    shop.NestedAsync().Forget();
    shop.EndScope();
  }
  // Fails outside of any owner, hence the name App in the expected line.
  Completion<int>().Fail(std::make_exception_ptr(std::runtime_error("lost")));
  SetLogListener(before);
  EXPECT_EQ(lines, (std::vector<std::string>{"Shop: task failed: sold out", "App: task failed: lost"}));
}

TEST(Task, ScopeIsThatOfTheCodeThatRuns) {
  struct Part : Scoped {
    std::vector<bool> own;
    Completion<> answer;
    static Task<bool> IsInAsync(Ref<Part> part) { co_return &Scope::Current() == &part->GetScope(); }
    Task<> RunAsync(bool fail) {
      own.push_back(co_await IsInAsync(*this));
      co_await answer.GetTask();
      own.push_back(co_await IsInAsync(*this));
      if (fail) throw Cancelled();
    }
  };
  Part first, second;
  for (bool fail : {false, true}) {
    Scope::Enter enter(second.GetScope());
    first.RunAsync(fail).Forget();
    EXPECT_EQ(&Scope::Current(), &second.GetScope());
    second.RunAsync(fail).Forget();
    // Resumes the first part's operation while the second's scope is entered: it must see its own
    // scope, and the caller's must be back afterwards, even when the operation ends by a throw.
    first.answer.Set();
    EXPECT_EQ(&Scope::Current(), &second.GetScope());
    first.answer = {};
  }
  // Both rounds left an operation of the second part waiting on this one answer, so it adds the
  // last two of the four entries.
  second.answer.Set();
  EXPECT_EQ(&Scope::Current(), &Scope::Root());
  EXPECT_EQ(first.own, std::vector<bool>(4, true));
  EXPECT_EQ(second.own, std::vector<bool>(4, true));
}

// A window whose operations end it, from inside its own run or while it is being ended.
TEST(Task, MayEndItsOwnScope) {
  struct Dialog : Scoped {
    Owned<Dialog>& self;
    std::string& log;
    Completion<> answer;
    Dialog(Owned<Dialog>& self, std::string& log) : self(self), log(log) {}

    Task<> CloseAsync() {
      // Taken before the wait because the dialog, and with it this, is destroyed during EndScope
      // below.
      std::string& log = this->log;
      co_await answer.GetTask();
      // Runs the handlers of the two other operations within this call; one of them destroys the
      // dialog, yet this body goes on to its next wait.
      EndScope();
      log += "closed ";
      co_await Forever();
      log += "never";
    }
    Task<> DestroyAsync() {
      std::string& log = this->log;
      try {
        co_await Forever();
      } catch (const Cancelled&) {
        self = {};  // while others of its tasks still wait
        log += "destroyed ";
      }
    }
    Task<> WaitAsync() {
      try {
        co_await Forever();
      } catch (const Cancelled&) {
        log += "waited ";
      }
    }
  };
  std::string log;
  Owned<Dialog> dialog;
  dialog = MakeOwned<Dialog>(dialog, log);
  dialog->WaitAsync().Forget();
  dialog->DestroyAsync().Forget();
  // The copy shares its state with the dialog's completion and outlives it, since the dialog is
  // destroyed while Set runs.
  Completion<> answer = dialog->answer;
  Task<> close = dialog->CloseAsync();
  answer.Set();
  EXPECT_EQ(log, "waited destroyed closed ");
  EXPECT_EQ(close.Status(), TaskStatus::Cancelled);
  EXPECT_FALSE(dialog);
}

TEST(Task, CancelGivesTheOperationUp) {
  struct Show : Scoped {
    std::string log;
    Completion<> answer;
    Task<> StepAsync(const char* name) {
      try {
        co_await answer.GetTask();
        log += name;
      } catch (const Cancelled&) {
        // Swallows the cancellation, so the step ends normally and its awaiter can go on.
        log += "cancelled ";
      }
    }
    Task<> PlayAsync(Task<> step) {
      co_await step;
      log += "on ";
      co_await Forever();
    }
    Task<> StopItselfAsync(Task<>& self) {
      co_await answer.GetTask();
      self.Cancel();
      log += "still ";
      co_await Forever();
    }
  };
  Show show;
  // The step is handed over as a temporary, so nobody else can want it, and cancelling the player
  // cancels the step too. The step swallows that, the player logs "on " and is stopped at Forever.
  Task<> own = show.PlayAsync(show.StepAsync("step "));
  own.Cancel();
  EXPECT_EQ(show.log, "cancelled on ");
  EXPECT_EQ(own.Status(), TaskStatus::Cancelled);

  Task<> shared = show.StepAsync("shared ");
  Task<> first = show.PlayAsync(shared), second = show.PlayAsync(shared), self;
  // The shared step has other holders, so this ends one wait and the step goes on for the second
  // player.
  first.Cancel();
  EXPECT_EQ(first.Status(), TaskStatus::Cancelled);
  self = show.StopItselfAsync(self);
  show.answer.Set();
  EXPECT_EQ(show.log, "cancelled on shared on still ");
  EXPECT_EQ(self.Status(), TaskStatus::Cancelled);
  EXPECT_EQ(second.Status(), TaskStatus::Running);
}

TEST(Task, OnesThatAwaitEachOtherEndWithTheirScope) {
  struct Ring : Scoped {
    Completion<> begin;
    Task<> first, second;
    // Takes a reference because the second task doesn't exist yet when the first is started; it is
    // read after begin is set.
    Task<> WaitAsync(Task<>& other) {
      co_await begin.GetTask();
      co_await other;
    }
  };
  Ring ring;
  ring.first = ring.WaitAsync(ring.second);
  ring.second = ring.WaitAsync(ring.first);
  ring.begin.Set();
  ring.EndScope();
  EXPECT_EQ(ring.first.Status(), TaskStatus::Cancelled);
  EXPECT_EQ(ring.second.Status(), TaskStatus::Cancelled);
}

TEST(Task, ParametersGoBeforeItsCallerGoesOn) {
  Completion<> answer;
  auto busy = std::make_shared<int>();
  std::weak_ptr<int> isBusy = busy;
  // The unnamed pointer lives as long as the operation's parameters, and must be released before
  // the awaiting code resumes and looks at it.
  auto send = [](std::shared_ptr<int>, Task<> answer) -> Task<> { co_await answer; };
  auto ask = [](Task<> send, std::weak_ptr<int>& isBusy) -> Task<bool> {
    co_await send;
    co_return !isBusy.expired();
  };
  auto asked = ask(send(std::move(busy), answer.GetTask()), isBusy);
  EXPECT_FALSE(isBusy.expired());
  answer.Set();
  EXPECT_FALSE(asked.Value());
}

TEST(Task, MovesAValueThatOnlyOneCanAskFor) {
  struct Counted {
    int copies = 0;
    Counted() = default;
    Counted(Counted&&) = default;
    Counted(const Counted& other) : copies(other.copies + 1) {}
  };
  Completion<> answer;
  auto make = [](Task<> wait) -> Task<Counted> {
    co_await wait;
    co_return {};
  };
  // Awaiting an rvalue lets the value be moved out when no other handle to the task is left; the
  // kept one below forces one copy.
  auto take = [](Task<Counted> task) -> Task<int> { co_return (co_await std::move(task)).copies; };
  auto waited = take(make(answer.GetTask()));
  answer.Set();
  EXPECT_EQ(waited.Value(), 0);
  EXPECT_EQ(take(make(answer.GetTask())).Value(), 0);
  auto kept = make(answer.GetTask());
  EXPECT_EQ(take(kept).Value(), 1);
}

}  // namespace
}  // namespace tidewheel
