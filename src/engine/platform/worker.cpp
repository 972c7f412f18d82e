/*
 * Runs jobs one after another, in the order given, on a thread of its own. `_mutex` guards the
 * queue and both flags, and `_changed` wakes the thread as well as those who wait in Finish.
 */
#include "engine/platform/worker.h"

#include <utility>

#include "engine/base/log.h"

namespace tidewheel {

Worker::Worker(std::string_view owner) : _owner(owner), _thread([this] { Work(); }) {}

Worker::~Worker() {
  {
    std::lock_guard lock(_mutex);
    _ending = true;
    _changed.notify_all();
  }
  _thread.join();
}

void Worker::Run(std::function<void()> job) {
  std::lock_guard lock(_mutex);
  _jobs.push_back(std::move(job));
  _changed.notify_all();
}

void Worker::Finish() {
  std::unique_lock lock(_mutex);
  _changed.wait(lock, [this] { return !_busy && _jobs.empty(); });
}

void Worker::Work() {
  std::unique_lock lock(_mutex);
  while (true) {
    _changed.wait(lock, [this] { return _ending || !_jobs.empty(); });
    // Ending counts only once the queue is empty, so the destructor waits for all jobs handed in
    // before it.
    if (_jobs.empty()) return;
    auto jobs = std::exchange(_jobs, {});
    _busy = true;
    lock.unlock();
    for (auto& job : jobs) {
      try {
        job();
      } catch (...) {
        LogError(_owner, "work in the background failed: {}", Describe(std::current_exception()));
      }
    }
    // What the jobs hold is let go before `_busy` falls, so it is gone when Finish returns, and
    // without the lock, so its destructors may call Run.
    jobs.clear();
    lock.lock();
    _busy = false;
    _changed.notify_all();
  }
}

}  // namespace tidewheel
