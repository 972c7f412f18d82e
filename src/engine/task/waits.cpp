/*
 * Ends the waits on the game loop. Begin puts a wait into a list or into a map ordered by due
 * time, and the steps added to the loop take the due ones out and resume them. Due waits go into a
 * local list first, because a resumed coroutine may begin new waits or destroy others meanwhile.
 * WhenAny and WhenAll start a watch for each task, and the watches report to a shared Completion.
 */
#include "engine/task/waits.h"

namespace tidewheel {

Waits::Waits(Loop& loop) {
  _steps.push_back(loop.Add(Phase::FixedStep, [this] { ResumeAll(_fixedStep); }));
  _steps.push_back(loop.Add(Phase::Waits, [this] { Run(); }));
  _steps.push_back(loop.Add(Phase::EndOfFrame, [this] { ResumeAll(_endOfFrame); }));
}

// Waits still in the maps can outlive them; without a queue their destructor doesn't erase from a
// map that is gone.
Waits::~Waits() {
  for (Seconds::Queue* queue : {&_game, &_real}) {
    for (auto& [due, wait] : *queue) wait->_queue = nullptr;
  }
}

// Conditions come last, so they see what the coroutines resumed before them have changed, and one
// begun by those is tested in the same run.
void Waits::Run() {
  ResumeFrames();
  ResumeSeconds(_game, Time::Now());
  ResumeSeconds(_real, Time::Real());
  TestConditions();
}

template <class T>
void Waits::ResumeAll(List<T>& waits) {
  List<T> due;  // those begun from here on wait for the next time
  due.Take(waits);
  while (T* wait = due.First()) wait->Resume();
}

void Waits::ResumeFrames() {
  // A wait begun in frame 10 with a count of 3 is due in frame 13.
  List<Frames> due, later;
  while (Frames* wait = _frames.First()) (wait->_due <= Time::Frame() ? due : later).Add(*wait);
  _frames.Take(later);
  ResumeAll(due);
}

void Waits::ResumeSeconds(Seconds::Queue& queue, double now) {
  constexpr double rounding = 1e-6;
  List<Seconds> due;
  for (auto next = queue.begin(); next != queue.end() && next->first <= now + rounding;) {
    Seconds& wait = *next->second;
    if (wait._begun == Time::Frame()) {  // however short: not before the next frame
      ++next;
      continue;
    }
    next = queue.erase(next);
    // The entry is gone, so the destructor must not erase it again.
    wait._queue = nullptr;
    due.Add(wait);
  }
  ResumeAll(due);
}

void Waits::TestConditions() {
  List<Until> untested, pending;
  untested.Take(_conditions);
  while (Until* wait = untested.First()) {
    List<Until> tested;  // empty again when the condition itself ends the wait
    tested.Add(*wait);
    // Held here while it runs, since it may end the wait that owns it.
    auto condition = std::move(wait->_condition);
    // Stays true when the condition throws, so that the wait ends and await_resume rethrows the
    // failure.
    bool holds = true;
    std::exception_ptr failure;
    try {
      holds = condition();
    } catch (...) {
      failure = std::current_exception();
    }
    if (tested.IsEmpty()) continue;
    if (holds) {
      wait->_failure = failure;
      wait->Resume();
    } else {
      wait->_condition = std::move(condition);
      pending.Add(*wait);
    }
  }
  // Puts those begun meanwhile behind the ones already tested.
  pending.Take(_conditions);
  _conditions.Take(pending);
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

// Calls back when a task has ended, however it ends.
Task<> Watch(Task<> task, std::function<void()> ended) {
  co_await task.WhenEnded();
  ended();
}

// Awaits what the watches bring about. Whoever gives it up gives up what they watch, before that is known
// outside.
template <class T>
Task<T> Await(Completion<T> outcome, std::vector<Task<>> watches) {
  try {
    co_return co_await outcome.GetTask();
  } catch (const Cancelled&) {
    for (const Task<>& watch : watches) watch.Cancel();
    throw;
  }
}

}  // namespace

Task<size_t> WhenAny(std::vector<Task<>> tasks) {
  Completion<size_t> first;
  std::vector<Task<>> watches;
  for (size_t i = 0; i < tasks.size(); ++i) watches.push_back(Watch(tasks[i], [=] { first.Set(i); }));
  co_return co_await Await(first, std::move(watches));
}

Task<> WhenAll(std::vector<Task<>> tasks) {
  Completion<> all;
  auto running = std::make_shared<size_t>(tasks.size());
  auto ended = [=] {
    if (--*running == 0) all.Set();
  };
  std::vector<Task<>> watches;
  for (const Task<>& task : tasks) watches.push_back(Watch(task, ended));
  // With no tasks there is no watch to set it.
  if (!tasks.empty()) co_await Await(all, std::move(watches));
  // All have ended by now; awaiting them in list order lets the first failure of the list through,
  // not the earliest in time.
  for (const Task<>& task : tasks) co_await task;
}

}  // namespace tidewheel
