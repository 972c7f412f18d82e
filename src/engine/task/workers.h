#pragma once

#include <condition_variable>
#include <deque>
#include <functional>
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

}  // namespace tidewheel
