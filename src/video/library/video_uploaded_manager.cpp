#include "video/library/video_uploaded_manager.h"

#include "core/text/localize_manager.h"
#include "core/text/number_text.h"
#include "core/time/server_time.h"
#include "core/utils.h"

namespace tidewheel::video {

using core::Localized;

void VideoUploadedManager::BuyStorage() {
  const int cost = _dataSource.StorageData().buy_storage_cost;
  if (!_user.Balance.ValidateEnough(cost, net::CurrencyType::Gem, [this] { OnNotEnoughGem(); })) return;
  Pay(cost, {.api = "/account/purchase_storage"});
}

void VideoUploadedManager::BuyStorageEnsure() {
  const VideoStorageData& storage = _dataSource.StorageData();
  const std::string message = fmt::format(
      "{}\n\n{}{}\n{}{}",
      Localized("Widgets/ensure_buy_video_cost",
                {{"{N}", core::ToThousandFormatString(storage.buy_storage_cost)}}),
      Localized("Widgets/owned_gems"), core::ToThousandFormatString(_user.Balance.Gem().Current()),
      Localized("Widgets/storage_space"), storage.CalcStorage(core::Utils::ServerTime().Now()));
  _dialogs.CreateOkCancel(Localized("Widgets/ensure_buy_video"), message, {*this, [this] { BuyStorage(); }});
}

void VideoUploadedManager::SpeedUpExpanding() {
  const VideoStorageData& storage = _dataSource.StorageData();
  if (!storage.CalcIsExpanding(core::Utils::ServerTime().Now())) return;
  const int64_t cost = storage.SpeedUpCost(core::Utils::ServerTime().Now());
  Pay(cost, {.api = "/account/speedup_storage", .parameters = {{"cost", std::to_string(cost)}}});
}

void VideoUploadedManager::Delete(const UploadedVideoReplay& replay) {
  _httpClient.RunFromServerAsync({.api = fmt::format("/videos/{}", replay.id), .httpMethod = "DELETE"})
      .Forget();
}

void VideoUploadedManager::Pay(int64_t gems, net::RunFromServerRequest request) {
  request.httpMethod = "PUT";
  request.isSentOnce = true;
  _user.PayForAsync({{"gem", gems}}, [this, request] { return AskAsync(request); }).Forget();
}

// Whether the server has sold: it may also refuse in an answer that is a success.
Task<bool> VideoUploadedManager::AskAsync(net::RunFromServerRequest request) {
  struct Outcome {
    bool isAnswered = false, isRefused = false;
  };
  auto outcome = std::make_shared<Outcome>();
  net::RunFromServerCallbacks callbacks;
  callbacks.OnSucceeded([outcome] { outcome->isAnswered = true; })
      .On("render_not_enough_gems", [this, outcome] {
        if (!std::exchange(outcome->isRefused, true)) OnNotEnoughGem();
      });
  co_await _httpClient.RunFromServerAsync(std::move(request), callbacks).WhenEnded();
  co_return outcome->isAnswered && !outcome->isRefused;
}

void VideoUploadedManager::OnNotEnoughGem() {
  const Handler<void()> openStore{*this, [this] {
                                    if (_store) _store->OpenStore(account::StoreProductType::Gem);
                                  }};
  _dialogs.CreateOkCancel({}, Localized("Widgets/expand_fail_not_enough_gems"),
                          Localized("Widgets/more_gems"), openStore, {}, {});
}

}  // namespace tidewheel::video
