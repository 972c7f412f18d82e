/*
 * Steers the shared recorder for one game: each start sets the time limit anew, and a stop either
 * saves the film with the facts of its win or drops it. Handing the recorder a null replay is what
 * drops a film, here and in Dispose.
 */
#include "video/recording/game_recording_manager.h"

#include <ctime>

#include "core/time/date_time.h"
#include "core/time/server_time.h"
#include "core/utils.h"
#include "engine/base/log.h"
#include "engine/stream/timers.h"

namespace tidewheel::video {

void GameRecordingManager::StartRecordingOrResetTimeOutChecking() {
  if (!_recordings.IsEnabled()) return;
  _recordings.StartRecording();
  _timeOut = After(3 * 60).Subscribe(*this, [this] {
    LogWarning("GameRecordingManager", "recording time out stop it");
    _recordings.StopRecordingAsync(nullptr).Forget();
  });
}

Task<LocalReplay> GameRecordingManager::StopRecordingAsync(int64_t bet, int64_t win, double winRatio) {
  // Ended before anything is awaited, or the time limit could throw the film away while it is
  // being saved.
  _timeOut.End();
  if (!_recordings.IsRecording()) co_return nullptr;
  if (win <= 0) {
    co_await _recordings.StopRecordingAsync(nullptr);
    co_return nullptr;
  }
  const std::tm today = core::ToDateTime(std::time(nullptr));
  // The tm fields count years from 1900 and months from 0, so 126 and 2 become "2026-03". The guid
  // and the paths are left empty here.
  auto replay = std::make_shared<LocalVideoReplay>(LocalVideoReplay{
      .game = _game,
      .date = fmt::format("{}-{:02}-{:02}", today.tm_year + 1900, today.tm_mon + 1, today.tm_mday),
      .win = win,
      .ratio = winRatio,
      .user_id = _user.Id(),
      .subLevelId = _level,
      .bet = bet,
      .time = core::Utils::ServerTime().Now(),
      .bet_type = _betType});
  const bool isSaved = co_await _recordings.StopRecordingAsync(replay);
  co_return isSaved ? replay : nullptr;
}

}  // namespace tidewheel::video
