#pragma once

#include <memory>
#include <optional>

#include "engine/json/record.h"

namespace tidewheel::video {

// The film of a win that lies on this device.
struct LocalVideoReplay {
  std::string guid;  // also names the folder of its files when they are uploaded
  std::string game;
  std::string date;  // of the device: "2026-03-01"
  int64_t win = 0;
  double ratio = 0;
  int64_t user_id = 0;
  std::string description;
  std::optional<std::string> wonderfulParts;
  std::string subLevelId;
  int64_t bet = 0;
  int64_t time = 0;  // of the server
  std::string VideoPath, ThumbnailPath;
  bool IsForceSave = false;  // kept for its size, though there is a better one of its game
  std::string bet_type;      // what was won: "gem"; empty: coins

  // Not stored.
  std::optional<int> uploadPercent;                       // exactly while it uploads
  std::shared_ptr<void> shown = std::make_shared<int>();  // who shows it has a copy

  bool IsInUse() const { return uploadPercent || shown.use_count() > 1; }
};
BOOST_DESCRIBE_STRUCT(LocalVideoReplay, (),
                      (guid, game, date, win, ratio, user_id, description, wonderfulParts, subLevelId, bet,
                       time, VideoPath, ThumbnailPath, IsForceSave, bet_type))

// Two are the same only when they are one.
using LocalReplay = std::shared_ptr<LocalVideoReplay>;

}  // namespace tidewheel::video
