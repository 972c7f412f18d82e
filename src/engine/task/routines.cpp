/*
 * Starts coroutines and lists them while they run, so that they can be cancelled by name or all
 * together.
 */
#include "engine/task/routines.h"

namespace tidewheel {

Task<> Routines::Start(Handler<void()> routine, std::string name) {
  auto running = std::make_unique<Running>();
  running->name = std::move(name);
  _running.Add(*running);
  Task<> task = routine();
  running->task = task;
  if (running->IsLinked()) {
    Scope::Enter enter(Scope::Root());
    KeepAsync(std::move(running)).Forget();
  } else {
    task.Cancel();  // its first step has stopped it
  }
  return task;
}

Task<> Routines::KeepAsync(std::unique_ptr<Running> routine) { co_await routine->task.WhenEnded(); }

void Routines::Stop(std::string_view name) {
  // Sorted out before any is cancelled, as cancelling runs code that may change _running.
  List<Running> others, stopped;
  while (Running* routine = _running.First()) (routine->name == name ? stopped : others).Add(*routine);
  _running.Take(others);
  Stop(stopped);
}

void Routines::StopAll() {
  List<Running> all;
  all.Take(_running);
  Stop(all);
}

void Routines::Stop(List<Running>& routines) {
  while (Running* routine = routines.Last()) {
    routine->Unlink();
    // The copy keeps the task's state alive: cancelling may end the routine and free its Running.
    Task<>(routine->task).Cancel();
  }
}

}  // namespace tidewheel
