#include "server/slots/bets.h"

#include <cmath>

#include "engine/json/record.h"
#include "server/account/people.h"
#include "server/account/player.h"
#include "server/games/game_sessions.h"
#include "server/room/chests.h"

namespace tidewheel::server {
namespace {

constexpr size_t mostBooked = 100;

bool EndsBet(const Json& result) {
  for (Json event : result["events"]) {
    if (event["type"].Text() == "bet_finish") return true;
  }
  return !result["initial_layout"].IsNone();
}

Json FindResult(const Json& list, const Json& record) { return FindBy(list, "id", record["id"].Text()); }

// The client rounds in the same way.
int64_t WinOf(const Json& result, int64_t bet) {
  return std::llround(static_cast<double>(bet) * result["win"].Real() / result["bet_standard"].Real());
}

void StartSoldPlay(Casino& casino, const Json& session) {
  const Json play = session["play"];
  Charge(casino, play["price"]);
  Add(casino, session["currency"].Text(), "wins", -session["paid_win"].Integer());
  session.Set("pending_win", session["paid_win"]);
  session.Set("paid_win", 0);
  session.Set("last", play["last"]);
  session.Set("results", play["results"]);
  session.RemoveMember("play");
}

Json BookResult(Casino& casino, const Json& session, const Json& result, const Json& record) {
  const std::string currency = session["currency"].Text();
  int64_t price = 0;
  if (EndsBet(session["last"])) {
    price = FromJson<int64_t>(record["bet"]);
    if (price <= 0) throw Refusal(400, "no bet: " + record.Write());
    session.Set("bet", price);
    Add(casino, currency, "bets", -price);
    AddExperience(casino, currency, price);
  }
  const int64_t win = WinOf(result, session["bet"].Integer());
  const int64_t pending = session["pending_win"].Integer() + win;
  const bool isLast = EndsBet(result);
  if (isLast) Add(casino, currency, "wins", pending);
  session.Set("paid_win", isLast ? pending : 0);
  session.Set("pending_win", isLast ? 0 : pending);

  BookKeys(casino, session, result);
  session.Set("last", result);
  session["results"].RemoveElement(result);
  session.RemoveMember("choice");
  session.RemoveMember("draw");
  session.RemoveMember("play");
  Json booked = session["booked"],
       detail = Json::Object({{"id", result["id"]}, {"bet", price}, {"win", win}});
  booked.Append(detail);
  KeepLast(booked, mostBooked);
  const Json played =
      Json::Object({{"game", session["game"]}, {"currency", currency}, {"bet", price}, {"win", win}});
  casino.features.Tell(Moment::played, casino, {.about = played});
  return detail;
}

Json BookIn(Casino& casino, const Json& session, const Json& record) {
  if (Json detail = FindResult(session["booked"], record); !detail.IsNone()) return detail;
  if (!FindResult(session["play"]["results"], record).IsNone()) StartSoldPlay(casino, session);
  const Json result = FindResult(session["results"], record);
  return result.IsNone() ? Json() : BookResult(casino, session, result, record);
}

}  // namespace

Json Book(Casino& casino, const Json& session, const Json& record) {
  if (Json detail = BookIn(casino, session, record); !detail.IsNone()) return detail;
  for (const std::string& id : casino.KeptNames("sessions/")) {
    const Json other = FindSession(casino, id);
    if (other["last"].IsNone()) continue;  // another kind of game, with ids of its own
    if (Json detail = BookIn(casino, other, record); !detail.IsNone()) return detail;
  }
  return {};
}

void SellPlay(Casino& casino, const Json& session, const std::string& offer, const Json& price, Luck luck) {
  const Json play = Json::Object({{"offer", offer},
                                  {"price", price},
                                  {"zone", session["zone"]},
                                  {"game", session["game"]},
                                  {"last", session["last"].Copy()},
                                  {"results", Json::Array()}});
  play["last"].Set("paid_" + offer, true);
  MakeResults(casino, play, luck);
  session.Set("play", play);
}

void KeepSoldPlay(Casino& casino, const Json& session) {
  if (!session["play"].IsNone()) StartSoldPlay(casino, session);
}

bool IsBetOver(const Json& session) {
  const Json last = session["last"];
  return EndsBet(last) && last["paid_re_spin"].IsNone() && last["paid_re_free"].IsNone();
}

}  // namespace tidewheel::server
