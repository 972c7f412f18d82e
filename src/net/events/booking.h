#pragma once

#include <algorithm>
#include <cstdint>
#include <limits>
#include <memory>
#include <utility>

#include "engine/task/loop.h"

namespace tidewheel::net {

// When the server does something, as far as the game can tell: after the call for it has been sent, and
// before that has ended, with an answer or without. For a message that comes by itself, both are the moment
// when it comes. Moments are running numbers. A handle: copies are the same.
class Booking {
 public:
  static constexpr int64_t never = std::numeric_limits<int64_t>::max();
  static constexpr double longestOvertaking = 2;  // seconds
  int64_t Sent() const { return _state->sent; }   // `never` until then, as the other
  int64_t Ended() const { return _state->ended; }
  bool IsMessage() const { return Sent() == Ended() && Ended() != never; }

  // Only the first time counts: when a call is repeated, the server may have heard it before. Whatever goes
  // with one call gets the same `now`.
  void Send(int64_t now = Now()) const { _state->sent = std::min(Sent(), now); }
  void End(int64_t now = Now()) const {
    if (Ended() == never) _state->time = Time::Real();
    _state->ended = std::min(Ended(), now);
    Send(now);
  }
  static int64_t Now() { return _latest += mostEvents; }
  // Whether the server had surely done this when it wrote that event: for a call that had ended before that
  // of the event was sent, and for the event's own call and what comes before it in the same list.
  bool IsBefore(const Booking& event) const {
    return (Ended() <= event.Sent() && !MayOvertake(event)) ||
           (IsOfSameList(event) && Ended() < event.Ended());
  }
  // Whether this is of a call, and the message came so soon after that had ended that it may have been
  // written before: messages have a line of their own.
  bool MayOvertake(const Booking& message) const {
    return message.IsMessage() && !IsMessage() && message._state->time - _state->time < longestOvertaking;
  }
  // Whether that event came with the answer to this call. The call ends with a round number, and the events
  // of its answer with those behind it.
  bool IsAnsweredBy(const Booking& event) const { return Ended() % mostEvents == 0 && IsOfSameList(event); }

  // It has ended without an answer, so nobody knows.
  void Lose() const { _state->isLost = true; }
  bool IsLost() const { return _state->isLost; }
  // The server won't do it.
  void Refuse() const { _state->isRefused = true; }
  bool IsRefused() const { return _state->isRefused; }

  // Runs this, with it as the present one until the first wait.
  template <class F>
  auto Do(F&& run) const {
    struct Back {
      ~Back() { _present = std::move(before); }
      std::shared_ptr<State> before;
    } const back{std::exchange(_present, _state)};
    return run();
  }
  // That of what is being done; take it before the first wait. Where there is none, a message has just come.
  static Booking Present() {
    Booking present;
    if (_present) {
      present._state = _present;
    } else {
      present.End();
    }
    return present;
  }
  // The same for an event that tells how things stand: one that comes with a result that is played now is
  // new.
  static Booking OfTelling() {
    Booking event = Present();
    if (event.Ended() == never) {
      event = {};
      event.End();
    }
    return event;
  }
  // For a call that is about to be sent: that of the price which is being paid with it, or one of its own.
  static Booking OfCall() { return _present && _present->sent == never ? Present() : Booking(); }

  // For the next event of its answer, or of a message: that ends right behind this one.
  Booking Next() const {
    if (Ended() == never) return *this;
    Booking next;
    *next._state = *_state;
    next._state->ended = Ended() + 1;
    if (IsMessage()) next._state->sent = next.Ended();
    return next;
  }

 private:
  struct State {
    int64_t sent = never, ended = never;
    double time = 0;  // when it ended
    bool isLost = false, isRefused = false;
  };
  bool IsOfSameList(const Booking& event) const { return Ended() / mostEvents == event.Ended() / mostEvents; }

  static constexpr int64_t mostEvents = 1'000'000;  // of one list: so many numbers lie between two moments
  static inline int64_t _latest = 0;
  static inline std::shared_ptr<State> _present;

  std::shared_ptr<State> _state = std::make_shared<State>();
};

}  // namespace tidewheel::net
