/*
 * Runs the jackpot meters and the spins of the bonus. Each meter that has data gets an endless
 * task that writes its text anew every 0.05 s. A spin shows its button and goes on after a tap or
 * a time-out alike; the result node then prepares the reels for tall symbols.
 */
#include "slots/titles/dragon_playhouse/bonus_slots.h"

#include <cmath>

#include "core/data/json_fields.h"
#include "core/text/number_text.h"
#include "engine/base/random.h"
#include "engine/task/waits.h"
#include "slots/titles/common/panels/tap_or_time_out.h"

namespace tidewheel::dragon_playhouse {

void BonusJackpotController::Render(const Json& jackpot) {
  for (auto [name, text] : {std::pair("grand", grand), {"lion", lion}, {"dragon", dragon}, {"wolf", wolf}}) {
    text->GetObject().Parent()->SetActive(!jackpot[name].IsNone());
    if (!jackpot[name].IsNone()) RunAsync(text, jackpot[name]).Forget();
  }
}

Task<> BonusJackpotController::RunAsync(Ref<Text> text, Json meter) {
  const auto from = static_cast<double>(_stakes->GetRealWinFromPays(core::GetDouble(meter, "from", 0)));
  const auto to = static_cast<double>(_stakes->GetRealWinFromPays(core::GetDouble(meter, "to", 0)));
  const double period = core::GetDouble(meter, "delta_time", 0), phase = Random::Float(0, 1);
  while (true) {
    // The fraction of the current climb. With a period of 10 s, a phase of 0.25 and a clock at 112
    // s, 11.45 leaves 0.45, so a meter from 1000 to 2000 shows 1,450. Without a positive period it
    // stays at "from".
    const double part = period > 0 ? std::fmod(Time::Real() / period + phase, 1) : 0;
    text->SetText(core::ToThousandFormatString(std::trunc(from + (to - from) * part)));
    co_await RealSeconds(0.05);
  }
}

void ZUVBonusSlots::RenderInitial(const Json& initialData) {
  jackpotController->Render(initialData["jackpot"]);
  SingleSlots::RenderInitial(initialData.IsArray() ? initialData : initialData["layout"]);
}

Task<> ZUVBonusSlots::BeforeSpinImp() {
  co_await SingleSlots::BeforeSpinImp();
  co_await Seconds(1);
  animator->Play("appear");
  co_await slots::TapOrTimeOutAsync({spinButton}, 10);
  FireAudioEventSafely("bonus_begin_spin");
  animator->Play("vanish");
  co_await Seconds(1);
}

slots::RenderTaskRef BonusSlotsSetResultRenderNode::Render(slots::SingleSlots& slots, const Json& data) {
  for (const Ref<slots::Reel>& reel : slots.Reels()) {
    // Set before the base class renders the result, and anew for each one, so that a reel doesn't
    // keep the shift of an earlier spin.
    reel->halfGridMore = data["result"][reel->Index()][1].Text().find('_') != std::string::npos;
  }
  return SingleSlotsSetResultNode::Render(slots, data);
}

}  // namespace tidewheel::dragon_playhouse
