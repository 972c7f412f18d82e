#pragma once

#include <string>

#include "engine/json/record.h"

namespace tidewheel::account {

// The ways of signing in that this build of the game offers.
struct LoginSettings {
  bool useFacebook = false, useWeChat = false, useEmail = false, useApple = false;
  // The server may send the player to this scene of the content instead of the game.
  bool checkLoadOtherScene = false;
  std::string otherSceneName;
  bool selectServers = false;  // the player chooses from the server's list

  bool CheckLoadOtherScene() const {
    return checkLoadOtherScene && otherSceneName.find_first_not_of(" \t\r\n") != std::string::npos;
  }
};
BOOST_DESCRIBE_STRUCT(LoginSettings, (),
                      (useFacebook, useWeChat, useEmail, useApple, checkLoadOtherScene, otherSceneName,
                       selectServers))

}  // namespace tidewheel::account
