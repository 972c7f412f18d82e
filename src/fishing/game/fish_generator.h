#pragma once

#include <map>

#include "fishing/game/spawn_tables.h"
#include "widgets/looks/value_views.h"

namespace tidewheel::fishing {

// Fills the sea from its borders with single fish, unique ones, queues and flocks, and knows all that swim.
// Its tables may be changed at any time.
class FishGenerator : public Component, public SpawnTables {
 public:
  // Each of the four begins at once, also when it was running.
  void StartFishGenerate();
  void StopFishGenerate();
  // Clears all fish. Leaders swim off by themselves.
  void KillAllImmediate();

  // The template of each kind.
  std::vector<Fish*> Prefab_FishAll() const;
  // What swims now, by ID: the oldest first.
  const std::map<uint32_t, Ref<Fish>>& LivingFish() const { return _living; }
  // The same as lists, which stay as they are when fish die.
  std::vector<Fish*> FishOfKind(int typeIndex) const;
  std::vector<Fish*> FishLockable() const;
  std::vector<Fish*> SameTypeBombs() const;
  const std::vector<Ref<Swimmer>>& LeadersAll() const { return _leaders; }
  size_t UniqueFishToCome() const { return _uniqueToCome.size(); }

  // For the next fish: a little nearer each time, from 0 to -100, and then anew.
  float ApplyFishDepth();
  // Lets it swim from there, in front of those that came before.
  void SendOff(Swimmer& swimmer, Vector2 from, Vector2 heading);

  bool IsGenerate = true;
  int MaxFishAtWorld = 100;  // nothing more comes while so many swim

 private:
  struct Entry {
    Vector2 place, heading;
  };

  void Created() override;
  template <class Condition>
  std::vector<Fish*> LivingWhere(Condition holds) const;
  Task<> KeepSpawningAsync(void (FishGenerator::*spawn)(), const FloatRnd* interval);
  static Entry EntryFrom(Vector2 direction, float margin);
  void SendIn(const Fish& prefab, float deviation);
  template <class Emitter>
  void SendIn(const Emitter& prefab, Entry entry);
  void SpawnFish();
  void SpawnUniqueFish();
  void SpawnQueue();
  void SpawnFlock();

  Ref<widgets::SceneObjectSet> FishSet;
  Ref<FishEmitter_Flock> Prefab_FishEmitterFlock;  // may be none
  int MaxFishAtUnitWorld = 100;                    // for each screen
  std::map<uint32_t, Ref<Fish>> _living;
  std::vector<Ref<Swimmer>> _leaders;
  std::deque<Ref<Fish>> _uniqueToCome;
  float _depth = 0;

  BOOST_DESCRIBE_CLASS(FishGenerator, (Component, SpawnTables), (IsGenerate), (),
                       (FishSet, Prefab_FishEmitterFlock, MaxFishAtUnitWorld))
};

}  // namespace tidewheel::fishing
