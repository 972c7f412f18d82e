#pragma once

#include "engine/stream/subject.h"
#include "video/library/upload_utility.h"
#include "video/recording/video_local_helper.h"

namespace tidewheel::video {

enum class UploadResult { Success, UploadFileFailed, UploadNoEnoughStorageFailed, AlreadyUploaded, Error };

// 0 to 99; none while nothing uploads.
using UploadPercent = std::optional<int>;

// Takes replays from the device to the server. Several may be on their way.
class VideoLocalManager : public Scoped {
 public:
  VideoLocalManager(VideoLocalDataSource& dataSource, VideoLocalHelper& helper, UploadUtility& storage)
      : _dataSource(dataSource), _helper(helper), _storage(storage) {}

  const ObservableList<LocalReplay>& Replays() { return _helper.LocalVideoReplays(); }
  void Delete(LocalReplay replay) { _helper.RemoveLocalVideoReplay(std::move(replay)); }

  // Thumbnail, film, then the word to the server. The device keeps the replay unless the server has it. For
  // one that is on its way already, this is an Error.
  Task<UploadResult> UploadAsync(LocalReplay replay);

  // Now, then each change: of one replay, and of the latest of those that upload.
  Stream<UploadPercent> ObserveUploadPercent(LocalReplay replay) const;
  Stream<UploadPercent> ObserveLatestUploadPercent() const;

 private:
  Subscription MarkAsUploading(const LocalReplay& replay);
  Task<bool> UploadFileAsync(LocalReplay replay, std::string name, std::string path, int from, int to);

  VideoLocalDataSource& _dataSource;
  VideoLocalHelper& _helper;
  UploadUtility& _storage;
  std::vector<LocalReplay> _uploading;  // in the order of starting
  Signal _progressed;
};

}  // namespace tidewheel::video
