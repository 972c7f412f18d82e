#pragma once

#include <functional>
#include <memory>
#include <string_view>
#include <vector>

#include "net/balance_data.h"
#include "net/events/booking.h"

namespace tidewheel::account {

// What the player has: what the server told last, and the changes that this telling doesn't hold.
//
// What is told while a call is under way, or by a message right after it, was written before the server
// booked that call, or after. The amounts say which: a telling holds the changes that explain what he has
// gained since the one before it. Where none explain that wholly, somebody else has given him something, and
// the next telling puts right what is guessed wrong.
//
// Only the tellings and the changes are kept, and what holds what is worked out anew each time. So a change
// that becomes known late, such as a prize, also puts right what was told before.
class Purse {
 public:
  // A price, or what is won or given. The server books it after the call of `since` has been sent, and before
  // that of `by` has ended. They are the same, unless whoever has added it sets a later `by`.
  struct Change {
    net::Assets amounts;
    net::Booking since, by;
    bool isSeen = false;
    bool isInDoubt = false;  // it has been dropped, but the server may have done it
  };
  using Entry = std::shared_ptr<Change>;

  // `changed` runs after whatever may change what he sees.
  explicit Purse(std::function<void()> changed) : _changed(std::move(changed)) {}

  // All that he has, by the event that is being handled.
  void Tell(net::Assets all);

  // What is won or given is there at once, but he sees it only when its show has ended.
  Entry Add(net::Assets amounts, const net::Booking& booking);
  void Show(const Entry& entry);
  Entry Take(net::Assets price, const net::Booking& booking);  // he sees it at once
  // The server hasn't done it; or, where its call is lost, nobody knows. Then it may explain what is told.
  void Drop(const Entry& entry);
  // The server has refused that call: none of its changes counts, nor any that is still to come.
  void Refuse(const net::Booking& booking);

  int64_t Shown(std::string_view name) const { return Sum(name, false); }
  int64_t Has(std::string_view name) const { return Sum(name, true); }  // also what he doesn't see yet
  bool IsOnTop(std::string_view name, const Entry& entry) const;        // no telling holds it
  const net::Assets& Told() const;         // the last telling; empty before the first
  std::vector<std::string> Names() const;  // those that were told come first

 private:
  struct Telling {
    net::Assets all;
    net::Booking event;  // that told it
  };
  // The changes that none of the first so many tellings holds. Each currency and item is looked at alone.
  std::vector<Entry> OnTop(std::string_view name, size_t tellings) const;
  int64_t Sum(std::string_view name, bool isAll) const;
  void ForgetFirstTelling();
  void JoinOldestEntries();

  std::function<void()> _changed;
  std::vector<Telling> _tellings;  // in the order of writing
  std::vector<Entry> _entries;
};

}  // namespace tidewheel::account
