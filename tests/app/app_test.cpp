/*
 * Opens the app on small scenes written for the purpose and checks what the first scene shows and
 * how the driver touches, waits and pauses. Opened puts a scene into a temporary folder, starts
 * the app on it and runs one frame; a Driver then takes commands as JSON and answers with ok or an
 * error. The checks look at the objects the app shows, the state of its world or the answers
 * given.
 */
#include "app/app.h"

#include <gmock/gmock.h>

#include <filesystem>

#include "app/driver.h"
#include "app/selector.h"
#include "engine/controls/button.h"
#include "engine/controls/toggle.h"
#include "tests/engine/platform/temporary_folder.h"

namespace tidewheel::app {
namespace {

// The game with another first scene.
class Opened {
 public:
  explicit Opened(const std::optional<std::string>& scene, bool dev = false) {
    // The server's files are the packaged ones, linked in; just the scene is the test's own.
    std::filesystem::create_directory_symlink(PackagedContent().PathOf("server"), _content.PathOf("server"));
    // Without a scene nothing is written, which gives the case of a missing file.
    if (scene) _content.Write("demo/main.scene.json", *scene);
    app.emplace(Options{.drive = true, .data = _data.path, .fast = true, .scene = "demo/main", .dev = dev},
                _content);
    app->Start();
    app->Frame();
  }

 private:
  // Declared before app, so they are destroyed after it and the folders outlast the app that reads
  // them.
  TemporaryFolder _content, _data;

 public:
  std::optional<App> app;
};

TEST(App, ShowsDevelopersWhatIsWrongWithItsFirstScene) {
  const std::string scene = *PackagedContent().Read("demo/main.scene.json");
  // Half of a scene breaks off in the middle of its JSON. 50 << 20 is 52428800 spaces, so with the
  // two braces the file is just over 50 MB. The last scene has five mistakes, all of which must be
  // told at once.
  struct {
    std::optional<std::string> scene;
    std::vector<std::string> said;
  } cases[] = {
      {{}, {"demo/main.scene.json: there is no such scene"}},
      {scene.substr(0, scene.size() / 2), {"demo/main.scene.json", "line "}},
      {std::string(50 << 20, ' ') + "{}", {"demo/main.scene.json", "50 MB"}},
      {R"({"children": [
          {"name": "A", "Imagge": {}},
          {"name": "B", "Image": {"colour": "#fff"}},
          {"name": "C", "Text": {"size": "large"}},
          {"name": "D", "InputField": {"label": "Nobody"}},
          {"name": "E", "Button": {"clicked": "D.Dance"}}]})",
       {"Imagge", "colour", "Text.size", "Nobody", "Dance"}},
  };
  for (auto& c : cases) {
    Opened game(c.scene, true);
    std::string texts;
    for (Object* object : ShownObjects()) texts += ShownText(*object);
    for (const std::string& part : c.said) EXPECT_THAT(texts, testing::HasSubstr(part));
  }
  // The same missing scene without dev: a player sees nothing of it.
  const Opened player(cases[0].scene);
  EXPECT_THAT(ShownObjects(), testing::IsEmpty());
}

TEST(App, ACoverOfTheScreenLiesOverWindowsToo) {
  Opened game(R"({"children": [
      {"name": "Cover", "Canvas": {}, "core.ScreenHider": {"blackHider": "Cover/Black"}, "children": [
        {"name": "Black", "active": false, "size": [100, 100], "Image": {}}]},
      {"name": "Window", "Canvas": {"order": 100}, "children": [
        {"name": "Panel", "size": [200, 200], "Image": {}}]}]})");
  game.app->Frame();
  EXPECT_EQ(game.app->GetStage().ObjectsAt({640, 360}).front()->Name(), "Black");
}

TEST(Driver, TouchesWhatAPlayerCouldTouch) {
  // Places are counted from the middle, and the screen ends 640 to the right. Half spans 540 to
  // 740 and can still be touched on its left part; Away begins at 750. Cover spans -15 to 35 in
  // height and so hides the middle of Covered. Cut ends at 250, while Off begins at 270.
  Opened game(R"({"children": [{"name": "Canvas", "Canvas": {}, "children": [
      {"name": "Half", "at": [640, 0], "size": [200, 100], "Image": {}, "Toggle": {}},
      {"name": "Away", "at": [800, 0], "size": [100, 100], "Image": {}, "Toggle": {}},
      {"name": "Covered", "at": [-300, 0], "size": [100, 100], "Image": {}, "Toggle": {}, "children": [
        {"name": "Label", "size": [50, 50], "Text": {"text": "on", "takesPointer": false}}]},
      {"name": "Cover", "at": [-300, 10], "size": [100, 50], "Image": {}},
      {"name": "Cut", "at": [0, 200], "size": [100, 100], "Mask": {}, "children": [
        {"name": "Off", "at": [0, 120], "size": [100, 100], "Image": {}}]},
      {"name": "Panel", "at": [0, -200], "size": [400, 100], "Image": {}, "Toggle": {}, "children": [
        {"name": "Name", "size": [100, 40], "Text": {"text": "Panel", "takesPointer": false}}]}]}]})");
  auto driver = MakeOwned<Driver>(*game.app);
  struct {
    const char* object;
    const char* toggled;
    const char* error = "";
  } cases[] = {
      {"Half", "Half"},
      {"Away", nullptr, "outside of the screen"},
      {"Covered", nullptr, "touches Canvas/Cover"},
      {"Off", nullptr, "touches nothing"},
      {"Panel/Name", "Panel"},
  };
  for (auto& c : cases) {
    Json answer = driver->Do(Json::Object({{"do", "tap"}, {"on", Json::Object({{"path", c.object}})}}));
    EXPECT_THAT(answer["error"].Text(), testing::HasSubstr(c.error));
    EXPECT_EQ(answer["ok"], Json(c.toggled != nullptr)) << c.object;
    if (c.toggled) EXPECT_TRUE(World::Get().FindByName(c.toggled)->Get<Toggle>()->IsOn()) << c.toggled;
  }
}

TEST(Driver, EndsWithTheGame) {
  Opened game(R"({"children": [{"name": "Canvas", "Canvas": {}, "children": [
      {"name": "Exit", "size": [200, 100], "Image": {}, "Button": {}}]}]})");
  auto driver = MakeOwned<Driver>(*game.app);
  auto ending =
      World::Get().FindByName("Exit")->Get<Button>()->Clicked().Subscribe([&] { game.app->Quit(); });
  EXPECT_EQ(driver->Do(Json::Parse(R"({"do":"tap","on":{"path":"Exit"}})"))["ok"], Json(true));
  // No object has this name, so the wait has to end because the game has.
  EXPECT_THAT(driver->Do(Json::Parse(R"({"do":"wait","for":{"path":"Nothing"}})"))["error"].Text(),
              testing::HasSubstr("the game has ended"));
}

class PauseWatcher : public Component {
 public:
  std::string seen;

 private:
  void AppPaused(bool paused) override { seen += paused ? "paused " : "resumed "; }
  BOOST_DESCRIBE_CLASS(PauseWatcher, (Component), (), (), ())
};

TEST(Driver, PutsTheAppAwayAndComesBack) {
  Opened game("{}");
  auto driver = MakeOwned<Driver>(*game.app);
  auto& watcher = World::Get().Make("Watcher").Add<PauseWatcher>();
  // The second paused changes nothing, so the component must hear of one pause.
  for (const char* to : {"paused", "paused", "resumed"}) {
    driver->Do(Json::Object({{"do", "phone"}, {"set", "app"}, {"to", to}}));
  }
  EXPECT_EQ(watcher.seen, "paused resumed ");
}

}  // namespace
}  // namespace tidewheel::app
