#pragma once

#include <functional>

#include "engine/json/record.h"
#include "engine/stream/call.h"

namespace tidewheel::net {

// What somebody does with a server event. Made of a function that takes the event, or the record that its
// members fill, or nothing; and that returns nothing, or something to wait for: a task, a tween.
//
//   {*this, [this](const BalanceData& change) { return ShowAsync(change); }}
//
// It is there for as long as the given owner, or the scope that was current at its making: see Handler.
class EventHandler : public Handler<void(const Json&)> {
 public:
  EventHandler() = default;
  template <class F>
    requires(!std::derived_from<F, Handler>)
  EventHandler(F function) : Handler(OfEvent(std::move(function))), _isAwaited(ReturnsSomething<F>()) {}
  template <class F>
  EventHandler(const Scoped& owner, F function)
      : Handler(owner, OfEvent(std::move(function))), _isAwaited(ReturnsSomething<F>()) {}

  // Whether there is something to wait for: it then shows or asks the player something.
  bool IsAwaited() const { return _isAwaited; }

 private:
  template <class Signature>
  struct Taken;
  template <class R>
  struct Taken<std::function<R()>> {
    using Type = Json;
  };
  template <class R, class A>
  struct Taken<std::function<R(A)>> {
    using Type = std::decay_t<A>;
  };

  template <class F>
  using RecordOf = typename Taken<decltype(std::function(std::declval<F>()))>::Type;
  template <class F>
  static constexpr bool ReturnsSomething() {
    return !std::is_void_v<CallResult<F, RecordOf<F>>>;
  }

  template <class F>
  static auto OfEvent(F function) {
    using Record = RecordOf<F>;
    if constexpr (!ReturnsSomething<F>()) {
      return [function = std::move(function)](const Json& event) mutable {
        Record record{};
        ReadInto(record, event);
        Call(function, record);
      };
    } else {
      return [function = std::move(function)](const Json& event) mutable -> Task<> {
        Record record{};
        ReadInto(record, event);
        co_await Call(function, record);
      };
    }
  }

  bool _isAwaited = false;
};

}  // namespace tidewheel::net
