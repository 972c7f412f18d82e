#pragma once

#include "club/newest_records.h"
#include "engine/json/record.h"
#include "engine/stream/id_list.h"
#include "net/events/event_handle_method_map.h"

namespace tidewheel::club {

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
