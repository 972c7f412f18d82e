/*
 * Runs jobs on a film's thread and ends their tasks on the loop of the caller, which also keeps
 * the map to one thread.
 */
#include "engine/video/film_thread.h"

namespace tidewheel {

Task<> FilmThread::RunAsync(std::function<void()> job) {
  const int64_t number = ++_lastNumber;
  Task<> task = _waiting[number].end.GetTask();
  _thread.Run([&loop = Loop::Get(), self = Ref(this), number, job = std::move(job)] {
    std::exception_ptr failure;
    try {
      job();
    } catch (...) {
      failure = std::current_exception();
    }
    loop.Post([self, number, failure = std::move(failure)] {
      if (self) self->End(number, failure);
    });
  });
  return task;
}

void FilmThread::End(int64_t number, const std::exception_ptr& failure) {
  // Taken out before it ends, so whoever continues after it already finds a smaller Backlog.
  const Completion<> end = _waiting.extract(number).mapped().end;
  if (failure) {
    end.Fail(failure);
  } else {
    end.Set();
  }
}

}  // namespace tidewheel
