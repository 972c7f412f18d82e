#pragma once

#include "account/current_user.h"
#include "account/people/profile_parts.h"
#include "account/store_windows.h"
#include "net/events/newest.h"
#include "net/events/renewal.h"
#include "shell/dialogs/dialog_window.h"
#include "video/library/video_storage_data.h"
#include "video/uploaded_video_replay.h"

namespace tidewheel::video {

// What is there: the replays that the server has of the player, and how many he may have. Both change by the
// server's events alone. Each stream sends at once, then with each change, also those that the clock brings.
class VideoUploadedManager : public account::IUploadedReplays, public Scoped {
 public:
  using List = std::vector<UploadedVideoReplay>;
  VideoUploadedManager(account::CurrentUser& user, net::EventHandleMethodMap& events,
                       net::EventQueueHttpClient& httpClient, shell::DialogWindow::Factory& dialogs,
                       account::IStoreWindows* store);

  // In the server's order.
  const ReadOnlyProperty<List>& Replays() const { return _replays; }
  Stream<Json> ReplaysObservable() const override;
  // By the folder of its files.
  bool Has(std::string_view guid) const;
  // Asks for them, for who may have missed what was told. Whether they have come.
  Task<bool> RenewAsync();
  void Delete(const UploadedVideoReplay& replay) { DeleteAsync(replay.id).Forget(); }

  // The quota with the time, every second.
  Stream<std::tuple<VideoStorageData, int64_t>> ObserveStorageData() const;
  Stream<int64_t> Storage() const;
  Stream<bool> IsExpanding() const;
  // There is room for one more.
  Stream<bool> IsUploadStorageEnough() const;

  // These take the gems at once, and give them back unless the server has sold.
  void BuyStorage();
  void BuyStorageEnsure();  // after he has confirmed the price
  void SpeedUpExpanding();  // only while a slot is on its way

 private:
  void Tell(const Json& replays);
  void Remove(int64_t id);
  Task<> DeleteAsync(int64_t id);
  void Pay(int64_t gems, net::RunFromServerRequest request);
  Task<bool> AskAsync(net::RunFromServerRequest request);
  void OnNotEnoughGem();

  account::CurrentUser& _user;
  net::EventQueueHttpClient& _httpClient;
  shell::DialogWindow::Factory& _dialogs;
  account::IStoreWindows* _store;
  net::Newest _toldReplays, _toldStorage;
  net::Renewal _renewal{{*this, [this] { return RenewAsync(); }}};
  Property<List> _replays;
  Property<VideoStorageData> _storageData;
};

}  // namespace tidewheel::video
