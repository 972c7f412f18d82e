/*
 * Hands out a finished replay's guid, and later finds the replay by it to open the sharing window.
 */
#include "video/library/share_big_win_manager.h"

namespace tidewheel::video {

Task<Json> ShareBigWinManager::StopRecordingAsync(int64_t bet, int64_t win, double winRatio) {
  const LocalReplay replay = co_await _recording.StopRecordingAsync(bet, win, winRatio);
  // An empty Json tells that the recording left no replay.
  co_return replay ? Json(replay->guid) : Json();
}

Task<> ShareBigWinManager::ShareAsync(Json guid) {
  const auto& replays = _replays.Replays().Current();
  auto replay = std::ranges::find(replays, guid.Text(), &LocalVideoReplay::guid);
  // It may have been deleted meanwhile; then nothing opens.
  if (replay == replays.end()) co_return;
  co_await LocalVideoReplayPreviewWindow::ShowAsync(&_objects, "video/share_big_win", *replay);
}

}  // namespace tidewheel::video
