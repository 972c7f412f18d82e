#pragma once

#include "account/people/profile_parts.h"
#include "net/events/event_handle_method_map.h"
#include "video/library/video_storage_data.h"
#include "video/uploaded_video_replay.h"

namespace tidewheel::video {

// The player's uploaded replays and his quota, as the server has told them. Each stream sends at once, then
// with each change, also those that the clock brings.
class VideoUploadedDataSource : public account::IUploadedReplays, public Scoped {
 public:
  using List = std::vector<UploadedVideoReplay>;
  explicit VideoUploadedDataSource(net::EventHandleMethodMap& events);

  // In the server's order.
  const ReadOnlyProperty<List>& Replays() const { return _replays; }
  Stream<Json> ReplaysObservable() const override;

  const VideoStorageData& StorageData() const { return _storageData.Current(); }
  // The quota with the time, every second.
  Stream<std::tuple<VideoStorageData, int64_t>> ObserveStorageData() const;
  Stream<int64_t> Storage() const;
  Stream<bool> IsExpanding() const;
  // There is room for one more.
  Stream<bool> IsUploadStorageEnough() const;

 private:
  void Remove(int64_t id);

  Property<List> _replays;
  Property<VideoStorageData> _storageData;
};

}  // namespace tidewheel::video
