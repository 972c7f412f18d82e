#include "engine/object/world.h"

#include <algorithm>

#include "engine/base/log.h"
#include "engine/object/copier.h"

namespace tidewheel {
namespace {

World* running = nullptr;

// Runs a step in the scope of its component. Its failure is logged, and the frame goes on.
template <class Run>
void Guarded(Component& component, Run run) {
  Scope::Enter enter(component.GetScope());
  try {
    run();
  } catch (const Cancelled&) {
  } catch (...) {
    LogError(component.LogName(), "{}", Describe(std::current_exception()));
  }
}

}  // namespace

World::World(Loop& loop, Container& app) : _app(app) {
  running = this;
  _lasting.reset(new Scene("Lasting", &app));
  auto add = [&](Phase phase, auto run) { _steps.push_back(loop.Add(phase, run)); };
  add(Phase::FixedStep, [this] { Run(FrameStep::FixedUpdate); });
  add(Phase::Update, [this] {
    Start();
    Run(FrameStep::Update);
  });
  add(Phase::LateUpdate, [this] {
    Start();
    Run(FrameStep::LateUpdate);
  });
  add(Phase::Destruction, [this] { DestroyDue(); });
  add(Phase::EndOfFrame, [this] { Run(FrameStep::EndOfFrame); });
}

World::~World() {
  while (!_scenes.empty()) Unload(*_scenes.back());
  while (!_lasting->_roots.empty()) End(*_lasting->_roots.back());
  _lasting.reset();
  while (!_objects.empty()) {
    Object* object = _objects.begin()->second;
    while (object->_parent) object = object->_parent;
    End(*object);
  }
  running = nullptr;
}

World& World::Get() {
  if (!running) throw std::logic_error("no world is there");
  return *running;
}

Scene& World::AddScene(std::string name) {
  _scenes.push_back(new Scene(std::move(name), &_app));
  if (!_active) _active = _scenes.back();
  return *_scenes.back();
}

void World::Unload(Scene& scene) {
  while (!scene._roots.empty()) End(*scene._roots.back());
  scene._container.End();
  std::erase(_scenes, &scene);
  if (_active == &scene) _active = _scenes.empty() ? nullptr : _scenes.back();
  delete &scene;
}

Scene& World::Load(std::string name, const Object& original) {
  Scene& scene = AddScene(std::move(name));
  Object& holder = Copier(*this).Copy(original);
  scene._roots = std::exchange(holder._children, {});
  End(holder);
  for (Object* root : scene._roots) {
    root->_parent = nullptr;
    Enter(*root, &scene);
  }
  for (auto& bind : std::exchange(_forNextScene, {})) bind(scene._container);
  for (Object* root : scene._roots) {
    for (Installer* installer : root->GetAllInChildren<Installer>(true)) installer->Install(scene._container);
  }
  for (Object* root : scene._roots) Inject(*root, &scene._container);
  Refresh(std::vector(scene._roots));
  scene._container.Start();
  return scene;
}

Scene* World::FindScene(std::string_view name) const {
  for (Scene* scene : _scenes) {
    if (scene->Name() == name) return scene;
  }
  return nullptr;
}

Scene& World::ActiveScene() { return _active ? *_active : *_lasting; }

Object& World::New(std::string name) {
  Object* object = new Object(++_lastId, std::move(name));
  _objects.emplace(object->_id, object);
  return *object;
}

Object& World::Make(std::string name, Object* parent) {
  Object& object = New(std::move(name));
  Place(object, parent);
  Refresh({&object});
  return object;
}

Object& World::MakeTemplate(std::string name, Object* parent) {
  Object& object = New(std::move(name));
  object._template = true;
  if (parent) {
    object._parent = parent;
    parent->_children.push_back(&object);
  }
  return object;
}

Object& World::CopyTemplate(const Object& original, Object* parent) {
  Object& copy = Copier(*this).Copy(original);
  copy._parent = parent;
  if (parent) parent->_children.push_back(&copy);
  Enter(copy, nullptr);
  return copy;
}

void World::Release(Object& root) { End(root); }

void World::Place(Object& object, Object* parent) {
  object._parent = parent;
  Enter(object, parent ? parent->_scene : &ActiveScene());
  object.Siblings().push_back(&object);
}

void World::Enter(Object& object, Scene* scene) {
  object._scene = scene;
  object._template = !scene;
  for (Object* child : object._children) Enter(*child, scene);
}

Object& World::Copy(const Object& original, Object* parent, Container* container) {
  Object& copy = Copier(*this).Copy(original);
  Place(copy, parent);
  if (copy._template) return copy;
  Inject(copy, container);
  Refresh({&copy});
  return copy;
}

void World::Inject(Object& root, Container* container) {
  Container& services = container ? *container : ContainerOf(root);
  for (Component* component : root._components) Inject(*component, services);
  for (Object* child : root._children) {
    auto* own = child->Get<ContainerContext>();
    Inject(*child, own ? &own->GetContainer() : &services);
  }
}

void World::Inject(Component& component, Container& container) {
  for (const InjectedInfo& member : component._type->injected) {
    try {
      if (!member.fill(member.address(&component), container)) {
        LogError(component.LogName(), "nothing is bound for {}", member.service);
      }
    } catch (...) {
      LogError(component.LogName(), "{} can't be made: {}", member.service,
               Describe(std::current_exception()));
    }
  }
}

Container& World::ContainerOf(const Object& object) {
  if (auto* context = object.GetInParents<ContainerContext>()) return context->GetContainer();
  return object._scene ? object._scene->GetContainer() : _app;
}

// Brings the flags of these trees up to date, then runs the steps that are due.
void World::Refresh(const std::vector<Object*>& roots) {
  OrderChanged();
  Runners shown, hidden;
  auto walk = [&](auto& self, Object& object, bool parentShown) -> void {
    bool now = parentShown && object._active && object._scene;
    if (now == object._activeInTree) return;
    object._activeInTree = now;
    for (Component* component : object._components)
      (now ? shown : hidden).push_back({component, component->GetLife()});
    for (Object* child : object._children) self(self, *child, now);
  };
  for (Object* root : roots) walk(walk, *root, !root->_parent || root->_parent->_activeInTree);
  Hide(hidden);
  Show(shown);
}

void World::Show(const Runners& components) {
  auto eachDue = [&](auto run) {
    for (const Runner& each : components) {
      if (!each.life.IsOver() && each.component->_object->_activeInTree) run(*each.component);
    }
  };
  eachDue([](Component& component) {
    if (std::exchange(component._created, true)) return;
    Guarded(component, [&] { component.Created(); });
  });
  eachDue([this](Component& component) {
    if (!component._on || std::exchange(component._enabled, true)) return;
    if (!component._started) _toStart.push_back({&component, component.GetLife()});
    Guarded(component, [&] { component.Enabled(); });
  });
}

void World::Hide(const Runners& components) {
  for (const Runner& each : components) {
    if (each.life.IsOver() || !std::exchange(each.component->_enabled, false)) continue;
    Guarded(*each.component, [&] { each.component->Disabled(); });
  }
}

void World::Start() {
  // What is made meanwhile starts too.
  for (size_t i = 0; i < _toStart.size(); ++i) {
    Runner next = _toStart[i];
    if (next.life.IsOver() || !next.component->_enabled || std::exchange(next.component->_started, true))
      continue;
    Guarded(*next.component, [&] { next.component->Started(); });
  }
  _toStart.clear();
}

void World::Run(FrameStep step) {
  if (!_ordered) {
    _ordered = true;
    for (Runners& runners : _runners) runners.clear();
    for (Object* root : _lasting->_roots) Collect(*root);
    for (Scene* scene : _scenes) {
      for (Object* root : scene->_roots) Collect(*root);
    }
  }
  constexpr void (Component::*steps[])() = {&Component::FixedUpdate, &Component::Update,
                                            &Component::LateUpdate, &Component::EndOfFrame,
                                            &Component::Panel};
  auto run = steps[static_cast<size_t>(step)];
  for (const Runner& each : _runners[static_cast<size_t>(step)]) {
    if (each.life.IsOver() || !each.component->_enabled || !each.component->_started) continue;
    Guarded(*each.component, [&] { (each.component->*run)(); });
  }
}

void World::Collect(Object& object) {
  if (!object._activeInTree) return;
  for (Component* component : object._components) {
    for (size_t step = 0; step < frameSteps; ++step) {
      if (component->_type->steps & (1 << step)) _runners[step].push_back({component, component->GetLife()});
    }
  }
  for (Object* child : object._children) Collect(*child);
}

void World::DestroyDue() {
  // What is destroyed meanwhile goes too.
  for (size_t i = 0; i < _dying.size(); ++i) {
    if (Object* object = _dying[i].Get()) End(*object);
  }
  _dying.clear();
}

void World::End(const Runners& components) {
  Hide(components);
  for (const Runner& each : components) {
    if (!each.life.IsOver()) each.component->EndScope();
  }
  for (const Runner& each : components) {
    if (each.life.IsOver() || !each.component->_created) continue;
    Guarded(*each.component, [&] { each.component->Destroyed(); });
  }
}

void World::End(Object& root) {
  if (std::exchange(root._dying, true)) return;
  root._active = false;
  Refresh({&root});
  Runners components;
  auto collect = [&](auto& self, Object& object) -> void {
    for (Component* component : object._components) components.push_back({component, component->GetLife()});
    for (Object* child : object._children) self(self, *child);
  };
  collect(collect, root);
  End(components);

  auto& siblings = root.Siblings();
  if (auto own = std::ranges::find(siblings, &root); own != siblings.end()) siblings.erase(own);
  std::vector<std::unique_ptr<Completion<>>> awaited;
  auto remove = [&](auto& self, Object& object) -> void {
    for (Object* child : object._children) self(self, *child);
    if (object._destroyed) awaited.push_back(std::move(object._destroyed));
    _objects.erase(object._id);
    delete &object;
  };
  remove(remove, root);
  for (auto& completion : awaited) completion->Set();
}

Object* World::FindByName(std::string_view name) const {
  std::vector<Object*> found = FindShown([&](const Object& object) { return object.Name() == name; });
  return found.empty() ? nullptr : found.front();
}

std::vector<Object*> World::FindByTag(std::string_view tag) const {
  return FindShown([&](const Object& object) { return object.HasTag(tag); });
}

std::vector<Object*> World::FindShown(const std::function<bool(const Object&)>& matches) const {
  std::vector<Object*> found;
  auto walk = [&](auto& self, Object& object) -> void {
    if (!object._activeInTree) return;
    if (matches(object)) found.push_back(&object);
    for (Object* child : object._children) self(self, *child);
  };
  for (Scene* scene : _scenes) {
    for (Object* root : scene->_roots) walk(walk, *root);
  }
  for (Object* root : _lasting->_roots) walk(walk, *root);
  return found;
}

Object* World::FindById(int id) const {
  auto found = _objects.find(id);
  return found == _objects.end() ? nullptr : found->second;
}

void World::Tell(const std::function<void(Component&)>& tell) {
  Runners components;
  for (auto& [id, object] : _objects) {
    for (Component* component : object->_components) {
      if (component->_created) components.push_back({component, component->GetLife()});
    }
  }
  for (const Runner& each : components) {
    if (!each.life.IsOver()) Guarded(*each.component, [&] { tell(*each.component); });
  }
}

void World::SendPaused(bool paused) {
  Tell([&](Component& component) { component.AppPaused(paused); });
}
void World::SendFocused(bool focused) {
  Tell([&](Component& component) { component.AppFocused(focused); });
}
void World::SendQuitting() {
  Tell([](Component& component) { component.Quitting(); });
}

}  // namespace tidewheel
