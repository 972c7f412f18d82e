#include "server/line/unheard.h"

#include <fmt/format.h>

#include "server/account/accounts.h"
#include "server/account/player.h"
#include "server/account/words.h"
#include "server/base/features.h"
#include "server/games/game_sessions.h"
#include "server/store/catalogue.h"

// Who has no line is told where to open one, and who begins to listen is told where he stands.
//
// Kept("unheard/<number>") is {"events", "is_of_lobby"}, and "told" when an answer has had them: that may be
// lost, and is then asked for again.
namespace tidewheel::server {
namespace {

constexpr const char* unheardParts = "unheard/";

void TellWhenPossible(Casino& casino, const Json& events, bool isOfLobby) {
  if (IsOfTheHouse(casino, casino.player)) return;
  const std::string part = fmt::format("{}{:012}", unheardParts, casino.NextId("unheard"));
  casino.Kept(part).Set("events", EventList(events).Copy());
  casino.Kept(part).Set("is_of_lobby", isOfLobby);
  if (casino.Listens() && (!isOfLobby || PresentSession(casino).IsNone())) casino.PushAndForget(events, part);
}

void ForgetTold(Casino& casino, std::string_view by = {}) {
  for (const std::string& id : casino.KeptNames(unheardParts)) {
    const Json told = casino.Kept(unheardParts + id)["told"];
    if (!told.IsNone() && (by.empty() || told == Json(by))) casino.Forget(unheardParts + id);
  }
}

// Behind the way into the lobby. At a sign-in that is all; otherwise the rest is on its way over his line.
void AppendUnheard(Casino& casino, const Json& events, const char* by, bool isAll) {
  for (const std::string& id : casino.KeptNames(unheardParts)) {
    const Json kept = casino.Kept(unheardParts + id);
    if (!isAll && kept["is_of_lobby"] != true) continue;
    AppendAll(events, kept["events"].Copy());
    kept.Set("told", by);
  }
}

// His game drops a channel that it was once refused.
void Connect(Casino& casino, const Occasion& occasion) {
  if (!casino.HasLine()) {
    occasion.events.Append(ConnectCable(casino));
  } else if (!casino.Listens("PlayerChannel")) {
    occasion.events.Append(SubscribePlayer());
  }
}

// Without the answer to his sign-in he wouldn't be here; that to a leave may still be lost.
Json Listen(Casino& casino, const Call&) {
  ForgetTold(casino, "in_lobby");
  const bool isInLobby = PresentSession(casino).IsNone();
  bool isLate = false;
  for (const std::string& id : casino.KeptNames(unheardParts)) {
    const Json kept = casino.Kept(unheardParts + id);
    if (!kept["told"].IsNone() || (!isInLobby && kept["is_of_lobby"] == true)) continue;
    casino.PushAndForget(kept["events"], unheardParts + id);
    isLate = true;
  }
  const Json standing = isLate ? StoreEvents(casino) : Json::Array();  // what was late may be out of date
  if (!casino.IsStrict()) {
    casino.Try("can't tell a player where he stands",
               [&] { casino.features.Tell(Moment::listening, casino, {.events = standing}); });
  }
  return Json::Object({{"events", standing}});
}

}  // namespace

void TellOfWin(Casino& casino, const std::string& currency, int64_t amount) {
  const Json texts = casino.data["giving"]["won_while_away"][currency];
  if (amount > 0 && !texts.IsNone())
    TellInLobby(casino,
                Event("render_dialog", Json::Object({{"content", InHisWords(casino, texts, amount)}})));
}

void PayWhoIsAway(Casino& casino, const std::string& currency, int64_t amount) {
  Add(casino, currency, "wins", amount);
  // He may be in the middle of another game, whose money is not to be touched.
  casino.Push(casino.player, Event("change_balance", Json::Object({{currency, amount}})));
  TellOfWin(casino, currency, amount);
}

void Tell(Casino& casino, const Json& events) { TellWhenPossible(casino, events, false); }
void TellInLobby(Casino& casino, const Json& events) { TellWhenPossible(casino, events, true); }

void AddListening(Features& features) {
  features.Add("subscribe PlayerChannel", Listen);
  for (Moment moment : {Moment::entered, Moment::synced, Moment::returned}) features.On(moment, Connect);
  features.On(Moment::signingIn, [](Casino& casino, const Occasion&) { ForgetTold(casino, "returned"); });
  features.On(Moment::entered, [](Casino& casino, const Occasion&) { ForgetTold(casino); });
  features.On(Moment::inLobby, [](Casino& casino, const Occasion& occasion) {
    if (casino.KeptNames(unheardParts).empty()) return;
    AppendUnheard(casino, occasion.events, "in_lobby", true);
    // They may add what he was told before, and tell how things stood then.
    AppendAll(occasion.events, Json::Array({BalanceEvent(casino), InventoryEvent(casino)}));
    AppendAll(occasion.events, StoreEvents(casino));
  });
  features.On(Moment::returned, [](Casino& casino, const Occasion& occasion) {
    AppendUnheard(casino, occasion.events, "returned", false);
  });
}

}  // namespace tidewheel::server
