#pragma once

#include "engine/json/record.h"
#include "slots/legacy/machine/reel.h"

// For those who develop a reel.
namespace tidewheel::legacy {

// One spin of it.
struct ReelingRecord {
  std::vector<std::string> random, result, initial;
  int stoppedAt = -1, snappedAt = -1;

  void Reset(std::vector<std::string> initialData) { *this = {.initial = std::move(initialData)}; }
  void EnqueueToRandom(std::string symbol) { random.push_back(std::move(symbol)); }
  std::string DequeueFromRandom();  // throws std::out_of_range when there is none
  std::string ToString() const;
};
BOOST_DESCRIBE_STRUCT(ReelingRecord, (), (random, result, initial, stoppedAt, snappedAt))

// Buttons that lay out, spin, stop and snap it, with the symbols "A1" and "A2".
class TestReel : public Component {
  void Update() override;

  Ref<Reel> reel0;

  BOOST_DESCRIBE_CLASS(TestReel, (Component), (), (), (reel0))
};

}  // namespace tidewheel::legacy
