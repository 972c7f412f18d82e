/*
 * Builds two timed steps for titles: a bonus announcement awaited between pauses, and a sequence
 * that plays symbol effects in turn.
 */
#include "slots/titles/common/title_steps.h"

#include "core/data/json_fields.h"
#include "engine/task/waits.h"

namespace tidewheel::legacy {

Task<> AnnounceBonusAsync(Ref<slots::BonusGameCommonUI::Factory> announcement) {
  co_await Seconds(0.3);
  co_await announcement->Create().WhenEnded();
  co_await Seconds(0.8);
}

TweenSequence RenderOneByOne(const Slots& machine, const Json& positions, std::string tag, double seconds) {
  TweenSequence sequence = MakeSequence();
  for (Ref<Symbol> each : machine.GetSymbols(core::ToIntVector2List(positions))) {
    sequence
        .Append([each, tag] {
          // Checked when the step plays; an empty entry shows nothing, but its wait remains.
          if (each) each->RenderEffect(tag);
        })
        .Wait(seconds);
  }
  return sequence;
}

}  // namespace tidewheel::legacy
