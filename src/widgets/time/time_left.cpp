/*
 * Puts the seconds of a stream on a label as they arrive. CountDownTo builds on ShowTimeLeft: it
 * passes in the server's count down, and wraps `ended` to write the last value first.
 */
#include "widgets/time/time_left.h"

#include "core/time/server_time.h"
#include "core/time/time_text.h"
#include "core/utils.h"

namespace tidewheel::widgets {
namespace {

void WriteTimeLeft(const Ref<Text>& label, int64_t seconds, TimeForm form) {
  if (label) label->SetText(core::TimeText(seconds, form == TimeForm::Full));
}

}  // namespace

Subscription ShowTimeLeft(const Stream<int64_t>& seconds, Ref<Text> label, TimeForm form,
                          Handler<void()> ended) {
  // Both functions keep copies of the label and the handler, since they run after this call has
  // returned. The task of `ended` is started and not waited for.
  return seconds.Subscribe([=](int64_t left) { WriteTimeLeft(label, left, form); },
                           [=] { ended().Forget(); });
}

Subscription CountDownTo(int64_t endTime, Ref<Text> label, Handler<void()> ended, TimeForm form) {
  return ShowTimeLeft(core::Utils::ServerTime().ObserveCountDown(endTime), label, form, [=] {
    // The label shows 0 before `ended` runs, whatever number the stream sent last, and also if it
    // sent none.
    WriteTimeLeft(label, 0, form);
    return ended();
  });
}

}  // namespace tidewheel::widgets
