/*
 * Gathers what the video window needs from several kinds of record and opens it. Each way in fills
 * the parameters with address, picture and owner; those for the web go through OpenRemote, which
 * filters both addresses, and all end in Open, which adds the scale for the game. Callers get back
 * neither the window nor a failure.
 */
#include "video/video_replay_view_helper.h"

#include "core/pictures/web_request_wrapper.h"

namespace tidewheel::video {

void VideoReplayViewHelper::PlayLocalVideo(std::string videoUri, std::string thumbnailUri,
                                           const std::string& game, std::shared_ptr<void> shown) {
  Open({.VideoUri = std::move(videoUri),
        .ThumbnailUri = std::move(thumbnailUri),
        .Owner = Player(),
        .Shown = std::move(shown)},
       game);
}

void VideoReplayViewHelper::PlayRemoteVideo(const UploadedVideoReplay& replay, int64_t userId,
                                            std::optional<std::string> avatar,
                                            std::optional<std::string> nickname) {
  // Each part is filled in by itself: an id without a nickname shows that id with the player's own
  // nickname. An id of 0 counts as not given, but an empty avatar or nickname that was passed
  // stays empty.
  const social::VideoOwner player = Player();
  OpenRemote({.VideoUri = ForRegion(replay.url, replay.cn_url),
              .ThumbnailUri = replay.thumbnail,
              .Owner = {userId ? userId : player.UserId, avatar.value_or(player.Avatar),
                        nickname.value_or(player.Nickname)},
              .Lables = replay.labels},
             replay.game);
}

void VideoReplayViewHelper::PlayRemoteVideo(const RankInfo& rankInfo) {
  OpenRemote({.VideoUri = ForRegion(rankInfo.url, rankInfo.cn_url),
              .ThumbnailUri = rankInfo.thumbnail,
              .Owner = {rankInfo.user_id, rankInfo.avatar, rankInfo.nickname},
              .Lables = rankInfo.labels,
              .VideoUploadDate = rankInfo.date,
              .VideoExpiredAt = rankInfo.expire_at},
             rankInfo.game);
}

void VideoReplayViewHelper::PlayRemoteVideo(const social::BroadcastVideo& video,
                                            const social::VideoOwner& owner,
                                            const std::vector<VideoLabel>& labels) {
  // This record brings a single address, so there is no choice by region.
  OpenRemote({.VideoUri = video.Url, .ThumbnailUri = video.Thumbnail, .Owner = owner, .Lables = labels},
             video.Game);
}

VideoScale VideoReplayViewHelper::GetScaleMode(std::string_view gameName) const {
  return _games.IsVerticalGame(gameName) ? VideoScale::Fit : VideoScale::Crop;
}

// The result refers to one of the arguments, so it must not outlive them; the callers here copy it
// at once.
const std::string& VideoReplayViewHelper::ForRegion(const std::string& url, const std::string& cnUrl) const {
  return _serverSettings.CurrentRegion() == net::Region::Cn && !cnUrl.empty() ? cnUrl : url;
}

social::VideoOwner VideoReplayViewHelper::Player() const {
  return {_currentUserInfo.Id(), _currentUserInfo.Avatar().Current(), _currentUserInfo.Nickname().Current()};
}

void VideoReplayViewHelper::OpenRemote(VideoWindow::Parameters parameters, const std::string& game) {
  parameters.VideoUri = core::WebAddressOnly(parameters.VideoUri);
  parameters.ThumbnailUri = core::WebAddressOnly(parameters.ThumbnailUri);
  Open(std::move(parameters), game);
}

void VideoReplayViewHelper::Open(VideoWindow::Parameters parameters, const std::string& game) {
  parameters.ScaleMode = GetScaleMode(game);
  // The lambda holds its own copy, since the window may be ready only after this call has
  // returned. That copy also keeps `Shown` alive until Set takes it over.
  _objects.ShowTaskAsync<VideoWindow>([parameters](VideoWindow& window) { window.Set(parameters); }).Forget();
}

}  // namespace tidewheel::video
