#pragma once

#include <memory>

#include "engine/inject/container.h"
#include "engine/object/component.h"

namespace tidewheel {

// A component that binds services, before anything there is injected: those of the nearest context above it,
// or of its scene. Components can be services too, found in the scene or made for it:
//
//   container.BindFrom<Hud>([](Container&) { return World::Get().ActiveScene().FindFirst<Hud>(true); });
//   container.BindFrom<Adapter>([](Container&) { return &World::Get().Make("Adapter").Add<Adapter>(); });
class Installer {
 public:
  virtual ~Installer() = default;
  virtual void Install(Container& container) = 0;
};

// A component with services of its own, for its object and all below: a game, a window. They begin after the
// created steps there, and end after the destroyed ones.
class ContainerContext {
 public:
  virtual ~ContainerContext() = default;
  Container& GetContainer() { return *_container; }

 private:
  friend class World;
  std::unique_ptr<Container> _container;
};

// A context and nothing else.
class OwnServices : public Component, public ContainerContext {
  BOOST_DESCRIBE_CLASS(OwnServices, (Component), (), (), ())
};

}  // namespace tidewheel
