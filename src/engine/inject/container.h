#pragma once

#include <deque>
#include <functional>
#include <memory>
#include <stdexcept>
#include <string>
#include <unordered_map>
#include <vector>

#include "engine/base/type_name.h"
#include "engine/task/scope.h"

namespace tidewheel {

// A service that starts work or listens to something: after all services of its container are constructed, in
// the order of binding; one that is constructed later, right after that.
class IInitializable {
 public:
  virtual ~IInitializable() = default;
  virtual void Initialize() = 0;
};

// A service that has something to end: when its container ends, the last constructed first, while all are
// still there.
class IDisposable {
 public:
  virtual ~IDisposable() = default;
  virtual void Dispose() = 0;
};

class Container;

// One address for each type.
template <class T>
inline constexpr char typeMark = 0;
using TypeMark = const char*;

// How one service is made and under what it is found. Written at the binding:
//
//   container.Bind<WebClient>().As<IWebClient>();
template <class T>
class Binding;

// The services of the app, a scene, a game or a window, each with all that they need. A child finds what its
// parents bind. Whoever needs the container itself gets the one that makes it.
class Container {
 public:
  explicit Container(Container* parent = nullptr);
  Container(const Container&) = delete;
  // Ends it, then destroys the services, the last constructed first.
  ~Container();

  // One shared T, made when first needed; its constructor's parameters are found here:
  // references and values (must be bound), pointers (none when not bound), std::vector<I*> (all of a kind),
  // Lazy<I>.
  template <class T>
  Binding<T> Bind();
  // Something that lives elsewhere, or a value.
  template <class T>
  Binding<T> BindInstance(T& instance);
  template <class T>
  Binding<T> BindValue(T value);
  // Made, or found, when first needed, by somebody who owns it. If it goes before the container does, it is
  // looked for anew.
  template <class T>
  Binding<T> BindFrom(std::function<T*(Container&)> find);

  // Constructs what is to be there from the start, then initialises, in the order of binding. A service that
  // fails is logged, and the others go on.
  void Start();
  // Disposes of the services and ends their tasks. They are there until the container goes, but it makes no
  // new ones.
  void End();

  // The service of this kind: the last bound one of the nearest container. Throws when there is none, or when
  // it can't be made. `receiver` is the type that it is for, where that matters (see Binding::For).
  template <class T>
  T& Get(TypeMark receiver = nullptr) {
    return *static_cast<T*>(Get(&typeMark<T>, typeid(T), receiver).object);
  }
  // The same, but none when nothing is bound.
  template <class T>
  T* Find(TypeMark receiver = nullptr) {
    return static_cast<T*>(Find(&typeMark<T>, receiver).object);
  }
  // All that are bound as T, in the order of binding, the parents' first.
  template <class T>
  std::vector<T*> All(TypeMark receiver = nullptr) {
    std::vector<void*> found;
    AddAll(&typeMark<T>, receiver, false, found);
    std::vector<T*> all;
    for (void* each : found) all.push_back(static_cast<T*>(each));
    return all;
  }
  template <class T>
  bool Has() const {
    return Has(&typeMark<T>);
  }

  Container* Parent() const { return _parent; }

 private:
  template <class>
  friend class Binding;
  template <class>
  friend class Injected;
  template <class>
  friend class Lazy;

  struct Service {
    void* object = nullptr;
    Tracked::Life life{};  // none for a value

    bool IsGone() const { return life.slot != 0 && life.IsOver(); }
  };
  struct Entry;
  struct Made : Service {
    Scoped* scoped = nullptr;
    IInitializable* initializable = nullptr;
    IDisposable* disposable = nullptr;
    void (*destroy)(void* object) = nullptr;  // none: it lives elsewhere
    const Entry* entry = nullptr;
    bool initialized = false;
  };
  struct Entry {
    const std::type_info* type;
    std::function<Made(Container&)> make;
    size_t index = 0;
    Made* shared = nullptr;
    bool eachTime = false, atStart = false, intoChildren = false, ifMissing = false;
    TypeMark receiver = nullptr, exception = nullptr;
    struct Contract {
      TypeMark mark;
      void* (*cast)(void*);
    };
    std::vector<Contract> contracts;

    bool IsFor(TypeMark asking) const {
      return (!receiver || receiver == asking) && (!exception || exception != asking);
    }
  };
  struct Found {
    Entry* entry = nullptr;
    void* (*cast)(void*) = nullptr;
  };
  struct Making;

  template <class T>
  static Tracked::Life LifeOf(const T& object);
  template <class T>
  static Made Describe(T* object);
  Entry& Add(const std::type_info& type, std::function<Made(Container&)> make);
  void AddContract(Entry& entry, TypeMark mark, void* (*cast)(void*));
  Found Lookup(TypeMark contract, TypeMark receiver) const;
  Service Find(TypeMark contract, TypeMark receiver);
  Service Get(TypeMark contract, const std::type_info& type, TypeMark receiver);
  void AddAll(TypeMark contract, TypeMark receiver, bool forChild, std::vector<void*>& all);
  bool Has(TypeMark contract) const;
  const Made& Resolve(Entry& entry);
  Made Make(Entry& entry);
  bool IsShadowed(const Entry& entry) const;
  static void Initialize(Made& made);

  Container* _parent;
  std::deque<Entry> _entries;
  std::unordered_map<TypeMark, std::vector<Found>> _contracts;
  std::deque<Made> _made;
  bool _started = false, _ended = false;
};

// A service that is looked up when it is first used, and anew once it is gone: for two that need each other.
template <class T>
class Lazy {
 public:
  Lazy() = default;
  explicit Lazy(Container& container, TypeMark receiver = nullptr)
      : _container(&container), _receiver(receiver) {}

  T& operator*() const {
    if (!_service.object || _service.IsGone()) _service = _container->Get(&typeMark<T>, typeid(T), _receiver);
    return *static_cast<T*>(_service.object);
  }
  T* operator->() const { return &**this; }

  // As an injected member of a component.
  bool Fill(Container& container, TypeMark receiver) {
    *this = Lazy(container, receiver);
    return true;
  }

 private:
  Container* _container = nullptr;
  TypeMark _receiver = nullptr;
  mutable Container::Service _service;
};

}  // namespace tidewheel

#include "engine/inject/binding.h"
