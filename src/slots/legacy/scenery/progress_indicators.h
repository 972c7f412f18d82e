#pragma once

#include "engine/controls/slider.h"
#include "engine/tween/sequence.h"
#include "engine/tween/value.h"
#include "engine/ui/graphics/text.h"

namespace tidewheel::legacy {

// How far the player has come in a row of rounds: a bar that climbs from level to level.
class RoundIndicator : public Component {
 public:
  void Reset();
  void Render(int round);

 private:
  void Created() override { Reset(); }

  Ref<Object> effect;  // while it climbs
  std::vector<float> levels{0.265f, 0.329f, 0.41f, 0.503f, 0.596f, 0.677f, 0.747f, 0.857f, 1};

  BOOST_DESCRIBE_CLASS(RoundIndicator, (Component), (), (), (effect, levels))
};

// How many symbols of those that are wanted have been collected.
class CollectionIndicator : public Component {
 public:
  void Reset();
  void Render(int collected);

 private:
  void Created() override { Reset(); }

  Ref<Object> effect;
  int target = 1;
  float zero = 0;  // where the bar stands when there are none
  Ref<Text> txtProgress;
  int _current = 0;

  BOOST_DESCRIBE_CLASS(CollectionIndicator, (Component), (), (), (effect, target, zero, txtProgress))
};

}  // namespace tidewheel::legacy
