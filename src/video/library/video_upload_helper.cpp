#include "video/library/video_upload_helper.h"

#include "core/text/localize_manager.h"
#include "engine/base/log.h"
#include "engine/task/waits.h"
#include "net/calls/server_calls.h"

namespace tidewheel::video {
namespace {

WebFields UploadReplayParameters(const LocalVideoReplay& replay) {
  return {{"game", replay.game},
          {"guid", replay.guid},
          {"date", replay.date},
          {"ratio", fmt::format("{:.2f}", std::round(replay.ratio * 100) / 100)},
          {"win", std::to_string(replay.win)},
          {"user_id", std::to_string(replay.user_id)},
          {"description", replay.description},
          {"game_sublevel_id", replay.subLevelId},
          {"bet", std::to_string(replay.bet)},
          {"time", std::to_string(replay.time)}};
}

}  // namespace

Task<std::string> VideoUploadHelper::GetUploadTipAsync(LocalReplay replay, CancelToken token) {
  const net::RunFromServerRequest request{.api = "videos/estimated_ranking",
                                          .parameters = UploadReplayParameters(*replay),
                                          .isBusy = false,
                                          .isAnswerText = true};
  for (;;) {
    const net::ServerResponse answer = co_await _httpClient.GetResponseAsync(request, false, token);
    if (std::string tip = answer.content.Text(); !tip.empty()) co_return tip;
    if (answer.status >= 400 && !answer.isError) co_return {};  // it won't tell
    co_await Seconds(0.5).With(token);
  }
}

Task<> VideoUploadHelper::UploadAsync(LocalReplay replay, Vector3 uploadButtonPosition) {
  _started.Send(uploadButtonPosition);
  auto tell = [this](const char* term) { _dialogFactory.TellAsync({}, core::Localized(term)).Forget(); };
  switch (co_await SendAsync(std::move(replay))) {
    case UploadResult::Success:
      co_return _hasUntoldSuccess.Set(true);
    case UploadResult::UploadFileFailed:
      co_return tell("Widgets/upload_video_failed_upload_file_error");
    case UploadResult::UploadNoEnoughStorageFailed:
      co_return tell("Widgets/upload_video_failed_no_enough_storage");
    case UploadResult::AlreadyUploaded:
      co_return tell("Widgets/upload_video_failed_already_uploaded_error");
    case UploadResult::Error:  // told as every failed request is
      co_return;
  }
}

Subscription VideoUploadHelper::EnableUploadSucceededHandle() {
  return _hasUntoldSuccess.Values().Subscribe(*this, [this](bool isUntold) {
    if (!isUntold) return;
    _hasUntoldSuccess.Set(false);
    _dialogFactory.CreateOk(core::Localized("Widgets/upload_video_succeeded"));
  });
}

Task<UploadResult> VideoUploadHelper::SendAsync(LocalReplay replay) {
  using enum UploadResult;
  if (replay->uploadPercent) co_return Error;
  const Subscription mark = MarkAsUploading(replay);
  if (!co_await UploadFileAsync(replay, "thumbnail.jpg", replay->ThumbnailPath, 0, 10)) {
    LogError("VideoUploadHelper", "upload thumbnail file failed");
    co_return UploadFileFailed;
  }
  if (!co_await UploadFileAsync(replay, "video.mp4", replay->VideoPath, 10, 99)) {
    LogError("VideoUploadHelper", "upload video file failed");
    co_return UploadFileFailed;
  }
  const UploadResult result = co_await SubmitAsync(replay);
  if (result == Success || result == AlreadyUploaded) _kept.Delete(replay);
  co_return result;
}

Subscription VideoUploadHelper::MarkAsUploading(const LocalReplay& replay) {
  replay->uploadPercent = 0;
  _uploading.push_back(replay);
  _progressed.Send();
  return Subscription::AtEnd([this, replay] {
    replay->uploadPercent.reset();
    std::erase(_uploading, replay);
    _progressed.Send();
  });
}

// The file's progress is the replay's, from one percentage to the other.
Task<bool> VideoUploadHelper::UploadFileAsync(LocalReplay replay, std::string name, std::string path,
                                              int from, int to) {
  return _storage.UploadPublicReadMultiPartAsync(replay->guid + "/" + name, std::move(path),
                                                 [self = Ref(this), replay, from, to](int percent) {
                                                   if (!self || !replay->uploadPercent) return;
                                                   replay->uploadPercent = from + percent * (to - from) / 100;
                                                   self->_progressed.Send();
                                                 });
}

// Enters a replay whose files are there. The first outcome counts. A refusal may be of a repeat, though: then
// the replay is among the others.
Task<UploadResult> VideoUploadHelper::SubmitAsync(LocalReplay replay) {
  using enum UploadResult;
  auto hasCome = [this, replay, wasThere = _uploaded.Has(replay->guid)]() -> Task<std::optional<bool>> {
    if (!co_await _uploaded.RenewAsync()) co_return std::nullopt;
    co_return !wasThere && _uploaded.Has(replay->guid);
  };
  const Completion<UploadResult> result;
  net::RunFromServerCallbacks callbacks;
  callbacks.OnUnclear({*this, hasCome});
  callbacks.On("render_insufficient_storage_error", [result] { result.Set(UploadNoEnoughStorageFailed); })
      .On("render_already_uploaded_error", [result] { result.Set(AlreadyUploaded); });
  const net::ServerCall call = net::RunFromServer(_httpClient,
                                                  {.api = "/videos",
                                                   .httpMethod = "POST",
                                                   .parameters = UploadReplayParameters(*replay),
                                                   .isBusy = false,
                                                   .movesMoney = false,
                                                   .tellsOfRefusal = true},
                                                  callbacks);
  result.Set(co_await call.played ? Success : Error);
  const UploadResult told = co_await result.GetTask();
  if (told == Success || told == Error) co_return told;
  co_return (co_await hasCome()).value_or(false) ? Success : told;
}

Stream<UploadPercent> VideoUploadHelper::ObserveUploadPercent(LocalReplay replay) const {
  return _progressed.StartWith({}).Map([replay] { return replay->uploadPercent; }).Distinct();
}

Stream<UploadPercent> VideoUploadHelper::ObserveLatestUploadPercent() const {
  return _progressed.StartWith({})
      .Map([this] { return _uploading.empty() ? std::nullopt : _uploading.back()->uploadPercent; })
      .Distinct();
}

}  // namespace tidewheel::video
