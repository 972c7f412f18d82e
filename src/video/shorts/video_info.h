/*
 * Carries one pushed video from the server's JSON through the download queue to the window that
 * shows it.
 */
#pragma once

#include "core/text/localize.h"
#include "social/records/video_label.h"

namespace tidewheel::video {

// Somebody's big win, which the server shows to all.
struct VideoInfo {
  // Names the file in the cache and tells whether the video waits already.
  int64_t VideoId = 0;
  std::string GameName;
  // As the server sent them, until the manager puts the address for the player's region into
  // `ShortVideoUrl` and `FullVideoUrl`. After that the other two aren't read there.
  std::string ShortVideoUrl, CnShortVideoUrl, FullVideoUrl, CnFullVideoUrl;
  std::string Avatar, NickName, Nationality;
  int64_t Win = 0;
  float Ratio = 0;
  int64_t UserId = 0;
  std::vector<social::VideoLabel> Labels;
  // Has the full film downloaded in place of the short one, and picks the big window outside a
  // game.
  bool FullScreenWin = false;
  core::MessageI18n MessageI18N;  // that rolls along the full screen

  // Filled in by the manager before the download, and so left out of both the JSON keys and the
  // description below. A new field from the server belongs in both.
  std::string ShortVideoPath;  // of what was downloaded

  static constexpr JsonKey JsonKeys[] = {{"VideoId", "video_id"},
                                         {"GameName", "game_name"},
                                         {"ShortVideoUrl", "url"},
                                         {"CnShortVideoUrl", "cn_url"},
                                         {"FullVideoUrl", "full_video_url"},
                                         {"CnFullVideoUrl", "cn_full_video_url"},
                                         {"Avatar", "avatar"},
                                         {"NickName", "nickname"},
                                         {"Nationality", "nationality"},
                                         {"Win", "win"},
                                         {"Ratio", "ratio"},
                                         {"UserId", "user_id"},
                                         {"Labels", "labels"},
                                         {"FullScreenWin", "full_screen_win"},
                                         {"MessageI18N", "messages"}};
};
BOOST_DESCRIBE_STRUCT(VideoInfo, (),
                      (VideoId, GameName, ShortVideoUrl, CnShortVideoUrl, FullVideoUrl, CnFullVideoUrl,
                       Avatar, NickName, Nationality, Win, Ratio, UserId, Labels, FullScreenWin, MessageI18N))

}  // namespace tidewheel::video
