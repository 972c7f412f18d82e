/*
 * Loads templates, copies them into windows and remembers the root ones, so that they can go with
 * their factory. ShowAsync builds on OpenAsync, which either finds a window that is open or calls
 * Create.
 */
#include "shell/resources/game_object_factory.h"

#include "core/screen/layer_sorter.h"
#include "core/utils.h"
#include "engine/task/waits.h"

namespace tidewheel::shell {
namespace {

// Compares origins, so only a root of the active scene made from the same template counts as open.
Object* FindOpen(const Object& original) {
  const auto& roots = World::Get().ActiveScene().Roots();
  auto found = std::ranges::find(roots, original.Origin(), &Object::Origin);
  return found == roots.end() ? nullptr : *found;
}

}  // namespace

Object& GameObjectFactory::Create(const Object& original, Object* parent) {
  Object& made = World::Get().Copy(original, parent, &_container);
  if (!parent) {
    // Forgets windows that have gone, or the list would grow with each one opened.
    std::erase_if(_windows, [](const Ref<Object>& each) { return !each; });
    _windows.emplace_back(made);
  }
  return made;
}

void GameObjectFactory::Dispose() {
  for (const Ref<Object>& each : _windows) {
    // Spares windows that have been put under a parent since, and those in the lasting scene.
    if (each && !each->Parent() && each->GetScene() != &World::Get().Lasting()) each->Destroy();
  }
}

Task<Ref<Object>> GameObjectFactory::OpenAsync(std::string name, Waiting wait, bool isOnlyOne) {
  // Held until this coroutine ends, so the player sees the waiting state through the load and the
  // frame after it.
  Subscription waiting = _status.Enter(wait);
  std::shared_ptr<Object> original = co_await _resources.LoadTemplateAsync(std::move(name));
  co_await NextFrame();  // who asks because the scene is going gets nothing that would stay behind
  if (!original) co_return nullptr;
  Object* open = isOnlyOne ? FindOpen(*original) : nullptr;
  if (open) core::Utils::LayerSorter().Push(*open);
  co_return open ? open : &Create(*original);
}

Task<> GameObjectFactory::ShowAsync(std::string name, PrepareAny prepare, Waiting wait, bool isOnlyOne,
                                    const char* nameInLog) {
  Ref<Object> window = co_await OpenAsync(name, wait, isOnlyOne);
  // False means that the window lacks the component asked for; it is destroyed, and then logged
  // like one that couldn't be loaded.
  if (window && !prepare(*window)) {
    window->Destroy();
    window = nullptr;
  }
  if (!window) co_return LogError("GameObjectFactory", "create {} error.", nameInLog ? nameInLog : name);
  co_await window->WhenDestroyed();
}

}  // namespace tidewheel::shell
