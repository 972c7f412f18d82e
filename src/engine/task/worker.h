#pragma once

#include <condition_variable>
#include <deque>
#include <functional>
#include <future>
#include <memory>
#include <mutex>
#include <thread>
#include <vector>

#include "engine/task/loop.h"
#include "engine/task/task.h"

namespace tidewheel {

// The threads for work that would hold a frame up. They end with their loop: work that is under way then is
// awaited, what is still queued is dropped.
class Workers {
 public:
  explicit Workers(Loop& loop) : _loop(loop) {}
  Workers(const Workers&) = delete;
  ~Workers();

  // Ends when the work, which doesn't throw, has been done. It is destroyed on the main thread.
  Task<> Run(std::function<void()> work);

 private:
  struct Job {
    std::function<void()> work, done;
  };
  void Work();

  Loop& _loop;
  std::mutex _mutex;
  std::condition_variable _changed;
  std::deque<Job> _queue;
  bool _ended = false;
  std::vector<std::thread> _threads;
};

// Runs a function on a worker thread; what it returns or throws comes back on the main thread. It keeps all
// that it uses, since it goes on when whoever awaits it is gone. The virtual clock stands still meanwhile.
template <class F>
Task<std::invoke_result_t<F&>> OnWorker(F function) {
  auto work = std::make_shared<std::packaged_task<std::invoke_result_t<F&>()>>(std::move(function));
  co_await Loop::Get().Workers().Run([work] { (*work)(); });
  co_return work->get_future().get();
}

}  // namespace tidewheel
