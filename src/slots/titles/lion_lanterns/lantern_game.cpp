/*
 * Runs the start and the end of the free modes in a hold-and-spin game. A beginning event goes
 * through the choice between two lions, then the card with the award, then the update of the
 * game's state; an ending event shows the total before that update. The tapped side changes only
 * where the card shows, as the mode and its numbers come from the event.
 */
#include "core/data/json_fields.h"
#include "engine/task/waits.h"
#include "slots/kit/bonus/bonus_game.h"
#include "slots/legacy/scenery/audio_helper.h"
#include "slots/titles/common/cells/symbols_in_cells.h"
#include "slots/titles/common/rounds/hold_spin_game.h"
#include "slots/titles/lion_lanterns/lion_select.h"

namespace tidewheel::lion_lanterns {

namespace {

// Hold and spin, whose scatters bring on the lions: one of them unrolls what the server has awarded.
class RidedIzuruvizErev : public legacy::RiduradevEdezGame {
  enum FreeMode { freeGames = 1, holdAndSpin = 2 };

  void Started() override {
    // The base class starts first, and the events of this game are registered on top.
    RiduradevEdezGame::Started();
    auto on = [this](const char* type, auto render) { _events->Register(type, {*this, std::move(render)}); };
    on("freespin_begin", [this](const Json& event) { return RenderLionDanceGame(event); });
    on("freespin_end", [this](const Json& event) { return RenderFreeGameEnd(event); });
    on("red_packet", [this](const Json& event) { return legacy::RenderRedPacket(*_slots, event); });
  }

  Task<> RenderLionDanceGame(Json event) {
    const int mode = core::GetInt(event, "free_mode", 0);
    // Not awaited, so the scatters are shown while the lions come up.
    if (core::ContainsKey(event, "scatters")) _slots->RenderScatter(event["scatters"]);
    // An unknown mode still updates the state, but returns before the lions show, as there would
    // be no card for them.
    if (mode != freeGames && mode != holdAndSpin) {
      LogError("RidedIzuruvizErev", "there is no free mode {}", mode);
      DataSource->UpdateFreeFromSpinResult();
      co_return;
    }
    // Read for free games alone, so a hold-and-spin event need not have these fields.
    const int times = mode == freeGames ? core::GetIntegerAttr(event, "times") : 0;
    const int wilds = mode == freeGames ? core::GetIntegerAttr(event, "wild_add") : 0;
    const bool isLeft = co_await _lionSelect->ChooseAsync();
    legacy::RaiseBonusOrFreeSelected();
    if (mode == freeGames) {
      // The card takes the side across from the tapped lion: a tap on the left gives `isLeftPos`
      // false, and the card shows on the right.
      co_await _lionSelectResult->ShowFreeGame(!isLeft, times, wilds);
      _freeTimesText->SetText(std::to_string(times));
      core::Utils::AudioManager().PlaySound("dingding");
      legacy::FireAudioEventSafely("free_game_start");
    } else {
      co_await _lionSelectResult->ShowHoldSpin(!isLeft);
    }
    DataSource->UpdateFreeFromSpinResult();
    _lionSelect->Hide();
    co_await Seconds(0.8);
  }

  // If no free spin has been played, the text stays as the beginning set it.
  Task<> RenderFreeGameEnd(Json event) {
    // The player may have come in after they began.
    if (int played = DataSource->SpinResult().FreePlayed()) _freeTimesText->SetText(std::to_string(played));
    legacy::FireAudioEventSafely("free_game_end");
    co_await _freeGameEndEffect.Show(core::GetLongAttr(event, "total_win"));
    DataSource->UpdateFreeFromSpinResult();
  }

  Ref<LionSelectView> _lionSelect;
  Ref<LionSelectResultView> _lionSelectResult;
  legacy::CountingPanel _freeGameEndEffect;
  Ref<Text> _freeTimesText;

  BOOST_DESCRIBE_CLASS(RidedIzuruvizErev, (legacy::RiduradevEdezGame), (), (),
                       (_lionSelect, _lionSelectResult, _freeGameEndEffect, _freeTimesText))
};

}  // namespace

void AddTypes(Types& types) {
  types.Add<LionSelectResultView, LionSelectView, RidedIzuruvizErev, SpriteSelector>();
}

}  // namespace tidewheel::lion_lanterns
