#include "engine/task/task.h"

#include <new>

#include "engine/base/log.h"

namespace tidewheel {

// The sanitizers watch each piece of memory by itself, so there it is not reused.
#if defined(__has_feature) && __has_feature(address_sanitizer)
void* TakeSmall(size_t size) { return ::operator new(size); }
void GiveSmall(void* memory, size_t) { ::operator delete(memory); }
#else
namespace {

constexpr size_t step = 64, classes = 16;

struct Free {
  Free* next;
};
Free* lists[classes];

}  // namespace

void* TakeSmall(size_t size) {
  size_t index = (size - 1) / step;
  if (index >= classes) return ::operator new(size);
  Free* memory = lists[index];
  if (!memory) return ::operator new((index + 1) * step);
  lists[index] = memory->next;
  return memory;
}

void GiveSmall(void* memory, size_t size) {
  size_t index = (size - 1) / step;
  if (index >= classes) return ::operator delete(memory);
  lists[index] = new (memory) Free{lists[index]};
}
#endif

void Wait::SetToken(const CancelToken& token) {
  if (token.IsCancelled()) {
    _cancelled = true;
  } else {
    _onToken = token.OnCancel([this] { Cancel(); });
  }
}

bool Wait::Suspend(RunningTask& task) {
  if (_cancelled || task.GetScope().HasEnded()) {
    _cancelled = true;
    return false;
  }
  _task = &task;
  task._wait = this;
  task.GetScope()._waiting.Add(task);
  task.Leave();
  return true;
}

void Wait::End(bool cancelled) {
  _cancelled = cancelled;
  if (!_task) return;  // not suspended yet: await_resume tells
  Unlink();
  RunningTask& task = *std::exchange(_task, nullptr);
  task._wait = nullptr;
  task.Unlink();
  task.Enter();
  task.Continue();
}

RunningTask& RunningTask::Innermost(bool shared) {
  RunningTask* task = this;
  while (task->_wait && task->_wait->_awaited) {
    TaskState& awaited = *task->_wait->_awaited;
    auto* inner = dynamic_cast<RunningTask*>(&awaited);
    if (!inner || !inner->_wait || inner->_scope != task->_scope) break;
    if (!shared && awaited._waits.First() != awaited._waits.Last()) break;
    task = inner;
  }
  return *task;
}

void TaskState::End(TaskStatus status) {
  _status = status;
  while (Wait* wait = _waits.First()) wait->Resume();
}

void TaskState::Fail(std::exception_ptr failure) {
  try {
    std::rethrow_exception(failure);
  } catch (const Cancelled&) {
    End(TaskStatus::Cancelled);
  } catch (...) {
    _failure = std::move(failure);
    End(TaskStatus::Failed);
  }
}

void TaskState::LogUnseenFailure(const Scope& scope) const {
  if (_status == TaskStatus::Failed && !_seen) LogError(scope.Name(), "task failed: {}", Describe(_failure));
}

}  // namespace tidewheel
