#include "engine/task/task.h"

#include <cxxabi.h>

#include <typeinfo>

#include "engine/base/log.h"

namespace tidewheel {

void Wait::Watch(const CancelToken& token) {
  if (token.IsCancelled()) {
    _cancelled = true;
  } else {
    _onToken = token.OnCancel([this] { Cancel(); });
  }
}

bool Wait::Suspend(RunningTask& task) {
  if (task._cancelled || task.GetScope().HasEnded()) _cancelled = true;
  if (_cancelled) return false;
  _task = &task;
  task._wait = this;
  task.GetScope()._waiting.Add(task);
  ++RunningTask::_waitingCount;
  task.Leave();
  return true;
}

void Wait::End(bool cancelled) {
  _cancelled |= cancelled;
  if (!_task) return;  // not suspended yet: await_resume tells
  Unlink();
  RunningTask& task = *std::exchange(_task, nullptr);
  task._wait = nullptr;
  task.Unlink();
  --RunningTask::_waitingCount;
  task.Enter();
  task.Continue();
}

namespace {

// Tasks that await each other in a ring have no innermost one: the way to it ends somewhere.
constexpr int deepest = 10'000;

}  // namespace

// The running operation of the same scope that this one waits for, if there is one.
RunningTask* RunningTask::Awaited() const {
  const TaskState* awaited = _wait ? _wait->_awaited : nullptr;
  if (!awaited || awaited->status != TaskStatus::Running || !awaited->operation) return nullptr;
  return awaited->operation->_scope == _scope ? awaited->operation : nullptr;
}

void RunningTask::Cancel() {
  RunningTask* task = this;
  task->_cancelled = true;
  for (int depth = 0; depth < deepest; ++depth) {
    RunningTask* inner = task->Awaited();
    if (!inner || task->_wait->_awaited->IsShared()) break;
    task = inner;
    task->_cancelled = true;
  }
  if (task->_wait) task->_wait->Cancel();  // one that runs right now gets it at its next wait
}

void RunningTask::CancelInnermostWait() {
  RunningTask* task = this;
  for (int depth = 0; depth < deepest; ++depth) {
    RunningTask* inner = task->Awaited();
    if (!inner || !inner->_wait) break;
    task = inner;
  }
  task->_wait->Cancel();
}

void TaskState::End(TaskStatus outcome) {
  status = outcome;
  if (waits.IsEmpty()) return Release();
  List<Wait> due;
  due.Take(waits);
  Release();  // so that the last who waits has the value for itself
  while (Wait* wait = due.First()) wait->Resume();
}

TaskStatus TaskState::Catch(const Scope& scope) {
  if (*abi::__cxa_current_exception_type() == typeid(Cancelled)) return TaskStatus::Cancelled;
  failure = std::make_unique<TaskFailure>(std::current_exception(), scope.Name());
  return TaskStatus::Failed;
}

TaskStatus TaskState::Catch(const std::exception_ptr& thrown) {
  try {
    std::rethrow_exception(thrown);
  } catch (...) {
    return Catch(Scope::Current());
  }
}

void TaskState::Throw() const {
  if (status == TaskStatus::Failed) std::rethrow_exception(failure->thrown);
  throw Cancelled();
}

void TaskState::LogFailure() const { LogError(failure->who, "task failed: {}", Describe(failure->thrown)); }

}  // namespace tidewheel
