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
//
// A window's class says which template of the content it is on:
//
//   class LevelUpWindow : public Component {
//    public:
//     static constexpr const char* prefab = "account/level_up";
//
//   _objects->ShowTaskAsync<LevelUpWindow>([=](LevelUpWindow& window) { window.Render(data); }).Forget();
//
// Only where a class is on several, or the server says which, the call takes a name. A window that can't be
// had is logged by the template's name; a class may have a `nameInLog` of its own.
class GameObjectFactory : public Scoped, public IDisposable {
 public:
  using Waiting = net::SystemStatus::Type;  // what the player sees until a window is there
  template <class T>
  using Prepare = std::function<void(T&)>;

  GameObjectFactory(Container& container, net::SystemStatus& status, ResManager& resources)
      : _container(container), _status(status), _resources(resources) {}

  // Shows a window, and ends when it has gone; at once when it can't be had, which is logged. `prepare` sets
  // its data before it starts, also when whoever asked for it has gone by then.
  template <class T>
  Task<> ShowTaskAsync(Prepare<T> prepare = {}) {
    return ShowTaskAsync<T>(T::prefab, std::move(prepare));
  }
  template <class T = Component>
  Task<> ShowTaskAsync(std::string name, Prepare<T> prepare = {}, Waiting wait = Waiting::All) {
    return ShowAsync(std::move(name), PrepareObject(std::move(prepare)), wait, false, NameInLog<T>());
  }
  // The same for a window of which there is one at most, whoever opens it: that which is open gets the data,
  // and comes to the front.
  template <class T>
  Task<> ShowOnlyTaskAsync(Prepare<T> prepare = {}) {
    return ShowOnlyTaskAsync<T>(T::prefab, std::move(prepare));
  }
  template <class T = Component>
  Task<> ShowOnlyTaskAsync(std::string name, Prepare<T> prepare = {}) {
    return ShowAsync(std::move(name), PrepareObject(std::move(prepare)), Waiting::All, true, NameInLog<T>());
  }
  // ShowTaskAsync for a window that comes by itself, and that the player has to answer: until it has gone,
  // auto spin and its like wait with him.
  template <class T>
  Task<> ShowCoveringTaskAsync(Prepare<T> prepare = {}) {
    return ShowCoveringTaskAsync<T>(T::prefab, std::move(prepare));
  }
  template <class T = Component>
  Task<> ShowCoveringTaskAsync(std::string name, Prepare<T> prepare = {}, Waiting wait = Waiting::All) {
    auto cover = [this, prepare = std::move(prepare)](T& window) {
      _status.Cover().EndWith(window);
      if (prepare) prepare(window);
    };
    return ShowTaskAsync<T>(std::move(name), std::move(cover), wait);
  }

  // For who goes on with the window itself, and sets its data before it starts. None when it can't be had.
  template <class T>
  Task<Ref<T>> CreateTaskAsync(std::string name = T::prefab, Waiting wait = Waiting::All) {
    Ref<Object> made = co_await CreateTaskAsync(std::move(name), wait);
    T* found = made ? made->template Get<T>() : nullptr;
    if (made && !found) made->Destroy();
    co_return found;
  }
  Task<Ref<Object>> CreateTaskAsync(std::string name, Waiting wait = Waiting::All) {
    return OpenAsync(std::move(name), wait, false);
  }

  // A copy of a template; without a parent, a root of the active scene.
  Object& Create(const Object& original, Object* parent = nullptr);
  // The same of one that has a T.
  template <class T>
  T& Create(const Object& original, Object* parent = nullptr) {
    return Create(original, parent).GetNeeded<T>();
  }

  void Dispose() override;

 private:
  // Whether that is such a window.
  using PrepareAny = std::function<bool(Object&)>;
  template <class T>
  static PrepareAny PrepareObject(Prepare<T> prepare) {
    return [prepare = std::move(prepare)](Object& made) {
      T* window = made.Get<T>();
      if (window && prepare) prepare(*window);
      return window != nullptr;
    };
  }
  template <class T>
  static const char* NameInLog() {
    if constexpr (requires { T::nameInLog; }) return T::nameInLog;
    return nullptr;
  }
  Task<> ShowAsync(std::string name, PrepareAny prepare, Waiting wait, bool isOnlyOne, const char* nameInLog);
  Task<Ref<Object>> OpenAsync(std::string name, Waiting wait, bool isOnlyOne);

  Container& _container;
  net::SystemStatus& _status;
  ResManager& _resources;
  std::vector<Ref<Object>> _windows;
};

}  // namespace tidewheel::shell
