#include "store/purchase_free_wheel_bonus.h"

#include "engine/stream/combine.h"
#include "engine/stream/timers.h"
#include "engine/task/waits.h"
#include "widgets/lists/fixed_row.h"

namespace tidewheel::store {

Task<> PurchaseFreeWheelBonus::Render(WheelBonusData data) {
  constexpr double untilStart = 3, show = 8;
  Subscription closing = Subscription::AtEnd([window = Ref(GetObject())] {
    if (window) window->Destroy();
  });

  data.reels_name.resize(data.reels.size());
  widgets::LayOver(wheels, data.reels, [&](BonusGameWheelBase& wheel, auto& values, size_t i) {
    wheel.SetUp(values, data.reels_name[i]);
  });
  co_await Merge(startBtn->Clicked().Map([] { return Nothing(); }), After(untilStart)).First();
  startBtn->GetObject().SetActive(false);

  for (size_t i = 0; i < std::min(wheels.size(), data.results.size()); ++i)
    wheels[i]->Rotate(data.results[i]);
  co_await Seconds(show);
}

}  // namespace tidewheel::store
