/*
 * Tilts the odds for or against the house until a sum of coins has been lost or won. Open counts
 * shots and wins by event and starts WatchAsync, which each second sets the ratio and compares the
 * two sums with the goal from CoinsOf. Close stops both and zeroes the sums. The index and the
 * sums are persistent, so Started can resume a window after a restart.
 */
#include "fishing/shots/gain_adjuster.h"

#include "engine/base/log.h"
#include "engine/task/waits.h"
#include "fishing/game/game_main.h"

namespace tidewheel::fishing {

namespace {

constexpr int firstProfitWindow = 11, firstGiftWindow = 21, customWindow = 24;
constexpr float windowGainRatio = 0.01f;
constexpr int checksBetweenSaves = 5;

}  // namespace

void GainAdjuster::Started() {
  auto reset = [this] {
    Close();
    BackStageSetting& setting = Game().BSSetting();
    setting.Dat_GainAdjustIdx.SetImmdiately(GameOdds::CoinPresent(setting.ArenaType_.Val()));
  };
  Game().EvtBGClearAllData_Before.Subscribe(reset).EndWith(*this);

  for (auto* kept : {&_keptSpent, &_keptWon, &_customCoins}) Game().BSSetting().Mend(*kept);
  const int index = Game().BSSetting().Dat_GainAdjustIdx.Val();
  if (index < 0 || index > customWindow)
    return LogError("GainAdjuster", "Dat_GainAdjustIdx 在有效值范围以外.");
  if (index == 0) return;
  _spent = _keptSpent.Val();
  _won = _keptWon.Val();
  Open();
}

void GainAdjuster::SetGiftCoin(int64_t small, int64_t medium, int64_t large) {
  if (small >= 0) GiftCoinSmall = small;
  if (medium >= 0) GiftCoinMedium = medium;
  if (large >= 0) GiftCoinLarge = large;
}

void GainAdjuster::FreeGainCustom(int64_t coins) {
  auto& index = Game().BSSetting().Dat_GainAdjustIdx;
  if (index.Val() != 0)
    return LogWarning("GainAdjuster", "在抽放水状态下调用自定义抽放水,FreeGainCustom()调用无效");
  Close();
  // Index and coins must be set before Open, since WatchAsync reads the index once and keeps it.
  index.SetVal(customWindow);
  _customCoins.SetVal(coins);
  Open();
}

// Takes 1 to 24. Losses and profits share the sizes by the remainder: 1 and 11 give 1,000, 10 and
// 20 give 100,000. From 21 on the second array counts from 0, so 24 is the custom sum.
int64_t GainAdjuster::CoinsOf(int index) const {
  constexpr int64_t sizes[] = {1000, 2000, 3000, 4000, 5000, 8000, 10000, 20000, 50000, 100000};
  if (index < firstGiftWindow) return sizes[(index - 1) % std::ssize(sizes)];
  return std::array{GiftCoinSmall, GiftCoinMedium, GiftCoinLarge,
                    _customCoins.Val()}[index - firstGiftWindow];
}

void GainAdjuster::Open() {
  Game()
      .EvtPlayerGunFired.Subscribe(*this, [this](Player&, Gun&, int64_t score) { _spent += score; })
      .EndWith(_counting);
  Game()
      .EvtPlayerGained.Subscribe(*this, [this](Player&, int64_t score) { _won += score; })
      .EndWith(_counting);
  _watch = WatchAsync();
}

void GainAdjuster::Close() {
  _watch.Cancel();
  _counting.Clear();
  _spent = _won = 0;
  Save();
}

void GainAdjuster::Save() {
  _keptSpent.SetVal(_spent);
  _keptWon.SetVal(_won);
}

Task<> GainAdjuster::WatchAsync() {
  BackStageSetting& setting = Game().BSSetting();
  const int index = setting.Dat_GainAdjustIdx.Val();
  const bool isProfit = index >= firstProfitWindow && index < firstGiftWindow;
  for (int checks = 1;; ++checks) {
    co_await Seconds(1);
    // Set anew each second, so that a ratio set elsewhere does not last.
    Game().Odds.SetGainRatio(isProfit ? windowGainRatio : -windowGainRatio);
    // Index 11 with 10 points to the coin ends once shots exceed wins by more than 10,000.
    if ((isProfit ? _spent - _won : _won - _spent) > CoinsOf(index) * setting.InsertCoinScoreRatio.Val())
      break;
    // A power cut loses about five seconds of counting.
    if (checks % checksBetweenSaves == 0) Save();
  }
  setting.Dat_GainAdjustIdx.SetVal(0);
  Game().Odds.SetDifficulty(setting.GameDifficult_.Val());
  Close();
}

}  // namespace tidewheel::fishing
