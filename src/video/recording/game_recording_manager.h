#pragma once

#include "shell/lobby/entering/initialize_game_data.h"
#include "shell/lobby/games/game_info_data_source.h"
#include "video/recording/video_recording_manager.h"

namespace tidewheel::video {

// Films the game of one scene, when that says so. What still runs when the scene ends is thrown away.
class GameRecordingManager : public Scoped, public IDisposable {
 public:
  GameRecordingManager(account::CurrentUserInfo& user, VideoRecordingManager& recordings,
                       const shell::GameInfo& game, const shell::GameLevelInfo* level)
      : _user(user),
        _recordings(recordings),
        _game(game.name),
        _betType(game.bet_type),
        _level(level ? level->Id : "") {}

  // A recording that isn't stopped within three minutes of the last of these calls is thrown away.
  void StartRecordingOrResetTimeOutChecking();
  void TakeThumbnail() { _recordings.TakeThumbnail(); }
  // None when nothing was saved. Without a win there is nothing to show, and the film is thrown away.
  Task<LocalReplay> StopRecordingAsync(int64_t bet, int64_t win, double winRatio);

  void Dispose() override { _recordings.StopRecordingAsync(nullptr).Forget(); }

 private:
  account::CurrentUserInfo& _user;
  VideoRecordingManager& _recordings;
  const std::string _game, _betType, _level;
  Subscription _timeOut;
};

}  // namespace tidewheel::video
