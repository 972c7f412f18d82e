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
  const bool isPaid = co_await PayOutAsync(window);
  if (window) window->GetObject().Destroy();
  if (isPaid) co_await WheelGameAgain(std::move(data));
}

Task<bool> DailyWheelBonusRenderer::PayOutAsync(Ref<DailyWheelBonusGame> window) {
  while (!window || co_await window->ClickSkipOrReceiveTask()) {
    const net::RunFromServerRequest request{.api = "/free_bonus/get_wheel_bonus", .httpMethod = "PUT"};
    if (co_await net::RunFromServer(_httpClient, request).played) co_return true;
    if (!window) break;
    window->OfferToGiveUp();
  }
  co_return false;
}

Task<> DailyWheelBonusRenderer::WheelGameAgain(DailyWheelBonusData data) {
  if (!data.enable_purchase || data.purchase_play_again.sku.empty()) co_return;
  co_await _objects.ShowTaskAsync<DailyWheelBonusDoubleWindow>([&](auto& offer) { offer.Render(data); });
}

}  // namespace tidewheel::store
