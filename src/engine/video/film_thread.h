#pragma once

#include <functional>
#include <map>

#include "engine/platform/job_thread.h"
#include "engine/task/loop.h"
#include "engine/task/task.h"

namespace tidewheel {

// A thread for one film, which may wait for the network without keeping a worker from others. The virtual
// clock stands still while it has something to do. Its end waits for the jobs that it was given.
class FilmThread : public Scoped {
 public:
  // After those given before. Ends on the main thread, with what the job throws.
  Task<> RunAsync(std::function<void()> job);
  // How many have not ended.
  size_t Backlog() const { return _waiting.size(); }

 private:
  struct Waiting {
    Completion<> end;
    Loop::Hold hold;
  };
  void End(int64_t number, const std::exception_ptr& failure);

  std::map<int64_t, Waiting> _waiting;
  int64_t _lastNumber = 0;
  JobThread _thread{"FilmThread"};
};

}  // namespace tidewheel
