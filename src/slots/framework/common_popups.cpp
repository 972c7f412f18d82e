/*
 * Runs the short messages of a game: each factory fills its window, then starts a sequence on it
 * whose end destroys the window.
 */
#include "slots/framework/common_popups.h"

#include "core/scene/running_number.h"

namespace tidewheel::slots {
namespace {

// The window goes when its show has ended.
TweenSequence ShowOn(Component& window) {
  Ref<Object> object = &window.GetObject();
  // Holds a Ref, which is empty if the object has gone before the sequence completes.
  return MakeSequence().SetTag(window).OnComplete([object] {
    if (object) object->Destroy();
  });
}

}  // namespace

Task<> FreeSpinBeginCommonUI::Factory::Create(std::string times) {
  return ShowTaskAsync([times](FreeSpinBeginCommonUI& window) {
    window._freeSpinTimes->SetText(times);
    ShowOn(window).Wait(window._interval);
  });
}

Task<> BonusGameCommonUI::Factory::Create() {
  return ShowTaskAsync([](BonusGameCommonUI& window) { ShowOn(window).Wait(0.5 + window._interval); });
}

Task<> FreeSpinOrBonusGameEndCommonUI::Factory::Create(int64_t amount, double runningDuration,
                                                       double interval) {
  return ShowTaskAsync([=](FreeSpinOrBonusGameEndCommonUI& window) {
    if (amount == 0) {
      for (const Ref<Object>& each : window._joy) each->Destroy();
    }
    // The inserted wait runs beside the counting. With 2 and 3 seconds the window goes after 3.1;
    // a count longer than the interval is still finished.
    ShowOn(window)
        .Wait(0.1)
        .Append(core::TwThousandNumber(window._totalWinTxt, amount, runningDuration, 0))
        .Insert(0.1, MakeSequence().Wait(interval));
  });
}

}  // namespace tidewheel::slots
