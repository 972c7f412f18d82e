#pragma once

#include <functional>
#include <map>
#include <string>

#include "app/app.h"
#include "engine/json/json.h"

namespace tidewheel::app {

// Uses the game as a player would, on command: one JSON object a line comes in, one goes out, {"ok":true,…}
// or
// {"ok":false,"error":"…"}. Places are pixels from the upper left corner, as in the pictures that it takes.
class Driver : public Scoped {
 public:
  explicit Driver(App& app);

  // Answers all of standard input, until its end or the command to quit.
  void Run();
  // Carries out one command, with all the frames that it takes.
  Json Do(const Json& command);

  // Another command, for a floor that the driver doesn't know. It gets the whole command and returns the
  // answer's members, or throws what is wrong.
  using Command = std::function<Task<Json>(const Json& command)>;
  void Add(std::string name, Command command) { _commands[std::move(name)] = std::move(command); }

 private:
  Task<Json> WaitAsync(Json command);
  Task<Json> TapAsync(Json command);
  Task<Json> DragAsync(Json command);
  Task<Json> TypeAsync(Json command);
  Task<Json> AdvanceAsync(Json command);
  Task<Json> TreeAsync(Json command);
  Task<Json> ShotAsync(Json command);
  Task<Json> StatsAsync(Json command);
  Task<Json> QuitAsync(Json command);

  // Where a finger has to go for it. Throws when it isn't there, or when something else lies over it.
  Vector2 PlaceOf(const Json& selector);
  Task<> PressAsync(Vector2 place, double seconds);
  void Pointer(InputEvent::Type type, Vector2 place);
  Rect ShownRect(const Object& object);

  App& _app;
  std::map<std::string, Command, std::less<>> _commands;
};

}  // namespace tidewheel::app
