/*
 * A base for tests that load content from a server. It writes scenes, sprites and templates to a
 * temporary folder, has them checked, waits for the lobby and then points the resource manager at
 * a test server that reads the same folder. A test steers the server by isDown and letGo.
 */
#pragma once

#include <atomic>
#include <future>
#include <sstream>

#include "engine/content/check.h"
#include "shell/resources/res_manager.h"
#include "tests/engine/web/test_server.h"
#include "tests/shell/game.h"

namespace tidewheel::shell {

// The game with more content on a server. What is named "held" comes when the test lets it go.
class OfferedContent : public ShellTest {
 protected:
  OfferedContent() {
    offered.Write("title.scene.json", R"({"children": [{"name": "Title"}]})");
    offered.Write("other.scene.json", R"({"children": [{"name": "Other", "Image": {"sprite": "red"}}]})");
    offered.Write("red.sprite.json", R"({"shape": {"fill": ["#ff0000"]}})");
    offered.Write("entrances.scene.json", R"({"children": [{"name": "Canvas", "Canvas": {}, "children": [
        {"name": "Left", "at": [-300, 0], "size": [200, 200], "Image": {}, "Button": {},
         "shell.GameObjectEntrance": {"entrance": ".", "prefab": "shell/dialog_window"}},
        {"name": "Right", "at": [300, 0], "size": [200, 200], "Image": {}, "Button": {},
         "shell.GameObjectEntranceSync": {"entrance": ".", "prefab": "@window"}}]}]})");
    offered.Write("window.template.json", R"({"name": "Window"})");
    // The spaces and the two quotes make exactly 2,097,152 bytes, and the whole is still a valid
    // JSON string.
    offered.Write("held.json", '"' + std::string((2 << 20) - 2, ' ') + '"');
    offered.Write("held.sprite.json", R"({"shape": {"fill": ["#00ff00"]}})");
    offered.Write("held.template.json", R"({"name": "Held", "Canvas": {}})");
    std::ostringstream out;
    EXPECT_EQ(CheckContent(offered.path, types, true, out), 0) << out.str();
    EXPECT_TRUE(Comes("Lobby"));
    Await(resources.Initialize(files.Url("http", "")));
  }

  // The server's handler uses these three, so they are declared before it and outlive it.
  TemporaryFolder offered;
  std::atomic<bool> isDown = false;
  std::promise<void> letGo;
  // A future can be taken from a promise only once; sharing it lets several requests wait. Those
  // for held names stay open until letGo is set.
  TestServer files{[this, held = letGo.get_future().share()](const TestServer::Request& request) {
    if (request.target.starts_with("/held")) held.wait();
    auto bytes = offered.Read(request.target.substr(1));
    return isDown || !bytes ? Reply(404) : Reply(200, *bytes);
  }};
  // The launcher has to start before the manager is fetched, hence the comma.
  ResManager& resources = (launcher->Start(), Get<ResManager>());
  ISceneLoader& loader = Get<ISceneLoader>();
};

}  // namespace tidewheel::shell
