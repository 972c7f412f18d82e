#pragma once

#include <deque>

#include "account/current_user_info.h"
#include "account/settings/broadcast_settings.h"
#include "video/recording/video_recording_manager.h"
#include "video/shorts/video_info.h"
#include "video/video_replay_view_helper.h"

namespace tidewheel::video {

// Downloads the short videos that the server pushes, and shows them one after the other, while the player
// wants the house's announcements. None is of a win of his own, none begins while his game is filmed, and
// none fills the screen of a game. At most three wait; each file goes when it has been shown.
class CableShortVideoReplayMgrV1 : public Scoped, public IDisposable {
 public:
  CableShortVideoReplayMgrV1(net::EventHandleMethodMap& events, const net::EventQueueRunner& runner,
                             account::CurrentUserInfo& user, account::BroadcastSettings& broadcastSettings,
                             VideoRecordingManager& recordings, VideoReplayViewHelper& viewHelper,
                             shell::GameObjectFactory& objects, shell::IDiskSpace& disk,
                             const AppFolders& folders);
  void Dispose() override { DeleteFilesIn(_cache); }

 private:
  bool IsWanted() const;
  Task<> DownloadAllVideosAsync(std::vector<VideoInfo> videos);
  Task<bool> DownloadAsync(std::string url, std::string file);
  Task<> ReplayAsync();
  Task<> PlayShortVideoAsync(VideoInfo video);

  const net::EventQueueRunner& _runner;
  account::CurrentUserInfo& _user;
  account::BroadcastSettings& _broadcastSettings;
  VideoRecordingManager& _recordings;
  VideoReplayViewHelper& _viewHelper;
  shell::GameObjectFactory& _objects;
  shell::IDiskSpace& _disk;
  const Folder _cache;
  std::deque<VideoInfo> _cacheVideoInfos;
  Task<> _replaying;
};

}  // namespace tidewheel::video
