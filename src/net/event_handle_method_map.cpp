#include "net/event_handle_method_map.h"

namespace tidewheel::net {
namespace {

void Add(std::vector<EventHandler>& actions, EventHandler action) {
  std::erase_if(actions, [](const EventHandler& each) { return each.IsGone(); });
  actions.push_back(std::move(action));
}

}  // namespace

void EventHandleMethodMap::Register(std::string type, EventHandler handler) {
  _reactions[std::move(type)].handler = std::move(handler);
}

void EventHandleMethodMap::AddOnStart(std::string type, EventHandler action) {
  Add(_reactions[std::move(type)].onStart, std::move(action));
}

void EventHandleMethodMap::AddOnFinish(std::string type, EventHandler action) {
  Add(_reactions[std::move(type)].onFinish, std::move(action));
}

const EventHandleMethodMap::Reactions* EventHandleMethodMap::Find(std::string_view type) const {
  auto found = _reactions.find(type);
  return found == _reactions.end() ? nullptr : &found->second;
}

}  // namespace tidewheel::net
