/*
 * Checks the downloads of files, pictures and sounds against a web that the test answers itself.
 * The first test covers progress and the way failures reach the caller, the second the order in
 * which pictures of very different size and speed get done.
 */
#include "core/pictures/web_request_wrapper.h"

#include "tests/core/stage.h"
#include "tests/engine/draw/strange_pictures.h"

namespace tidewheel::core {
namespace {

using WebRequestWrapperTest = CoreTest;

TEST_F(WebRequestWrapperTest, Downloads) {
  WebRequestWrapper& wrapper = Utils::WebRequestWrapper();
  std::vector<float> progress;
  web.answer = [](const WebRequest& request) {
    EXPECT_LE(request.largest, 100'000'000) << "or a film without an end fills the disk";
    // A total of 0 is unknown and reports nothing; 1 of 4 gives 0.25. The closing 1 comes with the
    // end of the download.
    if (request.progress) request.progress(1, 0), request.progress(1, 4);
    return WebResponse{.status = 200};
  };
  auto done =
      wrapper.DownloadFileAsync("http://a/video", "video", [&](float part) { progress.push_back(part); });
  loop.Advance(0.2);
  // An empty value means success; a failure carries the title and content of a message.
  EXPECT_FALSE(done.Value());
  EXPECT_THAT(progress, testing::ElementsAre(0.25f, 1));

  // A status has its message made from the number, other failures bring their own. Pictures and
  // sounds report no reason, only nullptr or an empty text.
  struct {
    WebResponse response;
    const char* content;
  } cases[] = {{{.status = 404}, "HTTP 404"},
               {{.failure = WebFailure::File, .error = "no room"}, "no room"},
               {{.failure = WebFailure::Network, .error = "no route"}, "no route"}};
  for (auto& c : cases) {
    web.answer = [&](const WebRequest&) { return c.response; };
    auto failed = wrapper.DownloadFileAsync("http://a/video", "video");
    auto texture = wrapper.GetTextureAsync("http://a/picture");
    auto sound = wrapper.GetAudioClipAsync("http://a/sound");
    loop.Advance(0.2);
    EXPECT_EQ(failed.Value()->title, "Dialog/download_error");
    EXPECT_EQ(failed.Value()->content, c.content);
    EXPECT_EQ(texture.Value(), nullptr);
    EXPECT_EQ(sound.Value(), "");
  }
}

TEST_F(WebRequestWrapperTest, NoPictureWaitsForALargeOneThatComesSlowly) {
  // The spaces make the file at least 2,000,000 bytes long without adding to the picture.
  const std::string huge = WidePng(5656, 5656) + std::string(2'000'000, ' ');
  web.answer = [&](const WebRequest& request) {
    EXPECT_LE(request.largest, 10'000'000);
    // Set back for every request, or the 60 seconds of the slow one would hold for those after it.
    web.seconds = 0.1;
    if (request.url == "http://a/small") return WebResponse{.status = 200, .body = Png(7)};
    // A request that allows less than this file has fails, as if the transfer had been broken off.
    if (request.largest < std::ssize(huge)) return WebResponse{.failure = WebFailure::Network};
    if (request.url == "http://a/slow") web.seconds = 60;
    return WebResponse{.status = 200, .body = huge};
  };
  std::vector<Task<std::optional<Pixels>>> pictures;
  for (const char* url : {"http://a/slow", "http://a/huge", "http://a/huge", "http://a/small"})
    pictures.push_back(Utils::WebRequestWrapper().GetPictureAsync(url));
  loop.RunUntil([&] { return !pictures[3].IsRunning(); }, 10);
  EXPECT_TRUE(pictures[2].IsRunning()) << "large ones are read one by one";
  loop.RunUntil([&] { return !pictures[2].IsRunning(); }, 10);
  // 5656 pixels are more than may be kept, so the picture is scaled down to the longest side.
  EXPECT_EQ(pictures[2].Value()->width, longestSide);
  // At most 20 seconds have passed of its 60, and the others were done without it.
  EXPECT_TRUE(pictures[0].IsRunning());
}

}  // namespace
}  // namespace tidewheel::core
