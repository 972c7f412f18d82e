/*
 * Passes server events on to the game's event bus and plays the bonus games, further free spins
 * and the wheel from there. An event goes through HandOn, which puts it on the bus under the same
 * name and waits until the bus has run out, so handlers registered by other components take part
 * before the event counts as done. Started sets up both sides, the server's types and the bus
 * paths.
 */
#include "core/data/json_fields.h"
#include "net/events/event_handle_method_map.h"
#include "slots/kit/bonus/rewards_wheel.h"
#include "slots/kit/bus/event_bus.h"
#include "slots/kit/message_notifier.h"
#include "slots/legacy/common_view.h"
#include "slots/legacy/scenery/audio_helper.h"
#include "slots/legacy/scenery/effect_sequences.h"
#include "slots/titles/common/modes/play_look.h"
#include "slots/titles/hedgehog_arms/before_result_cell_effect.h"
#include "slots/titles/hedgehog_arms/effect_before_result_slots.h"

namespace tidewheel::hedgehog_arms {

using namespace legacy;

namespace {

// Hands what a result tells besides its spin to the game's event bus, where the machine has its part in it
// too. Here are the bonus games, the wheel, and further free spins.
class RerorAzorGame : public Component {
  void Started() override {
    // These types are only passed on. What is played for them is registered on the bus, either
    // below or by the machine, as with "freespin_begin".
    for (const char* type :
         {"bonus_game", "free_respin", "freespin_begin", "freespin_end", "more_freespin", "wheel_game"})
      _events->Register(type, {*this, [this, type](const Json& event) { return HandOn(type, event); }});

    EventScheduler& bus = _bus->GetScheduler();
    bus.Register("bonus_game",
                 {*this, [this](const Json& event) { return _commonView->RenderBonusGame(event); }});
    bus.Register("free_respin",
                 {*this, [this](const Json& event) { return _commonView->RenderMoreFreeSpin(event); }});
    bus.Register("more_freespin", {*this, [this](const Json& event) { return MoreFreeSpin(event); }});
    bus.Register("spin/last_win", {*this, [this](const Json& win) { _game->SetWin(core::ToLong(win)); }});
    bus.Register("wheel_game/rounds", {*this, [this](const Json& rounds) { return StartWheelGame(rounds); }});
    SetActive(_moreFreeSpinEffect, false);
  }

  // Takes both by value, because the coroutine still uses them after it has been suspended.
  Task<> HandOn(std::string type, Json event) {
    _bus->GetScheduler().HandleEvent(type, event);
    co_await _bus->GetScheduler().WhenRunOut();
  }

  TweenSequence MoreFreeSpin(const Json& event) {
    // The count is written before the effect is shown, so that it never appears with an old
    // number.
    _widgets->Resolve<MessageNotifier>("more_free_spin")
        .SetMessage(std::to_string(core::GetIntegerAttr(event, "count")));
    return ActiveForDurationEffect(*_game, _moreFreeSpinEffect, _moreFreeSpinEffectDuration,
                                   "more_free_spin");
  }

  // Splits the rounds into two lists that match by index, plays the wheel through, and brings the
  // music back afterwards.
  Task<> StartWheelGame(Json rounds) {
    std::vector<std::string> results;
    std::vector<int64_t> counts;
    for (const Json& each : rounds) {
      const int64_t count = core::GetLongAttr(each, "count");
      results.push_back(each["result"].Text());
      // Only a coin win is converted by GetRealWin. For other results the count is a plain number
      // and goes to the wheel unchanged.
      counts.push_back(RewardCollectEffect::IsCoinWin(results.back()) ? _game->GetRealWin(count) : count);
    }
    _resultsSetUppedWheelGame->Initial(results, counts);
    // The wheel can come in the normal game or in free spins, so both kinds of music are stopped.
    for (const char* music : {"normal_bgm", "free_spin_bgm"}) StopAudioEventSafely(music);
    FireAudioEventSafely("spin_wheel_hint");
    co_await _resultsSetUppedWheelGame->Enter().WhenEnded();
    // Waits for the wheel's end, as the look chooses the music to go on with.
    look->PlayMusic();
  }

  Ref<ResultsSetUppedWheelGame> _resultsSetUppedWheelGame;
  Ref<PlayLook> look;
  Ref<Object> _moreFreeSpinEffect;
  float _moreFreeSpinEffectDuration = 2;  // seconds
  Injected<EventBus> _bus;
  Injected<CommonView> _commonView;
  Injected<net::EventHandleMethodMap> _events;
  Injected<slots::GameDataSource> _game;
  Injected<WidgetLocator> _widgets;

  BOOST_DESCRIBE_CLASS(RerorAzorGame, (Component), (), (),
                       (_resultsSetUppedWheelGame, look, _moreFreeSpinEffect, _moreFreeSpinEffectDuration,
                        _bus, _commonView, _events, _game, _widgets))
};

}  // namespace

// Stands in this file because RerorAzorGame is in the unnamed namespace and can't be named
// elsewhere.
void AddTypes(Types& types) {
  types.Add<BeforeResultCellEffect, CharactorAnimatorDriver, DecorateSymbolCollection,
            EffectBeforeResultSlots, ReelEffects, RerorAzorGame>();
}

}  // namespace tidewheel::hedgehog_arms
