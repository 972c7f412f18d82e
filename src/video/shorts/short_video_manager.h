#pragma once

#include <deque>

#include "account/settings/broadcast_settings.h"
#include "video/shorts/video_info.h"
#include "video/video_replay_view_helper.h"

namespace tidewheel::video {

// Downloads the short videos that the server pushes, and shows them one after the other, while the player
// wants the house's announcements. At most three wait; each file goes when it has been shown.
class CableShortVideoReplayMgrV1 : public Scoped, public IDisposable {
 public:
  CableShortVideoReplayMgrV1(net::EventHandleMethodMap& events, account::BroadcastSettings& broadcastSettings,
                             VideoReplayViewHelper& viewHelper, shell::GameObjectFactory& objects,
                             shell::IDiskSpace& disk, const AppFolders& folders);
  void Dispose() override { DeleteFilesIn(_cache); }

 private:
  bool IsWanted() const;
  Task<> DownloadAllVideosAsync(std::vector<VideoInfo> videos);
  Task<bool> DownloadAsync(std::string url, std::string file);
  Task<> ReplayAsync();
  Task<> PlayShortVideoAsync(VideoInfo video);

  account::BroadcastSettings& _broadcastSettings;
  VideoReplayViewHelper& _viewHelper;
  shell::GameObjectFactory& _objects;
  shell::IDiskSpace& _disk;
  const Folder _cache;
  std::deque<VideoInfo> _cacheVideoInfos;
  Task<> _replaying;
};

}  // namespace tidewheel::video
