/*
 * Changes the state on the screen. The manager takes the event, lets the win show and then the
 * transition play, and only then unloads the old state and loads the new one. The transition ends
 * while its effect still covers the screen, so the swap happens beneath it. The loader destroys
 * the states it unloads, except for the main one, which it hides and uses again.
 */
#include "slots/titles/dragon_playhouse/states.h"

#include <algorithm>

#include "core/scene/sequences.h"
#include "engine/base/log.h"
#include "engine/object/world.h"
#include "engine/task/guard.h"
#include "engine/task/waits.h"
#include "slots/titles/dragon_playhouse/stagecraft.h"

namespace tidewheel::dragon_playhouse {

void GameStateRendererManager::Created() {
  _eventHandleMethodMap->Register("switch_state",
                                  {*this, [this](const Json& event) { return SwitchRenderer(event); }});
}

void GameStateRendererManager::EnterRenderer(const Json& data) {
  // Unloading comes first because the main state is one object: when main follows main, the other
  // order would hide what has just been shown.
  _rendererLoader->Unload(CurrentStateRenderer());
  _currentStateRenderer =
      dynamic_cast<Component*>(_rendererLoader->Load(data["state"].Text(), data["layout"]));
}

Task<> GameStateRendererManager::SwitchRenderer(Json data) {
  const std::string from = CurrentStateRenderer() ? CurrentStateRenderer()->Name() : "",
                    to = data["state"].Text();
  // The win is shown while the old state is still there. Waiting for the end of each show, however
  // it ends, lets the change go on after a failure.
  if (_winningRenderer) co_await _winningRenderer->RenderWinning(from, to).WhenEnded();
  co_await _transitionAnimationPlayer->PlayTransition(from, to).WhenEnded();
  EnterRenderer(data);
}

Task<> ZuvTransitionAnimationPlayer::PlayTransition(std::string from, std::string to) {
  // The order of the settings matters: an entry from "any" to "any" hides all that come after it,
  // so exact pairs belong before it.
  const auto setting = std::ranges::find_if(settings, [&](const ZuvTransitionAnimationSetting& each) {
    return (each.fromState == from || each.fromState == "any") &&
           (each.toState == to || each.toState == "any");
  });
  if (setting == settings.end()) co_return;
  const Ref<Object> effect = &World::Get().Copy(*setting->effect, &GetObject());
  // This runs beside the wait below. With a switch delay of 1 and a destroy delay of 2, the states
  // are swapped after 1 s and the effect stays for another second.
  core::Delay(setting->destroyDelay, {*this, [effect] { effect->Destroy(); }});
  co_await Seconds(setting->switchDelay);
}

slots::IGameStateRenderer* ZuvGameStateRendererLoader::Load(const std::string& name,
                                                            const Json& initialData) {
  if (!states.contains(name)) {
    LogError("ZuvGameStateRendererLoader", "Invalid state renderer name {}", name);
    return nullptr;
  }
  const bool isMain = name == "main";
  // The main state is copied from its template on the first load and found again in _mainSlots
  // later. Other states are copied anew each time.
  Object& state = isMain && _mainSlots ? *_mainSlots : World::Get().Copy(*states.at(name), &GetObject());
  if (isMain) _mainSlots = &state;
  auto* renderer = state.Get<slots::IGameStateRenderer>();
  renderer->SetActive(true);
  Guard(*this, [&] { renderer->RenderInitial(initialData); });
  FireAudioEventSafely("switch_to_" + name);
  return renderer;
}

void ZuvGameStateRendererLoader::Unload(slots::IGameStateRenderer* renderer) {
  // Null is accepted, as there is no state before the first one is entered. Destroying the main
  // state here would break its reuse in Load.
  if (renderer) renderer->Name() == "main" ? renderer->SetActive(false) : renderer->Destroy();
}

void ZuvGameInstaller::Install(Container& scene) {
  scene.BindInstance<IGameStateRendererLoader>(*loader);
  scene.BindInstance<ITransitionAnimationPlayer>(*transitions);
}

}  // namespace tidewheel::dragon_playhouse
