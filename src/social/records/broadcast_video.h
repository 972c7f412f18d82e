#pragma once

#include <vector>

#include "social/records/video_label.h"

namespace tidewheel::social {

// The film that goes with an announcement of the house.
struct BroadcastVideo {
  int64_t Id = 0;
  std::string Url, Thumbnail, Game;
};
BOOST_DESCRIBE_STRUCT(BroadcastVideo, (), (Id, Url, Thumbnail, Game))

// Whose film it is.
struct VideoOwner {
  int64_t UserId = 0;
  std::string Avatar, Nickname;
};

class IBroadcastVideoPlayer {
 public:
  virtual ~IBroadcastVideoPlayer() = default;
  // Opens a window; nobody waits for it.
  virtual void PlayRemoteVideo(const BroadcastVideo& video, const VideoOwner& owner,
                               const std::vector<VideoLabel>& labels) = 0;
};

}  // namespace tidewheel::social
