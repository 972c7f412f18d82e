#pragma once

#include <memory>

#include "engine/stream/same.h"
#include "engine/stream/sink.h"

namespace tidewheel {

// The value of streams that only tell that something happened.
struct Nothing {
  friend bool operator==(Nothing, Nothing) = default;
};

// Values that come one after the other, to everyone who subscribes. A handle: its copies are the same stream,
// and one that was never set has no values.
//
// A subscriber's function runs in the scope that was current when it subscribed, and no more once that has
// ended. So do the functions given to the operators, of which each subscriber has copies of its own. A
// failure is logged: that function misses the value, the others get it.
//
// Functions take the value, or nothing; a tuple comes as separate arguments. While they run they may
// subscribe, unsubscribe, send again, and destroy whoever owns the stream.
template <class T>
class Stream {
 public:
  using Value = T;

  Stream() = default;
  explicit Stream(Shared<Source<T>> source) : _source(std::move(source)) {}
  // Runs `begin` for each subscriber; it sends, or sees to it that somebody does:
  //
  //   Stream<int>([&device](Sink<int> out) {
  //     int id = device.Listen([out](int value) { out.Send(value); });
  //     out.AtEnd([&device, id] { device.StopListening(id); });
  //   })
  template <class F>
    requires std::invocable<F&, const Sink<T>&>
  explicit Stream(F begin) : _source(*new Made<F>(std::move(begin))) {}

  explicit operator bool() const { return static_cast<bool>(_source); }

  // The function may wait; what it has begun goes on for as long as its scope, without the subscription too.
  // `completed` runs when the stream says that it is through, not when its owner just goes.
  template <class F>
  Subscription Subscribe(F next) const {
    return Subscribe(std::move(next), [] {});
  }
  template <class F, class C>
    requires(!std::derived_from<F, Scoped>)
  Subscription Subscribe(F next, C completed) const {
    Subscription subscription;
    Begin(Plain<T>(std::move(next)), std::move(completed),
          [&](Subscription begun) { subscription = std::move(begun); });
    return subscription;
  }
  // In the owner's scope, whoever calls. For constructors, whose object's scope isn't the current one yet.
  template <class F>
  Subscription Subscribe(const Scoped& owner, F next) const {
    Scope::Enter enter(owner.GetScope());
    return Subscribe(std::move(next));
  }

  // The first value for which the condition holds. Cancelled by the token, or when the stream ends before.
  template <class P>
  Task<T> First(P condition, CancelToken token = {}) const {
    return Await(*this, std::move(condition), std::move(token));
  }
  Task<T> First(CancelToken token = {}) const {
    return First([] { return true; }, std::move(token));
  }

  template <class F>
  auto Map(F function) const {
    using U = CallResult<F, T>;
    return Stream<U>([from = *this, function](const Sink<U>& out) {
      out.Follow(from, [out, function](const T& value) mutable { out.Send(Call(function, value)); });
    });
  }

  template <class P>
  Stream Filter(P condition) const {
    return Stream([from = *this, condition](const Sink<T>& out) {
      out.Follow(from, [out, condition](const T& value) mutable {
        if (Call(condition, value)) out.Send(value);
      });
    });
  }

  // Leaves out what is the same as the value before it (see IsSame).
  Stream Distinct() const {
    return Stream([from = *this](const Sink<T>& out) {
      out.Follow(from, [out, last = std::optional<T>()](const T& value) mutable {
        if (last && IsSame(*last, value)) return;
        last = value;
        out.Send(value);
      });
    });
  }

  // Completes at the first value for which the condition doesn't hold, without passing that on.
  template <class P>
  Stream TakeWhile(P condition) const {
    return Stream([from = *this, condition](const Sink<T>& out) {
      out.Follow(from, [out, condition](const T& value) mutable {
        if (Call(condition, value)) {
          out.Send(value);
        } else {
          out.Complete();
        }
      });
    });
  }

  // Completes with the last of this many values.
  Stream Take(int count) const {
    return Stream([from = *this, count](const Sink<T>& out) {
      if (count <= 0) return out.Complete();
      out.Follow(from, [out, left = count](const T& value) mutable {
        if (left == 0) return;
        bool isLast = --left == 0;
        out.Send(value);
        if (isLast) out.Complete();
      });
    });
  }

  Stream Skip(int count) const {
    return Stream([from = *this, count](const Sink<T>& out) {
      out.Follow(from, [out, left = count](const T& value) mutable {
        if (left > 0) {
          --left;
        } else {
          out.Send(value);
        }
      });
    });
  }

  Stream StartWith(T first) const {
    return Stream([from = *this, first = std::move(first)](const Sink<T>& out) {
      out.Send(first);
      out.Follow(from, [out](const T& value) { out.Send(value); });
    });
  }

  // Of a stream of streams, the values of the latest. Completes when both have.
  T Switch() const {
    using U = typename T::Value;
    return T([from = *this](const Sink<U>& out) {
      struct State {
        Subscription latest;
        bool isLast = false;
      };
      auto state = std::make_shared<State>();
      out.AtEnd([state] { state->latest.End(); });
      out.Follow(
          from,
          [out, state](const T& inner) {
            inner.Begin([out](const U& value) { out.Send(value); },
                        [out, state] {
                          if (state->isLast) out.Complete();
                        },
                        [&](Subscription begun) { state->latest = std::move(begun); });
          },
          [out, state] {
            state->isLast = true;
            if (!state->latest.IsLive()) out.Complete();
          });
    });
  }

  // What all others are made of: gives the subscription to `keep` before anything is received.
  template <class F, class C, class K>
  void Begin(F next, C completed, const K& keep) const {
    Shared<Source<T>> source = _source;
    auto& receiver = *new FunctionReceiver<T, F, C>(std::move(next), std::move(completed));
    Sink<T> out(receiver);
    keep(Subscription(receiver));
    if (source && !out.HasEnded()) source->Connect(out);
  }

 private:
  template <class F>
  struct Made final : Source<T> {
    explicit Made(F begin) : begin(std::move(begin)) {}
    void Connect(const Sink<T>& out) override { begin(out); }
    F begin;
  };

  template <class P>
  static Task<T> Await(Stream from, P condition, CancelToken token) {
    Completion<T> first;
    Subscription subscription;
    from.Begin(
        [first, condition, atEnd = Subscription::AtEnd([first] { first.Cancel(); })](const T& value) mutable {
          if (Call(condition, value)) first.Set(value);
        },
        [] {}, [&](Subscription begun) { subscription = std::move(begun); });
    co_return co_await first.GetTask().With(std::move(token));
  }

  Shared<Source<T>> _source;
};

// One value, then the end.
template <class T>
Stream<T> Single(T value) {
  return Stream<T>([value = std::move(value)](const Sink<T>& out) {
    out.Send(value);
    out.Complete();
  });
}

// No value, only the end.
template <class T>
Stream<T> Empty() {
  return Stream<T>([](const Sink<T>& out) { out.Complete(); });
}

}  // namespace tidewheel
