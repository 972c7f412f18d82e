#include "slots/titles/dragon_playhouse/dragon_nest_game.h"

#include "core/data/json_fields.h"
#include "core/scene/sequences.h"
#include "engine/base/random.h"
#include "engine/task/waits.h"

namespace tidewheel::dragon_playhouse {
namespace {

constexpr double secondsToChoose = 10;

}  // namespace

Task<> DragonNestCoinPickGame::Render(Json data, int selection) {
  multiplierController->SetMultiplierSequence(core::ToIntegerList(data["multiplier_sequence"]));
  for (size_t stage = 0; stage < data["result"].Size(); ++stage) {
    _board.Begin(data["result"][stage]);
    for (const Ref<DragonNestCoin>& coin : _board.Left()) coin->Reset(stage, selection);
    co_await FlyInAsync();
    co_await PickAllAsync(data["result"][stage]);
    co_await Seconds(1);
    for (const auto& [coin, held] : _board.Rest()) coin->Pick(held.Text(), true).Forget();
    co_await Seconds(2);
    if (stage < 2)
      co_await rollController->Announce(stage == 0 ? "advance_to_second_city" : "advance_to_third_city");
  }
  co_await rollController->Fold(0.5);
  co_await Seconds(3);
}

Task<> DragonNestCoinPickGame::FlyInAsync() {
  restOfPickHint->SetText("");
  for (Ref<DragonNestCoin> coin : _board.Left())
    core::Delay(Random::Float(0, 0.8f), {*coin, [coin] { coin->FlyOut(); }});
  FireAudioEvent("coin_fly_out");
  co_await Seconds(1);
  co_await rollController->Announce("pick_a_coin");
}

Task<> DragonNestCoinPickGame::PickAllAsync(Json round) {
  size_t picks = 0;
  for (const Json& each : round["pick"]) picks += each.Text() != "D";
  auto count = [&] {
    restOfPickHint->SetText(
        fmt::format("<sprite index={}><sprite index=7><sprite index={}>", _board.PickedCount() + 1, picks));
  };
  count();
  co_await Seconds(1.5);
  while (_board.PickedCount() < picks) {
    const std::optional<size_t> tapped = co_await _board.TapAsync(_doAutoFlip ? 0 : secondsToChoose);
    _doAutoFlip = !tapped;
    const auto picked = _board.Take(tapped ? *tapped : Random::Int(0, std::ssize(_board.Left())));
    FireAudioEvent("coin_picked");
    co_await picked.first->Pick(picked.second.Text(), false);
    if (picked.second.Text() == "D") {
      ++picks;
      co_await rollController->Announce("multiplier_increase");
    }
    if (_board.PickedCount() == picks) break;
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
    if (tapped || _selection < 0)
      _selection = static_cast<int>(tapped ? *tapped : Random::Int(0, std::ssize(buttons)));
    for (const Ref<DragonNestEgg>& egg : dragonEggs) egg->SetDeselected();
    dragonEggs[_selection]->SetSelected();
    const Task<bool> request = _stakes->SetFreeModeAsync(std::to_string(_selection));
    co_await request.WhenEnded();
    if (request.Status() == TaskStatus::Done && request.Value()) co_return;
    for (const Ref<DragonNestEgg>& egg : dragonEggs) egg->Reset();
  }
}

Task<> ZuvDragonNestGame::StartRender() {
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
