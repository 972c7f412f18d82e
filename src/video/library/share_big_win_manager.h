#pragma once

#include "slots/framework/game_recording.h"
#include "video/library/replay_preview.h"
#include "video/recording/game_recording_manager.h"

namespace tidewheel::video {

// What a slot machine knows of films: it has them made, and offers those of its big wins for upload.
class ShareBigWinManager : public slots::IGameRecording, public Scoped {
 public:
  ShareBigWinManager(GameRecordingManager& recording, VideoLocalManager& replays,
                     shell::GameObjectFactory& objects)
      : _recording(recording), _replays(replays), _objects(objects) {}

  void TakeThumbnail() override { _recording.TakeThumbnail(); }
  void StartRecordingOrResetTimeOutChecking() override { _recording.StartRecordingOrResetTimeOutChecking(); }
  // The machine gets the replay's guid.
  Task<Json> StopRecordingAsync(int64_t bet, int64_t win, double winRatio) override;
  Task<> ShareAsync(Json guid) override;

 private:
  GameRecordingManager& _recording;
  VideoLocalManager& _replays;
  shell::GameObjectFactory& _objects;
};

}  // namespace tidewheel::video
