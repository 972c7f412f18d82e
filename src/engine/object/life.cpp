#include <algorithm>

#include "engine/object/world.h"
#include "engine/task/guard.h"
#include "engine/task/routines.h"

// When objects are shown, hidden and destroyed, and what their components are told then and in each frame.
//
// Any step may change the tree in any way. So what is due is noted down first, and each component is looked
// at again when its turn comes. What has ended stays in memory up to the next Phase::Destruction, when none
// of its code can be running any more: until then, plain pointers are good.

namespace tidewheel {
namespace {

constexpr int frameSteps = -1 << static_cast<int>(Step::FixedUpdate);

}  // namespace

// The services that a component has for its object and all below; none where it has none.
Container* World::ServicesOf(Component& component) {
  if (!component._type->isContext) return nullptr;
  return dynamic_cast<ContainerContext&>(component)._container.get();
}

void World::Do(Component& component, Step step) {
  constexpr void (Component::*functions[])() = {
      &Component::Created,    &Component::Enabled,     &Component::Started, &Component::Disabled,
      &Component::Destroyed,  &Component::FixedUpdate, &Component::Update,  &Component::LateUpdate,
      &Component::EndOfFrame, &Component::Panel};
  if (!component._type->Has(step)) return;
  auto function = functions[static_cast<int>(step)];
  Guard(component, [&] { (component.*function)(); });
}

// Brings the flags of these trees up to date, then runs the steps that are due.
void World::Refresh(const Objects& roots) {
  ++_treeVersion;
  Components changed;
  auto walk = [&](auto& self, Object& object, bool parentShown) -> void {
    bool shown = parentShown && object._active && !object._ending;
    if (shown == object._activeInTree) return;
    object._activeInTree = shown;
    changed.insert(changed.end(), object._components.begin(), object._components.end());
    for (Object* child : object._children) self(self, *child, shown);
  };
  for (Object* root : roots) {
    const Object* parent = root->_parent;
    walk(walk, *root, parent ? parent->_activeInTree : root->_scene && !root->_scene->_ending);
  }
  Tell(changed);
}

// Runs the steps that are due for components whose objects were shown or hidden.
void World::Tell(const Components& components) {
  for (Component* each : components) {
    if (each->_created || each->_ending || !each->_object->_activeInTree) continue;
    each->_created = true;
    Do(*each, Step::Created);
  }
  for (Component* each : components) {
    Container* services = ServicesOf(*each);
    if (services && each->_created && !each->_ending) services->Start();
  }
  for (Component* each : components) {
    Settle(*each);
    if (each->_routines && !each->_object->_activeInTree) each->_routines->StopAll();
  }
}

// Tells a component that it runs from now on, or no longer.
void World::Settle(Component& component) {
  bool runs = component._created && component._on && !component._ending && component._object->_activeInTree;
  if (runs == component._enabled) return;
  component._enabled = runs;
  if (runs) {
    if (!component._started) _toStart.push_back(&component);
    if (component._type->steps & frameSteps) _ordered = false;
  }
  Do(component, runs ? Step::Enabled : Step::Disabled);
}

void World::Start() {
  // What is shown meanwhile starts too.
  for (size_t i = 0; i < _toStart.size(); ++i) {
    Component& next = *_toStart[i];
    if (next._enabled && !std::exchange(next._started, true)) Do(next, Step::Started);
  }
  _toStart.clear();
}

void World::Run(Step step) {
  Start();
  if (!std::exchange(_ordered, true)) {
    for (Components& runners : _runners) runners.clear();
    for (Object* root : _lasting->_roots) Collect(*root);
    for (Scene* scene : _scenes) {
      for (Object* root : scene->_roots) Collect(*root);
    }
  }
  for (Component* each : _runners[static_cast<int>(step)]) {
    if (each->_enabled && each->_started) Do(*each, step);
  }
}

void World::Collect(const Object& object) {
  if (!object._activeInTree) return;
  if (object._steps & frameSteps) {
    for (Component* component : object._components) {
      for (int step = static_cast<int>(Step::FixedUpdate); step < steps; ++step) {
        if (component->_type->Has(static_cast<Step>(step))) _runners[step].push_back(component);
      }
    }
  }
  for (Object* child : object._children) Collect(*child);
}

// An object that was there before has another place in the order of the tree.
void World::Moved(const Object& object) {
  ++_treeVersion;
  // It may be hidden just now, with steps that have not been told yet: whoever is enabled counts.
  auto runs = [](auto& self, const Object& object) -> bool {
    if (object._steps & frameSteps && std::ranges::any_of(object._components, &Component::_enabled))
      return true;
    return std::ranges::any_of(object._children, [&](Object* child) { return self(self, *child); });
  };
  if (_ordered && runs(runs, object)) _ordered = false;
}

// Runs the last steps of components. Whoever holds them forgets them after that.
void World::Finish(const Components& components) {
  for (Component* each : components) each->_ending = true;
  for (Component* each : components) Settle(*each);
  for (Component* each : components) {
    if (each->_routines) each->_routines->StopAll();  // some may be of other scopes
    each->EndScope();
  }
  for (Component* each : components) {
    if (each->_created && !std::exchange(each->_destroyed, true)) Do(*each, Step::Destroyed);
  }
  for (size_t i = components.size(); i-- > 0;) {
    if (Container* services = ServicesOf(*components[i])) services->End();
  }
}

void World::Remove(Component& component) {
  if (component._ending) return;
  Finish({&component});
  Object& object = *component._object;
  std::erase(object._components, &component);
  object._steps = 0;
  object._isContext = false;
  for (Component* each : object._components) object.Count(*each->_type);
  component.EndLife();
  _endedComponents.push_back(&component);
  ++_treeVersion;
}

void World::End(Objects roots) {
  auto hasEnded = [](Object* object) { return object->_ended; };
  std::erase_if(roots, hasEnded);
  for (Object* root : roots) root->_ending = true;
  Refresh(roots);

  // What these steps have moved out lives on, and what they have destroyed is done with.
  Objects ended;
  Components components;
  auto collect = [&](auto& self, Object& object) -> void {
    if (std::exchange(object._ended, true)) return;
    ended.push_back(&object);
    components.insert(components.end(), object._components.begin(), object._components.end());
    for (Object* child : object._children) self(self, *child);
  };
  for (Object* root : roots) collect(collect, *root);
  Finish(components);

  Objects* swept = nullptr;
  for (Object* root : roots) {
    Objects* siblings = root->Siblings();
    if (siblings && siblings != std::exchange(swept, siblings)) std::erase_if(*siblings, hasEnded);
  }
  std::vector<std::unique_ptr<Completion<>>> awaited;
  for (Object* object : ended) {
    for (Component* component : object->_components) component->EndLife();
    object->EndLife();
    _objects.erase(object->_id);
    if (object->_destroyed) awaited.push_back(std::move(object->_destroyed));
  }
  _endedObjects.insert(_endedObjects.end(), ended.begin(), ended.end());
  ++_treeVersion;
  for (auto& each : awaited) each->Set();
}

void World::DestroyDue() {
  // What is destroyed meanwhile goes too.
  while (!_toDestroy.empty()) End(std::exchange(_toDestroy, {}));
}

void World::FreeEnded() {
  // Destructors may end more.
  while (!_endedObjects.empty() || !_endedComponents.empty() || !_endedScenes.empty()) {
    std::erase_if(_toDestroy, [](Object* each) { return each->_ended; });
    auto hasEnded = [](Component* each) { return each->_ending; };
    std::erase_if(_toStart, hasEnded);
    for (Components& runners : _runners) std::erase_if(runners, hasEnded);

    auto scenes = std::exchange(_endedScenes, {});
    for (Component* component : std::exchange(_endedComponents, {})) delete component;
    Objects objects = std::exchange(_endedObjects, {});
    for (size_t i = objects.size(); i-- > 0;) delete objects[i];
  }
}

void World::TellAll(const std::function<void(Component&)>& tell) {
  Components components;
  auto walk = [&](auto& self, const Objects& objects) -> void {
    for (Object* object : objects) {
      components.insert(components.end(), object->_components.begin(), object->_components.end());
      self(self, object->_children);
    }
  };
  walk(walk, _lasting->_roots);
  for (Scene* scene : _scenes) walk(walk, scene->_roots);
  for (Component* each : components) {
    if (each->_created && !each->_ending) Guard(*each, [&] { tell(*each); });
  }
}

void World::SendPaused(bool paused) {
  TellAll([&](Component& component) { component.AppPaused(paused); });
  _appPaused.Send(paused);
}
void World::SendFocused(bool focused) {
  _isFocused = focused;
  TellAll([&](Component& component) { component.AppFocused(focused); });
}
void World::SendQuitting() {
  TellAll([](Component& component) { component.Quitting(); });
}

}  // namespace tidewheel
