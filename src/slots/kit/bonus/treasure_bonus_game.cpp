#include "slots/kit/bonus/treasure_bonus_game.h"

#include "core/data/json_fields.h"
#include "engine/task/waits.h"
#include "slots/kit/bonus/bonus_game.h"
#include "slots/legacy/scenery/audio_helper.h"

namespace tidewheel::legacy {

Task<> TreasureBonusGame::RenderAsync(Json event) {
  int64_t win = core::GetLongAttr(event, "win");
  _pick = DecidedPick(event["steps"], treasureCoins->Count());
  if (_pick.IsOver()) co_return;
  co_await PickAsync().WhenEnded();
  co_await AwardAsync(win).WhenEnded();
  JackpotPanel->SetActive(false);
  HideBanners();
  co_await Seconds(0.8);
}

Task<> TreasureBonusGame::PickAsync() {
  HideBanners();
  JackpotPanel->SetActive(true);
  treasureCoins->Initial();
  treasureCoins->Show();
  Subscription taps = treasureCoins->OnTapCoin.Subscribe([this](int index) { OnTapCoin(index); });
  if (countDownClock && _game && _game->isAutoSpin() && !_game->isStopOnBonus()) {
    countDownClock->StartTimer(maxBonusWaitTime, {*this, [this] { AutoTap(); }});
  }
  co_await _picked.First();
}

void TreasureBonusGame::OnTapCoin(int index) {
  if (countDownClock) countDownClock->CloseTimer();
  RaiseBonusOrFreeSelected();
  if (auto prize = _pick.Take(index)) treasureCoins->RenderFlip(index, *prize);
  if (_pick.IsOver()) _picked.Send();
}

void TreasureBonusGame::AutoTap() {
  for (int i = 0; !_pick.IsOver(); ++i) OnTapCoin(i);
}

Task<> TreasureBonusGame::AwardAsync(int64_t win) {
  treasureCoins->RenderAnimation(_pick.Winners());
  co_await Seconds(4);
  FireAudioEventSafely("show_bonus_result");
  if (auto prize = JackpotNumber(_pick.Prize())) {
    JackpotResult& banner = *_jackpotResults.at(*prize);
    banner.GetObject().SetActive(true);
    banner.Show(win);
  } else {
    LogError("TreasureBonusGame", "there is no banner for \"{}\"", _pick.Prize());
    _endWindow->Create(win, 2, 3).Forget();
  }
  co_await Seconds(4);
}

void TreasureBonusGame::HideBanners() {
  for (const Ref<JackpotResult>& each : _jackpotResults) {
    each->Hide();
    each->GetObject().SetActive(false);
  }
}

}  // namespace tidewheel::legacy
