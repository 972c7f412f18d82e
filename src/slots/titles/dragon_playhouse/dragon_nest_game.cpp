/*
 * Lets the player choose an egg and then pick coins. RenderInitial starts the choice in the
 * background, and StartRender holds the spin back until it has ended. RenderResult then swaps the
 * eggs for the coins and plays the stages in the colour of the accepted egg. What the coins hold
 * is decided by the server; the player only decides which coin shows the next of these results.
 */
#include "slots/titles/dragon_playhouse/dragon_nest_game.h"

#include "core/data/collections.h"
#include "core/data/json_fields.h"
#include "core/scene/sequences.h"
#include "engine/base/random.h"
#include "engine/task/waits.h"
#include "slots/titles/common/panels/tap_or_time_out.h"

namespace tidewheel::dragon_playhouse {
namespace {

constexpr double secondsToChoose = 10, secondsToInterrupt = 1;

}  // namespace

Task<> DragonNestCoinPickGame::Render(Json data, int selection) {
  multiplierController->SetMultiplierSequence(core::ToIntegerList(data["multiplier_sequence"]));
  for (size_t stage = 0; stage < data["result"].Size(); ++stage) {
    const Json round = data["result"][stage];
    _pick.Begin(round["pick"], coins.size());
    for (const Ref<DragonNestCoin>& coin : coins) coin->Reset(stage, selection);
    co_await FlyInAsync();
    co_await PickAllAsync();
    co_await Seconds(1);
    // The coins left over turn together, without waiting for one another; the 2 s below give them
    // time.
    for (const auto& [coin, held] : _pick.Rest(round["rest"])) coins[coin]->Pick(held.Text(), true).Forget();
    co_await Seconds(2);
    if (stage < 2)
      co_await rollController->Announce(stage == 0 ? "advance_to_second_city" : "advance_to_third_city");
  }
  co_await rollController->Fold(0.5);
  co_await Seconds(3);
}

Task<> DragonNestCoinPickGame::FlyInAsync() {
  restOfPickHint->SetText("");
  for (Ref<DragonNestCoin> coin : coins)
    core::Delay(Random::Float(0, 0.8f), {*coin, [coin] { coin->FlyOut(); }});
  FireAudioEventSafely("coin_fly_out");
  co_await Seconds(1);
  co_await rollController->Announce("pick_a_coin");
}

Task<> DragonNestCoinPickGame::PickAllAsync() {
  // The number of picks allowed so far. For {"5", "D", "8"} it starts at 2; the "D" makes it 3,
  // and so "8" is reached. A "D" must come before the other results run out: in {"5", "D"} the
  // picking ends after "5".
  size_t picks = 0;
  for (const Json& each : _pick.Steps()) picks += each.Text() != "D";
  auto count = [&] {
    restOfPickHint->SetText(
        fmt::format("<sprite index={}><sprite index=7><sprite index={}>", _pick.TakenCount() + 1, picks));
  };
  count();
  co_await Seconds(1.5);
  while (_pick.TakenCount() < picks) {
    // The tapped index counts within the coins left, not within all coins, so it is translated
    // before Take changes that list.
    const std::optional<size_t> tapped = co_await slots::TapOrTimeOutAsync(
        slots::ButtonsOf(coins, _pick.Left()), _doAutoFlip ? secondsToInterrupt : secondsToChoose);
    _doAutoFlip = !tapped;
    const int coin = tapped ? _pick.Left()[*tapped] : core::RandomItem(_pick.Left());
    const std::string shown = _pick.Take(coin).value().Text();
    FireAudioEventSafely("coin_picked");
    co_await coins[coin]->Pick(shown, false);
    if (shown == "D") {
      ++picks;
      co_await rollController->Announce("multiplier_increase");
    }
    // Leaves before counting again, or the hint would show a pick beyond the last, such as 4 of 3.
    if (_pick.TakenCount() == picks) break;
    count();
    co_await rollController->Announce("pick_a_coin");
  }
}

void ZuvDragonNestGame::RenderInitial(const Json& initialData) {
  if (initialData.IsNone()) return;
  rollController->Unfold("choose_egg", 2).Forget();
  _choice = ChooseAsync();
}

// A request that fails counts as refused. Left alone, the same egg goes out again.
Task<> ZuvDragonNestGame::ChooseAsync() {
  std::vector<Ref<Button>> buttons;
  for (const Ref<DragonNestEgg>& egg : dragonEggs) buttons.push_back(egg->GetButton());
  while (true) {
    const std::optional<size_t> tapped = co_await slots::TapOrTimeOutAsync(buttons, secondsToChoose);
    // A random egg is drawn only while none has been chosen; after that, a time-out keeps the
    // earlier selection.
    if (tapped || _selection < 0)
      _selection = static_cast<int>(tapped ? *tapped : Random::Int(0, std::ssize(buttons)));
    Mark(_selection);
    const Task<std::optional<int>> request = _stakes->SetFreeModeAsync(_selection, !tapped);
    // Waits for the end rather than for the value, so that a failed request leads to another round
    // instead of ending the choice with its error.
    co_await request.WhenEnded();
    if (request.Status() == TaskStatus::Done && request.Value()) {
      const int accepted = *request.Value();
      // The server may answer with another egg than the one sent. That one is marked instead, if
      // it exists, and decides the colour of the coins.
      if (accepted != _selection && accepted >= 0 && accepted < std::ssize(dragonEggs)) Mark(accepted);
      co_return;
    }
    for (const Ref<DragonNestEgg>& egg : dragonEggs) egg->Reset();
  }
}

void ZuvDragonNestGame::Mark(int egg) {
  _selection = egg;
  for (const Ref<DragonNestEgg>& each : dragonEggs) {
    each->Reset();
    each->SetDeselected();
  }
  dragonEggs[egg]->SetSelected();
}

Task<> ZuvDragonNestGame::StartRender() {
  // With no choice running, as after a RenderInitial without data, the spin goes on at once.
  if (_choice.IsRunning()) co_await _choice;
}

slots::RenderTaskRef ZuvDragonNestGame::RenderResult(const Json& result) {
  return Dispensable({*this, [this, result] { return RenderAsync(result); }});
}

Task<> ZuvDragonNestGame::RenderAsync(Json result) {
  co_await rollController->Announce("advance_to_first_city");
  eggs->SetActive(false);
  coinPickGame->GetObject().SetActive(true);
  co_await coinPickGame->Render(result, _selection);
}

}  // namespace tidewheel::dragon_playhouse
