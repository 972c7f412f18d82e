#pragma once

#include <unordered_map>

#include "engine/object/object.h"

namespace tidewheel::fishing {

// A component on the root of a pooled object that has something to do between two uses.
class IPoolObj {
 public:
  virtual ~IPoolObj() = default;
  // Before it is shown again; not at its first use.
  virtual void On_Reuse(const Object& prefab) {}
  // Before it is hidden.
  virtual void On_Recycle() {}
};

// Keeps copies of templates for their next use: bullets, coins, the looks of fish. The pools lie on an object
// of the active scene and end with it. Each loses one idle copy a second.
class Pool_GameObj : public Component {
 public:
  // A shown copy below the parent, placed there as its template is: the last that was given back, or a new
  // one.
  static Object& GetObj(const Object& prefab, Object* parent);
  template <std::derived_from<Component> T>
  static T& GetObj(const T& prefab, Object* parent) {
    return *GetObj(prefab.GetObject(), parent).template Get<T>();
  }
  // Hides it and takes it back. False, and nothing happens, when it isn't out of a pool or is back already.
  static bool RecycleGO(Object& instance);
  // A pool keeps one more than its volume, which is 10 at first; what comes back beyond that is destroyed.
  static void SetPoolVolume(const Object& prefab, int volume);

 private:
  struct Pool {
    std::vector<Ref<Object>> idle;
    int volume = 10;
  };

  static Pool_GameObj& Instance();
  void Created() override { ShrinkAsync().Forget(); }
  Task<> ShrinkAsync();

  std::unordered_map<int, Pool> _pools;  // by the id of their template

  BOOST_DESCRIBE_CLASS(Pool_GameObj, (Component), (), (), ())
};

// Added to something out of a pool, gives that back after a while, and goes.
class RecycleDelay : public Component {
 public:
  float delay = 1;

 private:
  void Started() override { RecycleAsync().Forget(); }
  Task<> RecycleAsync();

  BOOST_DESCRIBE_CLASS(RecycleDelay, (Component), (delay), (), ())
};

}  // namespace tidewheel::fishing
