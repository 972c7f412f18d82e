#pragma once

#include <optional>
#include <string>

#include "engine/web/web_request.h"
#include "net/events/booking.h"

namespace tidewheel::net {

// One call to the game server:
//
//   {.api = "game_sessions/enter", .httpMethod = "POST", .parameters = {{"game_zone_id", id}}}
struct RunFromServerRequest {
  std::string api;
  std::string httpMethod = "GET";  // "POST", "PUT" or "DELETE"
  WebFields parameters;

  // The player sees that he has to wait, until the answer is there.
  bool isBusy = true;
  // Sent again after no answer, the server may act twice. What moves money is sent once, and the player sees
  // the error.
  bool isSentOnce = false;
  Booking booking{};       // of the money that it moves: settled as soon as the server has done it
  int timeoutSeconds = 0;  // 0: what the client has for all
  std::optional<int> overrideApiVersion;
  bool isAnswerText = false;  // for GetResponseAsync: the answer is no JSON, and is given as it stands
};

}  // namespace tidewheel::net
