#pragma once

#include <functional>
#include <string>

#include "engine/base/log.h"
#include "net/calls/system_status.h"
#include "shell/resources/res_manager.h"

namespace tidewheel::shell {

// Makes windows and other views. They get their services from the container that this factory is found in:
// each scene and game has one of its own, whose work ends with it. So has a window with a container: the
// windows that it has opened go with it, for their services do.
class GameObjectFactory : public Scoped, public IDisposable {
 public:
  GameObjectFactory(Container& container, net::SystemStatus& status, ResManager& resources)
      : _container(container), _status(status), _resources(resources) {}

  // A copy of a template; without a parent, a root of the active scene.
  Object& Create(const Object& original, Object* parent = nullptr);
  // The same of one that has a T.
  template <class T>
  T& Create(const Object& original, Object* parent = nullptr) {
    return Create(original, parent).GetNeeded<T>();
  }

  // A root of the active scene, from the content's template of this name. `wait` is what the player sees
  // until it is there. None when it can't be had. Whoever awaits it sets its data before it starts.
  Task<Ref<Object>> CreateTaskAsync(std::string name, net::SystemStatus::Type wait);
  // Its T; none also when it has none.
  template <class T>
  Task<Ref<T>> CreateTaskAsync(std::string name, net::SystemStatus::Type wait) {
    Ref<Object> made = co_await CreateTaskAsync(std::move(name), wait);
    T* found = made ? made->template Get<T>() : nullptr;
    if (made && !found) made->Destroy();
    co_return found;
  }
  // Shows a window, and ends when it has gone; at once when it can't be had, which is logged. `prepare` sets
  // the window's data before it starts. `title` is what the log calls it, if not by its name.
  template <class T = Component>
  Task<> ShowTaskAsync(std::string name, net::SystemStatus::Type wait, std::function<void(T&)> prepare = {},
                       std::string title = {}) {
    if (title.empty()) title = name;
    Ref<T> window = co_await CreateTaskAsync<T>(std::move(name), wait);
    if (!window) {
      LogError("GameObjectFactory", "create {} error.", title);
      co_return;
    }
    if (prepare) prepare(*window);
    co_await window->GetObject().WhenDestroyed();
  }

  void Dispose() override;

 private:
  Container& _container;
  net::SystemStatus& _status;
  ResManager& _resources;
  std::vector<Ref<Object>> _windows;
};

// Makes the windows of one kind:
//
//   class LevelUpWindow : public Component {
//    public:
//     using Factory = AddressableFactory<LevelUpWindow>;
//
//   BindFactory<LevelUpWindow::Factory>(container, "LevelUpWindow");
template <class T>
class AddressableFactory : public Scoped {
 public:
  AddressableFactory(GameObjectFactory& objects, const std::string& name) : _objects(objects), _name(name) {}

  // See GameObjectFactory.
  Task<Ref<T>> CreateTaskAsync(net::SystemStatus::Type wait = net::SystemStatus::Type::All) {
    return _objects.CreateTaskAsync<T>(_name, wait);
  }
  Task<> ShowTaskAsync(std::string title, std::function<void(T&)> prepare,
                       net::SystemStatus::Type wait = net::SystemStatus::Type::All) {
    return _objects.ShowTaskAsync<T>(_name, wait, std::move(prepare), std::move(title));
  }

 private:
  GameObjectFactory& _objects;
  std::string _name;
};

// Binds a factory, or a class of its own that derives from one, for the template of this name.
template <class Factory>
void BindFactory(Container& container, std::string name) {
  container.Bind<Factory>();
  container.BindValue(std::move(name)).template For<Factory>();
}

}  // namespace tidewheel::shell
