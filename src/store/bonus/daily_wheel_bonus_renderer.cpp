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
    co_await PayOutAsync(data.coin, {});
    co_return;
  }
  data.vip_level = _user.Vip.CurrentVip().Level;
  auto window = co_await _objects.CreateTaskAsync<DailyWheelBonusGame>();
  if (window) window->Set(data);
  const bool isPaid = co_await PayOutAsync(data.coin, window);
  if (window) window->GetObject().Destroy();
  if (isPaid) co_await WheelGameAgain(std::move(data));
}

Task<bool> DailyWheelBonusRenderer::PayOutAsync(int64_t prize, Ref<DailyWheelBonusGame> window) {
  auto gain = [this, prize] { return _user.GainAsync({{"coin", prize}}); };
  for (int failures = 0; !window || co_await window->ClickSkipOrReceiveTask(); ++failures) {
    const net::ServerCall call = net::RunFromServer(
        _httpClient, {.api = "/free_bonus/get_wheel_bonus", .httpMethod = "PUT", .isBusy = true},
        net::RunFromServerCallbacks().OnMissed({*this, gain}));
    if (co_await call.played) co_return true;
    if (!window) break;
    if (failures > 0) window->OfferToGiveUp();
  }
  co_return false;
}

Task<> DailyWheelBonusRenderer::WheelGameAgain(DailyWheelBonusData data) {
  if (!data.enable_purchase || data.purchase_play_again.sku.empty()) co_return;
  co_await _objects.ShowTaskAsync<DailyWheelBonusDoubleWindow>([&](auto& offer) { offer.Render(data); });
}

}  // namespace tidewheel::store
