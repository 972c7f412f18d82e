#pragma once

#include <cstdint>
#include <memory>
#include <utility>

namespace tidewheel::net {

// When the server did something, as far as the game can tell: the number of the answer or message that says
// so. They are numbered as they come; it is 0 until that one has. A handle: copies are the same.
//
//   Booking paid;  // for a price that is taken now; its request, {.booking = paid}, settles it
class Booking {
 public:
  int64_t At() const { return *_at; }
  // It is done, says what has just come. Only the first time counts.
  void Settle() const {
    if (*_at == 0) *_at = _present ? _present->At() : ++_latest;
  }

  // That of the event which is being handled, however long that has waited. Outside of a handler, and after
  // its first wait, it is now.
  static Booking Present() {
    Booking present;
    if (_present) return *_present;
    present.Settle();
    return present;
  }

  // Makes one the present, until the guard goes.
  class Enter {
   public:
    explicit Enter(const Booking& booking) : _before(std::exchange(_present, &booking)) {}
    Enter(const Enter&) = delete;
    ~Enter() { _present = _before; }

   private:
    const Booking* _before;
  };

 private:
  static inline int64_t _latest = 0;
  static inline const Booking* _present = nullptr;

  std::shared_ptr<int64_t> _at = std::make_shared<int64_t>(0);
};

}  // namespace tidewheel::net
