/*
 * Passes taps on coins up to a bonus window that plays out picks decided in advance. A coin
 * reports its tap, the group adds the coin's index, and the window asks _pick for the name to show
 * on it; when the picks are over, the winners pulse and the end screen follows. A timer can take
 * the place of the player by sending taps through the same method.
 */
#include "slots/titles/common/zava_bonus_game.h"

#include "core/data/json_fields.h"
#include "engine/ui/show_tweens.h"
#include "slots/legacy/scenery/audio_helper.h"

namespace tidewheel::legacy {

void WealthCoin::Created() {
  GetObject().Get<Button>()->Clicked().Subscribe([this] { OnTap.Raise(); }).EndWith(*this);
}

void WealthCoin::RenderFlip(std::string_view name, int boost) {
  GetObject().Get<Image>()->SetOn(false);
  Result->SetActive(true);
  std::optional<size_t> jackpot = JackpotNumber(name);
  prize->SetOn(jackpot.has_value());
  if (!jackpot) return LogError("WealthCoin", "there is no jackpot \"{}\"", name);
  prize->SetSprite(prizes.at(*jackpot));
  // Number n is in colour from a boost of 5 - n: with boost 3, number 2 gives 2 > 2 and is not
  // grey, number 1 gives 3 > 2 and is.
  prize->SetGrey(4 - static_cast<int>(*jackpot) > boost - 1);
  names.at(*jackpot)->SetActive(true);
}

void WealthCoin::RenderAnimation() { TweenScale(Result, Vector3(1.2f, 1.2f, 1.2f), 1).SetLoops(2); }

void WealthCoins::Created() {
  for (int i = 0; i < std::ssize(Coins); ++i)
    Coins[i]->OnTap.Subscribe([this, i] { OnTapCoin.Raise(i); }).EndWith(*this);
}

void WealthCoins::RenderFlip(int index, std::string_view name, int boost) {
  Coins.at(index)->RenderFlip(name, boost);
  core::Utils::AudioManager().PlaySound("match_coin_click");
}

void WealthCoins::RenderAnimation(const std::vector<int>& indices) {
  core::Utils::AudioManager().PlaySound("wealth_bonus_3out");
  for (int each : indices) Coins.at(each)->RenderAnimation();
}

void ZavaBonusGame::Setup() {
  _win = core::GetLongAttr(resultData, "win");
  _pick = DecidedPick(resultData["steps"], wealthCoins->Count());
  if (_pick.IsOver()) return GetObject().Destroy();
  wealthCoins->OnTapCoin.Subscribe(*this, [this](int index) { OnTapCoin(index); }).EndWith(*this);
  if (countDownClock && _game->isAutoSpin() && !_game->isStopOnBonus())
    countDownClock->StartTimer(maxBonusWaitTime, {*this, [this] { AutoTap(); }});
}

void ZavaBonusGame::OnTapCoin(int index) {
  // The first tap ends the countdown for good, so AutoTap can't cut in on a player who has begun.
  if (countDownClock) countDownClock->CloseTimer();
  std::optional<std::string> name = _pick.Take(index);
  // A tap that yields no name turns no coin and raises no event.
  if (!name) return;
  wealthCoins->RenderFlip(index, *name, static_cast<int>(_game->boost()));
  if (_pick.IsOver()) Finish();
  RaiseBonusOrFreeSelected();
}

void ZavaBonusGame::AutoTap() {
  for (int i = 0; !_pick.IsOver(); ++i) OnTapCoin(i);
}

void ZavaBonusGame::Finish() {
  wealthCoins->RenderAnimation(_pick.Winners());
  core::Delay(1, {*this, [this] { _endWindow->Create(_win, 2, 3).Forget(); }});
  RenderEnd(3);
}

}  // namespace tidewheel::legacy
