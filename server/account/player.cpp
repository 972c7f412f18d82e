#include "server/account/player.h"

#include <algorithm>
#include <cmath>

#include "engine/json/record.h"
#include "server/base/call.h"
#include "server/base/events.h"

namespace tidewheel::server {
namespace {

// What is left of the money that the house gives everybody to begin with: never more than the least that he
// has had since, of which this keeps a note.
int64_t FirstMoneyLeft(Casino& casino, std::string_view currency) {
  const auto first = FromJson<int64_t>(casino.data["giving"]["first_money"][currency]);
  if (first == 0) return 0;
  const Json spent = casino.Kept("first_money_spent");
  const int64_t missing = std::clamp<int64_t>(first - AmountOf(casino, currency), 0, first);
  const int64_t gone = std::max(FromJson<int64_t>(spent[currency]), missing);
  if (gone > 0) spent.Set(currency, gone);
  return first - gone;
}

void BookAmount(Casino& casino, const std::string& currency, const std::string& reason, int64_t amount) {
  // What is at stake isn't gone yet: play shows by what comes after it.
  const bool isPlay = reason == "bets" || reason == "wins";
  if (!isPlay) FirstMoneyLeft(casino, currency);
  Raise(BalanceOf(casino), currency, amount);
  if (!isPlay) FirstMoneyLeft(casino, currency);
  Json totals = casino.Kept("totals");
  if (totals[currency].IsNone()) totals.Set(currency, Json::Object());
  Raise(totals[currency], reason, amount);
}

// Too many coins become boxes. The client does the same by itself, and rounds like this.
void BlastSurplus(Casino& casino) {
  const Json rule = casino.data["bank"]["blast"];
  const int64_t coins = AmountOf(casino, "coin");
  if (rule.IsNone() || coins < rule["blast_machine_threshold"].Integer()) return;
  const int64_t surplus = coins - rule["blast_after_coin"].Integer();
  const auto boxes = std::llrint(static_cast<float>(surplus) / FromJson<float>(rule["box_to_coin_ratio"]));
  BookAmount(casino, "coin", "blasts", -surplus);
  BookAmount(casino, "box", "blasts",
             std::clamp<int64_t>(boxes, rule["blast_min_box"].Integer(), rule["blast_max_box"].Integer()));
}

// His entry for an item, to be read and written.
Json StockOf(Casino& casino, std::string_view name) {
  const Json items = casino.Kept("player")["items"];
  for (Json item : items) {
    if (item["name"] == Json(name)) return item;
  }
  items.Append(Json::Object({{"name", name}, {"amount", 0}}));
  return items[items.Size() - 1];
}

void AddAll(Casino& casino, const Json& amounts, const char* reason, int sign) {
  for (auto [name, amount] : amounts.Members())
    Add(casino, std::string(name), reason, sign * amount.Integer());
}

int64_t ExperienceFor(Casino& casino, const std::string& currency, int64_t bet) {
  if (currency == "coin") return bet;
  const Json ratio = casino.data["settings"]["slots"][currency + "_bet_exp_ratio"];
  return static_cast<int64_t>((ratio.IsNone() ? 1 : FromJson<float>(ratio)) * static_cast<float>(bet));
}

// The last level leads nowhere. There stands also who has reached more, when the house had more.
Json LevelAt(const Json& levels, size_t number) {
  const Json level = levels[std::min(number, levels.Size()) - 1].Copy();
  if (number >= levels.Size()) level.Set("level_up_exp", 0);
  return level;
}

// His game offers a way to more of it, or says what he lacks.
Json LackEvent(std::string_view asset) {
  if (asset == "box") return ErrorEvent("Dialog/not_enough_box_desc");
  const bool isMoney = asset == "coin" || asset == "gem" || asset == "chip";
  return isMoney ? Event("render_no_enough_" + std::string(asset)) : ErrorEvent("not_enough_items");
}

}  // namespace

Json BalanceOf(Casino& casino) { return casino.Kept("player")["balance"]; }

int64_t AmountOf(Casino& casino, std::string_view currency) { return BalanceOf(casino)[currency].Integer(); }

bool CanBuyBoxes(Casino& casino) {
  return FromJson<int64_t>(BalanceOf(casino)["box"]) > 0 ||
         casino.Kept("exchange")["has_given_boxes"] == true;
}

Json Belongings(Casino& casino) {
  const Json belongings = BalanceOf(casino).Copy();
  if (!CanBuyBoxes(casino)) belongings.Set("chip", 0);
  return belongings;
}

bool IsCurrency(Casino& casino, std::string_view asset) { return !BalanceOf(casino)[asset].IsNone(); }

Json BalanceEvent(Casino& casino, std::string_view type) { return Event(type, BalanceOf(casino)); }

Json InventoryEvent(Casino& casino) {
  return Event("sync_inventory_data", Json::Object({{"items", casino.Kept("player")["items"]}}));
}

Json WithHoldings(Casino& casino, const Json& answer) {
  if (casino.IsStrict()) return answer;
  answer["events"].Append(BalanceEvent(casino));
  answer["events"].Append(InventoryEvent(casino));
  return answer;
}

void TellBalance(Casino& casino, const Json& events) {
  if (!casino.IsStrict()) events.Append(BalanceEvent(casino, "sync_balance_values"));
}

void Add(Casino& casino, const std::string& asset, const std::string& reason, int64_t amount) {
  if (!IsCurrency(casino, asset)) return Raise(StockOf(casino, asset), "amount", amount);
  BookAmount(casino, asset, reason, amount);
  if (asset == "coin" && amount > 0) BlastSurplus(casino);
}

void CheckCanPay(Casino& casino, const Json& price) {
  for (auto [asset, amount] : price.Members()) {
    const Json has = IsCurrency(casino, asset) ? BalanceOf(casino)[asset] : StockOf(casino, asset)["amount"];
    if (has.Integer() < amount.Integer())
      throw Refusal(422, "not enough of " + std::string(asset), LackEvent(asset));
  }
}

void CheckCanGive(Casino& casino, const Json& amounts) {
  for (auto [currency, amount] : amounts.Members()) {
    if (AmountOf(casino, currency) < FirstMoneyLeft(casino, currency) + amount.Integer())
      throw Refusal(422, "that is from the house", ErrorEvent("giving_first_money"));
  }
}

void GiveFirstMoneyAgain(Casino& casino, const std::string& currency, int64_t amount) {
  Add(casino, currency, "awards", amount);
  casino.Kept("first_money_spent").RemoveMember(currency);
}

void Pay(Casino& casino, const Json& price) {
  CheckCanPay(casino, price);
  Charge(casino, price);
}

void Charge(Casino& casino, const Json& price) { AddAll(casino, price, "prices", -1); }
void Refund(Casino& casino, const Json& price) { AddAll(casino, price, "prices", 1); }
void Award(Casino& casino, const Json& assets) { AddAll(casino, assets, "awards", 1); }

Json AwardOnce(Casino& casino, std::string_view used, const std::string& code, const Json& assets) {
  Json codes = casino.Kept(used);
  if (!codes[code].IsNone()) return WithHoldings(casino, Events({ErrorEvent("invite_code_used")}));
  codes.Set(code, true);
  Award(casino, assets);
  return Events(
      {Event("change_assets", Json::Object({{"display", "account/received_assets"}, {"assets", assets}}))});
}

void AddExperience(Casino& casino, const std::string& currency, int64_t bet) {
  if (currency == "box") return;
  Json level = casino.Kept("player")["level"];
  const Json levels = casino.data["levels"];
  const auto reached = static_cast<size_t>(level["level"].Integer());
  const int64_t needed = LevelAt(levels, reached)["level_up_exp"].Integer();
  const int64_t has =
      level["exp"].Integer() + std::max(ExperienceFor(casino, currency, bet), needed / 10'000);
  if (!needed || has < needed) return level.Set("exp", has);
  level.Set("exp", has - needed);
  level.Set("level", reached + 1);
  const Json award = levels[reached];
  Award(casino, Json::Object({{"coin", award["coin"]}, {"gem", award["gem"]}}));
}

Json LevelValues(Casino& casino) {
  const Json level = casino.Kept("player")["level"];
  Json values = Json::Object({{"level", level["level"]}, {"exp", level["exp"]}}), ahead = Json::Array();
  const Json levels = casino.data["levels"];
  const auto reached = static_cast<size_t>(level["level"].Integer());
  for (size_t i = reached; i == reached || i <= levels.Size(); ++i) ahead.Append(LevelAt(levels, i));
  values.Set("level_config", ahead);
  return values;
}

}  // namespace tidewheel::server
