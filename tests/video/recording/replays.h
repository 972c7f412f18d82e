#pragma once

#include "tests/video/films.h"
#include "tests/video/recording/film.h"

namespace tidewheel::video {

class ReplaysTest : public FilmsTest {
 protected:
  ReplaysTest() { records = true; }

  LocalReplay Record(double ratio, const std::string& game = "lucky_harbor") {
    return Await(FilmAsync(ratio, 10'000, game));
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
