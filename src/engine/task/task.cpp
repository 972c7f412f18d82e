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
  if (!awaited || awaited->_status != TaskStatus::Running || !awaited->_operation) return nullptr;
  return awaited->_operation->_scope == _scope ? awaited->_operation : nullptr;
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

void TaskState::End(TaskStatus status) {
  _status = status;
  if (_waits.IsEmpty()) return;
  List<Wait> waits;
  waits.Take(_waits);
  while (Wait* wait = waits.First()) wait->Resume();
}

TaskStatus TaskState::Catch() noexcept {
  if (*abi::__cxa_current_exception_type() == typeid(Cancelled)) return TaskStatus::Cancelled;
  _failure = std::current_exception();
  return TaskStatus::Failed;
}

void TaskState::Throw() const {
  if (_status == TaskStatus::Failed) std::rethrow_exception(_failure);
  throw Cancelled();
}

void TaskState::LogFailure(const Scope& scope) const {
  LogError(scope.Name(), "task failed: {}", Describe(_failure));
}

}  // namespace tidewheel
