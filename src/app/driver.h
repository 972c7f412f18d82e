#pragma once

#include <functional>
#include <map>
#include <string>

#include "app/app.h"
#include "app/hand.h"
#include "engine/json/json.h"

namespace tidewheel::app {

// Uses the game as a player would, on command: one JSON object a line comes in, one goes out:
// {"ok":true,…} or {"ok":false,"error":"…"}. Places are pixels from the upper left corner, as in the pictures
// that it takes.
class Driver : public Scoped {
 public:
  explicit Driver(App& app);

  // Answers all of standard input, until its end or that of the game.
  void Run();
  // Carries out one command, with all the frames that it takes, and gives the answer.
  Json Do(const Json& command);

 private:
  Task<Json> WaitAsync(Json command);
  Task<Json> TapAsync(Json command);
  Task<Json> DragAsync(Json command);
  Task<Json> TypeAsync(Json command);
  Task<Json> AdvanceAsync(Json command);
  Task<Json> TreeAsync(Json command);
  Task<Json> ProofreadAsync(Json command);
  Task<Json> ShotAsync(Json command);
  Task<Json> StatsAsync(Json command);
  Task<Json> PhoneAsync(Json command);
  Task<Json> ServerAsync(Json command);
  Task<Json> QuitAsync(Json command);
  Json Describe(const Object& object);

  App& _app;
  Owned<Hand> _hand;
  std::map<std::string, Task<Json> (Driver::*)(Json command)> _commands;
  std::map<std::string, std::function<void(const Json& to)>> _phone;  // what is simulated of it
};

}  // namespace tidewheel::app
