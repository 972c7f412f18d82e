/*
 * Runs jobs on background threads that take them from one queue in the order given. RunAsync wraps
 * a job so that its outcome travels through the loop to a task. The mutex guards the queue, the
 * count of running jobs and the end mark; workers and Finish wait on the same condition variable,
 * so each change wakes all of them.
 */
#include "engine/task/workers.h"

#include <utility>

#include "engine/task/guard.h"
#include "engine/task/loop.h"
#include "engine/task/worker.h"

namespace tidewheel {

Workers::~Workers() {
  // Destroyed when the destructor returns, after the threads are joined and without the lock, as a
  // job's destructor may run foreign code.
  std::deque<std::function<void()>> dropped;
  {
    std::lock_guard lock(_mutex);
    _ended = true;
    dropped.swap(_queue);
  }
  _changed.notify_all();
  for (std::thread& thread : _threads) thread.join();
}

void Workers::Run(std::function<void()> job) {
  std::lock_guard lock(_mutex);
  _queue.push_back(std::move(job));
  if (_threads.size() < _most) _threads.emplace_back([this] { Work(); });
  _changed.notify_all();
}

Task<> Workers::RunAsync(std::function<void()> job) {
  struct Awaited {
    std::function<void()> job;
    Completion<> end;
    std::exception_ptr failure;
    Loop::Hold hold;
  };
  auto awaited = std::make_shared<Awaited>(Awaited{std::move(job), {}, {}, {}});
  // Taken first, because the next statement moves awaited away.
  Task<> task = awaited->end.GetTask();
  Run([&loop = Loop::Get(), awaited = std::move(awaited)]() mutable {
    try {
      awaited->job();
    } catch (...) {
      awaited->failure = std::current_exception();
    }
    loop.Post([awaited = std::move(awaited)] {  // nothing of it is left on this thread
      awaited->failure ? awaited->end.Fail(awaited->failure) : awaited->end.Set();
    });
  });
  return task;
}

size_t Workers::Backlog() {
  std::lock_guard lock(_mutex);
  return _queue.size() + _running;
}

void Workers::Finish() {
  std::unique_lock lock(_mutex);
  _changed.wait(lock, [this] { return _queue.empty() && _running == 0; });
}

void Workers::Work() {
  std::unique_lock lock(_mutex);
  for (;;) {
    _changed.wait(lock, [this] { return _ended || !_queue.empty(); });
    if (_ended) return;
    std::function<void()> job = std::move(_queue.front());
    _queue.pop_front();
    ++_running;
    lock.unlock();
    try {
      job();
    } catch (...) {
      LogFailure(_owner, "work in the background");
    }
    // Destroyed without the lock and before the job counts as ended, so Finish doesn't return
    // while it still holds something.
    job = nullptr;
    lock.lock();
    --_running;
    _changed.notify_all();
  }
}

Task<> OnWorker(std::function<void()> function) {
  return Loop::Get().Workers().RunAsync(std::move(function));
}

}  // namespace tidewheel
