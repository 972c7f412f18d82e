#include "server/slots/bets.h"

#include <cmath>

#include "engine/json/record.h"
#include "server/account/people.h"
#include "server/account/player.h"
#include "server/games/game_sessions.h"
#include "server/room/room_game.h"
#include "server/slots/machine.h"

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
  const Json standard = result["bet_standard"];
  return std::llround(static_cast<double>(bet) * result["win"].Real() /
                      (standard.IsNone() ? Machine::standardBet : standard.Real()));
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

// The result is behind the player, who has won this by it.
void GoOn(Casino& casino, const Json& session, const Json& result, int64_t win) {
  const int64_t pending = session["pending_win"].Integer() + win;
  const bool isLast = EndsBet(result);
  if (isLast) Add(casino, session["currency"].Text(), "wins", pending);
  session.Set("paid_win", isLast ? pending : 0);
  session.Set("pending_win", isLast ? 0 : pending);
  session.Set("last", result);
  session["results"].RemoveElement(result);
  for (const char* sold : {"choice", "draw", "play"}) session.RemoveMember(sold);
}

Json BookResult(Casino& casino, const Json& session, const Json& result, const Json& record) {
  const std::string currency = session["currency"].Text();
  int64_t price = 0;
  if (EndsBet(session["last"])) {
    price = FromJson<int64_t>(record["bet"]);
    if (price <= 0) throw Refusal(400, "no bet: " + record.Write());
    CheckCanPay(casino, Json::Object({{currency, price}}));
    session.Set("bet", price);
    Add(casino, currency, "bets", -price);
    AddExperience(casino, currency, price);
  }
  const int64_t win = WinOf(result, session["bet"].Integer());
  BookCollected(casino, session, result);
  GoOn(casino, session, result, win);
  Json booked = session["booked"],
       detail = Json::Object({{"id", result["id"]}, {"bet", price}, {"win", win}});
  booked.Append(detail);
  KeepLast(booked, mostBooked);
  const Json played =
      Json::Object({{"game", session["game"]}, {"currency", currency}, {"bet", price}, {"win", win}});
  casino.features.Tell(Moment::played, casino, {.about = played});
  return detail;
}

bool IsAbout(const Json& result, const Json& record) {
  return !result.IsNone() && result["id"].Text() == record["id"].Text();
}

// The one that the record is about, if it is this session's next, or the first of what that has sold. Who
// plays knows some results ahead, and must not choose among them.
Json ResultAhead(Casino& casino, const Json& session, const Json& record) {
  if (IsAbout(session["play"]["results"][0], record)) StartSoldPlay(casino, session);
  const Json next = session["results"][0];
  return IsAbout(next, record) ? next : Json();
}

Json BookIn(Casino& casino, const Json& session, const Json& record) {
  if (Json detail = FindResult(session["booked"], record).Copy(); !detail.IsNone()) {
    detail.Set("isAgain", true);
    return detail;
  }
  const Json result = ResultAhead(casino, session, record);
  return result.IsNone() ? Json() : BookResult(casino, session, result, record);
}

Json PassIn(Casino& casino, const Json& session, const Json& record) {
  const Json result = ResultAhead(casino, session, record), ahead = session["results"];
  if (result.IsNone()) return result;
  const bool isPaid = !EndsBet(session["last"]);
  GoOn(casino, session, result, 0);
  while (!isPaid && !EndsBet(session["last"])) {
    if (ahead.Size()) {
      GoOn(casino, session, ahead[0], 0);
    } else {
      session.Set("last", MakeFirstResult(casino, session));
    }
  }
  return result;
}

// In this session or another of his, whichever gives something first.
Json InAny(Casino& casino, const Json& session, const Json& record, decltype(BookIn) act) {
  if (Json found = act(casino, session, record); !found.IsNone()) return found;
  for (const std::string& id : casino.KeptNames("sessions/")) {
    const Json other = FindSession(casino, id);
    if (other["last"].IsNone()) continue;  // another kind of game, with ids of its own
    if (Json found = act(casino, other, record); !found.IsNone()) return found;
  }
  return {};
}

}  // namespace

Json Book(Casino& casino, const Json& session, const Json& record) {
  return InAny(casino, session, record, BookIn);
}

void Pass(Casino& casino, const Json& session, const Json& record) { InAny(casino, session, record, PassIn); }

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
