#pragma once

#include "engine/props/prize_wheel.h"
#include "engine/ui/graphics/image.h"
#include "slots/legacy/scenery/showing.h"
#include "slots/titles/windfall_fair/money_catch.h"

namespace tidewheel::windfall_fair {

// Hangs from a wheel: whichever way that turns, it stays upright.
class Gondola : public Component {
  void LateUpdate() override { GetObject().SetAngles({}); }

  BOOST_DESCRIBE_CLASS(Gondola, (Component), (), (), ())
};

// A big wheel brings credits, a jackpot, or a catch of notes. For all but a jackpot, a small one beside it
// tells more: what multiplies the credits, or how many notes there are.
class CashCatchWheel : public SlidingPanel {
 public:
  // Comes, turns, and has the notes caught. But for these, it stays until it is told to go.
  Task<> RenderAsync(Json result);
  Tween Hide() { return SlideOut(Ease::InQuad); }

 private:
  void Show(const Json& result);
  Task<> RenderSmallWheel(int index, bool isCatch);

  Ref<PrizeWheel> BigWheel, SmallWheel;
  Ref<Image> SmallWheelCover;
  legacy::Objects MoneyCatchElements, InstantWinElements;  // two looks of the small one
  Ref<Object> SmallWheelSelector;
  std::vector<Ref<Text>> InstantWinText;
  Ref<MoneyCatch> MoneyCatchGame;
  Ref<Text> JackpotGrand, JackpotMajor, JackpotMinor, JackpotMini;

  BOOST_DESCRIBE_CLASS(CashCatchWheel, (SlidingPanel), (), (),
                       (BigWheel, SmallWheel, SmallWheelCover, MoneyCatchElements, InstantWinElements,
                        SmallWheelSelector, InstantWinText, MoneyCatchGame, JackpotGrand, JackpotMajor,
                        JackpotMinor, JackpotMini))
};

}  // namespace tidewheel::windfall_fair
