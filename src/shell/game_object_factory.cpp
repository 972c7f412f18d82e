#include "shell/game_object_factory.h"

#include "engine/task/waits.h"

namespace tidewheel::shell {

Task<Ref<Object>> GameObjectFactory::CreateTaskAsync(std::string name, net::SystemStatus::Type wait) {
  Subscription waiting = _status.Enter(wait);
  std::shared_ptr<Object> original = co_await _resources.LoadTemplateAsync(std::move(name));
  co_await NextFrame();  // who asks because the scene is going gets nothing that would stay behind
  co_return original ? &Create(*original) : nullptr;
}

}  // namespace tidewheel::shell
