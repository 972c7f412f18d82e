#pragma once

#include "shell/resources/game_object_factory.h"
#include "tests/account/sign_in/game.h"

namespace tidewheel::account {

// The game in its lobby, where a test opens the windows of this folder.
class SettingsTest : public SignInTest {
 protected:
  SettingsTest() : SignInTest("start") {}

  // `player` is what the server tells of him, after a comma.
  void SignIn(const std::string& player = "") {
    Open(R"("nodes":[],"games":[])",
         R"({"type":"sync_balance_values","coin":1000000,"gem":100},
            {"type":"sync_self_profile","id":7,"nickname":"Marina","user_type":"DeviceUser")" +
             player + "},");
  }
  Object& Show(const std::string& window) {
    auto& objects = Get<shell::GameObjectFactory>();
    Object& shown =
        *Await(objects.CreateTaskAsync("account/settings/" + window, net::SystemStatus::Type::None));
    Pass(1);  // it opens with a spring
    return shown;
  }
  // The server's answers come meanwhile.
  void Pass(double seconds) {
    loop.RunUntil([] { return false; }, seconds);
  }
  // Something in the window of this name, by its path below that.
  Object& In(std::string_view window, std::string_view path) {
    return *world.FindByName(window)->FindChild(path);
  }
  std::string TextIn(std::string_view window, std::string_view path) {
    Object& found = In(window, path);
    return found.IsActiveInTree() ? found.Get<Text>()->GetText() : "";
  }
  void TapIn(std::string_view window, std::string_view path) {
    Object& found = In(window, path);
    Tap(stage.ViewOf(found).ToScreen(found).Center());
    Pass(1);
  }
};

}  // namespace tidewheel::account
