/*
 * Takes a free game event from its announcement to the player's accepted choice and the closing of
 * the panel. RenderAsync frames the whole; ChooseAsync offers the options and asks the server
 * until it accepts; WishAsync waits for a tap or the clock, which both send to the same subject.
 * Modes count from 1 and options from 0, so each crossing between them shifts by one.
 */
#include "slots/titles/common/modes/free_mode_choice.h"

#include "engine/base/random.h"
#include "engine/task/waits.h"
#include "engine/tween/tweens.h"
#include "engine/ui/show_tweens.h"
#include "slots/kit/bonus/bonus_game.h"
#include "slots/legacy/scenery/audio_helper.h"
#include "slots/titles/common/panels/put_back.h"

namespace tidewheel::legacy {

Task<> FreeModeChoice::RenderAsync(Json event, Handler<void(int mode)> accepted) {
  // This leaves before the guard below exists, so the panel isn't touched.
  if (choosesOnce && event["type"].Text() == "free_respin" && _game->SpinResult().FreeSpins() > 0)
    co_return co_await _commonView->RenderMoreFreeSpin(event);
  // Closes the panel on every way out of here, also when the task fails or is cancelled.
  const slots::PutBack closed(*this, [this] { Close(); });
  if (badge) co_await badge->Render();
  if (slots && event["scatters"].Size() > 0) slots->RenderScatter(event["scatters"]);
  if (!announcement.empty()) core::Utils::AudioManager().PlaySound(announcement);
  FireAudioEventSafely(beginEvent);
  if (before > 0) co_await Seconds(before);

  Tweens::Complete(symbolRendering);
  FireAudioEventSafely(openEvent);
  const int mode = co_await ChooseAsync();
  FireAudioEventSafely(acceptedEvent);
  ShowChosen(mode);
  Reveal(event["mystery_choice"], mode);
  if (look) look->Show(mode);
  // Started before the wait, so the two run side by side: with `after` at 2, a show of 5 seconds
  // keeps the panel for 5, and one of 1 second for 2.
  const Task<> shown = accepted(mode);
  if (after > 0) co_await Seconds(after);
  co_await shown.WhenEnded();
  _game->UpdateFreeFromSpinResult();  // it counts what has been a surprise until now
  // The guard would close it only after the event below, which is to sound when the panel has
  // gone.
  Close();
  FireAudioEventSafely(closedEvent);
}

Task<int> FreeModeChoice::ChooseAsync() {
  panel->SetActive(true);
  Offer();
  while (true) {
    const auto [mode, isByClock] = co_await WishAsync();
    core::Utils::AudioManager().PlaySound(tapSound);
    const Task<std::optional<int>> answer = _game->SetFreeModeAsync(mode, isByClock);
    // Waits for the end without passing on a failure, so that the next line can send the player
    // back to choosing. The buttons stay live until an answer is accepted.
    co_await answer.WhenEnded();
    if (answer.Status() != TaskStatus::Done || !answer.Value()) continue;
    SetButtons(false);
    RaiseBonusOrFreeSelected();
    const int accepted = *answer.Value();
    // The server's mode counts if there is such an option; of three options, 0 or 4 gives the
    // wished mode instead.
    co_return accepted > 0 && accepted <= std::ssize(options) ? accepted : mode;
  }
}

Task<FreeModeChoice::Wish> FreeModeChoice::WishAsync() {
  const int modes = static_cast<int>(options.size());
  std::vector<Subscription> taps;
  for (int mode = 1; mode <= modes; ++mode)
    taps.push_back(ButtonOf(mode).Clicked().Subscribe([this, mode] { _wished.Send({mode}); }));
  StartClock([this, modes] {
    // The random number starts at 0 and is moved up by one to be a mode; a fixed automaticMode is
    // one already.
    _wished.Send({automaticMode > 0 ? automaticMode : static_cast<int>(Random::Int(0, modes)) + 1, true});
  });
  const Wish wish = co_await _wished.First();
  // Else the clock could still send a wish after the tap.
  StopClock();
  co_return wish;
}

void FreeModeChoice::Offer() {
  SetButtons(true);
  for (const Option& each : options) {
    if (each.group) each.group->SetAlpha(1);
    SetActive(each.lure, true);
    SetActive(each.mark, false);
    if (each.mystery) each.mystery->Cover();
  }
}

void FreeModeChoice::ShowChosen(int mode) {
  for (int i = 0; i < std::ssize(options); ++i) {
    const bool isChosen = i + 1 == mode;
    // The chosen one keeps the full alpha that Offer has set.
    if (options[i].group && !isChosen) TweenAlpha(options[i].group, 0.5f, 0.5);
    SetActive(options[i].lure, false);
    SetActive(options[i].mark, isChosen);
  }
}

// The server tells what a mystery holds if he has chosen it, and what it would have held.
void FreeModeChoice::Reveal(const Json& mysteries, int mode) const {
  // Entry 0 belongs to the chosen mystery, entry 1 to one that wasn't: with mode 2, the second
  // option reads 0 and the others read 1.
  for (int i = 0; i < std::ssize(options); ++i) {
    if (options[i].mystery) options[i].mystery->Reveal(mysteries[i + 1 == mode ? 0 : 1]);
  }
}

void FreeModeChoice::SetButtons(bool areLive) {
  for (const Option& each : options) each.button->SetInteractable(areLive);
}

}  // namespace tidewheel::legacy
