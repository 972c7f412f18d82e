#pragma once

#include "engine/stream/stream.h"
#include "engine/task/handler.h"
#include "engine/ui/graphics/text.h"

// Time that runs out on the server's clock, on a label. The label may be missing, or go.
namespace tidewheel::widgets {

enum class TimeForm {
  Full,  // 01:02:05
  Short  // 62:05; from three hours on 03:20
};

// Each number of seconds that the stream sends. `ended` runs when it completes, not when the handle goes.
Subscription ShowTimeLeft(const Stream<int64_t>& seconds, Ref<Text> label, TimeForm form = TimeForm::Full,
                          Handler<void()> ended = {});

// Counts down to a time of the server, and stops at 0. Then `ended` runs: at once, if that time has passed.
//
//   _countDown = CountDownTo(offer.end_time, timeLeft, [this] { buy->SetInteractable(false); });
Subscription CountDownTo(int64_t endTime, Ref<Text> label, Handler<void()> ended = {},
                         TimeForm form = TimeForm::Full);

}  // namespace tidewheel::widgets
