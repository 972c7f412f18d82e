#pragma once

#include "account/current_user.h"
#include "account/store_windows.h"
#include "shell/dialogs/dialog_window.h"
#include "video/library/video_uploaded_data_source.h"

namespace tidewheel::video {

// What the player does to his uploaded replays and his quota. Both change by the events of the answers.
class VideoUploadedManager : public Scoped {
 public:
  VideoUploadedManager(account::CurrentUser& user, VideoUploadedDataSource& dataSource,
                       net::EventQueueHttpClient& httpClient, shell::DialogWindow::Factory& dialogs,
                       account::IStoreWindows* store)
      : _user(user), _dataSource(dataSource), _httpClient(httpClient), _dialogs(dialogs), _store(store) {}

  // These take the gems at once, and give them back unless the server has sold.
  void BuyStorage();
  void BuyStorageEnsure();  // after he has confirmed the price
  void SpeedUpExpanding();  // only while a slot is on its way

  void Delete(const UploadedVideoReplay& replay);

 private:
  void Pay(int64_t gems, net::RunFromServerRequest request);
  Task<bool> AskAsync(net::RunFromServerRequest request);
  void OnNotEnoughGem();

  account::CurrentUser& _user;
  VideoUploadedDataSource& _dataSource;
  net::EventQueueHttpClient& _httpClient;
  shell::DialogWindow::Factory& _dialogs;
  account::IStoreWindows* _store;
};

}  // namespace tidewheel::video
