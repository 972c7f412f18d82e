#include "video/video_window.h"

#include "core/pictures/web_request_wrapper.h"
#include "core/scene/stream_binding.h"
#include "core/text/localize_manager.h"

namespace tidewheel::video {

void VideoWindow::Started() {
  core::SubscribeToActive(videoPlayer->IsFullScreen().Values(), *fullScreenUserInfo).EndWith(*this);
  videoPlayer->OnError.Subscribe([this] { return ExplainAsync(); }).EndWith(*this);
}

Task<> VideoWindow::ExplainAsync() {
  const bool isGone = co_await IsGoneAsync();
  if (!isGone && co_await _dialogs->CreateOkCancelAsync({}, core::Localized("Widgets/video_not_now"),
                                                        core::Localized("retry")))
    co_return Play();
  if (isGone) _dialogs->CreateOk(core::Localized("Widgets/video_cannot_play"));
  GetObject().Destroy();
}

Task<bool> VideoWindow::IsGoneAsync() const {
  if (!core::IsWebAddress(_parameters.VideoUri)) co_return true;
  const WebResponse first = co_await _web->SendAsync(
      {.url = _parameters.VideoUri, .headers = {{"Range", "bytes=0-0"}}, .timeout = 10, .largest = 100'000});
  co_return first.status == 404;
}

void VideoWindow::Play() {
  videoPlayer->ShowVideo(_parameters.VideoUri, _parameters.ScaleMode, _parameters.ThumbnailUri,
                         _parameters.VideoUri);
}

void VideoWindow::Set(const Parameters& parameters) {
  _parameters = parameters;
  Play();
  _videoLabelsController->SetData(parameters.Lables);
  const auto& [id, avatar, nickname] = parameters.Owner;
  for (auto* badge : {normalUserInfo.Get(), fullScreenUserInfo.Get()}) badge->SetData(avatar, nickname, id);
  _rankVideoInfoView->Set(parameters.VideoUploadDate, parameters.VideoExpiredAt);
}

}  // namespace tidewheel::video
