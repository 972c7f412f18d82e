/*
 * Checks what the game does with addresses and files that other people choose. The first test
 * points four kinds of download at a second server and looks through the headers that arrive there
 * for a cookie or the device's id. The second sends large or odd files through three kinds of
 * events, then measures the work of this thread between frames and the growth of memory while a
 * game is played.
 */
#include <algorithm>
#include <chrono>
#include <ctime>
#include <set>

#include "core/pictures/sprite_manager.h"
#include "core/utils.h"
#include "shell/resources/res_manager.h"
#include "tests/engine/draw/strange_pictures.h"
#include "tests/engine/platform/temporary_folder.h"
#include "tests/engine/video/strange_films.h"
#include "tests/engine/web/test_server.h"
#include "tests/video/films.h"

namespace tidewheel::video {
namespace {

#if __has_feature(address_sanitizer)
// The address sanitizer holds freed memory back for a while, so a limit on memory would tell
// nothing there.
constexpr bool keepsFreedMemory = true;
#else
constexpr bool keepsFreedMemory = false;
#endif

// A picture, a film or a download may lie at any address, also on another port of the game server's host.
TEST_F(FilmsTest, NoSecretGoesToAStranger) {
  TestServer stranger([](const TestServer::Request&) { return Reply(404); });
  auto url = [&](const char* path) { return stranger.Url("http", path); };
  SignIn();
  // The id as the game itself sent it when signing in, to be searched for in the headers below.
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
      // Cuts the target at its second slash, so "/content/a" counts as "/content"; "/face" has
      // none and stays whole.
      seen.insert(request.target.substr(0, request.target.find('/', 1)));
      EXPECT_FALSE(request.headers.contains("cookie")) << request.target;
      for (const auto& [name, value] : request.headers) EXPECT_EQ(value.find(device), value.npos) << name;
    }
    // Needs both ranges sorted, which a std::set is.
    return std::ranges::includes(seen, all);
  })) << testing::PrintToString(seen);
}

// Seconds that this thread has worked.
double Work() {
  timespec time;
  // The thread's own processor time leaves out waiting and the work of other threads, so a busy
  // machine doesn't spoil the measure.
  clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
  return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_nsec) * 1e-9;
}

// Each file as the avatar of who writes to all, as the thumbnail of a film that the house tells of, and as a
// film that plays by itself.
TEST_F(FilmsTest, WhatOthersSendHoldsNothingUp) {
  const TemporaryFolder films;
  WriteLongSound(films.PathOf("dark"), 1, 600);
  WriteLongSound(films.PathOf("slow"), 5, 600);
  // At four bytes a pixel, 4000 by 3000 unpacks to 48 MB and 5656 by 5656 to about 128 MB, against
  // the 50 MB of growth allowed below.
  const std::pair<const char*, std::string> files[] = {{"dark", *films.Read("dark")},
                                                       {"slow", *films.Read("slow")},
                                                       {"refined", WideJpeg(4000, 3000, 100'000)},
                                                       {"photo", WideJpeg(4000, 3000)},
                                                       {"unpacked", WidePng(5656, 5656)}};
  // Pictures get the ending of a film too, as one address serves as avatar, thumbnail and film.
  for (const auto& [name, bytes] : files) WriteContent(fmt::format("server/offered/{}.mp4", name), bytes);
  WriteContent("server/offered/honest.mp4", WideJpeg(320, 180));
  SignIn();
  // The lambda keeps its own id and raises it before use, so the clips are numbered 1, 2, 3 and
  // on.
  auto send = [this, id = 0](const std::string& url) mutable {
    Play(fmt::format(
             R"({{"type":"user_broadcast","user_id":7,"avatar":"{0}","content":"hi"}},
                {{"type":"broadcast","user_id":7,"avatar":"{0}","message":{{"en":"news"}},
                  "video":{{"url":"{0}","thumbnail":"{0}","game":"lucky_harbor"}}}},
                {{"type":"display_short_video","videos":[{{"video_id":{1},"url":"{0}","avatar":"{0}"}}]}})",
             url, ++id))
        .Forget();
  };
  send(UrlOf("tone"));  // the first film takes the room for the video libraries
  ASSERT_TRUE(Until([&] { return IsPlaying(); }));
  Enter("lucky_harbor");

  auto memory = [this] { return Do(R"({"do":"stats"})")["memory_mb"].Real(); };
  const double before = memory();
  double longest = 0, worked = Work();
  // Runs once a frame inside Until and keeps the longest work between two calls. It returns false
  // so that Until goes on.
  auto watch = [&] {
    longest = std::max(longest, Work() - worked);
    worked = Work();
    return false;
  };
  for (const auto& [name, bytes] : files) send(UrlOf(name));
  const std::string endless(1'000'000, 'a');
  Play(R"({"type":"user_broadcast","user_id":7,"avatar":"felix","content":")" + endless + "\"}").Forget();
  // Real time, as the game's clock wouldn't show that a frame took long.
  const auto asked = std::chrono::steady_clock::now();
  const Task<Sprite> honest = core::Utils::SpriteManager().GetSpriteAsync(UrlOf("honest"));
  EXPECT_TRUE(Until([&] { return watch() || !honest.IsRunning(); }, 1));
  EXPECT_LT(std::chrono::steady_clock::now() - asked, std::chrono::seconds(5));
  EXPECT_TRUE(honest.Value());

  Tap("SpinControls/Spin");
  for (int second = 0; second < 20; ++second) {
    // The watch can't come true, so Until is expected to fail after a full second of frames.
    EXPECT_FALSE(Until(watch, 1));
    worked = Work();
    if (!keepsFreedMemory) EXPECT_LT(memory() - before, 50) << second;
  }
  EXPECT_LT(longest, 1);
}

}  // namespace
}  // namespace tidewheel::video
