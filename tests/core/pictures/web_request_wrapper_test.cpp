#include "core/pictures/web_request_wrapper.h"

#include "tests/core/stage.h"

namespace tidewheel::core {
namespace {

using WebRequestWrapperTest = CoreTest;

TEST_F(WebRequestWrapperTest, Downloads) {
  WebRequestWrapper& wrapper = Utils::WebRequestWrapper();
  std::vector<float> progress;
  web.answer = [](const WebRequest& request) {
    if (request.progress) request.progress(1, 0), request.progress(1, 4);
    return WebResponse{.status = 200};
  };
  auto done =
      wrapper.DownloadFileAsync("http://a/video", "video", [&](float part) { progress.push_back(part); });
  loop.Advance(0.2);
  EXPECT_FALSE(done.Value());
  EXPECT_THAT(progress, testing::ElementsAre(0.25f, 1));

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

}  // namespace
}  // namespace tidewheel::core
