/*
 * Lets the player pick one of two lions, and shows the card of the award beside it. Taps and the
 * clock all send into `_tapped`, whose first value decides. The panel stays open after the choice,
 * so that the card can show over it, and closes with Hide.
 */
#include "slots/titles/lion_lanterns/lion_select.h"

#include "engine/task/waits.h"
#include "engine/tween/sequence.h"
#include "slots/legacy/scenery/audio_helper.h"

namespace tidewheel::lion_lanterns {

using legacy::FireAudioEventSafely;

Task<bool> LionSelectView::ChooseAsync() {
  auto offer = [this](bool isOffered) {
    lionSelectHint->SetActive(isOffered);
    for (const Ref<Button>& each : {leftLion, rightLion}) each->SetInteractable(isOffered);
  };
  panel->SetActive(true);
  offer(true);
  FireAudioEventSafely("LionSelectStart");
  // Runs on after the choice if need be; only Hide kills it, so that this sound can't start once
  // the panel is closed.
  _delayBkgTimer = MakeSequence().Wait(4).Append([] { FireAudioEventSafely("LionSelectBkg"); });
  Subscription left = leftLion->Clicked().Subscribe([this] { _tapped.Send(true); });
  Subscription right = rightLion->Clicked().Subscribe([this] { _tapped.Send(false); });
  // When the clock runs out, that counts as a tap on the left lion.
  StartClock([this] { _tapped.Send(true); });
  const bool isLeft = co_await _tapped.First();
  StopClock();
  offer(false);
  (isLeft ? leftLion : rightLion)->GetObject().Get<Animator>()->SetTrigger("selectTrigger");
  co_return isLeft;
}

void LionSelectView::Hide() {
  _delayBkgTimer.Kill();
  FireAudioEventSafely("LionSelectStop");
  panel->SetActive(false);
}

Task<> LionSelectResultView::ShowFreeGame(bool isLeftPos, int times, int wilds) {
  freeTimes->SetText(std::to_string(times));
  scatterNumber->SetText(std::to_string(wilds));
  return ShowAsync(FreeGameResult, isLeftPos);
}

Task<> LionSelectResultView::ShowAsync(Ref<Object> card, bool isLeftPos) {
  card->SetActive(true);
  card->SetLocalPosition(isLeftPos ? LeftPos : RightPos);
  for (auto* each : card->GetAllInChildren<SpriteSelector>())
    each->Select(isLeftPos ? "leftPos" : "rightPos");
  FireAudioEventSafely("LionSelected");
  // With the default values 0.6 + 2.5 = 3.1 s, after which the card is hidden and the caller goes
  // on.
  co_await Seconds(showDuration + durationForWaitCompleted);
  card->SetActive(false);
}

}  // namespace tidewheel::lion_lanterns
