#pragma once

#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "server/base/call.h"
#include "server/base/casino.h"

namespace tidewheel::server {

// When a feature may have something to do, or to add to an answer that isn't its own.
enum class Moment {
  start,      // of the server; nobody calls
  signingIn,  // before he is told anything: what is still owed to him can be paid
  signedIn,   // he knows himself and his money, and the lobby is still to come
  inLobby,    // after its "load_scene"
  entered,    // a game, after all that its kind says; `about` is the session, in these three
  synced,     // he asks how things stand there
  left,       // before the way into the lobby; also with `signingIn`, when he has never said that he leaves
  returned,   // after the "load_scene" of that way
  listening,  // on the "PlayerChannel", for the first time or after a break: he is told where he stands
  midnight,   // a day of the house begins, and he is signed in: `events` go to him
  played,     // a result is booked: `about` is {"game", "currency", "bet", "win"}; events go nowhere
  refused,    // a call that may have changed something; `events` go with the refusal
  reworded,   // he has another language: what he was told in words without asking is told again
  renamed,    // he has another name or picture, which others see without asking
  shown,      // to others: `about` is his public profile, to be added to
};
struct Occasion {
  Json events = Json::Array();  // of the answer, so far: append to them
  Json about;
};

struct Zone;
// How the games are played whose file has this "kind" (see games/game_sessions.h).
struct GameKind {
  // The whole answer, {"events": […]}, with "load_scene" and "set_game_session_id". A session that is new has
  // only "id", "zone", "game" and "currency".
  Json (*enter)(Casino& casino, const Json& session, const Zone& zone) = nullptr;
  // Takes a record, whether a confirmation, a leave or a sign-in brings it, and maybe not for the first time.
  // Gives {"bet", "win"}, or none.
  Json (*book)(Casino& casino, const Json& session, const Json& record) = nullptr;
  // After `book` has failed on a record that won't come again: what it is about counts as played.
  void (*pass)(Casino& casino, const Json& session, const Json& record) = nullptr;
  // The whole answer to PUT game_sessions/*/confirm; without this, it is BookAll's, encrypted.
  Json (*confirm)(Casino& casino, const Json& session, const Call& call) = nullptr;
  size_t mostRecords = 1000;        // that can wait at once to be booked
  bool hasSessionPerVisit = false;  // otherwise a player has one in each zone, for ever
};

// All that the server can do. A feature is a folder with a function that adds to this, and a line in
// all_features.cpp.
class Features {
 public:
  // Gives the answer, as a rule Events({…}). Says no by throwing a Refusal; then nothing has changed, and
  // nobody hears anything.
  using Handler = std::function<Answer(Casino& casino, const Call& call)>;

  // "PUT game_sessions/*/confirm"        a star is any one part; of two that fit, fewer stars win
  // "PUT game_sessions/*/perform leave"  only where the field `perform` is "leave"
  // "GET /pages/*"                       outside of the API, and for anybody
  // "subscribe RoomChannel"              a refusal rejects him; without this, every player may listen
  // "unsubscribe RoomChannel"            also when his line ends
  // "message RoomChannel/bet"            the action "bet"; events of answer or refusal go to him alone
  // "script baccarat"                    {"on": "baccarat", …} from the driver: see Server::Script
  // "timer baccarat/deal"                what Casino::After has set; `fields` is what that was about
  void Add(std::string_view call, Handler handler);
  // A call of the API for which nobody has to be signed in.
  void AddOpen(std::string_view call, Handler handler);

  // Those of one moment act in the order of all_features.cpp.
  using Hook = void (*)(Casino& casino, const Occasion& occasion);
  void On(Moment moment, Hook hook) { _hooks.emplace(moment, hook); }

  void AddKind(const std::string& name, const GameKind& kind) { _kinds[name] = kind; }

  // As they were added.
  std::vector<std::string> Calls() const;
  bool Has(const Call& call) const { return Find(call) != nullptr; }
  Answer Run(Casino& casino, const Call& call) const;
  void Tell(Moment moment, Casino& casino, const Occasion& occasion) const;
  const GameKind& Kind(const std::string& name) const;

 private:
  struct Entry {
    std::string method, path, action;
    Handler handler;
    bool isOpen = false;
  };
  void Insert(std::string_view call, Handler handler, bool isOpen);
  const Entry* Find(const Call& call) const;

  std::vector<Entry> _entries;  // those with fewer stars first
  std::multimap<Moment, Hook> _hooks;
  std::map<std::string, GameKind> _kinds;
};

Features AllFeatures();

}  // namespace tidewheel::server
