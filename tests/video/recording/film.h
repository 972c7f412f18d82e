#pragma once

#include <gtest/gtest.h>

#include "account/current_user_info.h"
#include "engine/object/world.h"
#include "video/recording/video_recording_manager.h"

namespace tidewheel::video {

// Films a few frames of whatever shows, as a win of the player's. For tests that set `records`.
inline Task<LocalReplay> FilmAsync(double ratio, int64_t bet = 10'000, std::string game = "lucky_harbor") {
  Container& services = World::Get().ActiveScene().GetContainer();
  auto& recordings = services.Get<VideoRecordingManager>();
  auto replay = std::make_shared<LocalVideoReplay>(
      LocalVideoReplay{.game = std::move(game),
                       .date = "2026-03-01",
                       .win = std::llround(ratio * static_cast<double>(bet)),
                       .ratio = ratio,
                       .user_id = services.Get<account::CurrentUserInfo>().Id(),
                       .subLevelId = "1",
                       .bet = bet});
  recordings.StartRecording();
  co_await Seconds(0.05);
  EXPECT_TRUE(co_await recordings.StopRecordingAsync(replay));
  co_return replay;
}

}  // namespace tidewheel::video
