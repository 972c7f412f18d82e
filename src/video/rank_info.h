#pragma once

#include "video/uploaded_video_replay.h"

namespace tidewheel::video {

struct RankConstant {
  static constexpr const char* AllTag = "all";  // in place of a game's name: the ranking over all games
  static constexpr int64_t ValidSeconds = 7 * 24 * 3600;  // for which a video is ranked
};

// A ranked video, and whose it is.
struct RankInfo {
  int64_t id = -1;  // below 0: there is no entry
  std::string date;
  int64_t expire_at = 0;
  float ratio = 0;
  int64_t win = 0;
  std::string thumbnail, url, cn_url;
  int64_t user_id = 0;
  std::string avatar, nickname, nationality;
  int order = 0;  // from 1; below that, the video holds no place
  int gem_prize = 0;
  int64_t coin_prize = 0;
  int club_gem_prize = 0;
  int64_t club_coin_prize = 0;
  Json club_icon;
  int64_t club_id = 0;  // 0: he is in none
  std::string comment, status = "active", game;
  std::string gap_hint;  // how far he is from a place
  std::vector<VideoLabel> labels;
  std::string short_url;
  int score = 0;  // 0: none is shown
};
BOOST_DESCRIBE_STRUCT(RankInfo, (),
                      (id, date, expire_at, ratio, win, thumbnail, url, cn_url, user_id, avatar, nickname,
                       nationality, order, gem_prize, coin_prize, club_gem_prize, club_coin_prize, club_icon,
                       club_id, comment, status, game, gap_hint, labels, short_url, score))

// One list of a ranking, in its order, with the player's own entry.
struct RankListData {
  std::string title;
  std::vector<RankInfo> videos;
  RankInfo personal;
};
BOOST_DESCRIBE_STRUCT(RankListData, (), (title, videos, personal))

}  // namespace tidewheel::video
