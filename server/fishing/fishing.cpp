#include <algorithm>

#include "engine/json/record.h"
#include "server/account/player.h"
#include "server/base/events.h"
#include "server/base/features.h"
#include "server/games/game_sessions.h"
#include "server/lobby/lobby.h"

// The fishing game decides its catches on the device; the house only keeps the money, and gives no
// experience. Its file has the "pay_rate_mode", from 0 to 4.
//
// Records are numbered from 0 in each visit. Its session has the "next_id", the ids before that which are
// still "missing", for "shoot" and "win" each {"count", "amount"}, and the "unit" of all that the game
// counts.
namespace tidewheel::server {
namespace {

constexpr int64_t mostMissing = 1000;

// A shot costs from 1 to 1000 units. Of what he has, that is a tenth at most; and a score of 10 million, the
// machine's limit, calls for the next one.
int64_t UnitFor(int64_t money) {
  constexpr int64_t dearestShot = 1000, largestPart = 10;
  for (int64_t unit : {1'000'000'000, 1'000'000, 1000}) {
    if (money / unit >= dearestShot * largestPart) return unit;
  }
  return 1;
}

Json UnitEvent(const Json& session) { return Event("set_bet_unit", Pick(session, {"unit"})); }

Json EnterSea(Casino& casino, const Json& session, const Zone& zone) {
  session.Set("next_id", 0);
  session.Set("missing", Json::Array());
  for (const char* event : {"shoot", "win"}) session.Set(event, Json::Object({{"count", 0}, {"amount", 0}}));
  session.Set("unit", UnitFor(AmountOf(casino, zone.currency)));
  const Json game = casino.data["games"][zone.game];
  const Json events = Json::Array({
      Event("load_scene", Json::Object({{"scene", zone.game}})),
      Event("set_game_session_id", Json::Object({{"id", session["id"]}})),
      UnitEvent(session),
      Event("initialize_fishing_bet", Json::Object({{"mode", game["pay_rate_mode"]}})),
  });
  return Json::Object({{"events", events}});
}

// Whether the session has not had this id before.
bool TakeId(const Json& session, int64_t id) {
  const int64_t next = session["next_id"].Integer();
  const Json missing = session["missing"];
  if (id < next) return missing.RemoveElement(id);
  if (id - next > mostMissing - static_cast<int64_t>(missing.Size())) return false;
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

// Who has lost much is not left with shots that cost all the rest. Who wins goes on as he is until he comes
// again: nobody's shots get dearer under his finger. Who sends a record again may have missed the answer that
// told it.
Json ConfirmSea(Casino& casino, const Json& session, const Call& call) {
  const Json answer = BookAll(casino, session, call);
  const auto before = FromJson<int64_t>(session["unit"]);
  const int64_t unit = std::min(before, UnitFor(AmountOf(casino, session["currency"].Text())));
  session.Set("unit", unit);
  bool isToTell = unit < before;
  for (Json detail : answer["account_change"]["details"]) isToTell |= detail.IsNone();
  if (isToTell) answer["events"].Append(UnitEvent(session));
  return EncryptedAnswer(casino, answer);
}

}  // namespace

void AddFishing(Features& features) {
  features.AddKind("fishing", {.enter = EnterSea,
                               .book = BookShotOrWin,
                               .confirm = ConfirmSea,
                               .mostRecords = 100'000,
                               .hasSessionPerVisit = true});
}

}  // namespace tidewheel::server
