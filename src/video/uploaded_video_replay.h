#pragma once

#include <vector>

#include "social/records/video_label.h"

namespace tidewheel::video {

using social::VideoLabel;

// A replay that the server keeps.
struct UploadedVideoReplay {
  int64_t id = 0;
  std::string thumbnail;
  int64_t win = 0;
  float ratio = 0;
  std::string date, url, game;
  std::vector<VideoLabel> labels;
  std::string cn_url;  // in place of `url`, for players in China
};
BOOST_DESCRIBE_STRUCT(UploadedVideoReplay, (), (id, thumbnail, win, ratio, date, url, game, labels, cn_url))

// The server names the game of a film by what was played for, where that isn't the game's own currency:
// "chip_derby" is "derby" in the VIP hall. Coins have no sign.
struct FilmedGame {
  explicit FilmedGame(std::string_view sign) : name(sign) {
    for (auto [start, its] : {std::pair("chip_", "chip"), {"gems_", "gem"}}) {
      if (sign.starts_with(start)) name.remove_prefix(5), currency = its;
    }
  }
  std::string_view name, currency;
};

}  // namespace tidewheel::video
