#pragma once

#include "engine/ui/graphics/image.h"
#include "engine/ui/graphics/text.h"
#include "slots/legacy/scenery/showing.h"
#include "slots/titles/common/modes/strips.h"
#include "slots/titles/common/motion/flight.h"

namespace tidewheel::sunflower_barn {

// In free spins its results have "collections", symbols that are collected, and "transforms", those that turn
// into another one because of that.
class PrairieSlots : public legacy::Slots {
 protected:
  Steps CreateSpinRenderTasks() override;

 private:
  legacy::RenderTaskRef Next_RenderIfCollectMask();
  legacy::RenderTaskRef Next_RenderIfChangeSymbol();
  // A second for the looks with this tag. None without positions.
  TweenSequence RenderLooks(const Json& positions, const char* tag, const char* sound);

  legacy::Flight flight;  // of what is collected,
  Ref<Object> hive;       // to here

  BOOST_DESCRIBE_CLASS(PrairieSlots, (legacy::Slots), (), (), (flight, hive))
};

// Counts what is collected, towards four goals. Each of them takes a symbol off the strips.
class PrairieBonusGame : public Component {
 public:
  void RenderStatus(int collected);
  void SetStrips(const std::string& mode) const { legacy::SetStrips(*slots, strips, mode); }

 private:
  Ref<Text> txtCollected, txtCollectLeft;  // how many there are, and how many the next goal still needs
  Ref<Image> imgCurrentSymbol;
  std::vector<Sprite> symbolSprites;  // what the next goal takes away
  Ref<Object> CollectPanel;           // that goal
  legacy::Objects CheckedImages;      // one for each that is reached
  Ref<PrairieSlots> slots;
  std::vector<legacy::StripRule> strips;  // the free modes are the numbers of goals reached

  BOOST_DESCRIBE_CLASS(PrairieBonusGame, (Component), (), (),
                       (txtCollected, txtCollectLeft, imgCurrentSymbol, symbolSprites, CollectPanel,
                        CheckedImages, slots, strips))
};

}  // namespace tidewheel::sunflower_barn
