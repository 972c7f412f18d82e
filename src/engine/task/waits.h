#pragma once

#include <functional>
#include <map>
#include <vector>

#include "engine/task/loop.h"
#include "engine/task/task.h"

namespace tidewheel {

// Waits on the game loop. Each takes a token: co_await Seconds(2).With(token).

// Base of a wait that the loop ends in one of its phases.
template <class Self>
class LoopWait : public Wait {
 public:
  Self& With(const CancelToken& token) {
    SetToken(token);
    return static_cast<Self&>(*this);
  }
  bool await_ready() const {
    Loop::Get();  // fails here when there is none, while the coroutine still runs
    return false;
  }
  template <class Promise>
  bool await_suspend(std::coroutine_handle<Promise> coroutine) {
    if (!Suspend(coroutine)) return false;
    static_cast<Self&>(*this).Begin();
    return true;
  }
  void await_resume() const { Finish(); }
};

// Until the next frame, or the n-th from now. Goes on after that frame's updates.
class Frames : public LoopWait<Frames> {
 public:
  explicit Frames(int count) : _count(count) {}
  void Begin();

 private:
  friend class Waits;
  int _count;
  int64_t _due = 0;
};
inline Frames NextFrame() { return Frames(1); }

// Until this frame has been drawn.
class EndOfFrame : public LoopWait<EndOfFrame> {
 public:
  void Begin();
};

// Until the next fixed step.
class FixedStep : public LoopWait<FixedStep> {
 public:
  void Begin();
};

// For this much game time; 0 is still one frame.
class Seconds : public LoopWait<Seconds> {
 public:
  explicit Seconds(double seconds, bool real = false) : _seconds(seconds), _real(real) {}
  ~Seconds();
  void Begin();

 private:
  friend class Waits;
  using Queue = std::multimap<double, Seconds*>;
  double _seconds;
  bool _real;
  int64_t _begun = 0;
  Queue* _queue = nullptr;
  Queue::iterator _place;
};
inline Seconds RealSeconds(double seconds) { return Seconds(seconds, true); }

// Until the condition holds; it is tested after the updates of each frame. Its failure is the wait's.
class Until : public LoopWait<Until> {
 public:
  explicit Until(std::function<bool()> condition) : _condition(std::move(condition)) {}
  void Begin();
  void await_resume() const;

 private:
  friend class Waits;
  std::function<bool()> _condition;
  std::exception_ptr _failure;
};

// Until its owner's scope ends, or the token is cancelled.
class Forever : public LoopWait<Forever> {
 public:
  bool await_ready() const { return false; }
  void Begin() {}
};

// The waiting lists of a loop.
class Waits {
 public:
  explicit Waits(Loop& loop);
  ~Waits();

 private:
  friend class Frames;
  friend class EndOfFrame;
  friend class FixedStep;
  friend class Seconds;
  friend class Until;

  void Run();
  template <class T>
  static void ResumeAll(List<T>& waits);
  void ResumeFrames();
  static void ResumeSeconds(Seconds::Queue& queue, double now);
  void TestConditions();

  List<Frames> _frames;
  List<Until> _conditions;
  List<EndOfFrame> _endOfFrame;
  List<FixedStep> _fixedStep;
  Seconds::Queue _game, _real;
  std::vector<std::unique_ptr<Loop::Step>> _steps;
};

// The index of the first that ends, however it ends. The others go on.
Task<size_t> WhenAny(std::vector<Task<>> tasks);

// Ends when all have ended; then fails with what the first of the list to fail threw. Other failures are
// logged.
Task<> WhenAll(std::vector<Task<>> tasks);
template <class T>
Task<std::vector<T>> WhenAll(std::vector<Task<T>> tasks);

// A task without its value, to stand in one list with others.
template <class T>
Task<> Ignore(Task<T> task) {
  co_await std::move(task);
}

template <class T>
Task<std::vector<T>> WhenAll(std::vector<Task<T>> tasks) {
  std::vector<Task<>> ends;
  for (auto& task : tasks) ends.push_back(Ignore(task));
  co_await WhenAll(std::move(ends));
  std::vector<T> values;
  for (auto& task : tasks) values.push_back(co_await task);
  co_return values;
}

}  // namespace tidewheel
