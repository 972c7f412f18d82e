#pragma once

#include <condition_variable>
#include <functional>
#include <mutex>
#include <string_view>
#include <thread>
#include <vector>

namespace tidewheel {

// A thread for work that would hold up a frame, one job after the other. A job that has something to tell
// posts it to the loop. A failing one is logged.
class JobThread {
 public:
  explicit JobThread(std::string_view owner);
  ~JobThread();  // after the last job

  // From any thread.
  void Run(std::function<void()> job);
  // Waits until every job given before has ended.
  void Finish();

 private:
  void Work();

  std::string_view _owner;  // for log lines
  std::mutex _mutex;
  std::condition_variable _changed;
  std::vector<std::function<void()>> _jobs;
  bool _busy = false, _ending = false;
  std::thread _thread;
};

}  // namespace tidewheel
