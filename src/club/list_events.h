#pragma once

#include "engine/json/record.h"
#include "engine/stream/id_list.h"
#include "net/events/event_handle_method_map.h"

namespace tidewheel::club {

// The types of the events that keep a list, as far as there are any, and their members that hold the records.
struct ListEvents {
  std::string fill{}, records{};
  std::string add{}, update{}, remove{}, record{};
};

// Has the list follow them as long as its owner lives. An event without its member changes nothing.
template <class T, auto idOf>
void FollowEvents(IdList<T, idOf>& list, const Scoped& owner, net::EventHandleMethodMap& events,
                  const ListEvents& names) {
  auto on = [&](const std::string& type, const std::string& member, auto apply) {
    if (type.empty()) return;
    events.Register(type, {owner, [member, apply](const Json& event) {
                             if (Json value = event[member]; !value.IsNone()) apply(value);
                           }});
  };
  on(names.fill, names.records, [&list](const Json& all) { list.Fill(FromJson<std::vector<T>>(all)); });
  on(names.add, names.record, [&list](const Json& one) { list.Put(FromJson<T>(one)); });
  on(names.update, names.record, [&list](const Json& one) { list.Update(FromJson<T>(one)); });
  on(names.remove, names.record,
     [&list](const Json& one) { list.Remove(std::invoke(idOf, FromJson<T>(one))); });
}

}  // namespace tidewheel::club
