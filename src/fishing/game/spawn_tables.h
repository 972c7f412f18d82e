#pragma once

#include <deque>

#include "fishing/base/plane.h"
#include "fishing/game/fish_emitters.h"

namespace tidewheel::fishing {

struct FishGenerateData {
  Ref<Fish> Prefab_Fish;
  int Weight = 100;
};
BOOST_DESCRIBE_STRUCT(FishGenerateData, (), (Prefab_Fish, Weight))

struct FishQueueGenerateData {
  Ref<FishEmitter_Queue> Prefab_Queue;
  int Weight = 100;
};
BOOST_DESCRIBE_STRUCT(FishQueueGenerateData, (), (Prefab_Queue, Weight))

// Drawn anew each time.
struct FloatRnd {
  float Min = 0, Max = 2;

  float Value() const { return Random::Float(Min, Max); }
};
BOOST_DESCRIBE_STRUCT(FloatRnd, (), (Min, Max))

// What comes into the sea, and after how many seconds the next does on one screen.
struct SpawnTables {
  std::vector<FishGenerateData> FishGenerateDatas;
  std::vector<FishGenerateData> FishGenerateUniqueDatas;  // of which only one swims at a time
  std::vector<FishQueueGenerateData> FishQueueData;
  FloatRnd Interval_FishGenerate, Interval_FishUniqueGenerate, Interval_QueuGenerate, Interval_FlockGenerate;
};
BOOST_DESCRIBE_STRUCT(SpawnTables, (),
                      (FishGenerateDatas, FishGenerateUniqueDatas, FishQueueData, Interval_FishGenerate,
                       Interval_FishUniqueGenerate, Interval_QueuGenerate, Interval_FlockGenerate))

// None when all weigh nothing.
template <class Entry>
const Entry* PickByWeight(const std::vector<Entry>& table) {
  int64_t total = 0;
  for (const Entry& entry : table) total += entry.Weight;
  int64_t drawn = Random::Int(0, total);
  for (const Entry& entry : table) {
    if ((drawn -= entry.Weight) < 0) return &entry;
  }
  return nullptr;
}

// Some seven in ten of the kinds, in an order in which the heavy ones tend to come first.
std::deque<Ref<Fish>> DrawUniqueFish(std::vector<FishGenerateData> table);

// Where the line from the middle of the world in this direction crosses that of an edge: the left one for all
// that point left, else the upper or the right one. That may be far beyond the corner.
Vector2 BorderPoint(const Rect& world, Vector2 direction);

}  // namespace tidewheel::fishing
