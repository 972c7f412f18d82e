/*
 * Lends out copies of templates and takes them back hidden, so that they need not be made anew.
 * Each copy carries a mark with the id of its template, by which RecycleGO finds the pool again.
 * GetObj takes from the end of the idle list or makes a copy, while a task of the pool object
 * thins out the lists.
 */
#include "fishing/base/pool.h"

#include "engine/base/log.h"
#include "engine/object/world.h"
#include "engine/task/waits.h"

namespace tidewheel::fishing {

namespace {

constexpr double shrinkInterval = 1;

// Says which pool an object belongs to.
class Pooled : public Component {
 public:
  // Kept here because the pools are listed by the template's id, not by the copy's own.
  int prefabId = 0;
  bool isInUse = true;

  BOOST_DESCRIBE_CLASS(Pooled, (Component), (), (), ())
};

}  // namespace

Pool_GameObj& Pool_GameObj::Instance() {
  // Empty again once the scene has taken the object with it; the next call then makes new, empty
  // pools.
  static Ref<Pool_GameObj> instance;
  if (!instance) instance = World::Get().Make("PoolObjectMain").Add<Pool_GameObj>();
  return *instance;
}

Object& Pool_GameObj::GetObj(const Object& prefab, Object* parent) {
  std::vector<Ref<Object>>& idle = Instance()._pools[prefab.Id()].idle;
  while (!idle.empty() && !idle.back()) idle.pop_back();
  if (idle.empty()) {
    Object& made = World::Get().Copy(prefab, parent);
    made.Add<Pooled>().prefabId = prefab.Id();
    made.SetActive(true);
    return made;
  }
  Object& reused = *idle.back();
  idle.pop_back();
  reused.Get<Pooled>()->isInUse = true;
  reused.SetParent(parent, Object::Keep::LocalPlace);
  // The last use may have moved, turned or scaled it, so the place is taken from the template
  // again.
  reused.SetLocalPosition(prefab.LocalPosition());
  reused.SetLocalRotation(prefab.LocalRotation());
  reused.SetLocalScale(prefab.LocalScale());
  // Told while still hidden, so its state is reset before anything shows.
  if (auto* told = reused.Get<IPoolObj>()) told->On_Reuse(prefab);
  reused.SetActive(true);
  return reused;
}

bool Pool_GameObj::RecycleGO(Object& instance) {
  Pooled* pooled = instance.Get<Pooled>();
  // The exchange lets only the first return through. A second would list the copy twice, and two
  // users would get the same object.
  if (!pooled || !std::exchange(pooled->isInUse, false)) return false;
  if (auto* told = instance.Get<IPoolObj>()) told->On_Recycle();
  instance.SetActive(false);
  Pool& pool = Instance()._pools[pooled->prefabId];
  if (std::ssize(pool.idle) > pool.volume) {
    instance.Destroy();
  } else {
    // Moved away from its user's parent, so it doesn't perish with that.
    instance.SetParent(&Instance().GetObject(), Object::Keep::LocalPlace);
    pool.idle.push_back(instance);
  }
  return true;
}

void Pool_GameObj::SetPoolVolume(const Object& prefab, int volume) {
  Instance()._pools[prefab.Id()].volume = volume;
}

Task<> Pool_GameObj::ShrinkAsync() {
  for (;;) {
    co_await Seconds(shrinkInterval);
    for (auto& [prefab, pool] : _pools) {
      if (pool.idle.empty()) continue;
      // An idle copy may have been destroyed elsewhere; then only its entry goes.
      if (pool.idle.back()) pool.idle.back()->Destroy();
      pool.idle.pop_back();
    }
  }
}

Task<> RecycleDelay::RecycleAsync() {
  co_await Seconds(delay);
  if (!Pool_GameObj::RecycleGO(GetObject())) LogError(LogName(), "Prefab unknown: this is out of no pool");
  // The copy may be lent again, and its next use must not inherit this timer.
  GetObject().Remove(*this);
}

}  // namespace tidewheel::fishing
