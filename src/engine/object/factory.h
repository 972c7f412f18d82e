#pragma once

#include "engine/object/world.h"

namespace tidewheel {

// Makes windows, effects and the like from one template, for those who have this service injected. What it is
// called with can be injected into the new object's components: one value of each type.
//
//   class BestLuckWindow : public Component {
//    public:
//     class Factory : public tidewheel::Factory<BestLuckWindow, BestLuckInfo> {
//       using tidewheel::Factory<BestLuckWindow, BestLuckInfo>::Factory;
//     };
//     …
//     Injected<BestLuckInfo> _info;
//
//   container.Bind<BestLuckWindow::Factory>();
//   container.BindInstance(*windowTemplate).For<BestLuckWindow::Factory>();
template <class T, class... Args>
class Factory : public Scoped {
 public:
  Factory(Container& container, Object& original) : _container(container), _original(original) {}

  // Without a parent, a root of the active scene.
  T& Create(Args... args, Object* parent = nullptr) {
    std::function<void(Container&)> bind;
    if constexpr (sizeof...(Args) > 0) bind = [&](Container& own) { (own.BindValue(std::move(args)), ...); };
    return *World::Get().CopyWith(bind, *_original, parent, &_container).template Get<T>();
  }

 private:
  Container& _container;
  Ref<Object> _original;
};

}  // namespace tidewheel
