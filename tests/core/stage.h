#pragma once

#include "core/core_types.h"
#include "core/device.h"
#include "core/sound/vibrate_manager.h"
#include "core/utils.h"
#include "engine/content/catalog.h"
#include "engine/draw/pictures.h"
#include "engine/platform/audio_manager.h"
#include "engine/platform/url_opener.h"
#include "engine/task/waits.h"
#include "engine/web/web_client.h"
#include "tests/engine/controls/controls.h"
#include "tests/engine/platform/temporary_folder.h"

namespace tidewheel::core {

// The web as a test has it.
class FakeWeb : public IWebClient, public Scoped {
 public:
  std::function<WebResponse(const WebRequest&)> answer;
  std::vector<std::string> asked;
  double seconds = 0.1;  // until the next answer is there

  Task<WebResponse> SendAsync(WebRequest request, CancelToken token) override {
    asked.push_back(request.url);
    WebResponse response = answer(request);
    co_await Seconds(seconds).With(token);
    co_return response;
  }
};

// A stage with the shared services, a content folder of its own, and no phone or web but simulated ones.
class CoreTest : public ControlsTest {
 protected:
  CoreTest() { AddCoreTypes(types); }
  ~CoreTest() override {
    while (!world.Scenes().empty()) world.Unload(*world.Scenes().back());
  }

  // A picture of one colour, as a file has it.
  static std::string Png(uint8_t red) { return EncodePng({1, 1, {red, 0, 0, 255}}); }
  static int RedOf(const Sprite& sprite) { return sprite ? sprite.texture->Read().rgba[0] : -1; }

  TemporaryFolder folder;
  Preferences preferences;
  SilentSpeaker speaker;
  AudioManager audio{speaker, preferences};
  SimulatedVibrator vibrator;
  SimulatedUrlOpener urls;
  FakeWeb web;
  Catalog catalog{types, folder.Within("content")};
  Container platform;
  Utils utils{Platform(), "content/texts"};

 private:
  Container& Platform() {
    folder.Write("content/sprite_placeholder.png", Png(1));
    folder.Write("content/placeholder_loading.template.json", "{}");
    platform.BindValue(Device());
    platform.BindValue(AppFolders{folder.Within("data"), folder.Within("cache")});
    platform.BindInstance(preferences);
    platform.BindInstance(audio);
    platform.BindInstance(vibrator).As<IVibrator>();
    platform.BindInstance(urls).As<IUrlOpener>();
    platform.BindInstance(web).As<IWebClient>();
    platform.BindInstance(catalog);
    return platform;
  }
};

}  // namespace tidewheel::core
