#pragma once

#include "account/people/user_profile_entrance.h"
#include "social/records/broadcast_video.h"
#include "video/rank_video_info_view.h"
#include "video/video_labels.h"
#include "video/video_player_panel.h"

namespace tidewheel::video {

// One film, with whose it is and what it has earned. It closes when that can't be played.
class VideoWindow : public Component {
 public:
  static constexpr const char* prefab = "video/window";
  struct Parameters {
    std::string VideoUri, ThumbnailUri;
    social::VideoOwner Owner;
    VideoScale ScaleMode = VideoScale::Crop;
    std::vector<social::VideoLabel> Lables;
    std::string VideoUploadDate;  // these two of a ranked one
    int64_t VideoExpiredAt = 0;
    std::shared_ptr<void> Shown{};  // of one on this device: it stays there
  };
  void Set(const Parameters& parameters);

 private:
  void Started() override;
  Task<> RetryAsync();

  Ref<VideoPlayerPanel> videoPlayer;
  Ref<account::UserProfileEntrance> normalUserInfo, fullScreenUserInfo;
  Ref<VideoLabelsController> _videoLabelsController;
  Ref<RankVideoInfoView> _rankVideoInfoView;
  std::shared_ptr<void> _shown;

  BOOST_DESCRIBE_CLASS(VideoWindow, (Component), (), (),
                       (videoPlayer, normalUserInfo, fullScreenUserInfo, _videoLabelsController,
                        _rankVideoInfoView))
};

}  // namespace tidewheel::video
