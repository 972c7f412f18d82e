#pragma once

#include "core/scene/running_number.h"
#include "engine/json/json.h"
#include "engine/ui/graphics/text.h"
#include "slots/legacy/scenery/showing.h"

namespace tidewheel::pond_choice {

// One frog of a choice window: how many free games it brings, and by what these are multiplied. It is as the
// scene has it each time that its window opens.
class PondChoiceBonusChoice : public Component {
 public:
  // One that it doesn't have is logged.
  void RemoveMultiplier(int index);
  TweenSequence AddFreeGames(int games, double seconds) const;

 protected:
  void Enabled() override;

  Ref<Text> freeTimes;
  legacy::Objects boosts;  // each may have a text below it
  int originalCount = 0;

  BOOST_DESCRIBE_CLASS(PondChoiceBonusChoice, (Component), (), (freeTimes, boosts, originalCount), ())
};

// The one that says nothing before the player has chosen. A MysteryReveal beside it shows then what this one
// has written.
class PondChoiceMysteryChoice : public PondChoiceBonusChoice {
 public:
  // The server's "times_group" and "boosts_group". One that isn't there changes nothing.
  void SetMysteryChoice(const Json& prizes);

 private:
  std::vector<std::string> multiplierPool;  // a group is so many side by side as there are boosts

  BOOST_DESCRIBE_CLASS(PondChoiceMysteryChoice, (PondChoiceBonusChoice), (), (), (multiplierPool))
};

}  // namespace tidewheel::pond_choice
