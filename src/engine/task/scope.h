#pragma once

#include <cstdint>
#include <string>
#include <utility>

#include "engine/base/list.h"
#include "engine/base/ref.h"
#include "engine/task/cancel.h"

namespace tidewheel {

class RunningTask;
class Scoped;

// What tasks belong to. A scope ends with its owner: waits that are pending then end as cancelled, the
// innermost first, while the owner is still alive. A wait begun in a scope that has ended is cancelled at
// once.
class Scope {
 public:
  // The scope whose code runs now; outside of any, that of the whole process.
  static Scope& Current() { return _current ? *_current : Root(); }
  static Scope& Root();

  void End();
  bool HasEnded() const { return _ended; }
  // Cancelled when the scope ends.
  CancelToken Token();

  // Who owns it, for log lines.
  std::string Name() const;

  // Makes a scope the current one until the guard goes. Not to be kept over a wait.
  class Enter {
   public:
    explicit Enter(Scope& scope) : _scope(scope), _before(std::exchange(_current, &scope)) {
      ++scope._references;
    }
    Enter(const Enter&) = delete;
    ~Enter() {
      _current = _before;
      _scope.Release();
    }

   private:
    Scope& _scope;
    Scope* _before;
  };

 private:
  friend class ScopeRef;
  friend class Scoped;
  friend class RunningTask;
  friend class Wait;

  explicit Scope(const Scoped* owner);
  ~Scope();
  void Release() {
    if (--_references == 0) delete this;
  }

  static inline Scope* _current = nullptr;

  uint32_t _references = 0;
  bool _ended = false;
  const Scoped* _owner;
  List<RunningTask> _waiting;
  std::unique_ptr<CancelSource> _source;
};

// Keeps a scope's memory, not its owner.
class ScopeRef {
 public:
  ScopeRef(Scope& scope = Scope::Current()) : _scope(&scope) { ++scope._references; }
  ScopeRef(const ScopeRef& other) : ScopeRef(*other._scope) {}
  ScopeRef& operator=(ScopeRef other) {
    std::swap(_scope, other._scope);
    return *this;
  }
  ~ScopeRef() { _scope->Release(); }

  Scope& operator*() const { return *_scope; }
  Scope* operator->() const { return _scope; }
  friend bool operator==(const ScopeRef&, const ScopeRef&) = default;

 private:
  Scope* _scope;
};

// Base of all that has tasks of its own: components, services, windows' helpers. Whoever owns such an object
// ends its scope before destroying it (containers, the object tree and Owned do), so that its tasks end while
// it is whole.
class Scoped : public Tracked {
 public:
  ~Scoped() override;

  Scope& GetScope() const { return _scope ? *_scope : MakeScope(); }
  // Ends all tasks of this object; it starts no more waits.
  void EndScope();

  // What log lines call it: the type's name, unless a class knows better.
  virtual std::string LogName() const;

 private:
  Scope& MakeScope() const;

  mutable Scope* _scope = nullptr;  // made when first needed
};

// Holds a scoped object outside of containers and object trees, and ends its tasks before it.
template <class T>
class Owned {
 public:
  template <class... Args>
  explicit Owned(std::in_place_t, Args&&... args) : _object(new T(std::forward<Args>(args)...)) {}
  Owned() = default;
  Owned(Owned&& other) noexcept : _object(std::exchange(other._object, nullptr)) {}
  Owned& operator=(Owned other) noexcept {
    std::swap(_object, other._object);
    return *this;
  }
  ~Owned() {
    if (!_object) return;
    _object->EndScope();
    delete _object;
  }

  T* Get() const { return _object; }
  T* operator->() const { return _object; }
  T& operator*() const { return *_object; }
  explicit operator bool() const { return _object; }

 private:
  T* _object = nullptr;
};

template <class T, class... Args>
Owned<T> MakeOwned(Args&&... args) {
  return Owned<T>(std::in_place, std::forward<Args>(args)...);
}

}  // namespace tidewheel
