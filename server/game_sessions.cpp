#include "server/game_sessions.h"

#include "engine/json/record.h"
#include "server/calls.h"
#include "server/cipher.h"
#include "server/lobby.h"
#include "server/results.h"

// A session is the player's place in one zone, and stays when they leave: {"game", "last": the result that
// was confirmed last, "results": those that are not confirmed yet}.
namespace tidewheel::server {
namespace {

constexpr size_t fewResults = 10, manyResults = 20;

Json FindSession(Casino& casino, const Call& call) {
  Json session = casino.Kept("game_sessions")[call.Part(1)];
  if (session.IsNone()) throw Refusal(404, "no such game session: " + call.Part(1));
  return session;
}

// The results after this one, made ahead if there are few.
Json ResultsAfter(Casino& casino, const Json& session, int64_t id) {
  Json results = session["results"], after = Json::Array();
  if (results.Size() < fewResults) {
    while (results.Size() < manyResults) results.Append(MakeResult(casino, session["game"].Text()));
  }
  for (Json result : results) {
    if (result["id"].Integer() > id) after.Append(result);
  }
  return after;
}

// What was confirmed before, as when an answer was lost, is passed over.
void ConfirmResults(Casino& casino, const Json& records) {
  for (Json record : records) {
    for (auto [id, session] : casino.Kept("game_sessions").Members()) {
      for (Json result : session["results"]) {
        if (result["id"].Text() != record["id"].Text()) continue;
        session.Set("last", result);
        session["results"].RemoveElement(result);
        break;
      }
    }
  }
}

Json Answer(Casino& casino, const Json& answer) {
  return Encrypted(answer, casino.data["settings"]["answer_key"].Text());
}

Json Enter(Casino& casino, const Call& call) {
  const std::string zone = call.Field("game_zone_id"), game = GameOf(casino, zone), id = "s" + zone;
  Json sessions = casino.Kept("game_sessions");
  if (sessions[id].IsNone()) {
    sessions.Set(
        id, Json::Object({{"game", game}, {"last", MakeResult(casino, game)}, {"results", Json::Array()}}));
  }
  Json session = sessions[id];
  Json events = Json::Array({
      Event("last_confirmed", Json::Object({{"data", session["last"]}})),
      Event("load_scene", Json::Object({{"scene", game}})),
      Event("set_game_session_id", Json::Object({{"id", id}})),  // for the game, which is there now
  });
  return Answer(casino, Json::Object({{"events", events}, {"batch", ResultsAfter(casino, session, 0)}}));
}

Json Confirm(Casino& casino, const Call& call) {
  Json session = FindSession(casino, call);
  ConfirmResults(casino, Json::Parse(call.Field("confirm_infos")));
  Json answer = Json::Object({{"events", Json::Array()}});
  if (Json last = call.fields["max_cache_id"]; !last.IsNone()) {
    Json batch = ResultsAfter(casino, session, FromJson<int64_t>(last));
    if (batch.Size()) answer.Set("batch", batch);
  }
  return Answer(casino, answer);
}

// The player asks to see how things stand.
Json Sync(Casino& casino, const Call& call) {
  FindSession(casino, call);
  return Answer(casino, Json::Object({{"events", Json::Array()}}));
}

Json Leave(Casino& casino, const Call& call) {
  FindSession(casino, call);
  Json events = ConfirmPending(casino, call.fields["pending_confirm_infos"].Text());
  events.Append(Event("load_scene", Json::Object({{"scene", "Lobby"}})));
  return Json::Object({{"events", events}});
}

}  // namespace

Json ConfirmPending(Casino& casino, const std::string& pending) {
  if (pending.empty()) return Json::Array();
  ConfirmResults(casino, Json::Parse(pending)["confirm_infos"]);
  return Json::Array({Event("clear_pending_confirm_infos")});
}

void AddGameSessions(Calls& calls) {
  calls.Add("POST game_sessions/enter", Enter);
  calls.Add("PUT game_sessions/*/confirm", Confirm);
  calls.Add("PUT game_sessions/*/perform sync", Sync);
  calls.Add("PUT game_sessions/*/perform leave", Leave);
}

}  // namespace tidewheel::server
