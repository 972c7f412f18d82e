#pragma once

#include <map>

#include "engine/inject/injected.h"
#include "engine/object/context.h"
#include "engine/object/object.h"
#include "net/events/event_handle_method_map.h"
#include "slots/reel_set/game_state_renderer.h"

// The title's screen is in one of five states. The server says which, and when it changes.
namespace tidewheel::dragon_playhouse {

class IGameStateRendererLoader {
 public:
  virtual ~IGameStateRendererLoader() = default;
  // Shown, and drawn from the data. None for a name that is no state, which is logged.
  virtual slots::IGameStateRenderer* Load(const std::string& name, const Json& initialData) = 0;
  virtual void Unload(slots::IGameStateRenderer* renderer) = 0;
};

class ITransitionAnimationPlayer {
 public:
  virtual ~ITransitionAnimationPlayer() = default;
  // Ends when the states can be swapped unseen.
  virtual Task<> PlayTransition(std::string from, std::string to) = 0;
};

// What is shown of the win before a state is left.
class IWinningRenderer {
 public:
  virtual ~IWinningRenderer() = default;
  virtual Task<> RenderWinning(std::string fromState, std::string toState) = 0;
};

// Holds the present state, and changes it at the event "switch_state".
class GameStateRendererManager : public Component {
 public:
  // None after the server has named a state that there isn't.
  slots::IGameStateRenderer* CurrentStateRenderer() const {
    return dynamic_cast<slots::IGameStateRenderer*>(_currentStateRenderer.Get());
  }
  // Both take {"state", "layout"}. The first shows nothing of the change; the second changes whatever becomes
  // of its shows.
  void EnterRenderer(const Json& data);
  Task<> SwitchRenderer(Json data);

 private:
  void Created() override;

  Injected<IGameStateRendererLoader> _rendererLoader;
  Injected<ITransitionAnimationPlayer> _transitionAnimationPlayer;
  Injected<net::EventHandleMethodMap> _eventHandleMethodMap;
  InjectedIfBound<IWinningRenderer> _winningRenderer;

  Ref<Component> _currentStateRenderer;

  BOOST_DESCRIBE_CLASS(GameStateRendererManager, (Component), (), (),
                       (_rendererLoader, _transitionAnimationPlayer, _eventHandleMethodMap, _winningRenderer))
};

// An effect that covers the change from one state to another.
struct ZuvTransitionAnimationSetting {
  std::string fromState = "any", toState = "any";
  Ref<Object> effect;                       // a template
  float switchDelay = 0, destroyDelay = 0;  // seconds from its start
};
BOOST_DESCRIBE_STRUCT(ZuvTransitionAnimationSetting, (),
                      (fromState, toState, effect, switchDelay, destroyDelay))

// Plays the first of its settings that fits, if any does.
class ZuvTransitionAnimationPlayer : public Component, public ITransitionAnimationPlayer {
 public:
  Task<> PlayTransition(std::string from, std::string to) override;

 private:
  std::vector<ZuvTransitionAnimationSetting> settings;

  BOOST_DESCRIBE_CLASS(ZuvTransitionAnimationPlayer, (Component), (), (), (settings))
};

// Makes states as its children, each from the template of its name. The main one is made once, and only
// hidden.
class ZuvGameStateRendererLoader : public Component, public IGameStateRendererLoader {
 public:
  slots::IGameStateRenderer* Load(const std::string& name, const Json& initialData) override;
  void Unload(slots::IGameStateRenderer* renderer) override;

 private:
  std::map<std::string, Ref<Object>> states;

  Ref<Object> _mainSlots;

  BOOST_DESCRIBE_CLASS(ZuvGameStateRendererLoader, (Component), (), (), (states))
};

// Binds the two that the manager of states needs.
class ZuvGameInstaller : public Component, public Installer {
 public:
  void Install(Container& scene) override;

 private:
  Ref<ZuvGameStateRendererLoader> loader;
  Ref<ZuvTransitionAnimationPlayer> transitions;

  BOOST_DESCRIBE_CLASS(ZuvGameInstaller, (Component), (), (), (loader, transitions))
};

}  // namespace tidewheel::dragon_playhouse
