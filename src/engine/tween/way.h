#pragma once

namespace tidewheel {

// By so much, from what it is when the tween's step begins.
template <class T>
struct By {
  T amount;
};
// It jumps to this start at once, and then comes back to what it was.
template <class T>
struct From {
  T start;
};
// From this start, which it gets when the step begins, to this end.
template <class T>
struct Between {
  T start, end;
};
template <class T>
By(T) -> By<T>;
template <class T>
From(T) -> From<T>;
template <class T>
Between(T, T) -> Between<T>;

// How a value is to change: one of these, or just the end, which it reaches from what it is when the step
// begins.
template <class T>
struct Way {
  enum class Kind { To, By, From, Between };

  Way(const T& end) : kind(Kind::To), end(end) {}
  template <class U>
  Way(const By<U>& by) : kind(Kind::By), end(static_cast<T>(by.amount)) {}
  template <class U>
  Way(const From<U>& from) : kind(Kind::From), start(static_cast<T>(from.start)) {}
  template <class U>
  Way(const Between<U>& between)
      : kind(Kind::Between), start(static_cast<T>(between.start)), end(static_cast<T>(between.end)) {}

  Kind kind;
  T start{}, end{};
};

}  // namespace tidewheel
