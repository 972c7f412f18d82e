/*
 * Opens the lobby against a test server with just the nodes, games and player values that a test
 * names. Open signs up, scripts the events of the session and starts the game, so whatever is to
 * be installed must be set before it. Afterwards Run plays further server events, while Shows and
 * TapText work on what the screen then says.
 */
#pragma once

#include "engine/ui/graphics/text.h"
#include "engine/web/web_socket.h"
#include "net/channel/action_cable_manager.h"
#include "shell/bridges/simulated/simulated_phone.h"
#include "tests/shell/game.h"
#include "video/recording/video_recording_manager.h"

namespace tidewheel::shell {

// The game with its lobby, which the server fills as a test says.
class LobbyTest : public ShellTest {
 protected:
  explicit LobbyTest(std::string firstScene = "start") : ShellTest(std::move(firstScene)) {
    InstallSimulatedPhone(platform, folder.Within("pictures"));
    platform.BindInstance(secrets);
    platform.Bind<WebSocket>().As<IWebSocket>();
    platform.BindValue(FromJson<net::ActionCableManager::Settings>(catalog->GetData("server/settings")));
    install = app::InstallAll;
    video::SetIsRecordingEnabled(preferences, false);
  }

  // Signs in: the lobby opens with these members of "render_scene_lobby".
  void Open(const std::string& lobby, const std::string& player = "") {
    WebRequest signUp =
        FormPost(server->Url() + "/api/v1/users", {{"device_id", "a phone"}, {"avatar", "1"}});
    signUp.hasCookies = true;  // the game goes on with it
    Await(web->SendAsync(signUp));
    // Both strings go into the JSON as they are: the player's part is a run of whole events and
    // must end with a comma, the lobby's part a run of members without braces. The player's values
    // come before the lobby that is drawn from them.
    Answer("session", fmt::format(R"([
      {{"type":"sync_resources_data","data":{{"Lobby":"lobby/lobby","lucky_harbor":"plain_game",
          "coral_party":"plain_game","lantern_night":"plain_game","derby":"plain_game","clover_hill":"plain_game",
          "moon_rabbit":"plain_game","prairie_diamond":"plain_game"}}}},
      {{"type":"sync_self_profile","id":7,"uuid":"u7"}}, {}
      {{"type":"render_scene_lobby",{}}}, {{"type":"load_scene","scene":"Lobby"}}])",
                                  player, lobby));
    launcher->Start();
    ASSERT_TRUE(Comes("TopBar"));
    // The condition never holds, so the whole second passes.
    loop.RunUntil([] { return false; }, 1);  // the transition, and what the lobby asks the server
  }
  // Takes one event or several with commas between them. Nothing waits for their end: one frame is
  // run, and what takes longer needs more time from the caller.
  void Run(const std::string& event) {
    Get<net::EventQueueRunner>().RunAsync(Json::Parse("[" + event + "]")).Forget();
    loop.Frame(0.01);
  }

  // Whether a text like this is to be seen.
  bool Shows(std::string_view text) { return FindShown(text) != nullptr; }
  void TapText(std::string_view text) {
    Text* found = FindShown(text);
    ASSERT_TRUE(found) << text;
    Vector2 middle = stage.ViewOf(found->GetObject()).ToScreen(found->GetObject()).Center();
    Tap(Vector2(std::round(middle.x), std::round(middle.y)));
  }

  Secrets secrets;

 private:
  // Gives the first text that is equal as a whole, so "Harbor" does not find "Lucky Harbor", or
  // null if there is none.
  Text* FindShown(std::string_view text) {
    for (Scene* scene : world.Scenes()) {
      for (Object* root : scene->Roots()) {
        if (!root->IsActive()) continue;
        for (Text* each : root->GetAllInChildren<Text>()) {
          if (each->GetText() == text) return each;
        }
      }
    }
    return nullptr;
  }
};

}  // namespace tidewheel::shell
