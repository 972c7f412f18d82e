#pragma once

#include "account/current_user_info.h"
#include "net/server_settings.h"
#include "shell/lobby/games/game_info_data_source.h"
#include "video/rank_info.h"
#include "video/video_window.h"

namespace tidewheel::video {

// The one way to the video window. Nobody waits for it.
class VideoReplayViewHelper : public social::IBroadcastVideoPlayer, public Scoped {
 public:
  VideoReplayViewHelper(shell::GameObjectFactory& objects, account::CurrentUserInfo& currentUserInfo,
                        shell::GameInfoDataSource& games, net::ServerSettings& serverSettings)
      : _objects(objects),
        _currentUserInfo(currentUserInfo),
        _games(games),
        _serverSettings(serverSettings) {}

  // One of the player's own: "file://…". The window keeps `shown`.
  void PlayLocalVideo(std::string videoUri, std::string thumbnailUri, const std::string& game,
                      std::shared_ptr<void> shown = {});
  // What isn't said of the owner is the player's own.
  void PlayRemoteVideo(const UploadedVideoReplay& replay, int64_t userId = 0,
                       std::optional<std::string> avatar = {}, std::optional<std::string> nickname = {});
  void PlayRemoteVideo(const RankInfo& rankInfo);
  void PlayRemoteVideo(const social::BroadcastVideo& video, const social::VideoOwner& owner,
                       const std::vector<VideoLabel>& labels) override;

  // All of the film of a game that is played standing is seen; others fill the panel.
  VideoScale GetScaleMode(std::string_view gameName) const;
  // Of the two addresses of a film, that for where the player is; `url`, where the other is empty.
  const std::string& ForRegion(const std::string& url, const std::string& cnUrl) const;

 private:
  social::VideoOwner Player() const;
  void OpenRemote(VideoWindow::Parameters parameters, const std::string& game);
  void Open(VideoWindow::Parameters parameters, const std::string& game);

  shell::GameObjectFactory& _objects;
  account::CurrentUserInfo& _currentUserInfo;
  shell::GameInfoDataSource& _games;
  net::ServerSettings& _serverSettings;
};

}  // namespace tidewheel::video
