#pragma once

#include "tests/video/films.h"
#include "video/recording/video_recording_manager.h"

namespace tidewheel::video {

class ReplaysTest : public FilmsTest {
 protected:
  ReplaysTest() { records = true; }

  // A few frames of whatever shows.
  LocalReplay Record(double ratio, const std::string& game = "lucky_harbor") {
    auto replay =
        std::make_shared<LocalVideoReplay>(LocalVideoReplay{.game = game,
                                                            .date = "2026-03-01",
                                                            .win = std::llround(ratio * 10'000),
                                                            .ratio = ratio,
                                                            .user_id = Get<account::CurrentUserInfo>().Id(),
                                                            .subLevelId = "1",
                                                            .bet = 10'000});
    Get<VideoRecordingManager>().StartRecording();
    Pass(0.05);
    EXPECT_TRUE(Await(Get<VideoRecordingManager>().StopRecordingAsync(replay)));
    return replay;
  }
  // Their ratios, the newest first; with a "!" those that are kept for their size.
  std::string Kept() {
    std::string kept;
    for (const LocalReplay& each : Get<VideoLocalManager>().Replays().Current()) {
      kept += fmt::format("{}{} ", each->ratio, each->IsForceSave ? "!" : "");
    }
    return kept;
  }
  // The films and thumbnails of the game's own.
  std::vector<std::string> Files() {
    std::vector<std::string> files = Get<AppFolders>().data.List();
    std::erase_if(files, [](const std::string& name) {
      return name.starts_with("server/") || (!name.ends_with(".mp4") && !name.ends_with(".jpg"));
    });
    return files;
  }
};

}  // namespace tidewheel::video
