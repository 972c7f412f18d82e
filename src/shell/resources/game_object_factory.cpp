#include "shell/resources/game_object_factory.h"

#include "engine/task/waits.h"

namespace tidewheel::shell {

Object& GameObjectFactory::Create(const Object& original, Object* parent) {
  Object& made = World::Get().Copy(original, parent, &_container);
  if (!parent) {
    std::erase_if(_windows, [](const Ref<Object>& each) { return !each; });
    _windows.emplace_back(made);
  }
  return made;
}

void GameObjectFactory::Dispose() {
  for (const Ref<Object>& each : _windows) {
    if (each && !each->Parent() && each->GetScene() != &World::Get().Lasting()) each->Destroy();
  }
}

Task<Ref<Object>> GameObjectFactory::CreateTaskAsync(std::string name, net::SystemStatus::Type wait) {
  Subscription waiting = _status.Enter(wait);
  std::shared_ptr<Object> original = co_await _resources.LoadTemplateAsync(std::move(name));
  co_await NextFrame();  // who asks because the scene is going gets nothing that would stay behind
  co_return original ? &Create(*original) : nullptr;
}

}  // namespace tidewheel::shell
