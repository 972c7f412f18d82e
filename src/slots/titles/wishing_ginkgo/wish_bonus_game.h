#pragma once

#include "core/text/localized_components.h"
#include "engine/controls/button.h"
#include "engine/props/prize_wheel.h"
#include "engine/ui/graphics/image.h"
#include "engine/ui/graphics/text.h"
#include "slots/legacy/machine/suspense_slots.h"
#include "slots/titles/common/motion/flight.h"
#include "slots/titles/common/wheels/looping_list.h"

namespace tidewheel::wishing_ginkgo {

// The title's machine.
class ZararezUraRozarezSlots : public legacy::SuspenseSlots {
 public:
  // Lines that something else than a spin has won.
  void RenderLins(const Json& lines) { RenderWinning(lines); }

  BOOST_DESCRIBE_CLASS(ZararezUraRozarezSlots, (legacy::SuspenseSlots), (), (), ())
};

// A strip of pictures that comes down over the reels, runs, and tells which bonus has come.
class LuckyReel : public legacy::LoopingList {
 public:
  Task<> SpinAsync(std::string_view type);
  void Reset();

 private:
  void Started() override;
  Object& MakeCell(RecyclingList& list, int index) override;

  Ref<Object> _panel, _cellViewPrefab;
  std::vector<Sprite> _imageSource;  // for jackpots, and for wilds
  Vector2 selecorHidePos;            // of the panel, when it is away

  BOOST_DESCRIBE_CLASS(LuckyReel, (legacy::LoopingList), (), (),
                       (_panel, _cellViewPrefab, _imageSource, selecorHidePos))
};

// Wilds all over the reels; or a wheel for one of five jackpots, whose places the player fills himself.
class ZararezUraRozarezBonusGame : public Component {
 public:
  // The wheel stays until it is closed. A jackpot that isn't known is logged, and no wheel comes.
  Task<> RenderAsync(Json event);
  void Close();

  struct Slot {
    Ref<Button> button;
    Ref<Image> picture;
    Ref<Object> notice, mega;  // seen while it is empty; and when it has the greatest one
  };
  struct Jackpot {
    std::string name;
    Sprite picture;
    Ref<Text> amount;
    Ref<Object> item, light;
  };

 private:
  Task<> RenderWildBonus(Json event);
  Task<> RenderWheelAsync(Json event, int won);
  void InitializePrizeWheel(const Json& amounts);
  Task<std::vector<int>> PlaceAllAsync();
  Task<> SpinAsync(std::vector<int> placed, int won);
  void Light(int jackpot);
  int JackpotOf(const Json& result) const;

  Ref<ZararezUraRozarezSlots> slots;
  Ref<LuckyReel> _luckyReel;
  Ref<Object> _window;
  Ref<PrizeWheel> _prizeWheel;
  std::vector<Slot> _slots;        // in the order of the wheel
  std::vector<Jackpot> _jackpots;  // from the smallest
  Ref<Image> _next;                // the picture that is to be placed
  Ref<Object> _notice;             // asks for a place meanwhile
  Ref<Button> btnStart;
  Ref<core::LocalizedText> txtSpin;
  Ref<Object> BonusMask;
  legacy::Flight _show;  // of the jackpot that he has won

  BOOST_DESCRIBE_CLASS(ZararezUraRozarezBonusGame, (Component), (), (),
                       (slots, _luckyReel, _window, _prizeWheel, _slots, _jackpots, _next, _notice, btnStart,
                        txtSpin, BonusMask, _show))
};
BOOST_DESCRIBE_STRUCT(ZararezUraRozarezBonusGame::Slot, (), (button, picture, notice, mega))
BOOST_DESCRIBE_STRUCT(ZararezUraRozarezBonusGame::Jackpot, (), (name, picture, amount, item, light))

}  // namespace tidewheel::wishing_ginkgo
