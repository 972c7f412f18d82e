#pragma once

#include <cstdint>
#include <memory>
#include <utility>

namespace tidewheel::net {

// When the server did something, as far as the game can tell: when the call for it went out, or else the
// number of the answer or message that says so. They are numbered as they come; it is 0 until then. A handle:
// copies are the same.
class Booking {
 public:
  int64_t At() const { return _state->at; }
  // It is done, says what has just come. Only the first time counts.
  void Settle() const {
    if (At() > 0) return;
    _state->at = _present && _present->at > 0 ? _present->at : ++_latest;
    _state->isClear &= IsQuiet();
  }

  // The call for it goes out: whatever the server tells from now on counts as holding it.
  void Send() const {
    if (At() == 0) _state->at = ++_latest;
  }
  // That call has failed, and will be made again.
  void Recall() const { _state->at = 0; }
  // That call has got no answer, so nobody knows.
  void Lose() const { _state->isLost = true; }
  bool IsLost() const { return _state->isLost; }
  // The server won't do it.
  void Refuse() const { _state->isRefused = true; }
  bool IsRefused() const { return _state->isRefused; }

  // That of the event which is being handled, however long that has waited. Outside of a handler, and after
  // its first wait, it is now.
  static Booking Present() {
    Booking present;
    if (_present) {
      present._state = _present;
    } else {
      present.Settle();
    }
    return present;
  }

  // Makes one the present, until the guard goes.
  class Enter;
  // A call to the server, until its answer is there. It may change what the player has, or only ask.
  class Call;
  // None that may change it is under way.
  static bool IsQuiet() { return _changing == 0; }
  // None was together with this one, so what it tells is later than all that has been settled.
  bool IsClear() const { return _state->isClear; }

 private:
  struct State {
    int64_t at = 0;
    bool isClear = true, isLost = false, isRefused = false;
  };
  static inline int64_t _latest = 0, _changed = 0;
  static inline int _changing = 0;
  static inline std::shared_ptr<State> _present;

  std::shared_ptr<State> _state = std::make_shared<State>();
};

class Booking::Enter {
 public:
  explicit Enter(const Booking& booking) : _before(std::exchange(_present, booking._state)) {}
  Enter(const Enter&) = delete;
  ~Enter() { _present = std::move(_before); }

 private:
  std::shared_ptr<State> _before;
};

class Booking::Call {
 public:
  explicit Call(bool mayChange) : _mayChange(mayChange), _begun(++_latest) { _changing += mayChange; }
  Call(const Call&) = delete;
  ~Call() {
    if (!_mayChange) return;
    --_changing;
    _changed = ++_latest;
  }
  // For the events of its answer.
  Booking Answered() const {
    Booking booking;
    booking._state->isClear = _changed < _begun;
    return booking;
  }

 private:
  const bool _mayChange;
  const int64_t _begun;
};

}  // namespace tidewheel::net
