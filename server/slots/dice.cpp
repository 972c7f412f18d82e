#include "engine/json/record.h"
#include "server/account/player.h"
#include "server/base/events.h"
#include "server/base/features.h"
#include "server/base/luck.h"
#include "server/games/game_sessions.h"
#include "server/slots/bets.h"

// A result that ends its bet may offer to gamble what that has won, with "dice_game" after its "score". The
// game's file says what a throw pays, in what is at stake, and after how many won ones the dice are put away:
//
//   "dice": {"pays": {"big": 2, "small": 2, "push": 5}, "most": 5}
//
// The session then has the "dice":
//
//   after  the result that has offered them
//   stake  what the next throw is about
//   won    how many throws
//   last   the event of the one after which they are put away
//   left   true once he has left the game
//
// The driver can say what the next throws show: {"on": "dice", "faces": [[6, 5], [1, 2]]}.
namespace tidewheel::server {
namespace {

Json Throw(Casino& casino) {
  const Json next = casino.Kept("dice")["faces"];
  if (next.Size() == 0) return Json::Array({Json(casino.random() % 6 + 1), Json(casino.random() % 6 + 1)});
  const Json faces = next[0].Copy();
  next.RemoveAt(0);
  return faces;
}

std::string NameOf(const Json& faces) {
  int64_t sum = 0;
  for (Json face : faces) sum += face.Integer();
  return sum < 7 ? "small" : sum == 7 ? "push" : "big";
}

// As the last bet has left them.
Json DiceOf(const Json& session) {
  const Json last = session["last"];
  if (!IsBetOver(session) || FindBy(last["events"], "type", "dice_game").IsNone())
    throw Refusal(422, "there is nothing to gamble now");
  if (session["dice"]["after"] != last["id"]) {
    session.Set("dice", Json::Object({{"after", last["id"]}, {"stake", session["paid_win"]}, {"won", 0}}));
  }
  return session["dice"];
}

// His coins show it when the bet is over: until then, they lack what it has won.
Json AfterBet(const Json& event) {
  return Event("queue_events", Json::Object({{"events", Json::Array({event})}}));
}

Json Spin(Casino& casino, const Call& call) {
  const Json session = PresentSession(casino);
  if (session.IsNone()) throw Refusal(422, "he is in no game");
  const Json rules = casino.data["games"][session["game"].Text()]["dice"], dice = DiceOf(session);
  const Json pays = rules["pays"][call.Field("bet")];
  if (dice["left"] == true) throw Refusal(422, "he has left the dice");
  if (pays.IsNone()) throw Refusal(422, "no bet of ours: " + call.Field("bet"));
  // He has never heard of it, but perhaps he has asked since what he owns.
  if (!dice["last"].IsNone())
    return Events({AfterBet(BalanceEvent(casino, "sync_balance_values")), dice["last"]});

  const Json faces = Throw(casino);
  const std::string name = NameOf(faces), currency = session["currency"].Text();
  const int64_t stake = dice["stake"].Integer();
  const int64_t win = name == call.Field("bet") ? stake * pays.Integer() : 0;
  Add(casino, currency, "dice", win - stake);
  dice.Set("stake", win);
  Raise(dice, "won", win > 0);
  const bool isLast = win == 0 || dice["won"].Integer() >= rules["most"].Integer();
  const Json thrown =
      Event("marsh_heroes_dice_game",
            Json::Object({{"result", faces}, {"last_result", name}, {"win", win}, {"dice_end", isLast}}));
  if (isLast) dice.Set("last", thrown);
  return Events({AfterBet(Event("change_balance", Json::Object({{currency, win - stake}}))), thrown});
}

// Changes that he hasn't seen yet come on top of whatever he is told on his way out. So he is told once more
// when they have come.
void TellAfterChanges(Casino& casino, const Occasion& left) {
  const Json dice = left.about["dice"];
  if (dice.IsNone() || dice["left"] == true) return;
  dice.Set("left", true);
  left.events.Append(AfterBet(BalanceEvent(casino, "sync_balance_values")));
}

Json NameFaces(Casino& casino, const Call& script) {
  casino.Kept("dice").Set("faces", script.fields["faces"].Copy());
  return Json::Object();
}

}  // namespace

void AddDice(Features& features) {
  features.Add("PUT marsh_heroes_dice_machine/spin", Spin);
  features.Add("script dice", NameFaces);
  features.On(Moment::left, TellAfterChanges);
}

}  // namespace tidewheel::server
