#include "app/app.h"

#include <gmock/gmock.h>

#include <filesystem>

#include "app/driver.h"
#include "app/selector.h"
#include "tests/engine/platform/temporary_folder.h"

namespace tidewheel::app {
namespace {

std::string AllTexts() {
  std::string all;
  for (Object* object : ShownObjects()) all += ShownText(*object) + "\n";
  return all;
}

// Whatever is wrong with the first scene, the game opens and says so on the screen.
TEST(App, ShowsWhatIsWrongWithItsFirstScene) {
  const std::string scene = *PackagedContent().Read("demo/main.scene.json");
  struct {
    std::optional<std::string> file;
    std::vector<std::string> said;
  } cases[] = {
      {{}, {"demo/main.scene.json: there is no such scene"}},
      {scene.substr(0, scene.size() / 2), {"demo/main.scene.json", "line 15"}},
      {std::string(50 << 20, ' ') + "{}", {"demo/main.scene.json", "50 MB"}},
      {R"({"children": [
          {"name": "A", "Imagge": {}},
          {"name": "B", "Image": {"colour": "#fff"}},
          {"name": "C", "Text": {"size": "large"}},
          {"name": "D", "demo.GuestBook": {"name": "Nobody"}},
          {"name": "E", "Button": {"clicked": "D.Dance"}}]})",
       {"Imagge", "colour", "Text.size", "Nobody", "Dance"}},
  };
  for (auto& c : cases) {
    TemporaryFolder content, data;
    std::filesystem::copy(PackagedContent().PathOf("server"), content.PathOf("server"));
    if (c.file) content.Write("demo/main.scene.json", *c.file);
    App app({.drive = true, .data = data.path, .fast = true, .width = 640, .height = 360, .scene = "demo/main"}, content);
    app.Start();
    app.Frame();
    for (const std::string& part : c.said) EXPECT_THAT(AllTexts(), testing::HasSubstr(part));
  }
}

}  // namespace
}  // namespace tidewheel::app
