/*
 * Turns a wheel of one to three reels, on a player's first visit of a day or for a bought replay,
 * and keeps each result as owed until it is collected. TurnOfTheDay decides whether a turn is due
 * and keeps the streak; TurnWheel draws the stops, works out the coins and puts the event at the
 * front of the owed list. PayWheel pays that front entry and removes it, so the amount is fixed at
 * the turn and not at the payment.
 */
#include "server/bank/daily_wheel.h"

#include <fmt/core.h>

#include <algorithm>

#include "engine/json/record.h"
#include "server/account/player.h"
#include "server/base/events.h"
#include "server/base/features.h"
#include "server/games/game_sessions.h"

namespace tidewheel::server {
namespace {

std::string Times(const Json& multiplier) { return fmt::format("×{}", FromJson<double>(multiplier)); }

Json AllTimes(const Json& multipliers) {
  const Json texts = Json::Array();
  for (Json each : multipliers) texts.Append(Times(each));
  return texts;
}

// An index past the end gives the last entry: of 7 entries, a streak of 10 gets the one at 6. The
// list must not be empty, or Size() - 1 wraps around.
Json EntryOrLast(const Json& list, int64_t index) { return list[std::min<size_t>(index, list.Size() - 1)]; }

// `bought` is the multiplier of a replay; none for the turn of the day.
Json TurnWheel(Casino& casino, const Json& bought) {
  const Json wheel = casino.data["daily_wheel"], kept = casino.Kept("wheel");
  const auto streak = FromJson<int64_t>(kept["streak"]);
  const Json results = Json::Array();
  // Notes the stop as well as giving its value, so the order of the calls below is the order in
  // `results`. A reel needs at least one entry, because its size is the divisor.
  auto turn = [&](const char* reel) {
    const size_t stop = casino.random() % wheel[reel].Size();
    results.Append(stop);
    return FromJson<double>(wheel[reel][stop]);
  };
  // The second reel adds and the third multiplies, so their order counts. At a streak of 6, stops
  // of 1000, 500 and 3 give 4500; a days multiplier of 1.5 and a VIP one of 2 make that 13500.
  double coins = turn("first_reel");
  if (streak >= 2) coins += turn("second_reel");
  if (streak >= 6) coins *= turn("third_reel");
  const Json forVip = EntryOrLast(wheel["vip_mul"], casino.Kept("player")["vip"]["vip_level"].Integer());
  coins *= FromJson<double>(EntryOrLast(wheel["days_mul"], streak)) * FromJson<double>(forVip);
  if (!bought.IsNone()) coins *= FromJson<double>(bought);

  const Json replay = casino.data["store"]["wheel"][size_t{0}];
  const Json event =
      Event("render_wheel_game",
            Json::Object({{"results", results},
                          {"days", streak},
                          {"days_mul", AllTimes(wheel["days_mul"])},
                          {"vip_mul", AllTimes(wheel["vip_mul"])},
                          {"real_vip_mul", Times(forVip)},
                          {"purchase_mul", Times(bought)},
                          {"coin", std::llround(coins)},
                          {"enable_purchase", bought.IsNone()},
                          {"purchase_play_again", Json::Object({{"sku", replay["sku"]},
                                                                {"price", replay["price"]},
                                                                {"multiple", replay["multiple"]},
                                                                {"vip", replay["vp"]}})}}));
  // All three reels go along, though `results` has stops only for those that the streak let turn.
  for (const char* reel : {"first_reel", "second_reel", "third_reel"}) event.Set(reel, wheel[reel].Copy());
  ListIn(kept, "owed").Insert(0, event.Copy());  // it lies over those that he has yet to turn
  return event;
}

// Gives the event of the day's turn when he hasn't been here today; none on his first day.
Json TurnOfTheDay(Casino& casino) {
  const Json kept = casino.Kept("wheel");
  const int64_t today = casino.Today(), last = KeptTime(kept, "day", today);
  // The day is noted before the return below, so a second call on the same day finds last == today
  // and turns nothing. If the last day was 100, day 101 lengthens the streak and day 103 sets it
  // back to 0.
  kept.Set("day", today);
  if (last == 0 || last == today) return {};
  kept.Set("streak", today == last + 1 ? FromJson<int64_t>(kept["streak"]) + 1 : 0);
  return TurnWheel(casino, {});
}

// They wait for him while he is in a game.
void OfferWheels(Casino& casino, const Occasion& occasion) {
  // The event given back can be ignored, since TurnWheel has already put it among those owed,
  // which go out next.
  TurnOfTheDay(casino);
  AppendAll(occasion.events, ListIn(casino.Kept("wheel"), "owed").Copy());
}

// Any others have been offered to him already.
void OfferNewWheel(Casino& casino, const Occasion& occasion) {
  const Json wheel = TurnOfTheDay(casino);
  // The turn is made and owed even during a game; only its event is held back, until OfferWheels
  // sends the list.
  if (PresentSession(casino).IsNone()) AppendAll(occasion.events, EventList(wheel));
}

Json PayWheel(Casino& casino, const Call&) {
  // The coins come from the kept event and nothing is read from the call. Each call settles one
  // entry, the front one.
  const Json owed = ListIn(casino.Kept("wheel"), "owed");
  if (owed.Size() == 0) return WithHoldings(casino, Events({}));  // the answer that paid him was lost
  const Json prize = Json::Object({{"coin", owed[size_t{0}]["coin"]}});
  owed.RemoveAt(0);
  Award(casino, prize);
  return Events({Event("change_balance", prize)});
}

}  // namespace

// A replay leaves the day and the streak as they are, but the present streak still decides its
// reels and multiplier.
Json TurnWheelAgain(Casino& casino, const Json& product) { return TurnWheel(casino, product["multiple"]); }

void AddDailyWheel(Features& features) {
  for (Moment moment : {Moment::inLobby, Moment::returned}) features.On(moment, OfferWheels);
  features.On(Moment::midnight, OfferNewWheel);
  features.Add("PUT free_bonus/get_wheel_bonus", PayWheel);
}

}  // namespace tidewheel::server
