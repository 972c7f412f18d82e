/*
 * Before the result is seen, shows a hint with the letters found at the cells to be replaced with
 * wilds, then shrinks it and moves it aside, where it stays until BeforeSpin resets it.
 */
#include "slots/titles/bamboo_post/radu_zuzur_slots.h"

#include "engine/ui/show_tweens.h"
#include "slots/legacy/scenery/audio_helper.h"
#include "slots/reels/add_once.h"

namespace tidewheel::bamboo_post {

void RaduZuzurSlots::BeforeSpin() {
  ResetHint();
  Slots::BeforeSpin();
}

void RaduZuzurSlots::ResetHint() {
  Object& hint = _hint->GetObject();
  hint.SetActive(false);
  hint.SetAnchoredPosition({});
  hint.SetLocalScale({1, 1, 1});
}

TweenSequence RaduZuzurSlots::RenderBeforeResult() {
  std::vector<std::string> letters;
  for (core::IntVector2 each : core::ToIntVector2List(Data()["replace_with_wild"]))
    slots::AddOnce(letters, Data()["result"][each.x][each.y].Text());
  // Without such cells the sequence is empty, and the hint stays hidden as ResetHint left it.
  if (letters.empty()) return {};
  const Ref<Object> hint = &_hint->GetObject();
  auto begin = [this, hint, letters] {
    _hint->SetLetters(letters);
    hint->SetActive(true);
    legacy::FireAudioEventSafely("panda_bonus");
  };
  return MakeSequence()
      .Append({*this, begin})
      .Wait(2)
      .Append(TweenScale(hint, Vector3(0.8f, 0.8f, 1), 0.7))
      .Join(TweenAnchoredPosition(hint, _hintPlace->AnchoredPosition(), 0.7));
}

}  // namespace tidewheel::bamboo_post
