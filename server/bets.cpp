/*
 * Books the results that a client reports from its game sessions, and sells further play on a bet.
 * A session keeps the results still to be played, the last one played, and short details of those
 * booked. Book looks for a record there: one that is booked already gets its old detail, a waiting
 * one is charged and paid by BookResult. SellPlay reopens a paid bet and keeps the state of
 * before, which TakeBackPlay restores until a result of the bought play is booked.
 */
#include "server/bets.h"

#include <cmath>

#include "engine/json/record.h"
#include "server/call.h"
#include "server/player.h"

namespace tidewheel::server {
namespace {

// A record that comes again is recognised only while its detail is among these.
constexpr size_t mostBooked = 100;

// A result with an initial layout counts as an end too, so the one that follows it pays for a new
// bet.
bool EndsBet(const Json& result) {
  for (Json event : result["events"]) {
    if (event["type"].Text() == "bet_finish") return true;
  }
  return !result["initial_layout"].IsNone();
}

Json Find(const Json& list, const Json& record) {
  for (Json each : list) {
    if (each["id"].Text() == record["id"].Text()) return each;
  }
  return {};
}

// The client rounds in the same way.
int64_t WinOf(const Json& result, int64_t bet) {
  // A bet of 50 on a result that wins 30 for a standard bet of 20 wins 75. Halves are rounded away
  // from zero.
  return std::llround(static_cast<double>(bet) * result["win"].Real() / result["bet_standard"].Real());
}

// The price and the state of before come back.
void TakeBackPlay(Casino& casino, const Json& session) {
  const Json play = session["play"];
  Refund(casino, play["price"]);
  for (auto [name, value] : play["before"].Members()) session.Set(name, value);
  // Reads the paid win after the loop has restored it: SellPlay took just this amount out of the
  // wins.
  Add(casino, session["currency"].Text(), "wins", session["paid_win"].Integer());
  session.RemoveMember("play");
}

Json BookResult(Casino& casino, const Json& session, const Json& result, const Json& record) {
  const std::string currency = session["currency"].Text();
  int64_t price = 0;
  // Only the first result of a bet costs anything. Those that follow use the bet stored in the
  // session, and their price is 0.
  if (EndsBet(session["last"])) {
    price = FromJson<int64_t>(record["bet"]);
    if (price <= 0) throw Refusal(400, "no bet: " + record.Write());
    session.Set("bet", price);
    Add(casino, currency, "bets", -price);
    AddExperience(casino, currency, price);
  }
  const int64_t win = WinOf(result, session["bet"].Integer());
  // Wins gather until the bet ends: 30 and then a closing 20 pay nothing at first, then 50 at
  // once.
  const int64_t pending = session["pending_win"].Integer() + win;
  const bool isLast = EndsBet(result);
  if (isLast) Add(casino, currency, "wins", pending);
  session.Set("paid_win", isLast ? pending : 0);
  session.Set("pending_win", isLast ? 0 : pending);

  session.Set("last", result);
  session["results"].RemoveElement(result);
  session.RemoveMember("draw");
  // From here on the bought play can't be taken back.
  session.RemoveMember("play");
  Json booked = session["booked"],
       detail = Json::Object({{"id", result["id"]}, {"bet", price}, {"win", win}});
  booked.Append(detail);
  if (booked.Size() > mostBooked) booked.RemoveAt(0);
  return detail;
}

}  // namespace

Json FindSession(Casino& casino, const std::string& id) {
  Json session = casino.Kept("sessions")[id];
  if (session.IsNone()) throw Refusal(404, "no such game session: " + id);
  return session;
}

bool IsBetOver(const Json& session) { return EndsBet(session["last"]) && session["play"].IsNone(); }

Json Book(Casino& casino, const Json& record) {
  for (auto [id, session] : casino.Kept("sessions").Members()) {
    // Looked up first, so that a record sent twice is charged and paid once.
    if (Json detail = Find(session["booked"], record); !detail.IsNone()) return detail;
    // The client never heard that it has bought play, and the player has changed his mind.
    if (!Find(session["play"]["before"]["results"], record).IsNone()) TakeBackPlay(casino, session);
    // Comes after the play is taken back, for that puts the earlier results into the session
    // again.
    Json result = Find(session["results"], record);
    if (!result.IsNone()) return BookResult(casino, session, result, record);
  }
  return {};
}

void SellPlay(Casino& casino, const Json& session, const std::string& offer, const Json& price, Luck luck) {
  // Only one bought play is open at a time; the earlier one is refunded before the new state is
  // noted.
  if (!session["play"].IsNone()) TakeBackPlay(casino, session);
  const Json before = Json::Object({{"last", session["last"]},
                                    {"results", session["results"]},
                                    {"pending_win", 0},
                                    {"paid_win", session["paid_win"]}});
  // The win that was paid becomes pending again, and is paid along with what the bought play adds.
  Add(casino, session["currency"].Text(), "wins", -session["paid_win"].Integer());
  Charge(casino, price);
  session.Set("pending_win", session["paid_win"]);
  // A copy, so that the mark set next doesn't show in the result kept in `before`.
  session.Set("last", session["last"].Copy());
  session["last"].Set("paid_" + offer, true);
  session.Set("results", Json::Array());
  MakeResults(casino, session, luck);
  session.Set("play", Json::Object({{"offer", offer}, {"price", price}, {"before", before}}));
}

}  // namespace tidewheel::server
