#include "slots/titles/common/modes/free_mode_choice.h"

#include "engine/base/random.h"
#include "slots/kit/bonus/bonus_game.h"
#include "slots/legacy/scenery/audio_helper.h"

namespace tidewheel::legacy {

Task<int> FreeModeChoice::ChooseAsync() {
  panel->SetActive(true);
  SetButtons(true);
  while (true) {
    int mode = co_await WishAsync();
    core::Utils::AudioManager().PlaySound(tapSound);
    Task<bool> answer = _game->SetFreeModeAsync(std::to_string(mode));
    co_await answer.WhenEnded();
    if (answer.Status() != TaskStatus::Done || !answer.Value()) continue;
    SetButtons(false);
    RaiseBonusOrFreeSelected();
    co_return mode;
  }
}

Task<int> FreeModeChoice::WishAsync() {
  const int modes = static_cast<int>(buttons.size());
  std::vector<Subscription> taps;
  for (int mode = 1; mode <= modes; ++mode)
    taps.push_back(ButtonOf(mode).Clicked().Subscribe([this, mode] { _wished.Send(mode); }));
  StartClock([this, modes] {
    _wished.Send(automaticMode > 0 ? automaticMode : static_cast<int>(Random::Int(0, modes)) + 1);
  });
  int mode = co_await _wished.First();
  StopClock();
  co_return mode;
}

void FreeModeChoice::SetButtons(bool areLive) {
  for (const Ref<Button>& each : buttons) each->SetInteractable(areLive);
}

}  // namespace tidewheel::legacy
