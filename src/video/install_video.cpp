/*
 * Binds the services for watching films and registers their component types. Whoever needs a
 * social::IBroadcastVideoPlayer is given the VideoReplayViewHelper, so that the social code
 * needn't know this module's class.
 */
#include "video/install_video.h"

#include "video/rank_manager.h"
#include "video/video_replay_view_helper.h"

namespace tidewheel::video {

void InstallVideo(Container& game) {
  game.Bind<RankManager>().AtStart();
  game.Bind<VideoVolume>();
  game.Bind<VideoSocialShareManager>();
  game.Bind<VideoReplayViewHelper>().As<social::IBroadcastVideoPlayer>();
}

void AddWatchingTypes(Types& types) {
  types.Add<RankVideoInfoView, SeekSlider, SwapHelper, VideoLabelView, VideoLabelsController,
            VideoPlayerPanel, VideoSocialSharePanel, VideoWindow>();
}

}  // namespace tidewheel::video
