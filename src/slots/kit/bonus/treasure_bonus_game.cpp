/*
 * Runs one coin pick from the first tap to the banner. The steps go into the pick, the coins are
 * turned until it is over, and then the last step decides which banner shows, while the event's
 * "win" gives the amount. Banners are put away before and after, so that the next game starts from
 * the same state.
 */
#include "slots/kit/bonus/treasure_bonus_game.h"

#include "core/data/json_fields.h"
#include "engine/task/waits.h"
#include "slots/legacy/scenery/audio_helper.h"

namespace tidewheel::legacy {

Task<> TreasureBonusGame::RenderAsync(Json event) {
  int64_t win = core::GetLongAttr(event, "win");
  _pick.Begin(event["steps"], treasureCoins->Count());
  // Without steps nothing is shown. Going on would also fail later, as the prize is read from the
  // last step.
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
  auto flip = [this](int coin, const std::string& prize) { treasureCoins->RenderFlip(coin, prize); };
  co_await TurnCoinsAsync(treasureCoins->OnTapCoin, flip);
}

Task<> TreasureBonusGame::AwardAsync(int64_t win) {
  treasureCoins->RenderAnimation(_pick.Winners());
  co_await Seconds(beforeResult);
  FireAudioEventSafely("show_bonus_result");
  if (auto prize = JackpotNumber(_pick.Prize())) {
    JackpotResult& banner = *_jackpotResults.at(*prize);
    banner.GetObject().SetActive(true);
    banner.Show(win);
  } else {
    // An unknown prize still shows the win, in the common end window in place of a banner.
    LogError("TreasureBonusGame", "there is no banner for \"{}\"", _pick.Prize());
    _endWindow->Create(win).Forget();
  }
  co_await Seconds(resultStays);
}

void TreasureBonusGame::HideBanners() {
  for (const Ref<JackpotResult>& each : _jackpotResults) {
    // Hiding also moves the banner down, which is where its next entrance starts.
    each->Hide();
    each->GetObject().SetActive(false);
  }
}

}  // namespace tidewheel::legacy
