#include "store/bonus/daily_wheel_bonus_renderer.h"

#include "net/calls/server_calls.h"
#include "store/bonus/daily_wheel_bonus_double_window.h"

namespace tidewheel::store {

void DailyWheelBonusRenderer::Initialize() {
  _events.Register("render_wheel_game",
                   {*this, [this](const DailyWheelBonusData& data) { return OnWheelBonus(data); }});
}

Task<> DailyWheelBonusRenderer::OnWheelBonus(DailyWheelBonusData data) {
  if (!data.CanBeShown()) {
    LogError(LogName(), "the results don't fit the wheels, or multipliers are missing");
    co_await PayOutAsync({});
    co_return;
  }
  data.vip_level = _vip.CurrentVip().Level;
  auto window = co_await _objects.CreateTaskAsync<DailyWheelBonusGame>();
  if (window) window->Set(data);
  const bool isOver = co_await PayOutAsync(window);
  if (window) window->GetObject().Destroy();
  if (isOver) co_await WheelGameAgain(std::move(data));
}

Task<bool> DailyWheelBonusRenderer::PayOutAsync(Ref<DailyWheelBonusGame> window) {
  bool isAnswered = false;
  for (int tries = window ? 2 : 1; tries > 0 && !isAnswered; --tries) {
    if (window) co_await window->ClickSkipOrReceiveTask();
    isAnswered = true;
    co_await net::RunFromServer(_httpClient, {.api = "/free_bonus/get_wheel_bonus", .httpMethod = "PUT"},
                                net::RunFromServerCallbacks().OnError([&] { isAnswered = false; }))
        .played;
  }
  co_return isAnswered;
}

Task<> DailyWheelBonusRenderer::WheelGameAgain(DailyWheelBonusData data) {
  if (!data.enable_purchase || data.purchase_play_again.sku.empty()) co_return;
  co_await _objects.ShowTaskAsync<DailyWheelBonusDoubleWindow>([&](auto& offer) { offer.Render(data); });
}

}  // namespace tidewheel::store
