#include "video/library/video_uploaded_data_source.h"

#include "core/time/server_time.h"
#include "core/utils.h"
#include "engine/base/log.h"
#include "engine/stream/combine.h"

namespace tidewheel::video {

VideoUploadedDataSource::VideoUploadedDataSource(net::EventHandleMethodMap& events) {
  events.Register("sync_videos_data", {*this, [this](const Json& event) {
                                         _replays.SetAndTell(FromJson<List>(event["uploaded_replays"]));
                                       }});
  events.Register("sync_video_storage",
                  {*this, [this](const VideoStorageData& data) { _storageData.SetAndTell(data); }});
  events.Register("render_upload_video",
                  {*this, [this](const Json& event) {
                     if (event["new_video"].IsNone()) throw JsonError("there is no new_video");
                     List replays = _replays.Current();
                     replays.push_back(FromJson<UploadedVideoReplay>(event["new_video"]));
                     _replays.SetAndTell(std::move(replays));
                   }});
  events.Register("render_delete_video",
                  {*this, [this](const Json& event) { Remove(FromJson<int64_t>(event["video_id"])); }});
}

void VideoUploadedDataSource::Remove(int64_t id) {
  List replays = _replays.Current();
  auto found = std::ranges::find(replays, id, &UploadedVideoReplay::id);
  if (found == replays.end()) return LogError("VideoUploadedDataSource", "no uploaded video replay {}", id);
  replays.erase(found);
  _replays.SetAndTell(std::move(replays));
}

Stream<Json> VideoUploadedDataSource::ReplaysObservable() const {
  return _replays.Values().Map([](const List& replays) { return ToJson(replays); });
}

Stream<std::tuple<VideoStorageData, int64_t>> VideoUploadedDataSource::ObserveStorageData() const {
  return CombineLatest(_storageData.Values(), core::Utils::ServerTime().ObserveNow());
}

Stream<int64_t> VideoUploadedDataSource::Storage() const {
  return ObserveStorageData()
      .Map([](const VideoStorageData& data, int64_t now) { return data.CalcStorage(now); })
      .Distinct();
}

Stream<bool> VideoUploadedDataSource::IsExpanding() const {
  return ObserveStorageData()
      .Map([](const VideoStorageData& data, int64_t now) { return data.CalcIsExpanding(now); })
      .Distinct();
}

Stream<bool> VideoUploadedDataSource::IsUploadStorageEnough() const {
  return CombineLatest(Storage(), _replays.Values())
      .Map([](int64_t storage, const List& replays) { return storage > std::ssize(replays); })
      .Distinct();
}

}  // namespace tidewheel::video
