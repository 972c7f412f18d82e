#pragma once

#include "account/people/user_profile_entrance.h"
#include "shell/dialogs/dialog_window.h"
#include "social/records/broadcast_video.h"
#include "video/rank_video_info_view.h"
#include "video/video_labels.h"
#include "video/video_player_panel.h"

namespace tidewheel::video {

// One film, with whose it is and what it has earned. One that is gone says so, and closes; what else has
// failed can be tried again.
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
  };
  void Set(const Parameters& parameters);

 private:
  void Started() override;
  void Play();
  Task<> ExplainAsync();
  Task<bool> IsGoneAsync() const;

  Ref<VideoPlayerPanel> videoPlayer;
  Ref<account::UserProfileEntrance> normalUserInfo, fullScreenUserInfo;
  Ref<VideoLabelsController> _videoLabelsController;
  Ref<RankVideoInfoView> _rankVideoInfoView;
  Injected<shell::DialogWindow::Factory> _dialogs;
  Injected<IWebClient> _web;
  Parameters _parameters;

  BOOST_DESCRIBE_CLASS(VideoWindow, (Component), (), (),
                       (videoPlayer, normalUserInfo, fullScreenUserInfo, _videoLabelsController,
                        _rankVideoInfoView, _dialogs, _web))
};

}  // namespace tidewheel::video
