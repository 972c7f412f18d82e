/*
 * Takes the server's lists of short videos, downloads them one by one into a cache folder and
 * shows them from a queue. Each list runs through its own `DownloadAllVideosAsync`, so two may be
 * under way at once, and they meet in `_cacheVideoInfos`. A single `ReplayAsync` empties that
 * queue, and a download starts it again when it has ended.
 */
#include "video/shorts/short_video_manager.h"

#include <filesystem>

#include "core/pictures/web_request_wrapper.h"
#include "engine/task/waits.h"
#include "net/session/game_sync_service.h"
#include "video/shorts/short_video_views.h"

namespace tidewheel::video {
namespace {

// Counts those that wait. The one on show has left the queue already.
constexpr size_t maxCache = 3;

void Warn(const std::string& what) { LogWarning("CableShortVideoReplayMgrV1", "{}", what); }

}  // namespace

CableShortVideoReplayMgrV1::CableShortVideoReplayMgrV1(
    net::EventHandleMethodMap& events, const net::EventQueueRunner& runner, account::CurrentUserInfo& user,
    account::BroadcastSettings& broadcastSettings, VideoRecordingManager& recordings,
    VideoReplayViewHelper& viewHelper, shell::GameObjectFactory& objects, shell::IDiskSpace& disk,
    const AppFolders& folders)
    : _runner(runner),
      _user(user),
      _broadcastSettings(broadcastSettings),
      _recordings(recordings),
      _viewHelper(viewHelper),
      _objects(objects),
      _disk(disk),
      _cache(folders.cache.Within("ShortVideoCache")) {
  DeleteFilesIn(_cache);
  events.Register("display_short_video",
                  {*this, [this](const Json& event) {
                     DownloadAllVideosAsync(FromJson<std::vector<VideoInfo>>(event["videos"])).Forget();
                   }});
}

bool CableShortVideoReplayMgrV1::IsWanted() const {
  if (!_broadcastSettings.SystemBroadcastEnabled()) Warn("the player wants none");
  return _broadcastSettings.SystemBroadcastEnabled();
}

// The first that can't be had, or has no room, takes the rest with it.
Task<> CableShortVideoReplayMgrV1::DownloadAllVideosAsync(std::vector<VideoInfo> videos) {
  if (!IsWanted()) co_return;
  if (_cacheVideoInfos.size() >= maxCache) co_return Warn("enough of them wait already");
  if (!CheckDiskAvailable(_disk, 100)) co_return Warn("the disk is nearly full");
  for (VideoInfo& video : videos) {
    // A win of the player's own is passed over, and the rest of the list goes on.
    if (video.UserId == _user.Id()) continue;
    video.ShortVideoUrl =
        core::WebAddressOnly(_viewHelper.ForRegion(video.ShortVideoUrl, video.CnShortVideoUrl));
    video.FullVideoUrl =
        core::WebAddressOnly(_viewHelper.ForRegion(video.FullVideoUrl, video.CnFullVideoUrl));
    // Named by its id, so a video that is pushed again while its file is there ends in
    // `DownloadAsync`.
    video.ShortVideoPath = _cache.PathOf(fmt::format("{}.mp4", video.VideoId));
    // For a full-screen win the whole film is what lands in `ShortVideoPath`, and the window plays
    // it from there as its clip.
    const std::string& url = video.FullScreenWin ? video.FullVideoUrl : video.ShortVideoUrl;
    if (!co_await DownloadAsync(url, video.ShortVideoPath)) co_return;
    // Another list may have filled the queue during the download. The same id means that the file
    // belongs to the entry that waits, so it stays; when there is merely no room, the file is this
    // one's own and goes.
    if (std::ranges::count(_cacheVideoInfos, video.VideoId, &VideoInfo::VideoId)) co_return;
    if (_cacheVideoInfos.size() >= maxCache) co_return DeleteFile(video.ShortVideoPath);
    _cacheVideoInfos.push_back(std::move(video));
    // A loop that still runs finds the new entry by itself.
    if (!_replaying.IsRunning()) _replaying = ReplayAsync();
  }
}

// The strings are taken by value, since they must outlive the waits.
Task<bool> CableShortVideoReplayMgrV1::DownloadAsync(std::string url, std::string file) {
  if (url.empty() || std::filesystem::exists(file)) {
    Warn(url.empty() ? "it has no address" : file + " is there already");
    co_return false;
  }
  const auto failure = co_await core::Utils::WebRequestWrapper().DownloadFileAsync(url, std::move(file));
  if (failure) Warn("can't download " + url + ": " + failure->content);
  co_return !failure;
}

Task<> CableShortVideoReplayMgrV1::ReplayAsync() {
  while (!_cacheVideoInfos.empty()) {
    co_await Until([this] { return World::Get().IsFocused() && !_recordings.IsRecording(); });
    co_await _runner.OnceThereAsync();
    co_await Seconds(0.2);
    // Asked again, as the player may have changed his mind while the video waited.
    if (!IsWanted()) {
      _cacheVideoInfos.clear();
      co_return DeleteFilesIn(_cache);
    }
    const VideoInfo video = std::move(_cacheVideoInfos.front());
    _cacheVideoInfos.pop_front();
    if (!std::filesystem::exists(video.ShortVideoPath)) {
      Warn(video.ShortVideoPath + " has gone");
      continue;
    }
    // Waits for the end, whether good or bad, so that a failed showing still has its file deleted
    // and the next one gets its turn.
    co_await PlayShortVideoAsync(video).WhenEnded();
    DeleteFile(video.ShortVideoPath);
    co_await Seconds(5);
  }
}

// Ends when its view has gone.
Task<> CableShortVideoReplayMgrV1::PlayShortVideoAsync(VideoInfo video) {
  // In a game even a full-screen win gets the small window.
  const bool isInGame = World::Get().ActiveScene().GetContainer().Has<net::GameSyncService>();
  Ref<ShortVideoReplayWindow> view = co_await _objects.CreateTaskAsync<ShortVideoReplayWindow>(
      video.FullScreenWin && !isInGame ? "video/super_win" : "video/short_video",
      net::SystemStatus::Type::None);
  if (!view) co_return LogError("CableShortVideoReplayMgrV1", "create video replay error.");
  // Asked for before the opening, because the window may be closed, and `view` empty, by the time
  // that ends.
  const Task<> gone = view->GetObject().WhenDestroyed();
  const Task<> opening = view->PlayShortVideoAsync(std::move(video));
  co_await opening.WhenEnded();
  // A window that failed to open is destroyed here, so that the wait for `gone` can end.
  if (view && opening.Status() == TaskStatus::Failed) view->GetObject().Destroy();
  co_await gone;
}

}  // namespace tidewheel::video
