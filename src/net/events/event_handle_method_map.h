#pragma once

#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "net/events/event_handler.h"

namespace tidewheel::net {

// What is done with each type of server event. A registration ends with the handler's owner:
//
//   _events.Register("sync_balance", {*this, [this](const BalanceData& data) { _coin.Set(data.coin); }});
class EventHandleMethodMap : public Scoped {
 public:
  EventHandleMethodMap();

  // The one handler of that type; the events behind it wait for it. The latest counts: when its owner goes,
  // the one before doesn't come back.
  void Register(std::string type, EventHandler handler);
  void Unregister(std::string_view type);
  // What the player has to see, but not every scene shows: where nobody handles these, they wait for the next
  // scene that does. The server may tell them there again.
  void KeepForScene(std::string type) { _reactions[std::move(type)].isKept = true; }
  bool IsRegistered(std::string_view type) const;

  // What runs before and after the handler, or where there is none: in the order of adding, up to one that
  // fails. Nobody waits for these.
  void AddOnStart(std::string type, EventHandler action);
  void AddOnFinish(std::string type, EventHandler action);
  // Takes away what was added last as a copy of the same handler.
  void RemoveOnStart(std::string_view type, const EventHandler& action);
  void RemoveOnFinish(std::string_view type, const EventHandler& action);

  // The lists that are played with it aren't stopped when the player leaves a game: what they show him waits
  // until he has come to the next scene.
  bool outlivesScenes = false;

  // Some of these may be gone.
  struct Reactions {
    EventHandler handler;
    std::vector<EventHandler> onStart, onFinish;
    bool isKept = false;
  };
  // None where nothing was ever registered.
  const Reactions* Find(std::string_view type) const;
  // The handlers and actions that are there.
  size_t Count() const;

 private:
  struct Hash : std::hash<std::string_view> {
    using is_transparent = void;
  };
  void Remove(std::string_view type, std::vector<EventHandler> Reactions::*actions,
              const EventHandler& action);

  std::unordered_map<std::string, Reactions, Hash, std::equal_to<>> _reactions;
};

}  // namespace tidewheel::net
