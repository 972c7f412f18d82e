#pragma once

#include <utility>

#include "engine/inject/container.h"

namespace tidewheel {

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
  // Made with the container at the start, needed or not. Services that initialise are anyway.
  Binding& AtStart() {
    _entry.atStart = true;
    return *this;
  }
  // A new one for each who asks; they end with the container.
  Binding& EachTime() {
    _entry.eachTime = true;
    _entry.atStart = false;
    return *this;
  }
  // Every child container that is made from now on gets one of its own.
  Binding& IntoChildren() {
    _entry.intoChildren = true;
    return *this;
  }
  // Only where nothing else is bound as the same.
  Binding& IfMissing() {
    _entry.ifMissing = true;
    return *this;
  }
  // Only for this one: a service or a component.
  template <class Receiver>
  Binding& For() {
    _entry.receiver = &typeMark<Receiver>;
    return *this;
  }
  // For all but this one.
  template <class Receiver>
  Binding& NotFor() {
    _entry.exception = &typeMark<Receiver>;
    return *this;
  }

 private:
  Container& _container;
  Container::Entry& _entry;
};

// Stands for any parameter of Receiver's constructor, and becomes what the container has for it.
template <class Receiver>
class Dependency {
 public:
  explicit Dependency(Container& container) : _container(container) {}

  template <class T>
    requires(!std::same_as<std::remove_const_t<T>, Receiver>)
  operator T&() const {
    return _container.Get<std::remove_const_t<T>>(&typeMark<Receiver>);
  }
  template <class T>
  operator T*() const {
    return _container.Find<std::remove_const_t<T>>(&typeMark<Receiver>);
  }
  template <class T>
  operator std::vector<T*>() const {
    return _container.All<T>(&typeMark<Receiver>);
  }
  template <class T>
  operator Lazy<T>() const {
    return Lazy<T>(_container, &typeMark<Receiver>);
  }

 private:
  Container& _container;
};

namespace detail {

template <class T, size_t... I>
constexpr bool TakesDependencies(std::index_sequence<I...>) {
  return requires(const Dependency<T>& any) { new T{((void)I, any)...}; };
}

template <class T, size_t Count>
T* ConstructWith(Container& container) {
  static_assert(Count <= 16, "no constructor takes what a container has");
  if constexpr (Count > 16) {
    return nullptr;
  } else if constexpr (TakesDependencies<T>(std::make_index_sequence<Count>())) {
    Dependency<T> any(container);
    return [&]<size_t... I>(std::index_sequence<I...>) {
      return new T{((void)I, any)...};
    }(std::make_index_sequence<Count>());
  } else {
    return ConstructWith<T, Count + 1>(container);
  }
}

}  // namespace detail

// Constructs a T by its shortest constructor, with what the container has for the parameters. The caller owns
// it.
template <class T>
T* Construct(Container& container) {
  return detail::ConstructWith<T, 0>(container);
}

template <class T>
Tracked::Life Container::LifeOf(const T& object) {
  if constexpr (std::derived_from<T, Tracked>) {
    return object.GetLife();
  } else if constexpr (std::is_polymorphic_v<T>) {
    if (auto* tracked = dynamic_cast<const Tracked*>(&object)) return tracked->GetLife();
  }
  return {};
}

template <class T>
Container::Made Container::Describe(T* object) {
  Made made;
  made.object = object;
  made.life = LifeOf(*object);
  if constexpr (std::derived_from<T, Scoped>) made.scoped = object;
  if constexpr (std::derived_from<T, IInitializable>) made.initializable = object;
  if constexpr (std::derived_from<T, IDisposable>) made.disposable = object;
  return made;
}

template <class T>
Binding<T> Container::Bind() {
  static_assert(std::derived_from<T, Scoped>, "a service derives from Scoped, so that its tasks end with it");
  static_assert(!std::is_abstract_v<T>, "bind a class that can be made, and say As<Interface>()");
  Entry& entry = Add(typeid(T), [](Container& container) {
    Made made = Describe(Construct<T>(container));
    made.destroy = [](void* object) { delete static_cast<T*>(object); };
    return made;
  });
  entry.atStart = std::derived_from<T, IInitializable>;
  return Binding<T>(*this, entry).template As<T>();
}

template <class T>
Binding<T> Container::BindInstance(T& instance) {
  Entry& entry = Add(typeid(T), [&instance, life = LifeOf(instance)](Container&) {
    Made made;
    made.life = life;
    if (!made.IsGone()) made.object = &instance;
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

template <class T>
Binding<T> Container::BindFrom(std::function<T*(Container&)> find) {
  Entry& entry = Add(typeid(T), [find = std::move(find)](Container& container) {
    T* object = find(container);
    return object ? Describe(object) : Made();
  });
  entry.atStart = std::derived_from<T, IInitializable>;
  return Binding<T>(*this, entry).template As<T>();
}

}  // namespace tidewheel
