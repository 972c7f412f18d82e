#include "net/event_handle_method_map.h"

#include <algorithm>

namespace tidewheel::net {
namespace {

void Add(std::vector<EventHandler>& actions, EventHandler action) {
  std::erase_if(actions, [](const EventHandler& each) { return each.IsOver(); });
  actions.push_back(std::move(action));
}

}  // namespace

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
