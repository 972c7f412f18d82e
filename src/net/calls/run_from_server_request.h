#pragma once

#include <optional>
#include <string>

#include "engine/web/web_request.h"

namespace tidewheel::net {

// Yes or no, but never left out: a member of this type has no default.
class Stated {
 public:
  Stated(bool value) : _value(value) {}
  operator bool() const { return _value; }

 private:
  bool _value;
};

// One call to the game server:
//
//   {.api = "games/unlock", .httpMethod = "POST", .parameters = {{"tag", tag}}, .isBusy = true}
struct RunFromServerRequest {
  std::string api;
  std::string httpMethod = "GET";  // "POST", "PUT" or "DELETE"
  WebFields parameters;

  // Whether the player has asked for this, and waits: he sees that he has to, until the answer is there.
  Stated isBusy;
  // Sent again after no answer, the server may act twice. What moves money is sent once. Without an answer
  // nobody knows whether it was done: the player is told so, and it isn't sent again before the server has
  // been asked what he has.
  bool isSentOnce = false;
  bool movesMoney = true;  // of what is sent once, or can be found out
  int timeoutSeconds = 0;  // 0: what the client has for all
  // Whether the player is told of a refusal that says nothing. None: he is, where he has asked for something
  // and waits for it, or it is sent once.
  std::optional<bool> tellsOfRefusal{};
  // The event that is asked for: a success without it counts as a refusal.
  std::string brings{};
  std::optional<int> overrideApiVersion;
  bool isAnswerText = false;  // for GetResponseAsync: the answer is no JSON, and is given as it stands
};

}  // namespace tidewheel::net
