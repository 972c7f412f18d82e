/*
 * Hands one film's parameters to the player, the labels, both owner badges and the rank view, and
 * destroys its object when a failed film isn't opened again.
 */
#include "video/video_window.h"

#include "core/scene/stream_binding.h"

namespace tidewheel::video {

void VideoWindow::Started() {
  core::SubscribeToActive(videoPlayer->IsFullScreen().Values(), *fullScreenUserInfo).EndWith(*this);
  videoPlayer->OnError.Subscribe([this] { return RetryAsync(); }).EndWith(*this);
}

Task<> VideoWindow::RetryAsync() {
  if (!co_await videoPlayer->RetryAsync()) GetObject().Destroy();
}

void VideoWindow::Set(const Parameters& parameters) {
  _shown = parameters.Shown;
  // The address goes in twice: to be played, and as what the share button hands on.
  videoPlayer->ShowVideo(parameters.VideoUri, parameters.ScaleMode, parameters.ThumbnailUri,
                         parameters.VideoUri);
  _videoLabelsController->SetData(parameters.Lables);
  const auto& [id, avatar, nickname] = parameters.Owner;
  for (auto* badge : {normalUserInfo.Get(), fullScreenUserInfo.Get()}) badge->SetData(avatar, nickname, id);
  _rankVideoInfoView->Set(parameters.VideoUploadDate, parameters.VideoExpiredAt);
}

}  // namespace tidewheel::video
