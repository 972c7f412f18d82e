#pragma once

#include <functional>
#include <memory>
#include <string_view>
#include <vector>

#include "net/balance_data.h"
#include "net/events/booking.h"

namespace tidewheel::account {

// What the player has: what the server told last, and what has come since.
//
// So nothing is ever added to a telling that holds it, nor lost by one that doesn't. Each change is an entry
// until a telling holds it: one that came after the call for it went out, or with the news that the server
// had booked it. What is won or given is there at once, but he sees it only when its show has ended.
class Purse {
 public:
  struct Change {
    net::Assets amounts;
    net::Booking booking;
    bool isSeen = false;
  };
  using Entry = std::shared_ptr<Change>;

  // `changed` runs after whatever may change what he sees.
  explicit Purse(std::function<void()> changed) : _changed(std::move(changed)) {}

  // All that he has, by the event that is being handled. One that is older than the last changes nothing.
  void Tell(net::Assets all);

  Entry Add(net::Assets amounts, net::Booking booking);  // that he doesn't see yet
  Entry Take(net::Assets price, net::Booking booking);   // at once
  // These do nothing with an entry that a telling holds.
  void Show(const Entry& entry);
  void Drop(const Entry& entry);  // the server hasn't done it
  void DropRefused();             // by their bookings
  bool IsOpen(const Entry& entry) const;

  int64_t Shown(std::string_view name) const { return Sum(name, false); }
  int64_t Has(std::string_view name) const { return Sum(name, true); }  // also what he doesn't see yet
  const net::Assets& Told() const { return _told; }
  std::vector<std::string> Names() const;  // those that were told come first

 private:
  int64_t Sum(std::string_view name, bool isAll) const;
  void TidyUp();

  std::function<void()> _changed;
  net::Assets _told;
  int64_t _toldAt = 0;
  std::vector<Entry> _entries;
};

}  // namespace tidewheel::account
