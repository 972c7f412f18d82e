/*
 * Plays the bonus and the dice game when their events arrive, and registers the component types of
 * this title. Started ties each event type to a method that runs as a task. The bonus is entered
 * and left through SwitchAsync, while the dice game handles its own panels. Both call
 * UpdateFreeFromSpinResult last, once their showing is over.
 */
#include "core/data/json_fields.h"
#include "engine/task/waits.h"
#include "net/events/event_handle_method_map.h"
#include "slots/legacy/adapt_legacy_slot_game.h"
#include "slots/legacy/scenery/audio_helper.h"
#include "slots/titles/common/panels/put_back.h"
#include "slots/titles/fenlight_heroes/bonus_game.h"
#include "slots/titles/fenlight_heroes/dice_game.h"

namespace tidewheel::fenlight_heroes {

namespace {

class MarshHeroesGame : public legacy::AdaptLegacySlotGame {
  void Started() override {
    auto on = [this](const char* type, auto render) { _events->Register(type, {*this, std::move(render)}); };
    on("bonus_game", [this](const Json& event) { return RenderBonus(event); });
    on("dice_game", [this](const Json& event) { return RenderDiceGame(event); });
    core::Utils::AudioManager().PlaySound("start_bg");
  }

  // Takes the event by value, since the task goes on over several waits and mustn't depend on the
  // reference that the handler was given.
  Task<> RenderBonus(Json event) {
    // Hides all three however the task ends, so a bonus that breaks off halfway leaves no
    // transition over the machine.
    const slots::PutBack over(*this, [this] {
      for (Object* each : {_transition.Get(), _bonusTransition.Get(), &_bonusGame->GetObject()})
        each->SetActive(false);
    });
    if (core::GetInt(event, "times", 0) == _fullDragonTimes) {
      core::Utils::AudioManager().PlaySound("full_dragon");
      co_await Seconds(10);
    }
    _bonusTransition->SetActive(true);
    co_await Seconds(4);
    co_await SwitchAsync(true);
    co_await _bonusGame->PlayAsync(event);
    co_await Seconds(0.8);
    co_await SwitchAsync(false);
    DataSource->UpdateFreeFromSpinResult();
  }

  // Between the machine and the bonus, while the transition hides both.
  Task<> SwitchAsync(bool isBonus) {
    _transition->SetActive(true);
    co_await Seconds(0.5);
    _bonusTransition->SetActive(false);
    _bonusGame->GetObject().SetActive(isBonus);
    co_await Seconds(0.5);
    _transition->SetActive(false);
  }

  Task<> RenderDiceGame(Json event) {
    co_await _diceGame->PlayAsync(event);
    co_await Seconds(0.8);
    DataSource->UpdateFreeFromSpinResult();
  }

  Ref<MarshHeroesBonusGame> _bonusGame;
  Ref<MarshHeroesDiceGame> _diceGame;
  Ref<Object> _transition, _bonusTransition;
  int _fullDragonTimes = 27;  // a bonus with so many chances is announced
  Injected<net::EventHandleMethodMap> _events;

  BOOST_DESCRIBE_CLASS(MarshHeroesGame, (legacy::AdaptLegacySlotGame), (), (),
                       (_bonusGame, _diceGame, _transition, _bonusTransition, _fullDragonTimes, _events))
};

}  // namespace

// MarshHeroesGame is in the unnamed namespace, so it can be added only from here.
void AddTypes(Types& types) {
  types.Add<MarqueeGame, MarshHeroesBonusGame, MarshHeroesBonusSlots, MarshHeroesDiceGame,
            MarshHeroesDiceGameBetCtr, MarshHeroesDiceResultDisplayContainer, MarshHeroesGame>();
}

}  // namespace tidewheel::fenlight_heroes
