/*
 * Counts seconds down in two ways. CountDownView runs a task of its own in game time and raises
 * events, which a scene can link to CountDownTextView. RemainTimeObserver instead subscribes to
 * the server clock and writes to its text and image directly, with Number or Sentence as the way
 * to write the value.
 */
#include "widgets/time/count_down.h"

#include "core/text/localize_manager.h"
#include "core/time/server_time.h"
#include "core/utils.h"
#include "engine/task/waits.h"

namespace tidewheel::widgets {
namespace {

std::string Number(int64_t left) { return std::to_string(left); }

std::string Sentence(int64_t left) {
  return core::Localized("Dialog/remain_time_close", {{"{N1}", Number(left)}});
}

}  // namespace

void CountDownView::Started() {
  Tell(seconds);
  if (_countDownOnStart) StartCountDown();
}

void CountDownView::StartCountDown() {
  // The old count ends first, or two of them would raise the same events side by side.
  _counting.Cancel();
  _counting = CountAsync();
}

Task<> CountDownView::CountAsync() {
  double begun = Time::Now();
  for (int64_t pass = 0; pass < seconds; ++pass) {
    Tell(seconds - pass);
    // What a frame takes longer doesn't add up.
    co_await Seconds(begun + static_cast<double>(pass + 1) - Time::Now());
  }
  // Zero is not told after the last second: 3 seconds give 3, 2, 1 and then this event. With none
  // to count, the loop is skipped and this comes at once.
  completed.Raise();
}

void CountDownView::Tell(int64_t left) {
  leftSeconds.Raise(left);
  // With 30 seconds in all, 15 left give 0.5. The check keeps a count of 0 from dividing by zero.
  leftPercent.Raise(seconds > 0 ? static_cast<float>(left) / static_cast<float>(seconds) : 0);
}

void CountDownTextView::SetLeftSeconds(int64_t left) { text->SetText(Number(left)); }
void CountDownTextView::SetLeftSecondsWithDes(int64_t left) { text->SetText(Sentence(left)); }

Subscription RemainTimeObserver::SetObserverTime(int64_t seconds, Handler<void()> completed) {
  return Observe(seconds, Number, std::move(completed));
}

Subscription RemainTimeObserver::SetObserverTimeWithDescription(int64_t seconds, Handler<void()> completed) {
  return Observe(seconds, Sentence, std::move(completed));
}

void RemainTimeObserver::Reset() {
  if (_countDownTxt) _countDownTxt->SetText("");
}

Subscription RemainTimeObserver::Observe(int64_t seconds, std::string (*write)(int64_t),
                                         Handler<void()> completed) {
  core::ServerTime& clock = core::Utils::ServerTime();
  // This holds the text and the image themselves, not the component, so it doesn't reach through
  // `this` when a later second arrives.
  auto show = [text = _countDownTxt, progress = _progressImg, seconds, write](int64_t left) {
    if (text) text->SetText(write(left));
    if (progress) progress->SetFillAmount(static_cast<float>(left) / static_cast<float>(seconds));
  };
  return clock.ObserveCountDown(clock.Now() + seconds)
      .Subscribe(std::move(show), [completed = std::move(completed)] { completed().Forget(); });
}

}  // namespace tidewheel::widgets
