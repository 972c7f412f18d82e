#include "engine/task/waits.h"

#include "engine/base/log.h"

namespace tidewheel {

Waits::Waits(Loop& loop) {
  _steps.push_back(loop.Add(Phase::FixedStep, [this] { ResumeAll(_fixedStep); }));
  _steps.push_back(loop.Add(Phase::Waits, [this] { Run(); }));
  _steps.push_back(loop.Add(Phase::EndOfFrame, [this] { ResumeAll(_endOfFrame); }));
}

void Waits::Run() {
  List<Frames> frames;
  frames.Take(_frames);
  while (Frames* wait = frames.First()) {
    if (wait->_due > Time::Frame()) {
      _frames.Add(*wait);
    } else {
      wait->Resume();
    }
  }
  ResumeDue(_game, Time::Now());
  ResumeDue(_real, Time::Real());
  Test();
}

template <class T>
void Waits::ResumeAll(List<T>& waits) {
  List<T> due;
  due.Take(waits);
  while (T* wait = due.First()) wait->Resume();
}

void Waits::ResumeDue(Seconds::Queue& queue, double now) {
  constexpr double rounding = 1e-6;
  for (auto next = queue.begin(); next != queue.end() && next->first <= now + rounding;) {
    Seconds* wait = next->second;
    if (wait->_begun == Time::Frame()) {  // however short: not before the next frame
      ++next;
      continue;
    }
    queue.erase(next);
    wait->_queue = nullptr;
    wait->Resume();
    next = queue.begin();  // the queue may have changed altogether
  }
}

void Waits::Test() {
  List<Until> conditions;
  conditions.Take(_conditions);
  while (Until* wait = conditions.First()) {
    _conditions.Add(*wait);
    try {
      if (!wait->_condition()) continue;
    } catch (...) {
      wait->_failure = std::current_exception();
    }
    if (wait->IsLinked()) wait->Resume();
  }
}

void Frames::Begin() {
  _due = Time::Frame() + _count;
  Loop::Get().Waits()._frames.Add(*this);
}

void EndOfFrame::Begin() { Loop::Get().Waits()._endOfFrame.Add(*this); }
void FixedStep::Begin() { Loop::Get().Waits()._fixedStep.Add(*this); }
void Until::Begin() { Loop::Get().Waits()._conditions.Add(*this); }

void Until::await_resume() const {
  Finish();
  if (_failure) std::rethrow_exception(_failure);
}

void Seconds::Begin() {
  Waits& waits = Loop::Get().Waits();
  _begun = Time::Frame();
  _queue = _real ? &waits._real : &waits._game;
  _place = _queue->emplace((_real ? Time::Real() : Time::Now()) + _seconds, this);
}

Seconds::~Seconds() {
  if (_queue) _queue->erase(_place);
}

namespace {

Task<> Report(Task<> task, size_t index, Completion<size_t> first) {
  try {
    co_await task;
  } catch (...) {
  }
  first.Set(index);
}

}  // namespace

Task<size_t> WhenAny(std::vector<Task<>> tasks) {
  Completion<size_t> first;
  for (size_t i = 0; i < tasks.size(); ++i) Report(tasks[i], i, first).Forget();
  co_return co_await first.GetTask();
}

Task<> WhenAll(std::vector<Task<>> tasks) {
  std::exception_ptr failure;
  for (Task<>& task : tasks) {
    try {
      co_await task;
    } catch (...) {
      if (!failure) failure = std::current_exception();
    }
  }
  if (failure) std::rethrow_exception(failure);
}

}  // namespace tidewheel
