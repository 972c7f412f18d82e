#pragma once

#include <functional>
#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

#include "engine/inject/container.h"
#include "engine/object/object.h"
#include "engine/task/loop.h"

namespace tidewheel {

// A part of the world that is loaded and unloaded whole, with services of its own.
class Scene : public Tracked {
 public:
  const std::string& Name() const { return _name; }
  Container& GetContainer() { return _container; }
  // In order, hidden ones too.
  const std::vector<Object*>& Roots() const { return _roots; }
  template <class T>
  T* FindFirst(bool hiddenToo = false) const {
    for (Object* root : _roots) {
      if (!hiddenToo && !root->IsActive()) continue;
      if (T* found = root->GetInChildren<T>(hiddenToo)) return found;
    }
    return nullptr;
  }

 private:
  friend class World;
  friend class Object;
  Scene(std::string name, Container* parent) : _name(std::move(name)), _container(parent) {}

  std::string _name;
  Container _container;
  std::vector<Object*> _roots;
};

// All objects of the running game, and their steps. One lives at a time, on a loop.
class World {
 public:
  // Scenes' containers are children of the app's.
  World(Loop& loop, Container& app);
  ~World();
  World(const World&) = delete;
  static World& Get();

  // An empty scene, which becomes the active one when there is none.
  Scene& AddScene(std::string name);
  // Ends its objects, then its services. Its parts that survive are moved out before.
  void Unload(Scene& scene);
  const std::vector<Scene*>& Scenes() const { return _scenes; }
  Scene* FindScene(std::string_view name) const;
  // A scene from its template, whose children become the roots. Its installers bind first (see Installer),
  // then all is injected and created, then the scene's services initialise.
  Scene& Load(std::string name, const Object& original);
  // Runs on the container of the next scene that loads, before its installers.
  void ForNextScene(std::function<void(Container&)> bind) { _forNextScene.push_back(std::move(bind)); }
  // Where new objects without a parent are born.
  Scene& ActiveScene();
  void SetActiveScene(Scene& scene) { _active = &scene; }
  // Holds what survives scene changes.
  Scene& Lasting() { return *_lasting; }

  // A new empty object; shown at once, unless the parent is hidden.
  Object& Make(std::string name, Object* parent = nullptr);
  // A copy of a template or of a live object: its fields are taken over, references inside it point into the
  // copy, running work is not copied. Its components are injected from the given container, or the nearest
  // one.
  Object& Copy(const Object& original, Object* parent = nullptr, Container* container = nullptr);
  template <class T>
  T& Copy(const T& original, Object* parent = nullptr, Container* container = nullptr) {
    Object& copy = Copy(original.GetObject(), parent, container);
    return *copy.Get<T>();
  }
  // An object that is never run, for the content that is made of it. It is kept until released.
  Object& MakeTemplate(std::string name, Object* parent = nullptr);
  Object& CopyTemplate(const Object& original, Object* parent = nullptr);
  void Release(Object& root);

  // Fills what the components of this tree have injected.
  void Inject(Object& root, Container* container = nullptr);
  // The services that an object sees: those of the nearest context above it, of its scene, or of the app.
  Container& ContainerOf(const Object& object);
  Container& App() { return _app; }

  // The first shown object with this name or tag; by id, any object.
  Object* FindByName(std::string_view name) const;
  std::vector<Object*> FindByTag(std::string_view tag) const;
  Object* FindById(int id) const;
  size_t ObjectCount() const { return _objects.size(); }
  // Changes whenever an object or component comes or goes, is shown or hidden, or moves within the tree.
  uint32_t TreeVersion() const { return _treeVersion; }

  void SendPaused(bool paused);
  void SendFocused(bool focused);
  void SendQuitting();
  // The developer panels draw themselves now.
  void RunPanels() { Run(FrameStep::Panel); }

 private:
  friend class Object;
  friend class Component;
  friend class Copier;
  struct Runner {
    Component* component;
    Tracked::Life life;
  };

  using Runners = std::vector<Runner>;

  Object& New(std::string name);
  void Place(Object& object, Object* parent);
  void Enter(Object& object, Scene* scene);
  void Inject(Component& component, Container& container);
  void Refresh(const std::vector<Object*>& roots);
  void Show(const Runners& components);
  void Hide(const Runners& components);
  void End(const Runners& components);
  void End(Object& root);
  std::vector<Object*> FindShown(const std::function<bool(const Object&)>& matches) const;
  void Tell(const std::function<void(Component&)>& tell);
  void Start();
  void Run(FrameStep step);
  void Collect(Object& object);
  void DestroyDue();
  void OrderChanged() {
    _ordered = false;
    ++_treeVersion;
  }

  Container& _app;
  std::unique_ptr<Scene> _lasting;
  std::vector<Scene*> _scenes;
  Scene* _active = nullptr;
  std::unordered_map<int, Object*> _objects;
  int _lastId = 0;

  Runners _runners[frameSteps];
  Runners _toStart;
  bool _ordered = false;
  uint32_t _treeVersion = 0;
  std::vector<Ref<Object>> _dying;
  std::vector<std::function<void(Container&)>> _forNextScene;
  std::vector<std::unique_ptr<Loop::Step>> _steps;
};

// A component that binds services of its scene, before anything there is injected.
class Installer {
 public:
  virtual ~Installer() = default;
  virtual void Install(Container& container) = 0;
};

// A component with services of its own for the objects below it: a game, a window.
class ContainerContext {
 public:
  virtual ~ContainerContext() = default;
  virtual Container& GetContainer() = 0;
};

}  // namespace tidewheel
