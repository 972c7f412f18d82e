#include "video/library/video_upload_helper.h"

#include "core/text/localize_manager.h"

namespace tidewheel::video {

Task<> VideoUploadHelper::UploadAsync(LocalReplay replay, Vector3 uploadButtonPosition) {
  _started.Send(uploadButtonPosition);
  auto tell = [this](const char* term) { _dialogFactory.CreateOk(core::Localized(term)); };
  switch (co_await _videoLocalManager.UploadAsync(std::move(replay))) {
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

}  // namespace tidewheel::video
