/*
 * Prices and sells what a finished bet may offer: a draw on top of its win, or further play. Each
 * purchase compares the price that the client sends with a list worked out afresh from the
 * session, and takes the cost from that list. A draw is paid and credited at once, and its answer
 * kept in the session for when he asks again. Play is only reserved here, through SellPlay, and
 * paid later, when its first result comes or he has left.
 */
#include "server/slots/offers.h"

#include <cmath>

#include "engine/json/record.h"
#include "server/account/player.h"
#include "server/base/events.h"
#include "server/base/features.h"
#include "server/base/luck.h"
#include "server/games/game_sessions.h"
#include "server/slots/bets.h"

// What the player can buy when a bet has ended whose last result offers it: a draw for more coins, or more
// play. Who has lost the answer can ask again: it is the same one, and paid once.
//
// The "prices" in offers.json are those for a bet of one gem, or of as many coins: dearer than what they
// bring on average. A draw costs as much as if its win were the bet.
namespace tidewheel::server {
namespace {

Json SessionOfVisit(Casino& casino) { return FindSession(casino, casino.Kept("visit")["session"].Text()); }

Json PricesNow(Casino& casino, const std::string& offer, const Json& session) {
  const Json rules = casino.data["offers"], prices = rules["prices"][offer].Copy(), draw = session["draw"];
  // A draw raises "paid_win", so once there is one, its price goes by the win from before it.
  // Otherwise the same draw would cost more when he asks again.
  const Json amount = offer != "double_win" ? session["bet"]
                      : draw.IsNone()       ? session["paid_win"]
                                            : draw["win"];
  const double gems = amount.Real() / (session["currency"] == "coin" ? rules["coins_for_a_gem"].Real() : 1);
  for (Json price : prices) {
    // Rounded up, so that a small bet never makes it free: at 1.5 for a gem, a bet of 3 gems costs
    // 5.
    for (auto [asset, each] : price["cost"].Members())
      price["cost"].Set(asset, static_cast<int64_t>(std::ceil(each.Real() * gems)));
  }
  return prices;
}

Json ChosenPrice(Casino& casino, const Call& call, const Json& session) {
  const Json chosen = Json::Parse(call.Field("chosen_cost"));
  // The whole entry must match, so a price from an earlier bet is refused once the amounts have
  // changed.
  for (Json price : PricesNow(casino, call.path, session)) {
    if (price == chosen) return price["cost"];
  }
  throw Refusal(422, "no price of ours: " + chosen.Write());
}

void CheckOffer(const Json& session, const std::string& offer) {
  if (session["last"][offer + "_offer"].IsNone()) throw Refusal(422, "this isn't offered now: " + offer);
}

Json GetDrawPrices(Casino& casino, const Call& call) {
  const Json prices = PricesNow(casino, call.path, SessionOfVisit(casino));
  return Events({Event("set_double_win_cost", Json::Object({{"cost", prices}}))});
}

// The upper symbols come to stand in the middle: three of a kind win.
Json Draw(Casino& casino, const Json& session) {
  const Json prizes = casino.data["offers"]["draw"];
  auto any = [&] { return AnyOf(casino.random, prizes)["symbol"]; };
  // The chances share the range from 0 to 1, and what they leave is the chance of nothing. With
  // 0.1 and 0.2, a luck of 0.25 falls to 0.15, then to -0.05, and wins the second prize.
  double luck = std::uniform_real_distribution()(casino.random);
  Json won;
  for (Json prize : prizes) {
    if (won.IsNone() && (luck -= prize["chance"].Real()) < 0) won = prize;
  }
  Json spin, prize = Json::Object();
  // What is shown must agree with what was decided: without a prize, three equal symbols in the
  // second place of each reel are drawn again.
  do {
    spin = Json::Array();
    for (int reel = 0; reel < 3; ++reel) {
      spin.Append(Json::Array({any(), won.IsNone() ? any() : won["symbol"]}));
    }
  } while (won.IsNone() && spin[0][1] == spin[1][1] && spin[1][1] == spin[2][1]);
  if (!won.IsNone()) {
    // In whole coins or gems, rounded down: 150 percent of 333 is 499.
    prize.Set(session["currency"].Text(), session["paid_win"].Integer() * won["percent"].Integer() / 100);
  }
  return Json::Object({{"offset", Json::Array({true, true, true})},
                       {"spin", spin},
                       {"prize", prize},
                       {"events", Json::Array()}});
}

Json BuyDraw(Casino& casino, const Call& call) {
  const Json session = SessionOfVisit(casino), price = ChosenPrice(casino, call, session);
  // He may choose another price this time, so the former one is given back before the new one is
  // paid. The prize isn't added again.
  if (Json draw = session["draw"]; !draw.IsNone()) {
    Refund(casino, draw["price"]);
    Pay(casino, price);
    draw.Set("price", price);
    return WithHoldings(casino, draw["answer"].Copy());
  }
  CheckOffer(session, call.path);
  Pay(casino, price);
  // Taken before the prize raises "paid_win", as PricesNow needs it: after a win of 500 and a
  // prize of 250, the session has 750 and the draw 500.
  const int64_t win = session["paid_win"].Integer();
  const Json answer = Draw(casino, session);
  for (auto [currency, amount] : answer["prize"].Members()) {
    Add(casino, std::string(currency), "prizes", amount.Integer());
    Raise(session, "paid_win", amount.Integer());
  }
  session.Set("draw", Json::Object({{"price", price}, {"answer", answer}, {"win", win}}));
  return answer;
}

Json GetPlayPrices(Casino& casino, const Call& call) {
  return PricesNow(casino, call.path, SessionOfVisit(casino));
}

Json BuyPlay(Casino& casino, const Call& call) {
  const Json session = FindSession(casino, call.Field("id")), price = ChosenPrice(casino, call, session);
  CheckOffer(session, call.path);
  // Nothing is taken yet, but he must be able to pay now.
  CheckCanPay(casino, price);
  // Asking again for the same offer changes only its price; the results already sold stay, so he
  // can't draw for better ones.
  if (session["play"]["offer"].Text() == call.path) {
    session["play"].Set("price", price);
  } else {
    SellPlay(casino, session, call.path, price, call.path == "re_free" ? Luck::freeSpins : Luck::win);
  }
  const Json play = session["play"];
  const Json events = Json::Array({Event("result", Json::Object({{"data", play["last"]}}))});
  return EncryptedAnswer(casino, Json::Object({{"events", events}, {"batch", play["results"]}}));
}

}  // namespace

Json DrawSymbols(Casino& casino, const std::string& currency) {
  Json labels = Json::Object();
  for (Json prize : casino.data["offers"]["draw"]) labels.Set(prize["symbol"].Text(), prize["label"]);
  return Json::Object({{"symbol", Json::Object({{currency, labels}})}});
}

// The paths are also the keys of "prices" and, with "_offer" after them, the members that
// CheckOffer looks for in the last result, so they can only be renamed together.
void AddOffers(Features& features) {
  features.Add("GET double_win", GetDrawPrices);
  features.Add("POST double_win", BuyDraw);
  for (const char* offer : {"re_free", "re_spin"}) {
    features.Add(std::string("GET ") + offer, GetPlayPrices);
    features.Add(std::string("POST ") + offer, BuyPlay);
  }
}

}  // namespace tidewheel::server
