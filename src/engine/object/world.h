#pragma once

#include <functional>
#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

#include "engine/inject/container.h"
#include "engine/object/context.h"
#include "engine/object/object.h"
#include "engine/stream/subject.h"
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
  bool _ending = false;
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
  // Ends its objects, then its services. What is to survive is moved out before (see Object::SetScene).
  void Unload(Scene& scene);
  const std::vector<Scene*>& Scenes() const { return _scenes; }
  // Makes a scene of a template, which is used up: its children become the roots, beside those that are
  // there. Its installers bind first (see Installer), then all is injected and created, then the scene's
  // services initialise. While that goes on, it is the active one.
  Scene& Load(std::string name, Object& original);
  // Unloads all others first.
  Scene& LoadAlone(std::string name, Object& original);
  // Each scene that was loaded, once its services have initialised.
  Stream<Ref<Scene>> SceneLoaded() const { return _sceneLoaded; }
  // Runs on the container of the next scene that loads, before its installers.
  void ForNextScene(std::function<void(Container&)> bind) { _forNextScene.push_back(std::move(bind)); }
  // Ends all scenes, and what lasts, too: the app begins anew, with these services. Only between frames.
  void Restart(Container& app);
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
  // The same of the object that has this component; gives that of the copy.
  template <class T>
  T& Copy(const T& original, Object* parent = nullptr, Container* container = nullptr) {
    const Components& components = original.GetObject().Components();
    auto place = std::ranges::find(components, &original) - components.begin();
    return dynamic_cast<T&>(*Copy(original.GetObject(), parent, container).Components().at(place));
  }
  // The same with services of its own, beginning with those that `bind` binds.
  Object& CopyWith(const std::function<void(Container&)>& bind, const Object& original,
                   Object* parent = nullptr, Container* container = nullptr);
  // An object that is never run, for the content that is made of it. It is kept until released.
  Object& MakeTemplate(std::string name, Object* parent = nullptr);
  Object& CopyTemplate(const Object& original, Object* parent = nullptr);
  void Release(Object& root);

  // Fills what the components of this tree have injected.
  void Inject(Object& root, Container* container = nullptr);
  // The services that an object sees: those of the nearest context above it, of its scene, or of the app.
  Container& ContainerOf(const Object& object);
  Container& App() { return *_app; }

  // The first shown object with this name or tag; by id, any object.
  Object* FindByName(std::string_view name) const;
  std::vector<Object*> FindByTag(std::string_view tag) const;
  Object* FindById(int id) const;
  size_t ObjectCount() const { return _objects.size(); }
  // Changes whenever an object or component comes or goes, is shown or hidden, or moves within the tree.
  uint32_t TreeVersion() const { return _treeVersion; }

  // Whether the app is paused, each time when that changes: for those who are no components.
  Stream<bool> AppPaused() const { return _appPaused; }
  // Whether the player's keys and fingers are this app's.
  bool IsFocused() const { return _isFocused; }
  void SendPaused(bool paused);
  void SendFocused(bool focused);
  void SendQuitting();
  // The developer panels draw themselves now.
  void RunPanels() { Run(Step::Panel); }

 private:
  friend class Object;
  friend class Component;
  friend class Copier;
  using Objects = std::vector<Object*>;
  using Components = std::vector<Component*>;

  Object& New(std::string name);
  static void CheckParent(const Object* parent);
  void Place(Object& object, Object* parent);
  void Enter(Object& object, Scene* scene);
  void EndScene(Scene& scene);
  void Begin(Component& component);
  void Inject(Component& component, Container& container);
  Container* Open(Object& object, Container& outer, const std::function<void(Container&)>& bind);
  void Install(Object& object, Container& container);
  template <class Visit>
  void VisitShown(const Visit& visit) const;

  // In life.cpp.
  static Container* ServicesOf(Component& component);
  void Do(Component& component, Step step);
  void Refresh(const Objects& roots);
  void Tell(const Components& components);
  void Settle(Component& component);
  void Start();
  void Run(Step step);
  void Collect(const Object& object);
  void Moved(const Object& object);
  void Finish(const Components& components);
  void Remove(Component& component);
  void End(Objects roots);
  void DestroyDue();
  void FreeEnded();
  void TellAll(const std::function<void(Component&)>& tell);

  Container* _app;
  std::unique_ptr<Scene> _lasting;
  std::vector<Scene*> _scenes;
  Scene* _active = nullptr;
  Subject<Ref<Scene>> _sceneLoaded;
  Subject<bool> _appPaused;
  bool _isFocused = true;
  std::vector<std::function<void(Container&)>> _forNextScene;
  std::unordered_map<int, Object*> _objects;
  int _lastId = 0;
  uint32_t _treeVersion = 0;

  Components _runners[steps];  // for each step of the frame, who has it, in the order of the tree
  bool _ordered = false;
  Components _toStart;
  Objects _toDestroy;
  // What has ended, until no code of it can be running any more.
  Objects _endedObjects;
  Components _endedComponents;
  std::vector<std::unique_ptr<Scene>> _endedScenes;
  std::vector<std::unique_ptr<Loop::Step>> _loopSteps;
};

}  // namespace tidewheel
