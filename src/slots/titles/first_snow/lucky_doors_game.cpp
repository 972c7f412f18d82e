/*
 * Plays the scenes that belong to three kinds of event: a bonus pick, envelopes on the reels and
 * added free spins. On start a handler is registered for each kind, and each handler is a task
 * that goes through its sounds, effects and windows in turn. They share the game data source,
 * which they tell to update the free games from the spin result, each at its own moment.
 */
#include "core/data/json_fields.h"
#include "engine/task/waits.h"
#include "net/events/event_handle_method_map.h"
#include "slots/legacy/scenery/audio_helper.h"
#include "slots/titles/common/cells/symbols_in_cells.h"
#include "slots/titles/common/modes/play_look.h"
#include "slots/titles/first_snow/change_symbol.h"
#include "slots/titles/first_snow/lucky_doors_jackpot.h"
#include "slots/titles/first_snow/lucky_doors_slots.h"

namespace tidewheel::first_snow {

using namespace legacy;

namespace {

class LuckyDoorsGame : public Component {
  void Started() override {
    auto on = [this](const char* type, auto render) { _events->Register(type, {*this, std::move(render)}); };
    on("bonus_game", [this](const Json& event) { return RenderBonus(event); });
    on("red_envelope", [this](const Json& event) { return RenderEnvelope(event); });
    on("freespin_add", [this](const Json& event) { return RenderFreeSpinAdd(event); });
    _look->FollowFreeSpins();
  }

  // The event is taken by value because the task goes on after the call that started it has
  // returned, when a reference could dangle.
  Task<> RenderBonus(Json event) {
    FireAudioEventSafely("bonus_game");
    co_await BonusGame::RenderAsync(*_objects, bonusWindow, event).WhenEnded();
    _game->UpdateFreeFromSpinResult();
    _look->PlayMusic();
  }

  Task<> RenderEnvelope(Json event) {
    const std::vector<Symbol*> envelopes = slots->GetSymbols(core::ToIntVector2List(event["pos"]));
    // Where no symbol is found, the handler ends here and none of the pauses below are spent.
    if (envelopes.empty()) co_return;
    for (Symbol* each : envelopes) each->RenderEffect("redenvolop");
    co_await Seconds(5);
    // Without a win the scene takes 5 + 0.5 = 5.5 seconds. With one it takes 0.5 + 0.8 seconds
    // more, and however long the end window stays.
    if (const int64_t win = core::GetLongAttr(event, "win"); win > 0) {
      core::Utils::AudioManager().PlaySound("dang");
      co_await Seconds(0.5);
      co_await _endWindow->Create(win).WhenEnded();
      co_await Seconds(0.8);
      _game->UpdateFreeFromSpinResult();
    }
    co_await Seconds(0.5);
  }

  Task<> RenderFreeSpinAdd(Json event) {
    if (event["pos"].Size() == 0) co_return;
    // Here the update comes before the effects, while the other two handlers do it after their
    // windows have ended.
    _game->UpdateFreeFromSpinResult();
    co_await RenderOneByOne(*slots, event["pos"], "addfree");
    co_await Seconds(1);
  }

  Ref<LuckyDoorsSlots> slots;
  Ref<PlayLook> _look;
  std::string bonusWindow;  // the template of its pick
  Injected<slots::GameDataSource> _game;
  Injected<slots::FreeSpinOrBonusGameEndCommonUI::Factory> _endWindow;
  Injected<shell::GameObjectFactory> _objects;
  Injected<net::EventHandleMethodMap> _events;

  BOOST_DESCRIBE_CLASS(LuckyDoorsGame, (Component), (), (),
                       (slots, _look, bonusWindow, _game, _endWindow, _objects, _events))
};

}  // namespace

void AddTypes(Types& types) { types.Add<ChangeSymbol, LuckyDoorsGame, LuckyDoorsJackpot, LuckyDoorsSlots>(); }

}  // namespace tidewheel::first_snow
