#include "video/library/video_local_manager.h"

#include "engine/base/log.h"

namespace tidewheel::video {

Task<UploadResult> VideoLocalManager::UploadAsync(LocalReplay replay) {
  if (replay->uploadPercent) co_return UploadResult::Error;
  const Subscription mark = MarkAsUploading(replay);
  if (!co_await UploadFileAsync(replay, "thumbnail.jpg", replay->ThumbnailPath, 0, 10)) {
    LogError("VideoLocalManager", "upload thumbnail file failed");
    co_return UploadResult::UploadFileFailed;
  }
  if (!co_await UploadFileAsync(replay, "video.mp4", replay->VideoPath, 10, 99)) {
    LogError("VideoLocalManager", "upload video file failed");
    co_return UploadResult::UploadFileFailed;
  }
  const VideoSubmitResult submitted = co_await _dataSource.SubmitAsync(replay);
  if (submitted == VideoSubmitResult::Error) co_return UploadResult::Error;
  if (submitted == VideoSubmitResult::NoEnoughStorage) co_return UploadResult::UploadNoEnoughStorageFailed;
  Delete(replay);
  co_return submitted == VideoSubmitResult::Success ? UploadResult::Success : UploadResult::AlreadyUploaded;
}

Subscription VideoLocalManager::MarkAsUploading(const LocalReplay& replay) {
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
Task<bool> VideoLocalManager::UploadFileAsync(LocalReplay replay, std::string name, std::string path,
                                              int from, int to) {
  return _storage.UploadPublicReadMultiPartAsync(replay->guid + "/" + name, std::move(path),
                                                 [self = Ref(this), replay, from, to](int percent) {
                                                   if (!self || !replay->uploadPercent) return;
                                                   replay->uploadPercent = from + percent * (to - from) / 100;
                                                   self->_progressed.Send();
                                                 });
}

Stream<UploadPercent> VideoLocalManager::ObserveUploadPercent(LocalReplay replay) const {
  return _progressed.StartWith({}).Map([replay] { return replay->uploadPercent; }).Distinct();
}

Stream<UploadPercent> VideoLocalManager::ObserveLatestUploadPercent() const {
  return _progressed.StartWith({})
      .Map([this] { return _uploading.empty() ? std::nullopt : _uploading.back()->uploadPercent; })
      .Distinct();
}

}  // namespace tidewheel::video
