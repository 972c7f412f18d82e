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

}  // namespace tidewheel::video
