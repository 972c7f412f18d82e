#pragma once

#include <any>
#include <map>
#include <string>
#include <variant>

#include "engine/task/handler.h"
#include "slots/reels/add_once.h"

namespace tidewheel::legacy {

namespace SimpleMessageType {
constexpr const char* UpdateLastWin = "update_last_win";
constexpr const char* UpdateLastWinFromGameSession = "update_last_win_from_game_session";
}  // namespace SimpleMessageType

// Messages by name, for whoever listens. Those with an argument and those without are kept apart. An action
// is there once for a name, however often it is registered.
class SimpleMessageCenter : public Scoped {
 public:
  using Action = Handler<void()>;
  using ActionWithArg = Handler<void(std::any argument)>;

  void Register(const std::string& name, Action action) { slots::AddOnce(_actions[name], std::move(action)); }
  void Register(const std::string& name, ActionWithArg action) {
    slots::AddOnce(_actions[name], std::move(action));
  }

  using AnyAction = std::variant<Action, ActionWithArg>;
  void Unregister(const std::string& name) { _actions.erase(name); }
  void Unregister(const std::string& name, const AnyAction& action) { std::erase(_actions[name], action); }
  void Unregister(const AnyAction& action) {
    for (auto& [name, actions] : _actions) std::erase(actions, action);
  }

  void FireEvent(const std::string& name) { Fire<Action>(name); }
  void FireEvent(const std::string& name, const std::any& argument) { Fire<ActionWithArg>(name, argument); }

 private:
  template <class Kind>
  void Fire(const std::string& name, const auto&... argument) {
    for (const AnyAction& each : std::vector(_actions[name])) {
      if (const auto* action = std::get_if<Kind>(&each)) (*action)(argument...).Forget();
    }
  }

  std::map<std::string, std::vector<AnyAction>> _actions;
};

}  // namespace tidewheel::legacy
