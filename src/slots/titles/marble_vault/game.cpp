/*
 * Turns events into shows: each handler reads the fields it needs and hands them to the reels or
 * to the screen of the balls. Handlers registered through Show are followed by a pause, while
 * those for the beginning and end of free spins are not. The screen of the balls outlasts the
 * event that brought it, so several handlers share its canvas, and _hiding holds the fade so that
 * a new one can replace it. A free mode that is already running at the start unfolds the reels
 * without an event. A small component beside this turns a cog with a reel.
 */
#include "core/data/json_fields.h"
#include "engine/task/waits.h"
#include "engine/ui/show_tweens.h"
#include "net/events/event_handle_method_map.h"
#include "slots/legacy/scenery/audio_helper.h"
#include "slots/titles/common/panels/counting_panel.h"
#include "slots/titles/common/panels/put_back.h"
#include "slots/titles/marble_vault/bonus_game.h"
#include "slots/titles/marble_vault/fitting.h"
#include "slots/titles/marble_vault/slots.h"

namespace tidewheel::marble_vault {

using namespace legacy;

namespace {

// What the balls have brought comes as the next event: free spins of one of two kinds, or money. The screen
// of the balls stays until then.
class DurizOdirOdozevaGame : public Component {
  void Started() override {
    Show("mystery_stacks_reveals", [this](Json event) {
      return _slots->PerformMysteryStacksReveals(core::GetStringAttr(event, "reveal_to"));
    });
    // A missing field counts as 0. For the multiplier that is a value PerformFastLineMultiplier
    // allows for before it divides.
    Show("fast_line_multiplier", [this](Json event) {
      return _slots->PerformFastLineMultiplier(core::GetInt(event, "row", 0),
                                               core::GetInt(event, "multiplier", 0),
                                               core::GetDouble(event, "pays", 0));
    });
    Show("cash_in_symbols", [this](Json event) { return _slots->PerformCashInSymbols(event["infos"]); });
    Show("winning_lines", [this](Json event) {
      return _slots->PerformWinningLines(event["lines"], core::GetDouble(event, "pays", 0));
    });
    Show("scatter", [this](Json event) { return PerformScatter(event); });
    Show("bonus_money", [this](Json event) { return PerformBonusMoney(event); });
    Show("cash_in_roll", [this](Json event) {
      return PerformFreeRoll(_bonusGame->PerformCashInRoll(core::GetInt(event, "free_times", 0)),
                             &DurizOdirOdozevaSlots::RenderCashInRoll);
    });
    Show("fast_line_roll", [this](Json event) {
      return PerformFreeRoll(_bonusGame->PerformFastLineRoll(core::GetInt(event, "free_times", 0)),
                             &DurizOdirOdozevaSlots::RenderFastLineRoll);
    });
    _events->Register("freespin_begin", {*this, [this] { _gameDataSource->UpdateFreeFromSpinResult(); }});
    _events->Register("freespin_end", {*this, [this](Json event) { return RenderFreeSpinEnd(event); }});

    // Where nothing has come of the balls, their screen goes with the bet.
    _gameDataSource->IsBetting()
        .Values()
        .Subscribe([this](bool isBetting) {
          // The check on the canvas keeps a screen that is already gone from being faded again.
          if (!isBetting && _bonusGameCanvas->GetObject().IsActive()) HideBonus(0.3);
        })
        .EndWith(*this);

    // Play can begin inside a free mode, and no event tells the reels to unfold then. In normal
    // play neither line applies, since the slots set up the main game when they are created.
    const std::string& mode = _look->Mode().Current();
    if (mode == "cash_in_roll") _slots->RenderCashInRoll();
    if (mode == "fast_line_roll") _slots->RenderFastLineRoll();
  }

  // The next event comes 0.8 s after the show of this one, however that ends.
  template <class F>
  void Show(const char* type, F perform) {
    // perform is captured by value because the handler outlives this call.
    _events->Register(type, {*this, [perform](const Json& event) { return WithPauseAsync(perform(event)); }});
  }
  static Task<> WithPauseAsync(Task<> show) {
    co_await show.WhenEnded();
    co_await Seconds(0.8);
  }

  // Takes the event by value, since a coroutine keeps its own copy of such a parameter while it
  // waits; a reference could dangle by then.
  Task<> PerformScatter(Json event) {
    co_await _slots->PerformScatter(event["positions"]);
    FireAudioEventSafely("bonus_game");
    ShowBonus();
    co_await _bonusGame->PerformSkyBallBonus(event["ball_drop_sequence"]);
  }

  void ShowBonus() {
    // A fade still under way would go on lowering the alpha that is set to 1 here.
    _hiding.Kill();
    _bonusGameCanvas->SetAlpha(1);
    _bonusGameCanvas->GetObject().SetActive(true);
    _bonusGame->SetBet(_gameDataSource->Bet());
  }
  void HideBonus(double seconds) {
    _hiding.Kill();
    // InCubic loses little at first: halfway through, 0.5 * 0.5 * 0.5 = 0.125 of the fade is done,
    // and an alpha of 1 has only come down to 0.875.
    _hiding = MakeSequence()
                  .Append(TweenAlpha(_bonusGameCanvas, 0, seconds).SetEase(Ease::InCubic))
                  .Append(Hiding(Ref<Object>(&_bonusGameCanvas->GetObject())));
  }

  // The unfolding takes 3 s and the fade 1 s; they run side by side, and neither is waited for.
  Task<> PerformFreeRoll(Task<> announcing, TweenSequence (DurizOdirOdozevaSlots::*unfold)()) {
    co_await announcing.WhenEnded();
    ((*_slots).*unfold)();
    HideBonus(1);  // what the lid says can be read meanwhile
  }

  Task<> PerformBonusMoney(Json event) {
    // Stands before ShowBonus so that the screen goes however the show below ends.
    const slots::PutBack after(*this, [this] { HideBonus(0.3); });
    ShowBonus();
    co_await _bonusGame->PerformBonusMoney(
        event["ball_drop_sequence"], _gameDataSource->GetRealWinFromPays(core::GetDouble(event, "pays", 0)));
  }

  // The reels keep their free look while the panel is up, because RenderMainGame changes look and
  // rows in its first step.
  Task<> RenderFreeSpinEnd(Json event) {
    _gameDataSource->UpdateFreeFromSpinResult();
    co_await _freeSpinEndPanel.Show(core::GetLongAttr(event, "total_win"));
    co_await _slots->RenderMainGame();
  }

  Ref<DurizOdirOdozevaSlots> _slots;
  Ref<PlayLook> _look;
  Ref<DurizOdirOdozevaBonusGame> _bonusGame;
  Ref<AlphaGroup> _bonusGameCanvas;
  CountingPanel _freeSpinEndPanel;
  Injected<slots::GameDataSource> _gameDataSource;
  Injected<net::EventHandleMethodMap> _events;
  Tween _hiding;

  BOOST_DESCRIBE_CLASS(DurizOdirOdozevaGame, (Component), (), (),
                       (_slots, _look, _bonusGame, _bonusGameCanvas, _freeSpinEndPanel, _gameDataSource,
                        _events))
};

// A cog that turns with a reel.
class DurizOdirOdozevaReelGear : public Component {
  void LateUpdate() override {
    // So much travel is one full turn: at y = 150 the cog stands at 90 degrees, and at 750 again.
    // fmod keeps the sign, so -150 gives -90.
    constexpr float circumference = 600;
    GetObject().SetLocalAngles(
        {0, 0, std::fmod(_reelMovable->LocalPosition().y, circumference) / circumference * 360});
  }

  Ref<Object> _reelMovable;

  BOOST_DESCRIBE_CLASS(DurizOdirOdozevaReelGear, (Component), (), (), (_reelMovable))
};

}  // namespace

// Stands in this file because the game and the cog are in the unnamed namespace above and can't be
// named from another one.
void AddTypes(Types& types) {
  types.Add<DurizOdirOdozevaBall, DurizOdirOdozevaBonusGame, DurizOdirOdozevaGame, DurizOdirOdozevaReelGear,
            DurizOdirOdozevaSlots, DurizOdirOdozevaWheel, FoldingWindow>();
}

}  // namespace tidewheel::marble_vault
