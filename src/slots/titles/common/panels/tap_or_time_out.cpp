/*
 * Waits for the first of two things, a tap or the time running out, which both report to the same
 * Completion. The buttons are live only during the wait.
 */
#include "slots/titles/common/panels/tap_or_time_out.h"

#include "core/scene/scene_objects.h"
#include "engine/task/waits.h"
#include "net/calls/system_status.h"
#include "slots/titles/common/panels/put_back.h"

namespace tidewheel::slots {
namespace {

using FirstTap = Completion<std::optional<size_t>>;

// From the beginning again for who couldn't get at the buttons.
Task<> TimeOutAsync(FirstTap first, double seconds) {
  const Ref<net::SystemStatus> status = core::ActiveSceneContainerResolve<net::SystemStatus>();
  co_await Seconds(seconds);
  // If the screen is covered when the time is up, it waits until that ends and then gives the full
  // time again. Without a status, the first wait decides.
  while (status && co_await status->IsCovered().First()) {
    co_await status->IsCovered().First([](bool isCovered) { return !isCovered; });
    co_await Seconds(seconds);
  }
  first.Set(std::nullopt);
}

void SetInteractable(const std::vector<Ref<Button>>& buttons, bool areLive) {
  for (const Ref<Button>& each : buttons) {
    // A button may be gone by the time they are switched off.
    if (each) each->SetInteractable(areLive);
  }
}

}  // namespace

Task<std::optional<size_t>> TapOrTimeOutAsync(std::vector<Ref<Button>> buttons, double seconds) {
  const FirstTap first;
  std::vector<Subscription> taps;
  for (size_t i = 0; i < buttons.size(); ++i)
    taps.push_back(buttons[i]->Clicked().Subscribe([first, i] { first.Set(i); }));
  SetInteractable(buttons, true);
  // Also runs when the wait is broken off, so no button stays live after it.
  const PutBack off([buttons] { SetInteractable(buttons, false); });
  // Infinity isn't less than itself, so noLimit starts no clock.
  const Task<> timeOut = seconds < noLimit ? TimeOutAsync(first, seconds) : Task<>();
  const std::optional<size_t> tapped = co_await first.GetTask();
  if (tapped) timeOut.Cancel();
  co_return tapped;
}

}  // namespace tidewheel::slots
