/*
 * Shows the boost of a win, the count of waiting free games, and what a mystery has hidden. The
 * badge keeps the count it showed last and compares it with the record, so it moves only on a
 * change. A mystery has to be covered before it is revealed, because Cover sets the angles and
 * alphas from which the whirling starts.
 */
#include "slots/titles/common/modes/free_games.h"

#include "core/data/json_fields.h"
#include "engine/base/log.h"
#include "engine/task/waits.h"
#include "engine/ui/show_tweens.h"
#include "slots/legacy/scenery/audio_helper.h"

namespace tidewheel::legacy {

Task<> WinBoostLabel::RenderWinBoost(int winBoost) {
  // Without a boost this ends at once, and the win doesn't wait the second.
  if (winBoost < 2) co_return;
  // The timer of the label before would hide this one too early: with boosts at 0 and 2 seconds,
  // the second would go at 3.
  _hiding.Cancel();
  label->SetText(fmt::format("×{}", winBoost));
  SetActive(panel, true);
  FireAudioEventSafely(sound);
  _hiding = HideLaterAsync();
  co_await Seconds(1);
}

Task<> WinBoostLabel::HideLaterAsync() {
  co_await Seconds(3);
  SetActive(panel, false);
}

void FreeGamesBadge::Started() {
  _count = _record->GetInteger("free_remaining");
  Write();
  SetActive(panel, _count > 0);
  _game->FreeTimes().Changes().Subscribe([this] { Render(); }).EndWith(*this);
}

TweenSequence FreeGamesBadge::Render() {
  const int count = _record->GetInteger("free_remaining");
  // Compares and stores in one step, so a second call for the same result gives an empty sequence.
  if (std::exchange(_count, count) == count) return {};
  // At 0 the old text stays for the pulse: from 5 to 0, "+5" pulses for 0.6 seconds and then the
  // last step hides it.
  if (count > 0) {
    Write();
    SetActive(panel, true);
  }
  return MakeSequence()
      .Append(TweenScale(panel, Vector3(1.5f, 1.5f, 1), 0.3))
      .Append(TweenScale(panel, Vector3(1, 1, 1), 0.3))
      .Append({*this, [this] { SetActive(panel, _count > 0); }});
}

void FreeGamesBadge::Write() {
  label->SetText(fmt::format("+{}", _count));
  const bool isSuper = _record->GetBool("is_super");
  SetActive(onlyNormal, !isSuper);
  SetActive(onlySuper, isSuper);
}

namespace {

constexpr double whirling = 1;  // seconds

// It turns twice about its own line, while it fades in or out.
Tween Whirl(const Ref<AlphaGroup>& group, float alpha) {
  // Halfway through, a cover that goes is at half its alpha, but a picture that comes is only at a
  // sixteenth (0.5 to the fourth), so the two hardly mix.
  return MakeSequence()
      .Append(TweenAngles(&group->GetObject(), By{Vector3(720, 0, 0)}, whirling))
      .Join(TweenAlpha(group, alpha, whirling).SetEase(alpha > 0 ? Ease::InQuart : Ease::Linear));
}

void Show(const std::vector<Ref<AlphaGroup>>& groups, bool areShown) {
  for (const Ref<AlphaGroup>& each : groups) {
    each->GetObject().SetActive(areShown);
    each->GetObject().SetLocalAngles({});
    each->SetAlpha(areShown ? 1 : 0);
  }
}

}  // namespace

void MysteryReveal::Cover() {
  Show(covers, true);
  for (const auto& [name, list] : lists) legacy::Show(list, false);
}

TweenSequence MysteryReveal::Reveal(const Json& prizes) {
  FireAudioEventSafely(sound);
  TweenSequence steps = MakeSequence();
  for (const Ref<AlphaGroup>& each : covers) steps.Insert(0, Whirl(each, 0));
  for (const auto& [name, list] : lists) {
    // A missing number becomes -1 and fails the same test as one too large: a list of three takes
    // 0 to 2.
    const int number = core::GetInt(prizes, name, -1);
    if (number < 0 || number >= std::ssize(list)) {
      LogError("MysteryReveal", "{} has no number \"{}\"", name, prizes[name].Text());
      continue;
    }
    // It can be switched on before the whirl, since Cover has left its alpha at 0.
    list[number]->GetObject().SetActive(true);
    steps.Insert(0, Whirl(list[number], 1));
  }
  return steps.Append({*this, [this] { legacy::Show(covers, false); }});
}

}  // namespace tidewheel::legacy
