/*
 * Moves a looping list cell by cell, brings it to its result and shows the win there, as
 * coroutines that a derived wheel awaits in the order it needs.
 */
#include "slots/titles/common/wheels/base_wheel_bonus_controller.h"

#include "engine/base/log.h"
#include "engine/task/waits.h"
#include "slots/legacy/scenery/showing.h"

namespace tidewheel::legacy {

Task<> BaseWheelBonusController::EmptyRoll(int rounds, Jump jump) {
  if (rounds < 1) co_return;
  jump.ease = Ease::InQuart;
  co_await JumpTo(CurrentIndex() + 1, jump);
  jump.ease = Ease::Linear;
  // Halved once, not per cell: 3 rounds at 1 second take 1 + 0.5 + 0.5 seconds.
  jump.seconds /= 2;
  for (int round = 1; round < rounds; ++round) co_await JumpTo(CurrentIndex() + 1, jump);
}

Task<> BaseWheelBonusController::JumpToResultIndex(int dataIndex, Jump jump) {
  jump.ease = Ease::OutCubic;
  co_await JumpTo(dataIndex, jump);
}

Task<> BaseWheelBonusController::RenderResult(int dataIndex) {
  if (_useParentSelectedEffect) {
    SetActive(_selectedEffect, true);
    co_await Seconds(2);
    SetActive(_selectedEffect, false);
  } else if (Object* view = ViewOf(dataIndex)) {
    // Needs the cell in view, so the jump to it has to come first.
    co_await view->Get<BaseWheelBonusItemView>()->RenderSelected();
  } else {
    LogWarning("BaseWheelBonusController", "dont exit current {}", dataIndex);
  }
}

}  // namespace tidewheel::legacy
