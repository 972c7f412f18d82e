#pragma once

#include <functional>
#include <map>

#include "engine/json/json.h"
#include "net/events/newest.h"

namespace tidewheel::club {

// For a list that is told as a whole, and record by record. Both come with answers and over the channel,
// which overtake each other, or from behind a window. So the whole is dropped if a newer one has come since
// it was asked for, and a record that has changed since then changes again.
template <class Id>
class NewestRecords {
 public:
  void Fill(const std::function<void()>& fill) {
    const auto event = net::Booking::OfTelling();
    if (event.Sent() < _asked) return;
    _asked = event.Sent();
    std::erase_if(_changes, [&](const auto& each) { return each.second.told.IsBefore(event); });
    fill();
    for (const auto& [id, latest] : _changes) latest.make();
  }
  // Drops what comes late. False when something else was told of this record, too, and nobody knows which is
  // the newer.
  bool Change(const Id& id, std::function<void()> change, const Json& record = {}) {
    Latest& latest = _changes[id];
    const bool isNewest = latest.told.Take(), isSure = !latest.told.IsUnclear() || latest.record == record;
    if (isNewest) {
      latest.record = record.Copy();
      latest.make = std::move(change);
      latest.make();
    }
    return isSure;
  }

 private:
  struct Latest {
    net::Newest told;
    std::function<void()> make;
    Json record;
  };
  int64_t _asked = 0;
  std::map<Id, Latest> _changes;
};

}  // namespace tidewheel::club
