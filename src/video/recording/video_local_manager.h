#pragma once

#include "account/current_user_info.h"
#include "engine/platform/preferences.h"
#include "engine/stream/observable_list.h"
#include "slots/framework/game_common_data_source.h"
#include "video/recording/local_video_replay.h"

namespace tidewheel::video {

// What is kept: the player's replays on this device.
class VideoLocalManager : public Scoped {
 public:
  VideoLocalManager(account::CurrentUserInfo& user, Preferences& preferences,
                    slots::GameCommonDataSource& settings)
      : _user(user), _preferences(preferences), _settings(settings) {}

  // The newest first. Read when first needed, without those that have lost a file.
  const ObservableList<LocalReplay>& Replays() { return Loaded(); }

  // The new one always stays. The one before it meets the next of its game, and the lesser of the two goes,
  // unless it is one of the greatest wins. Those that are uploading or shown take no part in that.
  void SaveLocalVideoReplay(LocalReplay replay);
  // With its files.
  void Delete(LocalReplay replay);

 private:
  ObservableList<LocalReplay>& Loaded();
  std::vector<LocalReplay> Stored() const;
  std::vector<LocalReplay> Resting(bool isForceSave);
  LocalReplay ChooseLoser();
  void Save();

  account::CurrentUserInfo& _user;
  Preferences& _preferences;
  slots::GameCommonDataSource& _settings;
  ObservableList<LocalReplay> _replays;
  bool _isLoaded = false;
};

}  // namespace tidewheel::video
