#pragma once

#include "engine/object/object.h"
#include "engine/stream/subscription.h"
#include "fishing/base/persistent_data.h"

namespace tidewheel::fishing {

// While a window is open, the house loses or gains one part in a hundred, whatever else is set, until a
// number of coins is reached. Dat_GainAdjustIdx says which:
//
//   0          none
//   1 to 10    losses, from 1,000 to 100,000 coins
//   11 to 20   profits of the same sizes
//   21 to 23   the gift of a new machine, by its arena: a loss
//   24         a loss of FreeGainCustom
class GainAdjuster : public Component {
 public:
  // What is below 0 stays as it is.
  void SetGiftCoin(int64_t small, int64_t medium, int64_t large);
  // Refused while a window is open.
  void FreeGainCustom(int64_t coins);

 private:
  void Started() override;
  void Open();
  void Close();
  void Save();
  int64_t CoinsOf(int index) const;
  Task<> WatchAsync();

  int64_t GiftCoinSmall = 15000, GiftCoinMedium = 20000, GiftCoinLarge = 25000;
  int64_t _spent = 0, _won = 0;  // score, by all seats in this window
  PersistentData<int64_t> _keptSpent{"GainAdjust_GainScoreRT"}, _keptWon{"GainAdjust_LossScoreRT"};
  PersistentData<int64_t> _customCoins{"GainAdjust_CustomCoin"};
  Subscriptions _counting;
  Task<> _watch;

  BOOST_DESCRIBE_CLASS(GainAdjuster, (Component), (), (), (GiftCoinSmall, GiftCoinMedium, GiftCoinLarge))
};

}  // namespace tidewheel::fishing
