/*
 * Runs jobs in the order given on one thread. Run queues them under the mutex, and Work takes the
 * whole queue at once and runs it unlocked, so that Run needn't wait for a job. The one condition
 * serves both Work and Finish, hence notify_all.
 */
#include "engine/platform/job_thread.h"

#include <utility>

#include "engine/task/guard.h"

namespace tidewheel {

JobThread::JobThread(std::string_view owner) : _owner(owner), _thread([this] { Work(); }) {}

JobThread::~JobThread() {
  {
    std::lock_guard lock(_mutex);
    _ending = true;
    _changed.notify_all();
  }
  _thread.join();
}

void JobThread::Run(std::function<void()> job) {
  std::lock_guard lock(_mutex);
  _jobs.push_back(std::move(job));
  _changed.notify_all();
}

// Not to be called from a job: _busy would stay true, and the wait would have no end.
void JobThread::Finish() {
  std::unique_lock lock(_mutex);
  _changed.wait(lock, [this] { return !_busy && _jobs.empty(); });
}

void JobThread::Work() {
  std::unique_lock lock(_mutex);
  while (true) {
    _changed.wait(lock, [this] { return _ending || !_jobs.empty(); });
    // Reached with an empty queue only when ending, so jobs still queued run first.
    if (_jobs.empty()) return;
    auto jobs = std::exchange(_jobs, {});
    _busy = true;
    lock.unlock();
    for (auto& job : jobs) {
      try {
        job();
      } catch (...) {
        LogFailure(_owner, "work in the background");
      }
    }
    // Frees what the jobs captured before Finish can return.
    jobs.clear();
    lock.lock();
    _busy = false;
    _changed.notify_all();
  }
}

}  // namespace tidewheel
