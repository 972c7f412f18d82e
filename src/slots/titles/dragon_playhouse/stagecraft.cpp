/*
 * Wraps a show as a render task, and writes amounts in short form with glyphs.
 */
#include "slots/titles/dragon_playhouse/stagecraft.h"

#include "core/text/number_text.h"
#include "slots/kit/bonus/bonus_game.h"

namespace tidewheel::dragon_playhouse {

slots::RenderTaskRef Dispensable(Handler<void()> show) {
  // The task owns the callback, which has to outlive this call. Waiting for the end of the show
  // keeps its failure out of the task.
  return slots::render_task::Create([show = std::move(show)]() -> Task<> { co_await show().WhenEnded(); });
}

std::string ShortAmountAsSprites(int64_t amount, std::string_view glyphs) {
  return legacy::AmountAsSprites(core::ToShortNumber(static_cast<double>(amount)), glyphs);
}

}  // namespace tidewheel::dragon_playhouse
