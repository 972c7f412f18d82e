#include "social/broadcasts/broadcast_manager.h"

#include <set>

#include "core/pictures/sprite_manager.h"
#include "core/text/text_length.h"
#include "engine/task/waits.h"
#include "net/calls/server_calls.h"
#include "social/broadcasts/gem_cost_views.h"

namespace tidewheel::social {
namespace {

constexpr size_t historyLimit = 20;
constexpr int longestBroadcast = 26;
constexpr double secondsForPictures = 5, longestDelay = 5;  // of a message

// Whether it has to wait for them.
bool FetchPictures(const BroadcastMessage& message) {
  core::SpriteManager& pictures = core::Utils::SpriteManager();
  const bool isOnWeb = core::IsWebAddress(message.Avatar);
  const bool hasVideo = !message.IsOfUser() && message.Video;
  if (message.IsOfUser() && !isOnWeb) return false;
  if (!pictures.IsNeedDownload(message.Avatar) &&
      !(hasVideo && pictures.IsNeedDownload(message.Video->Thumbnail))) {
    return false;
  }
  if (isOnWeb) pictures.Download(message.Avatar);
  if (hasVideo) pictures.Download(message.Video->Thumbnail);
  return true;
}

SharedBroadcast ReadBroadcast(const Json& record) {
  auto message = std::make_shared<BroadcastMessage>(FromJson<BroadcastMessage>(record));
  if (message->Video) message->Video->Thumbnail = core::WebAddressOnly(message->Video->Thumbnail);
  return message;
}

bool Holds(const BroadcastHistory& history, const BroadcastMessage& message) {
  const std::string text = ToJson(message).Write();
  return std::ranges::any_of(history.Current(),
                             [&text](const SharedBroadcast& each) { return ToJson(*each).Write() == text; });
}

}  // namespace

bool HasUnread(const BroadcastHistory& history) {
  return !std::ranges::all_of(history.Current(), &BroadcastMessage::IsRead);
}

BroadcastManager::BroadcastManager(net::EventHandleMethodMap& events, const net::EventQueueRunner& runner,
                                   net::EventQueueHttpClient& httpClient,
                                   account::BroadcastSettings& settings, account::CurrentUser& user,
                                   shell::DialogWindow::Factory& dialogs, shell::GameObjectFactory& objects,
                                   const net::ActionCableManager& cable)
    : _runner(runner),
      _httpClient(httpClient),
      _settings(settings),
      _user(user),
      _dialogs(dialogs),
      _objects(objects) {
  FollowBreaks(cable);
  auto on = [&](const char* type, auto handle) { events.Register(type, {*this, handle}); };
  on("init_history_notifications", [this](const Json& event) {
    if (_toldHistory.Take()) InitHistory(event["notifications"]);
    if (_toldHistory.IsUnclear()) AskAgain();
  });
  on("sync_notification_config", [this](const Json& event) {
    if (_toldCost.Take()) ReadInto(_settings.GemCost, event["personal_notification_gem"]);
  });
  for (const char* type : {BroadcastMessage::ofSystem, BroadcastMessage::ofUser}) {
    on(type, [this](const Json& event) { ReceiveAsync(ReadBroadcast(event)).Forget(); });
  }
}

Task<> BroadcastManager::LoadAsync() {
  if (co_await net::RunFromServer(_httpClient, {.api = "notifications", .isBusy = false}, net::Quietly())
          .played)
    SetReady();
}

void BroadcastManager::InitHistory(const Json& notifications) {
  _historyTold = Time::Real();
  std::set<std::string> read;
  for (const BroadcastHistory* history : {&_system, &_users}) {
    for (const SharedBroadcast& each : history->Current()) {
      if (each->IsRead) read.insert(ToJson(*each).Write());
    }
  }
  _system.Clear();
  _users.Clear();
  for (Json record : notifications) {
    const std::string type = record["type"].Text();
    if (type != BroadcastMessage::ofSystem && type != BroadcastMessage::ofUser) continue;
    SharedBroadcast message = ReadBroadcast(record);
    message->IsRead = read.contains(ToJson(*message).Write());
    HistoryOf(*message).Add(message);
  }
}

Task<> BroadcastManager::ReceiveAsync(SharedBroadcast message) {
  const double sent = Time::Real() - longestDelay;
  if (FetchPictures(*message)) co_await Seconds(secondsForPictures);
  co_await _runner.OnceThereAsync();
  if (message->IsOfUser() ? _settings.UserBroadcastEnabled() : _settings.SystemBroadcastEnabled()) {
    _newMessage.Send(message);
  }
  // A history that is on its way may be older, or have it, as one may that has been told since it was sent.
  if (Fetching().Current() == Fetch::Running) co_await GetDataReadyAsync();
  BroadcastHistory& history = HistoryOf(*message);
  if (_historyTold >= sent && Holds(history, *message)) co_return;
  if (history.Current().size() >= historyLimit) history.RemoveAt(0);
  history.Add(message);
}

Task<bool> BroadcastManager::PostUserBroadcastMessageAsync(std::string content) {
  content = std::string(core::TrimWhiteSpace(content));
  if (content.empty() || core::Utf16Length(content) > longestBroadcast) {
    _dialogs.CreateOk(core::Localized(content.empty() ? "Dialog/broadcast_empty_message"
                                                      : "Dialog/broadcast_message_too_long"));
    co_return false;
  }
  const bool asks = _settings.NotifyGemCost();
  int64_t cost = 0;
  do {
    cost = _settings.GemCost;
    if (asks && !co_await ConfirmCostAsync()) co_return false;
  } while (_settings.GemCost > cost);  // it has risen since he read it
  co_return co_await _user.PayAsync(
      {{"gem", _settings.GemCost}},
      {.api = "notifications", .httpMethod = "POST", .parameters = {{"content", content}}, .isBusy = true});
}

Task<bool> BroadcastManager::ConfirmCostAsync() {
  auto dialog = co_await _objects.CreateTaskAsync<GemCostHintDialogView>();
  if (!dialog) co_return false;
  const auto answer = co_await dialog->AskAsync();
  if (answer.neverHint) _settings.SetNotifyGemCost(false);
  co_return answer.isOk;
}

}  // namespace tidewheel::social
