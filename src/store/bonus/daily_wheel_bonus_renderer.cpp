#include "store/bonus/daily_wheel_bonus_renderer.h"

#include "engine/object/world.h"
#include "net/calls/server_calls.h"
#include "net/session/game_sync_service.h"
#include "store/bonus/daily_wheel_bonus_double_window.h"

namespace tidewheel::store {

void DailyWheelBonusRenderer::Initialize() {
  constexpr const char* type = "render_wheel_game";
  _events.KeepForScene(type);
  auto follow = [this](bool isGame) {
    if (isGame) return _events.Unregister(type);
    _events.Register(type, {*this, [this](const DailyWheelBonusData& data) { return OnWheelBonus(data); }});
  };
  follow(false);
  World::Get()
      .SceneLoaded()
      .Subscribe(*this,
                 [=](const Ref<Scene>& scene) { follow(scene->GetContainer().Has<net::GameSyncService>()); })
      .EndWith(*this);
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
