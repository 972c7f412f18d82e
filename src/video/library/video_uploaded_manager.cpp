#include "video/library/video_uploaded_manager.h"

#include "core/text/localize_manager.h"
#include "core/text/number_text.h"
#include "core/time/server_time.h"
#include "core/utils.h"
#include "engine/base/log.h"
#include "engine/stream/combine.h"
#include "net/calls/server_calls.h"

namespace tidewheel::video {

using core::Localized;

VideoUploadedManager::VideoUploadedManager(account::CurrentUser& user, net::EventHandleMethodMap& events,
                                           net::EventQueueHttpClient& httpClient,
                                           shell::DialogWindow::Factory& dialogs,
                                           account::IStoreWindows* store)
    : _user(user), _httpClient(httpClient), _dialogs(dialogs), _store(store) {
  events.Register("sync_videos_data",
                  {*this, [this](const Json& event) { Tell(event["uploaded_replays"]); }});
  events.Register("sync_video_storage", {*this, [this](const VideoStorageData& data) {
                                           if (_toldStorage.Take()) _storageData.SetAndTell(data);
                                           if (_toldStorage.IsUnclear()) _user.Inventory.AskAgain();
                                         }});
  events.Register("render_upload_video",
                  {*this, [this](const Json& event) {
                     if (event["new_video"].IsNone()) throw JsonError("there is no new_video");
                     _toldReplays.Take();
                     const auto added = FromJson<UploadedVideoReplay>(event["new_video"]);
                     List replays = _replays.Current();
                     std::erase_if(replays, [&](const auto& each) { return each.id == added.id; });
                     replays.push_back(added);
                     _replays.SetAndTell(std::move(replays));
                   }});
  events.Register("render_delete_video",
                  {*this, [this](const Json& event) { Remove(FromJson<int64_t>(event["video_id"])); }});
}

void VideoUploadedManager::Tell(const Json& replays) {
  if (_toldReplays.Take()) _replays.SetAndTell(FromJson<List>(replays));
  if (_toldReplays.IsUnclear()) _renewal.Ask();
}

void VideoUploadedManager::Remove(int64_t id) {
  _toldReplays.Take();
  List replays = _replays.Current();
  auto found = std::ranges::find(replays, id, &UploadedVideoReplay::id);
  if (found == replays.end()) return LogError("VideoUploadedManager", "no uploaded video replay {}", id);
  replays.erase(found);
  _replays.SetAndTell(std::move(replays));
}

Stream<Json> VideoUploadedManager::ReplaysObservable() const {
  return _replays.Values().Map([](const List& replays) { return ToJson(replays); });
}

bool VideoUploadedManager::Has(std::string_view guid) const {
  return std::ranges::any_of(_replays.Current(), [guid](const UploadedVideoReplay& each) {
    return each.url.find(guid) != std::string::npos;
  });
}

Task<bool> VideoUploadedManager::RenewAsync() {
  const auto profile = co_await net::AskAsync<Json>(
      _httpClient, {.api = fmt::format("/users/{}", _user.UserId()), .isBusy = false}, "set_user_profile",
      net::Quietly());
  if (profile) Tell((*profile)["replays"]);
  co_return profile.has_value();
}

Stream<std::tuple<VideoStorageData, int64_t>> VideoUploadedManager::ObserveStorageData() const {
  return CombineLatest(_storageData.Values(), core::Utils::ServerTime().ObserveNow());
}

Stream<int64_t> VideoUploadedManager::Storage() const {
  return ObserveStorageData()
      .Map([](const VideoStorageData& data, int64_t now) { return data.CalcStorage(now); })
      .Distinct();
}

Stream<bool> VideoUploadedManager::IsExpanding() const {
  return ObserveStorageData()
      .Map([](const VideoStorageData& data, int64_t now) { return data.CalcIsExpanding(now); })
      .Distinct();
}

Stream<bool> VideoUploadedManager::IsUploadStorageEnough() const {
  return CombineLatest(Storage(), _replays.Values())
      .Map([](int64_t storage, const List& replays) { return storage > std::ssize(replays); })
      .Distinct();
}

void VideoUploadedManager::BuyStorage() {
  const int cost = _storageData.Current().buy_storage_cost;
  if (!_user.Balance.ValidateEnough(cost, net::CurrencyType::Gem, [this] { OnNotEnoughGem(); })) return;
  Pay(cost, {.api = "/account/purchase_storage", .isBusy = true});
}

void VideoUploadedManager::BuyStorageEnsure() {
  const VideoStorageData& storage = _storageData.Current();
  const std::string message = fmt::format(
      "{}\n\n{}{}\n{}{}",
      Localized("Widgets/ensure_buy_video_cost",
                {{"{N}", core::ToThousandFormatString(storage.buy_storage_cost)}}),
      Localized("Widgets/owned_gems"), core::ToThousandFormatString(_user.Balance.Gem().Current()),
      Localized("Widgets/storage_space"), storage.CalcStorage(core::Utils::ServerTime().Now()));
  auto buy = [this, cost = storage.buy_storage_cost] {
    cost == _storageData.Current().buy_storage_cost ? BuyStorage() : BuyStorageEnsure();
  };
  _dialogs.CreateOkCancel(Localized("Widgets/ensure_buy_video"), message, {*this, buy});
}

void VideoUploadedManager::SpeedUpExpanding() {
  const VideoStorageData& storage = _storageData.Current();
  if (!storage.CalcIsExpanding(core::Utils::ServerTime().Now())) return;
  const int64_t cost = storage.SpeedUpCost(core::Utils::ServerTime().Now());
  Pay(cost,
      {.api = "/account/speedup_storage", .parameters = {{"cost", std::to_string(cost)}}, .isBusy = true});
}

// The server may refuse because it has lost that one.
Task<> VideoUploadedManager::DeleteAsync(int64_t id) {
  const net::ServerCall call = net::RunFromServer(
      _httpClient, {.api = fmt::format("/videos/{}", id), .httpMethod = "DELETE", .isBusy = true});
  if (!co_await call.done) _renewal.Ask();
}

void VideoUploadedManager::Pay(int64_t gems, net::RunFromServerRequest request) {
  request.httpMethod = "PUT";
  request.isSentOnce = true;
  _user.PayForAsync({{"gem", gems}}, [=, this] { return AskAsync(request); }).Forget();
}

// Whether the server has sold: it may also refuse in an answer that is a success.
Task<bool> VideoUploadedManager::AskAsync(net::RunFromServerRequest request) {
  const auto isRefused = std::make_shared<bool>();
  net::RunFromServerCallbacks callbacks;
  callbacks.On("render_not_enough_gems", [this, isRefused] {
    if (!std::exchange(*isRefused, true)) OnNotEnoughGem();
  });
  const bool isDone = co_await net::RunFromServer(_httpClient, std::move(request), callbacks).played;
  co_return isDone && !*isRefused;
}

void VideoUploadedManager::OnNotEnoughGem() {
  const Handler<void()> openStore{*this, [this] {
                                    if (_store) _store->OpenStore(account::StoreProductType::Gem);
                                  }};
  _dialogs.CreateOkCancel({}, Localized("Widgets/expand_fail_not_enough_gems"),
                          Localized("Widgets/more_gems"), openStore, {}, {});
}

}  // namespace tidewheel::video
