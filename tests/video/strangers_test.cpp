#include <algorithm>
#include <set>

#include "core/pictures/sprite_manager.h"
#include "core/utils.h"
#include "shell/resources/res_manager.h"
#include "tests/engine/web/test_server.h"
#include "tests/video/films.h"

namespace tidewheel::video {
namespace {

// A picture, a film or a download may lie at any address, also on another port of the game server's host.
TEST_F(FilmsTest, NoSecretGoesToAStranger) {
  TestServer stranger([](const TestServer::Request&) { return Reply(404); });
  auto url = [&](const char* path) { return stranger.Url("http", path); };
  SignIn();
  const std::string device = Server().Received("session").back().fields["device_id"].Text();

  core::Utils::SpriteManager().Download(url("/face"));
  Play(
      fmt::format(R"({{"type":"display_short_video","videos":[{{"video_id":1,"url":"{}"}}]}})", url("/clip")))
      .Forget();
  Get<VideoReplayViewHelper>().PlayRemoteVideo(UploadedVideoReplay{.url = url("/film")});
  Get<shell::ResManager>().Initialize(url("/content")).Forget();
  const std::set<std::string> all{"/face", "/clip", "/film", "/content"};
  std::set<std::string> seen;
  EXPECT_TRUE(Until([&] {
    for (const auto& request : stranger.Seen()) {
      seen.insert(request.target.substr(0, request.target.find('/', 1)));
      EXPECT_FALSE(request.headers.contains("cookie")) << request.target;
      for (const auto& [name, value] : request.headers) EXPECT_EQ(value.find(device), value.npos) << name;
    }
    return std::ranges::includes(seen, all);
  })) << testing::PrintToString(seen);
}

}  // namespace
}  // namespace tidewheel::video
