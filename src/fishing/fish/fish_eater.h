#pragma once

#include "engine/physics/trigger.h"
#include "engine/ui/graphics/text.h"
#include "fishing/game/fish.h"

namespace tidewheel::fishing {

// The mouth of a fish, on a child of it with a Sensor. The odds of what it eats are added to its own, and
// pass on to the next eater until one is killed.
class FishEx_FishEatter : public Component {
 public:
  Fish& GetFish() const { return *_fish; }

  Event<Fish&, Fish&> EvtBeforeEatFish;  // the eater, and its meal

 private:
  void Created() override;
  void Meet(Trigger& other);
  void ShowOdds();

  std::vector<Ref<Fish>> FishCanEat;
  Ref<Text> Text_Odds;
  Ref<Fish> _fish;

  BOOST_DESCRIBE_CLASS(FishEx_FishEatter, (Component), (), (), (FishCanEat, Text_Odds))
};

// Beside a FishEx_FishEatter: the fish plays a clip when it swallows.
class Ef_PlayAnimationWhenEatFish : public Component {
 private:
  void Started() override;

  std::string AnimationToPlayName;
  bool IsContPlay = false;  // each meal begins it anew

  BOOST_DESCRIBE_CLASS(Ef_PlayAnimationWhenEatFish, (Component), (), (), (AnimationToPlayName, IsContPlay))
};

}  // namespace tidewheel::fishing
