#include "engine/json/record.h"
#include "server/account/player.h"
#include "server/base/features.h"
#include "server/lobby/lobby.h"

// The fishing game decides its catches on the device; the house only keeps the money, and gives no
// experience. Its file has "bet_unit", and "pay_rate_mode" from 0 to 4.
//
// Records are numbered from 0 in each visit. Its session has the "next_id", the ids before that which are
// still "missing", and for "shoot" and "win" each {"count", "amount"}.
namespace tidewheel::server {
namespace {

constexpr int64_t widestGap = 1000;

Json EnterSea(Casino& casino, const Json& session, const Zone& zone) {
  session.Set("next_id", 0);
  session.Set("missing", Json::Array());
  for (const char* event : {"shoot", "win"}) session.Set(event, Json::Object({{"count", 0}, {"amount", 0}}));
  const Json game = casino.data["games"][zone.game];
  const Json events = Json::Array({
      Event("load_scene", Json::Object({{"scene", zone.game}})),
      Event("set_game_session_id", Json::Object({{"id", session["id"]}})),
      Event("set_bet_unit", Json::Object({{"unit", game["bet_unit"]}})),
      Event("initialize_fishing_bet", Json::Object({{"mode", game["pay_rate_mode"]}})),
  });
  return Json::Object({{"events", events}});
}

// Whether the session has not had this id before.
bool TakeId(const Json& session, int64_t id) {
  const int64_t next = session["next_id"].Integer();
  const Json missing = session["missing"];
  if (id < next) {
    for (Json each : missing) {
      if (each.Integer() != id) continue;
      missing.RemoveElement(each);
      return true;
    }
    return false;
  }
  if (id - next > widestGap) return false;
  for (int64_t skipped = next; skipped < id; ++skipped) missing.Append(skipped);
  session.Set("next_id", id + 1);
  return true;
}

// What is no record of this game is passed over: refused, it would come again with every sign-in.
Json BookShotOrWin(Casino& casino, const Json& session, const Json& record) {
  const std::string event = record["event"].Text();
  const bool isWin = event == "win";
  const bool hasNumbers =
      record["id"].Kind() == JsonKind::Integer && record["amount"].Kind() == JsonKind::Integer;
  if ((!isWin && event != "shoot") || !hasNumbers) return {};
  const int64_t amount = record["amount"].Integer();
  if (amount <= 0 || !TakeId(session, record["id"].Integer())) return {};

  Add(casino, session["currency"].Text(), isWin ? "wins" : "bets", isWin ? amount : -amount);
  const Json sum = session[event];
  Raise(sum, "count", 1);
  Raise(sum, "amount", amount);
  return Json::Object({{"id", record["id"]}, {"bet", isWin ? 0 : amount}, {"win", isWin ? amount : 0}});
}

}  // namespace

void AddFishing(Features& features) {
  features.AddKind("fishing", {.enter = EnterSea, .book = BookShotOrWin, .hasSessionPerVisit = true});
}

}  // namespace tidewheel::server
