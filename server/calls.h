#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "server/call.h"
#include "server/casino.h"

namespace tidewheel::server {

// What the server can be asked for.
class Calls {
 public:
  // Gives the answer, as a rule {"events": […]}. Says no by throwing a Refusal; then nothing has changed.
  using Handler = Json (*)(Casino& casino, const Call& call);

  // Add("PUT game_sessions/*/confirm", Confirm): the star is any one part of the path.
  // Add("PUT game_sessions/*/perform leave", Leave): only where the field `perform` is "leave".
  void Add(std::string_view call, Handler handler);

  Json Run(Casino& casino, const Call& call) const;

 private:
  struct Entry {
    std::string method, path, action;
    Handler handler;
  };
  std::vector<Entry> _entries;
};

// A feature a function, each in the file of its name. The server's constructor calls them all.
void AddSignIn(Calls& calls);
void AddGameSessions(Calls& calls);
void AddOffers(Calls& calls);
void AddLobby(Calls& calls);
void AddFreeBonus(Calls& calls);
void AddPeople(Calls& calls);
void AddSettings(Calls& calls);

}  // namespace tidewheel::server
