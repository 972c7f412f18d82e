#pragma once

#include <functional>
#include <map>

#include "engine/json/record.h"
#include "engine/stream/id_list.h"
#include "net/events/event_handle_method_map.h"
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

// The types of the events that keep a list, as far as there are any, and their members that hold the records.
struct ListEvents {
  std::string fill{}, records{};
  std::string add{}, remove{}, record{};
  bool beginsAnew = false;  // what stays is told as new, too
};

// Has the list follow them as long as its owner lives. An event without its member changes nothing.
template <class T, auto idOf>
void FollowEvents(IdList<T, idOf>& list, const Scoped& owner, net::EventHandleMethodMap& events,
                  const ListEvents& names) {
  auto newest = std::make_shared<NewestRecords<typename IdList<T, idOf>::Id>>();
  auto on = [&](const std::string& type, const std::string& member, auto apply) {
    if (type.empty()) return;
    events.Register(type, {owner, [member, apply](const Json& event) {
                             if (Json value = event[member]; !value.IsNone()) apply(value);
                           }});
  };
  on(names.fill, names.records, [&list, newest, beginsAnew = names.beginsAnew](const Json& all) {
    newest->Fill([&] {
      if (beginsAnew) list.Clear();
      list.Fill(FromJson<std::vector<T>>(all));
    });
  });
  on(names.add, names.record, [&list, newest](const Json& one) {
    const T item = FromJson<T>(one);
    newest->Change(std::invoke(idOf, item), [&list, item] { list.Put(item); });
  });
  on(names.remove, names.record, [&list, newest](const Json& one) {
    const auto id = std::invoke(idOf, FromJson<T>(one));
    newest->Change(id, [&list, id] { list.Remove(id); });
  });
}

}  // namespace tidewheel::club
