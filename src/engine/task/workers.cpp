#include "engine/task/workers.h"

#include "engine/task/worker.h"

namespace tidewheel {

Workers::~Workers() {
  std::deque<Job> dropped;
  {
    std::lock_guard lock(_mutex);
    _ended = true;
    dropped.swap(_queue);
  }
  _changed.notify_all();
  for (std::thread& thread : _threads) thread.join();
}

Task<> Workers::Run(std::function<void()> work) {
  constexpr size_t most = 4;
  Completion<> done;
  {
    std::lock_guard lock(_mutex);
    _queue.push_back({std::move(work), [done, hold = Loop::Hold()] { done.Set(); }});
  }
  if (_threads.size() < most) _threads.emplace_back([this] { Work(); });
  _changed.notify_one();
  return done.GetTask();
}

void Workers::Work() {
  std::unique_lock lock(_mutex);
  for (;;) {
    _changed.wait(lock, [this] { return _ended || !_queue.empty(); });
    if (_ended) return;
    Job job = std::move(_queue.front());
    _queue.pop_front();
    lock.unlock();
    job.work();
    _loop.Post([job = std::move(job)] { job.done(); });  // nothing of it is left on this thread
    lock.lock();
  }
}

Task<> RunOnWorker(std::function<void()> work) { return Loop::Get().Workers().Run(std::move(work)); }

}  // namespace tidewheel
