#pragma once

#include "account/current_user_info.h"
#include "engine/stream/observable_list.h"
#include "slots/framework/game_common_data_source.h"
#include "video/recording/video_local_data_source.h"

namespace tidewheel::video {

// The player's replays on this device, and which of them stay.
class VideoLocalHelper : public Scoped {
 public:
  VideoLocalHelper(account::CurrentUserInfo& user, VideoLocalDataSource& dataSource,
                   slots::GameCommonDataSource& settings)
      : _user(user), _dataSource(dataSource), _settings(settings) {}

  // The newest first. Read when first needed, without those that have lost a file.
  const ObservableList<LocalReplay>& LocalVideoReplays() { return Loaded(); }

  // The new one always stays. The one before it meets the next of its game, and the lesser of the two goes,
  // unless it is one of the greatest wins. Those that are uploading take no part in that.
  void SaveLocalVideoReplay(LocalReplay replay);
  // With its files.
  void RemoveLocalVideoReplay(LocalReplay replay);

 private:
  ObservableList<LocalReplay>& Loaded();
  std::vector<LocalReplay> Resting(bool isForceSave);
  LocalReplay ChooseLoser();
  void Save();

  account::CurrentUserInfo& _user;
  VideoLocalDataSource& _dataSource;
  slots::GameCommonDataSource& _settings;
  ObservableList<LocalReplay> _replays;
  bool _isLoaded = false;
};

}  // namespace tidewheel::video
