/*
 * Plays two bonus panels whose outcome is already in the event: a pick between two sides, and a
 * single reel. Both go the same way: read the event, show the panel, wait for a tap or the
 * time-out, reveal the result, add the win to the game and leave it readable for three seconds.
 * Reset is handed to PutBack before the panel is shown, and brings back the hidden look that the
 * next play starts from.
 */
#include "slots/titles/cloud_terraces/bonus_games.h"

#include "core/data/json_fields.h"
#include "core/text/localize_manager.h"
#include "core/text/number_text.h"
#include "engine/base/log.h"
#include "engine/base/random.h"
#include "engine/task/waits.h"
#include "slots/kit/bonus/bonus_game.h"
#include "slots/legacy/scenery/audio_helper.h"
#include "slots/legacy/scenery/showing.h"
#include "slots/titles/common/panels/put_back.h"
#include "slots/titles/common/panels/tap_or_time_out.h"

namespace tidewheel::cloud_terraces {

namespace {

constexpr double secondsToChoose = 5;

}  // namespace

Task<> HeavenEarthBonusGame::RenderAsync(Json event) {
  const Json choice = event["choice"];
  const int result = core::GetInt(event, "result", -1);
  // A missing result reads as -1 and is refused along with one past the end. This comes before the
  // panel is shown, so there is nothing to put back.
  if (choice.Size() < 2 || result < 0 || result >= static_cast<int>(choice.Size())) {
    LogError("HeavenEarthBonusGame", "there is no pick in {}", event.Text());
    co_return;
  }
  const int64_t won = core::ToLong(choice[result]);
  int64_t other = core::ToLong(choice[0]);
  // With choices 500 and 200 and result 0, won is 500, other starts as 500 too and so becomes 200.
  // With result 1, won is 200 and other stays 500.
  if (other == won) other = core::ToLong(choice[1]);

  const slots::PutBack after(*this, [this] { Reset(); });
  GetObject().SetActive(true);
  co_await OfferAsync();
  const std::optional<size_t> tapped =
      co_await slots::TapOrTimeOutAsync({sides.at(0).pick, sides.at(1).pick}, secondsToChoose);
  // The tap decides only which side shows the win, not how much it is. Without a tap a side is
  // drawn.
  Reveal(tapped ? *tapped : Random::Int(0, 2), won, other);
  legacy::RaiseBonusOrFreeSelected();
  co_await Seconds(0.8);
  _lastWin->SetText(
      core::Localized("Games/heaven_earth_last_win", {{"{N}", core::ToThousandFormatString(won)}}));
  _game->AddWin(won);
  co_await Seconds(3);
}

// The animator of the panel has them whirl meanwhile.
Task<> HeavenEarthBonusGame::OfferAsync() {
  // Reset fades the music in again.
  legacy::FireAudioEventSafely("bgm_fade_out");
  co_await Seconds(0.1);
  legacy::FireAudioEventSafely("bonus_game");
  co_await Seconds(3);
  legacy::SetActive(_selectHintTitle, true);
}

void HeavenEarthBonusGame::Reveal(size_t picked, int64_t won, int64_t other) {
  legacy::FireAudioEventSafely("bonus_selected");
  legacy::SetActive(_selectHintTitle, false);
  for (size_t i = 0; i < sides.size(); ++i) {
    const bool isPicked = i == picked;
    sides[i].pick->GetObject().SetActive(false);
    legacy::SetActive(isPicked ? sides[i].won : sides[i].lost, true);
    sides[i].score->SetText(core::ToShortNumber(static_cast<double>(isPicked ? won : other)));
  }
}

void HeavenEarthBonusGame::Reset() {
  for (const BonusSide& each : sides) {
    each.pick->GetObject().SetActive(true);
    legacy::SetActive(legacy::Objects{each.won, each.lost}, false);
    each.score->SetText("");
  }
  legacy::SetActive(_selectHintTitle, false);
  _lastWin->SetText("");
  GetObject().SetActive(false);
  legacy::FireAudioEventSafely("bgm_fade_in");
}

Task<> HeavenEarthSpecialBonusGame::RenderAsync(Json event) {
  const int64_t win = core::GetLongAttr(event, "win");
  const slots::PutBack after(*this, [this] { Reset(); });
  GetObject().SetActive(true);
  _reel->RenderInitial({});
  _betScore->SetText(core::ToShortNumber(event["bet"]));
  co_await slots::TapOrTimeOutAsync({_startBtn}, secondsToChoose);

  legacy::SetActive(_startHint, false);
  _reel->Spin();
  co_await Seconds(1);
  // The result is given while the reel is turning, half a second before it is stopped. A result of
  // 5 asks for the symbol "N5".
  _reel->SetResult({"N" + event["result"].Text()});
  co_await Seconds(0.5);
  _reel->Stop();
  _reel->Snap();
  co_await Seconds(1);
  _win->SetText(core::ToShortNumber(static_cast<double>(win)));
  _game->AddWin(win);
  co_await Seconds(3);
}

void HeavenEarthSpecialBonusGame::Reset() {
  GetObject().SetActive(false);
  // RenderAsync only hides the hint, so it has to be lit again here for the next play.
  legacy::SetActive(_startHint, true);
  _betScore->SetText("");
  _win->SetText("");
}

}  // namespace tidewheel::cloud_terraces
