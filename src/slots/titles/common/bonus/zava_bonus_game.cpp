/*
 * Lets the player turn coins in a bonus and then shows what it has won. Setup hands the event's
 * steps to the pick; if that is over already the window is destroyed, else PlayAsync runs. Each
 * turned coin is drawn with the boost that holds at that moment, the winners pulse, and a second
 * later the end window gets the win.
 */
#include "slots/titles/common/bonus/zava_bonus_game.h"

#include "core/data/json_fields.h"
#include "engine/task/waits.h"
#include "engine/ui/show_tweens.h"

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
  // With a boost of 3, numbers 0 and 1 are grey (4 and 3 are more than 2) and 2 and above are not;
  // from 5 on, none is.
  prize->SetGrey(4 - static_cast<int>(*jackpot) > boost - 1);
  names.at(*jackpot)->SetActive(true);
}

void WealthCoin::RenderAnimation() { TweenScale(Result, Vector3(1.2f, 1.2f, 1.2f), 1).SetLoops(2); }

void ZavaBonusGame::Setup() {
  const int64_t win = core::GetLongAttr(resultData, "win");
  _pick.Begin(resultData["steps"], wealthCoins->Count());
  _pick.IsOver() ? GetObject().Destroy() : PlayAsync(win).Forget();
}

Task<> ZavaBonusGame::PlayAsync(int64_t win) {
  auto flip = [this](int coin, const std::string& prize) {
    wealthCoins->RenderFlip(coin, prize, static_cast<int>(_game->Boost().Current()));
  };
  co_await TurnCoinsAsync(wealthCoins->OnTapCoin, flip);
  wealthCoins->RenderAnimation(_pick.Winners());
  RenderEnd(3);
  co_await Seconds(1);
  _endWindow->Create(win).Forget();
}

}  // namespace tidewheel::legacy
