#pragma once

#include <deque>
#include <functional>
#include <memory>
#include <string>
#include <typeinfo>
#include <unordered_map>
#include <vector>

#include "engine/task/scope.h"

namespace tidewheel {

// A service that starts work or listens to something: after all services of its container are constructed, in
// the order of binding.
class IInitializable {
 public:
  virtual ~IInitializable() = default;
  virtual void Initialize() = 0;
};

// A service that has something to end: when its container ends, the last bound first, while all are still
// there.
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

std::string TypeName(const std::type_info& type);

// How one service is made and under what it is found. Written at the binding:
//
//   container.Bind<EventQueueRunner>().As<IEventQueueRunner>();
template <class T>
class Binding;

// The services of the app, a scene, a game or a window, each with all that they need. A child finds what its
// parents bind. Ends in the reverse order of construction.
class Container {
 public:
  explicit Container(Container* parent = nullptr);
  Container(const Container&) = delete;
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

  // Constructs what is to be there from the start, then initialises, in the order of binding.
  void Start();
  // Disposes and destroys. The destructor does it too.
  void End();

  // The service of this kind: the last bound one of the nearest container. Throws when there is none.
  template <class T>
  T& Get() {
    return *static_cast<T*>(Find(&typeMark<T>, typeid(T), nullptr, true));
  }
  template <class T>
  T* Find() {
    return static_cast<T*>(Find(&typeMark<T>, typeid(T), nullptr, false));
  }
  // All that are bound as T, in the order of binding, the parents' first.
  template <class T>
  std::vector<T*> All() {
    std::vector<T*> all;
    for (void* each : All(&typeMark<T>)) all.push_back(static_cast<T*>(each));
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
  friend class Dependency;

  struct Made {
    void* object = nullptr;
    Scoped* scoped = nullptr;
    IInitializable* initializable = nullptr;
    IDisposable* disposable = nullptr;
    std::function<void()> destroy;  // none: it lives elsewhere
  };
  struct Entry {
    const std::type_info* type;
    std::function<Made(Container&)> make;
    void* shared = nullptr;
    bool eachTime = false, atStart = false, intoChildren = false, ifMissing = false, making = false;
    TypeMark receiver = nullptr;
    struct Contract {
      TypeMark mark;
      void* (*cast)(void*);
    };
    std::vector<Contract> contracts;
  };
  struct Found {
    Entry* entry = nullptr;
    void* (*cast)(void*) = nullptr;
  };

  template <class T>
  static Made Describe(T* object);
  Entry& Add(const std::type_info& type, std::function<Made(Container&)> make);
  void AddContract(Entry& entry, TypeMark mark, void* (*cast)(void*));
  Found Lookup(TypeMark contract, TypeMark receiver) const;
  void* Find(TypeMark contract, const std::type_info& type, TypeMark receiver, bool must);
  std::vector<void*> All(TypeMark contract);
  bool Has(TypeMark contract) const;
  void* Resolve(Entry& entry);
  bool IsShadowed(const Entry& entry) const;

  Container* _parent;
  std::deque<Entry> _entries;
  std::unordered_map<TypeMark, std::vector<Found>> _contracts;
  std::vector<Made> _made;
  bool _started = false, _ended = false;
};

// A service that is looked up when it is first used: for two that need each other.
template <class T>
class Lazy {
 public:
  Lazy() = default;
  explicit Lazy(Container& container) : _container(&container) {}

  T& operator*() const {
    if (!_service) _service = &_container->Get<T>();
    return *_service;
  }
  T* operator->() const { return &**this; }

 private:
  Container* _container = nullptr;
  mutable T* _service = nullptr;
};

// Stands for any parameter of Receiver's constructor, and becomes what the container has for it.
template <class Receiver>
class Dependency {
 public:
  explicit Dependency(Container& container) : _container(container) {}

  template <class T>
    requires(!std::same_as<std::remove_const_t<T>, Receiver>)
  operator T&() const {
    using Plain = std::remove_const_t<T>;
    return *static_cast<Plain*>(_container.Find(&typeMark<Plain>, typeid(Plain), &typeMark<Receiver>, true));
  }
  template <class T>
  operator T*() const {
    using Plain = std::remove_const_t<T>;
    return static_cast<Plain*>(_container.Find(&typeMark<Plain>, typeid(Plain), &typeMark<Receiver>, false));
  }
  template <class T>
  operator std::vector<T*>() const {
    return _container.All<T>();
  }
  template <class T>
  operator Lazy<T>() const {
    return Lazy<T>(_container);
  }

 private:
  Container& _container;
};

// Constructs a T by its shortest constructor, with what the container has for the parameters. The caller owns
// it.
template <class T>
T* Construct(Container& container);

template <class T>
class Binding {
 public:
  Binding(Container& container, Container::Entry& entry) : _container(container), _entry(entry) {}

  // Also found as these (and still as itself).
  template <class... Contracts>
  Binding& As() {
    (_container.AddContract(
         _entry, &typeMark<Contracts>,
         [](void* object) -> void* { return static_cast<Contracts*>(static_cast<T*>(object)); }),
     ...);
    return *this;
  }
  // Made with the container at the start, needed or not.
  Binding& AtStart() {
    _entry.atStart = true;
    return *this;
  }
  // A new one for each who asks; they end with the container.
  Binding& EachTime() {
    _entry.eachTime = true;
    return *this;
  }
  // Every child container gets one of its own.
  Binding& IntoChildren() {
    _entry.intoChildren = true;
    return *this;
  }
  // Only where nothing else is bound as the same.
  Binding& IfMissing() {
    _entry.ifMissing = true;
    return *this;
  }
  // Only for the constructor of this one.
  template <class Receiver>
  Binding& For() {
    _entry.receiver = &typeMark<Receiver>;
    return *this;
  }
  // Made, or found, in another way; the function's maker owns it.
  Binding& From(std::function<T*(Container&)> find) {
    _entry.make = [find = std::move(find)](Container& container) {
      return Container::Describe(find(container));
    };
    return *this;
  }

 private:
  Container& _container;
  Container::Entry& _entry;
};

namespace detail {

template <class T, size_t... I>
constexpr bool TakesDependencies(std::index_sequence<I...>) {
  return requires(const Dependency<T>& any) { new T{((void)I, any)...}; };
}

template <class T, size_t Count>
T* ConstructWith(Container& container) {
  static_assert(Count <= 16, "no constructor takes what a container has");
  if constexpr (TakesDependencies<T>(std::make_index_sequence<Count>())) {
    Dependency<T> any(container);
    return [&]<size_t... I>(std::index_sequence<I...>) {
      return new T{((void)I, any)...};
    }(std::make_index_sequence<Count>());
  } else {
    return ConstructWith<T, Count + 1>(container);
  }
}

}  // namespace detail

template <class T>
T* Construct(Container& container) {
  return detail::ConstructWith<T, 0>(container);
}

template <class T>
Container::Made Container::Describe(T* object) {
  Made made;
  made.object = const_cast<std::remove_const_t<T>*>(object);
  if constexpr (std::derived_from<T, IInitializable>) made.initializable = object;
  if constexpr (std::derived_from<T, IDisposable>) made.disposable = object;
  return made;
}

template <class T>
Binding<T> Container::Bind() {
  static_assert(std::derived_from<T, Scoped>, "a service derives from Scoped, so that its tasks end with it");
  Entry& entry = Add(typeid(T), [](Container& container) {
    T* object = Construct<T>(container);
    Made made = Describe(object);
    made.scoped = object;
    made.destroy = [object] { delete object; };
    return made;
  });
  entry.atStart = std::derived_from<T, IInitializable>;
  return Binding<T>(*this, entry).template As<T>();
}

template <class T>
Binding<T> Container::BindInstance(T& instance) {
  Entry& entry = Add(typeid(T), [&instance](Container&) {
    Made made;
    made.object = &instance;
    return made;
  });
  return Binding<T>(*this, entry).template As<T>();
}

template <class T>
Binding<T> Container::BindValue(T value) {
  Entry& entry = Add(typeid(T), [value = std::make_shared<T>(std::move(value))](Container&) {
    Made made;
    made.object = value.get();
    return made;
  });
  return Binding<T>(*this, entry).template As<T>();
}

}  // namespace tidewheel
