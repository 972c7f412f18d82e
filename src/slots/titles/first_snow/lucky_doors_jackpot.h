#pragma once

#include "slots/kit/bonus/bonus_game.h"
#include "slots/titles/common/bonus/zava_bonus_game.h"

namespace tidewheel::first_snow {

// The player turns coins until the event's "steps" are used up: each gives its jackpot a mark in the table of
// "jackpots", and the common end screen shows the "win".
class LuckyDoorsJackpot : public legacy::BonusGame, public legacy::CoinPick {
 public:
  struct JackpotTableItem {
    Ref<Text> value;
    std::vector<Ref<Object>> marks;  // hidden at first
  };

 private:
  void Setup() override;
  Task<> PlayAsync(int64_t win);
  static void Mark(const JackpotTableItem& item);

  Ref<legacy::WealthCoins> Coins;
  std::vector<JackpotTableItem> Items;  // in the order of JackpotNumber
  Injected<slots::FreeSpinOrBonusGameEndCommonUI::Factory> _endWindow;

  BOOST_DESCRIBE_CLASS(LuckyDoorsJackpot, (legacy::BonusGame, legacy::CoinPick), (), (),
                       (Coins, Items, _endWindow))
};
BOOST_DESCRIBE_STRUCT(LuckyDoorsJackpot::JackpotTableItem, (), (value, marks))

}  // namespace tidewheel::first_snow
