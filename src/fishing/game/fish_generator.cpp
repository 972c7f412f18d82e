/*
 * Keeps four spawning loops going and a register of what swims. Each loop checks the number of
 * fish, calls its spawn method and waits; the spawn methods copy a prefab and place it past the
 * border, facing in. Single fish, leaders and followers alike set off through SendOff. _living and
 * _leaders are filled from the game's events and not at the spawn, so they also hold what the
 * emitters let out.
 */
#include "fishing/game/fish_generator.h"

#include "engine/object/world.h"
#include "engine/task/routines.h"
#include "engine/task/waits.h"
#include "fishing/game/game_main.h"

namespace tidewheel::fishing {

namespace {

constexpr float nearestFishDepth = -100;
constexpr float uniqueFishDeviation = 0.2f;  // of its heading: up to 11°

// A point of the world seen from (0, 0), so the directions follow the world's shape.
Vector2 TowardsRandomPoint() { return Normalized(RandomIn(Game().WorldDimension())); }

}  // namespace

void FishGenerator::Created() {
  GameMain& game = Game();
  MaxFishAtWorld = game.ScreenNumUsing() * MaxFishAtUnitWorld;
  game.EvtFishInstance.Subscribe([this](Fish& fish) { _living[fish.ID()] = fish; }).EndWith(*this);
  game.EvtFishClear.Subscribe([this](Fish& fish) { _living.erase(fish.ID()); }).EndWith(*this);
  auto addLeader = [this](Swimmer& leader) {
    _leaders.push_back(leader);
    leader.EvtSwimOutLiveArea.Subscribe([this, &leader] { std::erase(_leaders, &leader); }).EndWith(leader);
  };
  game.EvtLeaderInstance.Subscribe(addLeader).EndWith(*this);
}

std::vector<Fish*> FishGenerator::Prefab_FishAll() const {
  std::vector<Fish*> all;
  for (const Ref<Object>& prefab : FishSet->SceneObjects) all.push_back(&prefab->GetNeeded<Fish>());
  return all;
}

// The result is a separate list because Clear raises EvtFishClear, which erases from _living:
// clearing while going through the map itself would break the loop.
template <class Condition>
std::vector<Fish*> FishGenerator::LivingWhere(Condition holds) const {
  std::vector<Fish*> found;
  for (const auto& [id, fish] : _living) {
    if (holds(*fish)) found.push_back(fish.Get());
  }
  return found;
}

std::vector<Fish*> FishGenerator::FishOfKind(int typeIndex) const {
  return LivingWhere([=](const Fish& fish) { return fish.TypeIndex == typeIndex; });
}

std::vector<Fish*> FishGenerator::FishLockable() const {
  return LivingWhere([](const Fish& fish) { return fish.IsLockable; });
}

std::vector<Fish*> FishGenerator::SameTypeBombs() const {
  return LivingWhere([](const Fish& fish) { return fish.HittableTypeS == "SameTypeBomb"; });
}

void FishGenerator::KillAllImmediate() {
  for (Fish* fish : LivingWhere([](const Fish& fish) { return fish.Attackable; })) fish->Clear();
}

float FishGenerator::ApplyFishDepth() {
  _depth -= Defines::OffsetAdv_FishGlobleDepth;
  if (_depth < nearestFishDepth) _depth = 0;
  return _depth;
}

void FishGenerator::SendOff(Swimmer& swimmer, Vector2 from, Vector2 heading) {
  swimmer.GetObject().SetPosition(AtDepth(from, Defines::GMDepth_Fish + ApplyFishDepth()));
  swimmer.GetObject().SetRotation(RightToRotation(heading));
  swimmer.Go();
}

void FishGenerator::StartFishGenerate() {
  if (!IsGenerate) return;
  // Without this a second start would leave two loops of each kind running.
  GetRoutines().StopAll();
  auto start = [this](void (FishGenerator::*spawn)(), const FloatRnd* interval) {
    GetRoutines().Start({*this, [=, this] { return KeepSpawningAsync(spawn, interval); }}).Forget();
  };
  // The interval goes in by address, so a change to it counts from the next wait on.
  start(&FishGenerator::SpawnFish, &Interval_FishGenerate);
  start(&FishGenerator::SpawnUniqueFish, &Interval_FishUniqueGenerate);
  start(&FishGenerator::SpawnQueue, &Interval_QueuGenerate);
  start(&FishGenerator::SpawnFlock, &Interval_FlockGenerate);
}

void FishGenerator::StopFishGenerate() {
  // Queues that are still letting out fish run in tasks of their own, outside these routines, and
  // end on this event.
  Game().EvtStopGenerateFish.Raise();
  GetRoutines().StopAll();
}

Task<> FishGenerator::KeepSpawningAsync(void (FishGenerator::*spawn)(), const FloatRnd* interval) {
  for (;;) {
    // A full sea skips this turn. The test comes before the spawn and a group comes whole: at 99
    // of 100, a flock with 8 followers still brings it to 107.
    if (Game().NumFishAlive < MaxFishAtWorld) (this->*spawn)();
    // An interval of 6 s on 3 screens makes 2 s.
    co_await Seconds(interval->Value() / static_cast<float>(Game().ScreenNumUsing()));
  }
}

FishGenerator::Entry FishGenerator::EntryFrom(Vector2 direction, float margin) {
  // Going out along (1, 0) with a margin of 50 gives a place 50 past the border and the heading
  // (-1, 0).
  return {BorderPoint(Game().WorldDimension(), direction) + direction * margin, direction * -1};
}

void FishGenerator::SendIn(const Fish& prefab, float deviation) {
  Swimmer& swimmer = World::Get().Copy(prefab, &GetObject()).swimmer();
  const Entry entry = EntryFrom(TowardsRandomPoint(), swimmer.BoundCircleRadius);
  SendOff(swimmer, entry.place, entry.heading + RandomDirection() * deviation);
}

template <class Emitter>
void FishGenerator::SendIn(const Emitter& prefab, Entry entry) {
  Emitter& emitter = World::Get().Copy(prefab, &GetObject());
  emitter.GetObject().SetPosition(entry.place);
  emitter.GetObject().SetRotation(RightToRotation(entry.heading));
  emitter.Generate();
}

void FishGenerator::SpawnFish() {
  const FishGenerateData* picked = PickByWeight(FishGenerateDatas);
  if (picked && picked->Prefab_Fish) SendIn(*picked->Prefab_Fish, 0);
}

void FishGenerator::SpawnUniqueFish() {
  if (_uniqueToCome.empty()) _uniqueToCome = DrawUniqueFish(FishGenerateUniqueDatas);
  if (_uniqueToCome.empty()) return;
  const Ref<Fish> prefab = _uniqueToCome.front();
  _uniqueToCome.pop_front();
  // The one drawn is used up even when its kind still swims and nothing is sent in.
  if (prefab && FishOfKind(prefab->TypeIndex).empty()) SendIn(*prefab, uniqueFishDeviation);
}

void FishGenerator::SpawnQueue() {
  const FishQueueGenerateData* picked = PickByWeight(FishQueueData);
  if (!picked || !picked->Prefab_Queue) return;
  const FishEmitter_Queue& queue = *picked->Prefab_Queue;
  SendIn(queue, EntryFrom(RandomDirection(), queue.Prefab_Fish->swimmer().BoundCircleRadius));
}

void FishGenerator::SpawnFlock() {
  if (!Prefab_FishEmitterFlock) return;
  // The emitter is the middle of the cloud, so a margin of its radius keeps the whole cloud
  // outside at first.
  SendIn(*Prefab_FishEmitterFlock, EntryFrom(TowardsRandomPoint(), Prefab_FishEmitterFlock->Radius));
}

}  // namespace tidewheel::fishing
