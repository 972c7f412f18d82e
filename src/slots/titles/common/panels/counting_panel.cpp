#include "slots/titles/common/panels/counting_panel.h"

#include "core/scene/running_number.h"
#include "core/text/number_text.h"
#include "engine/ui/show_tweens.h"
#include "slots/legacy/scenery/audio_helper.h"
#include "slots/legacy/scenery/showing.h"

namespace tidewheel::legacy {

TweenSequence CountingPanel::Show(int64_t number) const {
  auto come = [*this, number] {
    panel->GetObject().SetActive(true);
    panel->SetAlpha(fadeIn > 0 ? 0 : 1);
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
      .Append(TweenAlpha(panel, 1.f, fadeIn))
      .Append(begin)
      .Wait(stay)
      .Append(end)
      .Append(TweenAlpha(panel, 0.f, fadeOut))
      .Append(Hiding(Ref<Object>(&panel->GetObject())));
}

}  // namespace tidewheel::legacy
