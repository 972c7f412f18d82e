/*
 * Plays the common screens around free spins and bonus games as coroutines, each step awaited
 * before the next. A bonus event is matched by its "game_type" to a handler in BonusGames, which
 * runs after the announcement. MachineController supplies the machine for the scatters.
 */
#include "slots/legacy/common_view.h"

#include "core/data/json_fields.h"
#include "engine/base/log.h"
#include "engine/task/waits.h"
#include "slots/legacy/scenery/audio_helper.h"

namespace tidewheel::legacy {
namespace {

constexpr double afterWindow = 0.8;  // seconds

}  // namespace

const BonusGames::Game* BonusGames::Find(std::string_view gameType) const {
  auto found = _games.find(gameType);
  return found == _games.end() ? nullptr : &found->second;
}

Task<> AnnounceBonusAsync(Ref<slots::BonusGameCommonUI::Factory> announcement) {
  co_await Seconds(0.3);
  co_await announcement->Create().WhenEnded();
  co_await Seconds(afterWindow);
}

Task<> CommonView::RenderFreeSpinBegin(Json event) {
  // An event without scatters, or a view without a machine, goes straight to the sounds and the
  // screen.
  if (Json scatters = event["scatters"]; !scatters.IsNone() && _machine) _machine->RenderScatter(scatters);
  core::Utils::AudioManager().PlaySound("dingding");
  FireAudioEventSafely("freespin_start");
  co_await _freeSpinBegin.Create(event["times"].Text());
  co_await Seconds(afterWindow);
}

Task<> CommonView::RenderFreeSpinEnd(Json event) {
  _game.UpdateFreeFromSpinResult();
  co_await _freeSpinEnd.Create(core::GetLong(event, "total_win", 0));
  co_await Seconds(afterWindow);
  FireAudioEventSafely("normal_spin");
}

Task<> CommonView::RenderBonusGame(Json event) {
  std::string gameType = event["game_type"].Text();
  const BonusGames::Game* bonusGame = _bonusGames.Find(gameType);
  if (!bonusGame) {
    LogError("CommonView", "there is no bonus game \"{}\"", gameType);
    co_return;
  }
  // The pointer leads into the registry, where Register can replace the handler during the
  // announcement, so a copy is taken before the first await.
  BonusGames::Game play = *bonusGame;
  co_await AnnounceBonusAsync(_bonus);
  co_await play(event);
  co_await Seconds(0.3);
}

void MachineController::Created() {
  if (!slots) slots = GetObject().Get<Slots>();
  if (_commonView) _commonView->SetSlots(slots.Get());
}

}  // namespace tidewheel::legacy
