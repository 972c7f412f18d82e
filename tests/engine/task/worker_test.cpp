/*
 * Runs jobs on other threads and checks where and in what order their results arrive. A job's
 * value or exception comes back to the awaiting task on the loop's thread, so the loop has to run
 * for such a task to end. The tests cover a hundred jobs at once, jobs whose loop and owner go
 * away, and a queue with a single thread.
 */
#include "engine/task/worker.h"

#include <gtest/gtest.h>

#include <atomic>
#include <thread>

#include "engine/base/log.h"
#include "engine/task/waits.h"
#include "engine/task/workers.h"

namespace tidewheel {
namespace {

TEST(Worker, ResultsComeBackOnTheMainThread) {
  Loop loop;
  std::vector<std::string> got;
  const auto main = std::this_thread::get_id();
  auto ask = [&](int i) -> Task<> {
    auto text = co_await OnWorker([=] {
      EXPECT_NE(std::this_thread::get_id(), main);
      // Ten of the hundred numbers end in 3, which leaves 90 results.
      if (i % 10 == 3) throw std::runtime_error("no 3");
      return std::make_unique<std::string>(std::to_string(i));
    });
    EXPECT_EQ(std::this_thread::get_id(), main);
    got.push_back(*text);
  };
  std::vector<Task<>> tasks;
  for (int i = 0; i < 100; ++i) tasks.push_back(ask(i));
  auto all = WhenAll(tasks);
  EXPECT_TRUE(loop.RunUntil([&] { return !all.IsRunning(); }, 1));
  EXPECT_EQ(Time::Now(), 0);
  EXPECT_EQ(got.size(), 90);
  EXPECT_EQ(Describe(all.Failure()), "no 3");
  for (auto& task : tasks) {
    if (task.Status() == TaskStatus::Failed) task.Failure();
  }
}

TEST(Worker, MayBeAbandonedAtAnyTime) {
  // Each thread has its own copy, and only the main one's is true.
  static thread_local bool isMain = false;
  isMain = true;
  struct Kept {  // what the work holds goes on the main thread, however it ends
    ~Kept() { EXPECT_TRUE(isMain); }
  };
  std::atomic<int> done = 0;
  Scoped owner;
  {
    Loop loop;
    Scope::Enter enter(owner.GetScope());
    for (int i = 0; i < 50; ++i) {
      OnWorker([&done, kept = std::make_shared<Kept>()] { ++done; }).Forget();
      if (i == 20) loop.AwaitPost(10);
      if (i == 30) loop.Frame(0);
    }
  }
  EXPECT_GT(done, 0);
  owner.EndScope();
}

TEST(Worker, OneThreadTakesJobsInTheirOrder) {
  Loop loop;
  std::string done;
  Workers queue("Test");
  queue.Run([&] {
    std::this_thread::sleep_for(std::chrono::milliseconds(20));
    done += 'a';
  });
  // An exception ends this job alone: b and c still follow.
  queue.Run([] { throw std::runtime_error("lost"); });
  Task<> third = queue.RunAsync([&] { done += 'b'; });
  queue.Run([&] { done += 'c'; });
  queue.Finish();
  EXPECT_EQ(done, "abc");
  EXPECT_EQ(queue.Backlog(), 0);
  // Its work is over, but the task is done only once the loop has run a frame.
  EXPECT_TRUE(third.IsRunning());
  loop.Frame(0);
  EXPECT_EQ(third.Status(), TaskStatus::Done);
}

}  // namespace
}  // namespace tidewheel
