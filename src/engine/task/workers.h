#pragma once

#include <condition_variable>
#include <deque>
#include <functional>
#include <mutex>
#include <string_view>
#include <thread>
#include <vector>

#include "engine/task/task.h"

namespace tidewheel {

// Threads for work that would hold a frame up, started when there is some. With one thread it is a queue:
// each job runs after those given before. At its end, a job that is under way is awaited, and what is still
// queued is dropped.
class Workers {
 public:
  explicit Workers(std::string_view owner, size_t threads = 1) : _owner(owner), _most(threads) {}
  Workers(const Workers&) = delete;
  ~Workers();

  // From any thread. A job that has something to tell posts it to the loop; a failing one is logged.
  void Run(std::function<void()> job);
  // Ends with what the job throws. The virtual clock stands still until then, and the job is destroyed on the
  // main thread.
  Task<> RunAsync(std::function<void()> job);

  // How many jobs haven't ended.
  size_t Backlog();
  // Waits until there are none.
  void Finish();

 private:
  void Work();

  std::string_view _owner;  // for log lines
  size_t _most;
  std::mutex _mutex;
  std::condition_variable _changed;
  std::deque<std::function<void()>> _queue;
  size_t _running = 0;
  bool _ended = false;
  std::vector<std::thread> _threads;
};

}  // namespace tidewheel
