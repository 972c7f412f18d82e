/*
 * Builds the show of a panel: it comes by fading or sliding, counts during its stay, goes and is
 * hidden. The steps run later than Show itself, so they hold a copy of the settings.
 */
#include "slots/titles/common/panels/counting_panel.h"

#include "core/scene/running_number.h"
#include "core/text/number_text.h"
#include "engine/ui/show_tweens.h"
#include "slots/legacy/scenery/audio_helper.h"
#include "slots/legacy/scenery/showing.h"

namespace tidewheel::legacy {

TweenSequence CountingPanel::Show(int64_t number) const {
  const Ref<Object> object = &panel->GetObject();
  const bool slides = slide != Vector2();
  // With a slide of (0, 300), the panel jumps up 300, slides down 300, slides up 300 and, once
  // hidden, jumps back down. The sum is zero, so the next show starts from the same place.
  auto shift = [object](Vector2 way) {
    if (object) object->SetAnchoredPosition(object->AnchoredPosition() + way);
  };
  auto move = [&](float alpha, Vector2 way, float seconds) {
    return slides ? TweenAnchoredPosition(object, By{way}, seconds) : TweenAlpha(panel, alpha, seconds);
  };
  auto come = [*this, number, slides, shift] {
    panel->GetObject().SetActive(true);
    // Starts unseen only if a fade follows to bring it up; a sliding panel has to be visible from
    // the start.
    panel->SetAlpha(fadeIn > 0 && !slides ? 0 : 1);
    shift(slide);
    if (amount) amount->SetText(core::ToThousandFormatString(count > 0 ? 0 : number));
  };
  auto begin = [*this, number] {
    if (hushesMusic) FireAudioEventSafely("bgm_fade_out");
    if (!sound.empty()) core::Utils::AudioManager().PlaySound(sound);
    if (amount && count > 0) core::TwThousandNumber(amount, number, count, 0);
  };
  auto end = [*this] {
    if (stopsSound) StopAudioEventSafely(sound);
    if (hushesMusic) FireAudioEventSafely("bgm_fade_in");
  };
  return MakeSequence()
      .Append(come)
      .Append(move(1, slide * -1, fadeIn))
      .Append(begin)
      .Wait(stay)
      .Append(end)
      .Append(move(0, slide, fadeOut))
      .Append(Hiding(object))
      .Append([shift, back = slide * -1] { shift(back); });
}

}  // namespace tidewheel::legacy
