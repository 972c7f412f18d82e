#include "net/events/event_handle_method_map.h"

#include <algorithm>

#include "net/events/event_handler_count.h"

namespace tidewheel::net {
namespace {

void Add(std::vector<EventHandler>& actions, EventHandler action) {
  std::erase_if(actions, [](const EventHandler& each) { return each.IsOver(); });
  actions.push_back(std::move(action));
}

// Those that there are, to count what is left behind.
std::vector<Ref<EventHandleMethodMap>>& Maps() {
  static std::vector<Ref<EventHandleMethodMap>> maps;
  return maps;
}

}  // namespace

size_t CountEventHandlers() {
  size_t count = 0;
  for (const auto& map : Maps()) count += map ? map->Count() : 0;
  return count;
}

EventHandleMethodMap::EventHandleMethodMap() {
  std::erase_if(Maps(), [](const auto& each) { return !each; });
  Maps().emplace_back(this);
}

size_t EventHandleMethodMap::Count() const {
  auto isThere = [](const EventHandler& each) { return !each.IsOver(); };
  size_t count = 0;
  for (const auto& [type, reactions] : _reactions) {
    const auto& [handler, onStart, onFinish, isKept] = reactions;
    count +=
        isThere(handler) + std::ranges::count_if(onStart, isThere) + std::ranges::count_if(onFinish, isThere);
  }
  return count;
}

void EventHandleMethodMap::Register(std::string type, EventHandler handler) {
  _reactions[std::move(type)].handler = std::move(handler);
}

void EventHandleMethodMap::Unregister(std::string_view type) {
  if (auto found = _reactions.find(type); found != _reactions.end()) found->second.handler = {};
}

bool EventHandleMethodMap::IsRegistered(std::string_view type) const {
  const Reactions* reactions = Find(type);
  return reactions && !reactions->handler.IsOver();
}

void EventHandleMethodMap::AddOnStart(std::string type, EventHandler action) {
  Add(_reactions[std::move(type)].onStart, std::move(action));
}

void EventHandleMethodMap::AddOnFinish(std::string type, EventHandler action) {
  Add(_reactions[std::move(type)].onFinish, std::move(action));
}

void EventHandleMethodMap::RemoveOnStart(std::string_view type, const EventHandler& action) {
  Remove(type, &Reactions::onStart, action);
}

void EventHandleMethodMap::RemoveOnFinish(std::string_view type, const EventHandler& action) {
  Remove(type, &Reactions::onFinish, action);
}

void EventHandleMethodMap::Remove(std::string_view type, std::vector<EventHandler> Reactions::*actions,
                                  const EventHandler& action) {
  auto found = _reactions.find(type);
  if (found == _reactions.end()) return;
  auto& list = found->second.*actions;
  auto last = std::find(list.rbegin(), list.rend(), action);
  if (last != list.rend()) list.erase(std::next(last).base());
}

const EventHandleMethodMap::Reactions* EventHandleMethodMap::Find(std::string_view type) const {
  auto found = _reactions.find(type);
  return found == _reactions.end() ? nullptr : &found->second;
}

}  // namespace tidewheel::net
