/*
 * Keeps the objects and scenes of the game, and connects components with their services. Copies
 * and loaded scenes pass through the same stages: they get their place in a scene, the containers
 * of contexts are opened and installers run, components are injected, and only then does Refresh
 * bring them to life. Objects, templates too, are registered by id in _objects, while a scene
 * stays in _scenes until Unload hands it over to _endedScenes. Ended things are freed later by
 * FreeEnded, because their own code may still be running when they end.
 */
#include "engine/object/world.h"

#include <algorithm>

#include "engine/base/log.h"
#include "engine/object/copier.h"

namespace tidewheel {
namespace {

// Set first in the constructor and cleared last in the destructor, so that code which runs while
// objects end can still call Get().
World* running = nullptr;

// Runs what others have written for the binding of services. Its failure is logged.
template <class Run>
void Bind(const std::string& who, const Run& run) {
  try {
    run();
  } catch (...) {
    LogError(who, "binding services failed: {}", Describe(std::current_exception()));
  }
}

}  // namespace

World::World(Loop& loop, Container& app) : _app(&app) {
  running = this;
  // Scene's constructor is private and open to World as a friend, which std::make_unique is not.
  _lasting.reset(new Scene("Lasting", &app));
  auto add = [&](Phase phase, auto run) { _loopSteps.push_back(loop.Add(phase, run)); };
  add(Phase::FixedStep, [this] { Run(Step::FixedUpdate); });
  add(Phase::Update, [this] { Run(Step::Update); });
  add(Phase::LateUpdate, [this] { Run(Step::LateUpdate); });
  add(Phase::Destruction, [this] {
    Start();  // so that nothing is drawn before it has started
    DestroyDue();
    FreeEnded();
  });
  add(Phase::EndOfFrame, [this] { Run(Step::EndOfFrame); });
}

World::~World() {
  while (!_scenes.empty()) Unload(*_scenes.back());
  EndScene(*_lasting);
  while (!_objects.empty()) {  // templates
    // The map gives any object of a template, so climb to the root and end the whole tree at once.
    // The loop counts on End taking objects out of _objects.
    Object* object = _objects.begin()->second;
    while (object->_parent) object = object->_parent;
    End({object});
  }
  FreeEnded();
  _lasting.reset();
  running = nullptr;
}

World& World::Get() {
  if (!running) throw std::logic_error("no world is there");
  return *running;
}

Scene& World::AddScene(std::string name) {
  // The list holds plain pointers: until Unload passes the scene to a unique_ptr, nothing else
  // deletes it.
  _scenes.push_back(new Scene(std::move(name), _app));
  if (!_active) _active = _scenes.back();
  return *_scenes.back();
}

Scene& World::Load(std::string name, Object& original) {
  Scene& scene = AddScene(std::move(name));
  // Objects born without a parent during loading land in the active scene, so this one takes that
  // role for now. If none was active, AddScene has already chosen this scene; then `before` is the
  // scene itself and it stays active afterwards.
  Ref<Scene> before = std::exchange(_active, &scene);
  if (!original._components.empty())
    LogWarning("World", "the components of {} are left out: a scene is what lies below", original.Path());
  // Taking the children away first means that ending the original doesn't end them with it.
  scene._roots = std::exchange(original._children, {});
  End({&original});
  for (Object* root : scene._roots) {
    root->PlaceChanged();
    root->_parent = nullptr;
    Enter(*root, &scene);
  }

  // Emptying the list first makes each binding run once; one that calls ForNextScene itself adds
  // to the scene after this.
  for (auto& bind : std::exchange(_forNextScene, {})) Bind(scene._name, [&] { bind(scene._container); });
  // A copy, since the code run below may add or remove roots.
  Objects roots = scene._roots;
  for (Object* root : roots) {
    // A context's installers bind into its own container, which Open does during Inject. All other
    // installers run before the first injection, so a root can receive what a later root binds.
    if (!root->_isContext) Install(*root, scene._container);
  }
  for (Object* root : roots) Inject(*root, &scene._container);
  Refresh(roots);
  scene._container.Start();
  // Code that ran meanwhile may have chosen another active scene, which is kept, or have unloaded
  // the former one.
  if (_active == &scene && before) _active = before.Get();
  if (!scene._ending) _sceneLoaded.Send(scene);
  return scene;
}

Scene& World::LoadAlone(std::string name, Object& original) {
  while (!_scenes.empty()) Unload(*_scenes.back());
  return Load(std::move(name), original);
}

void World::Unload(Scene& scene) {
  if (&scene == &*_lasting) throw std::logic_error("what lasts can't be unloaded");
  // Lets code that runs while the scene ends ask for its unloading again without effect.
  if (scene._ending) return;
  // What its end gives birth to is no part of it.
  std::erase(_scenes, &scene);
  if (_active == &scene) _active = _scenes.empty() ? nullptr : _scenes.back();
  EndScene(scene);
  _endedScenes.emplace_back(&scene);
}

void World::EndScene(Scene& scene) {
  scene._ending = true;
  // Objects may give birth while they end. With no active scene those land in the lasting one, so
  // it is ended over again until no root is left alive. Services end after the objects, which may
  // still use them.
  auto isLeft = [](Object* root) { return !root->_ended; };
  while (std::ranges::any_of(scene._roots, isLeft)) End(scene._roots);
  scene._container.End();
  scene.EndLife();
}

// Templates are not ended here, unlike in the destructor. The old app container must last until
// this returns, as the ending scenes' containers are its children.
void World::Restart(Container& app) {
  while (!_scenes.empty()) Unload(*_scenes.back());
  EndScene(*_lasting);
  FreeEnded();
  _forNextScene.clear();
  _app = &app;
  _lasting.reset(new Scene("Lasting", _app));
}

Scene& World::ActiveScene() { return _active ? *_active : *_lasting; }

Object& World::New(std::string name) {
  // Ids count up from 1 and are not given out again.
  Object* object = new Object(++_lastId, std::move(name));
  _objects.emplace(object->_id, object);
  return *object;
}

// Nothing is born into what is being destroyed.
void World::CheckParent(const Object* parent) {
  if (parent && parent->_ended) throw GoneError();
}

// Gives a new object its place in the tree.
void World::Place(Object& object, Object* parent) {
  object._parent = parent;
  // Siblings() takes no arguments, so the parent and scene that decide on the list are set before
  // it is called.
  Enter(object, parent ? parent->_scene : &ActiveScene());
  object.Siblings()->push_back(&object);
}

void World::Enter(Object& object, Scene* scene) {
  object._scene = scene;
  for (Object* child : object._children) Enter(*child, scene);
}

Object& World::Make(std::string name, Object* parent) {
  // Checked before New, so that a refusal leaves no stray object registered.
  CheckParent(parent);
  Object& object = New(std::move(name));
  Place(object, parent);
  Refresh({&object});
  return object;
}

Object& World::MakeTemplate(std::string name, Object* parent) {
  Object& object = New(std::move(name));
  object._parent = parent;
  if (parent) parent->_children.push_back(&object);
  return object;
}

Object& World::CopyTemplate(const Object& original, Object* parent) {
  Object& copy = Copier(*this).Copy(original);
  copy._parent = parent;
  if (parent) parent->_children.push_back(&copy);
  return copy;
}

void World::Release(Object& root) { End({&root}); }

Object& World::Copy(const Object& original, Object* parent, Container* container) {
  return CopyWith({}, original, parent, container);
}

Object& World::CopyWith(const std::function<void(Container&)>& bind, const Object& original, Object* parent,
                        Container* container) {
  CheckParent(parent);
  Object& copy = Copier(*this).Copy(original);
  Place(copy, parent);
  if (copy.IsTemplate()) return copy;
  if (bind) {
    // Bindings of its own need a container of its own, so the copy is made a context. Opening it
    // here runs `bind` ahead of the installers; when Inject opens it again, it finds the container
    // and binds nothing twice.
    if (!copy._isContext) copy.Attach(TypeOf<OwnServices>());
    Open(copy, container ? *container : ContainerOf(copy), bind);
  }
  Inject(copy, container);
  Refresh({&copy});
  return copy;
}

// Goes from the top down: a context replaces the services for itself and all below it. The loops
// use indices because making a service may add components or children, which would invalidate
// iterators.
void World::Inject(Object& root, Container* container) {
  Container* services = container ? container : &ContainerOf(root);
  if (Container* own = Open(root, *services, {})) services = own;
  for (size_t i = 0; i < root._components.size(); ++i) Inject(*root._components[i], *services);
  for (size_t i = 0; i < root._children.size(); ++i) Inject(*root._children[i], services);
}

// A new component of an object that is there.
void World::Begin(Component& component) {
  ++_treeVersion;
  Object& object = *component._object;
  Container& container = ContainerOf(object);
  Container* own = component._type->isContext ? Open(object, container, {}) : nullptr;
  Inject(component, own ? *own : container);
  Tell({&component});
}

void World::Inject(Component& component, Container& container) {
  for (const InjectedInfo& member : component._type->injected) {
    try {
      if (!member.fill(component, container, component._type->mark))
        LogError(component.LogName(), "nothing is bound for {}", member.name);
    } catch (...) {
      LogError(component.LogName(), "{} can't be made: {}", member.name, Describe(std::current_exception()));
    }
  }
}

// The container of an object that is a context, with all that is to be bound there. None if it is no context.
Container* World::Open(Object& object, Container& outer, const std::function<void(Container&)>& bind) {
  if (!object._isContext) return nullptr;
  auto& container = object.Get<ContainerContext>()->_container;
  if (!container) {
    // Stored before anything is bound, so ContainerOf already finds it while installers run.
    container = std::make_unique<Container>(&outer);
    if (bind) Bind(object.Path(), [&] { bind(*container); });
    Install(object, *container);
  }
  return container.get();
}

// Runs the installers of an object and of all below that is in the same context.
void World::Install(Object& object, Container& container) {
  for (Installer* installer : object.GetAll<Installer>())
    Bind(object.Path(), [&] { installer->Install(container); });
  for (size_t i = 0; i < object._children.size(); ++i) {
    if (!object._children[i]->_isContext) Install(*object._children[i], container);
  }
}

Container& World::ContainerOf(const Object& object) {
  for (const Object* at = &object; at; at = at->_parent) {
    // A context that isn't open yet is passed over. That is how CopyWith gets the outer container
    // for a copy that has just become a context.
    if (!at->_isContext) continue;
    if (auto& container = at->Get<ContainerContext>()->_container) return *container;
  }
  return object._scene ? object._scene->GetContainer() : *_app;
}

// Visits what is shown, from the top, until somebody says that this is enough.
template <class Visit>
void World::VisitShown(const Visit& visit) const {
  // Depth first, and a hidden object cuts off all below it. Scenes come in the order they were
  // added, the lasting one last, so FindByName prefers a match in a scene.
  auto walk = [&](auto& self, const Objects& objects) -> bool {
    return std::ranges::any_of(objects, [&](Object* object) {
      return object->_activeInTree && (visit(*object) || self(self, object->_children));
    });
  };
  for (Scene* scene : _scenes) {
    if (walk(walk, scene->_roots)) return;
  }
  walk(walk, _lasting->_roots);
}

Object* World::FindByName(std::string_view name) const {
  Object* found = nullptr;
  VisitShown([&](Object& object) {
    if (object.Name() == name) found = &object;
    return found != nullptr;
  });
  return found;
}

std::vector<Object*> World::FindByTag(std::string_view tag) const {
  Objects found;
  VisitShown([&](Object& object) {
    if (object.HasTag(tag)) found.push_back(&object);
    return false;
  });
  return found;
}

Object* World::FindById(int id) const {
  auto found = _objects.find(id);
  return found == _objects.end() ? nullptr : found->second;
}

}  // namespace tidewheel
