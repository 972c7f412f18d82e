// Boxes: what the bank gives for them, and the exchange. The content's bank.json has the figures.
#include <fmt/core.h>

#include <algorithm>
#include <charconv>
#include <numeric>

#include "engine/json/record.h"
#include "server/account/player.h"
#include "server/base/events.h"
#include "server/base/features.h"

namespace tidewheel::server {
namespace {

constexpr size_t recordsKept = 10;

// from_chars stops at the first character that it can't use, so "12x" is refused because end falls
// short of the text's end, and a number beyond 64 bits because error is set. Callers can rely on
// at least 1.
int64_t AmountIn(const Call& call, std::string_view field) {
  const std::string text = call.Field(field);
  int64_t amount = 0;
  auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), amount);
  if (error != std::errc() || end != text.data() + text.size() || amount < 1) throw Refusal(422, "no amount");
  return amount;
}

// The kept records, newest first, stand before those of the content. Both go into a new array, so
// neither source grows with each call.
Json WithdrawRecords(Casino& casino, const Call&) {
  const Json records = Json::Array();
  AppendAll(records, casino.Shared("bank")["records"]);
  AppendAll(records, casino.data["bank"]["records"]);
  return Events({Event("sync_withdraw_records", Json::Object({{"withdraw_records", records}}))});
}

// Builds the new list apart, since the loop still reads the old one, and sets it at the end. The
// new line comes first, and what no longer fits within recordsKept drops off the old end.
void Record(Casino& casino, int64_t boxes, int64_t gems) {
  const std::string name = casino.Kept("player")["profile"]["nickname"].Text();
  const Json records = Json::Array({fmt::format("{}  📦 {}  💎 {}", name, boxes, gems)});
  for (Json earlier : casino.Shared("bank")["records"]) {
    if (records.Size() < recordsKept) records.Append(earlier);
  }
  casino.Shared("bank").Set("records", records);
}

// No balance goes with the answer: the client adds the win itself.
Json WithdrawBoxes(Casino& casino, const Call& call) {
  const Json bank = casino.data["bank"];
  const int64_t boxes = AmountIn(call, "box_num");
  if (boxes > bank["most_boxes"].Integer()) throw Refusal(422, "too many boxes");
  if (AmountOf(casino, "coin") >= bank["blast"]["withdraw_threshold_coin"].Integer()) {
    throw Refusal(422, "coins enough", ErrorEvent("Widgets/coin_sufficient"));
  }
  Pay(casino, Json::Object({{"box", boxes}}));

  // Draws without repeats: the indexes of the gems are shuffled and the first `boxes` of them
  // kept. With gems 5, 10, 20, two boxes and the shuffled order 2, 0, 1, the picks are 2 and 0,
  // which makes 25 gems. The content's most_boxes must not exceed the number of gems, as resize
  // would then fill up with index 0.
  std::vector<size_t> picks(bank["gems"].Size());
  std::iota(picks.begin(), picks.end(), 0);
  std::ranges::shuffle(picks, casino.random);
  picks.resize(boxes);
  int64_t gems = 0;
  for (size_t pick : picks) gems += bank["gems"][pick].Integer();
  Award(casino,
        Json::Object({{"coin", boxes * bank["blast"]["box_to_coin_ratio"].Integer()}, {"gem", gems}}));
  Record(casino, boxes, gems);
  // The picks are indexes into bonus_result, so the gems have to go out whole and in the content's
  // order.
  return Events({Event("bank_withdraw_box_ok",
                       Json::Object({{"bonus_result", bank["gems"]}, {"result_index", ToJson(picks)}}))});
}

// The client has taken off what he gives.
Json Trade(Casino& casino, const Json& given, const Json& gained) {
  // Paying comes first: if it throws, nothing is awarded.
  Pay(casino, given);
  Award(casino, gained);
  return Events({Event("change_balance", gained)});
}

Json BoxesForChips(Casino& casino, const Call& call) {
  const Json hall = casino.data["vip_hall"];
  const int64_t boxes = AmountIn(call, "num"), rate = hall["exchange_base"].Integer();
  // The rate is tested first because it divides further on. Dividing the room left for chips,
  // instead of multiplying the boxes, keeps a huge amount from overflowing. With a rate of 100,
  // max_chip 1000 and 250 chips in hand, 750 / 100 allows 7 boxes.
  if (rate < 1 || boxes > AmountOf(casino, "box") - hall["min_box"].Integer() ||
      boxes > (hall["max_chip"].Integer() - AmountOf(casino, "chip")) / rate) {
    throw Refusal(422, "beyond the bounds", ErrorEvent("Widgets/nothing_to_exchange"));
  }
  casino.Kept("exchange").Set("has_given_boxes", true);
  return Trade(casino, Json::Object({{"box", boxes}}), Json::Object({{"chip", boxes * rate}}));
}

Json ChipsForBoxes(Casino& casino, const Call& call) {
  const int64_t chips = AmountIn(call, "num"), rate = casino.data["vip_hall"]["exchange_base"].Integer();
  // At a rate of 100, 300 chips make 3 boxes and 250 are refused, so no remainder is lost in the
  // division below.
  if (rate < 1 || chips % rate != 0)
    throw Refusal(422, "no whole boxes", ErrorEvent("Widgets/nothing_to_exchange"));
  if (!CanBuyBoxes(casino)) throw Refusal(422, "he has never had a box", ErrorEvent("Widgets/boxes_first"));
  return Trade(casino, Json::Object({{"chip", chips}}), Json::Object({{"box", chips / rate}}));
}

}  // namespace

void AddBank(Features& features) {
  features.On(Moment::signedIn, [](Casino& casino, const Occasion& occasion) {
    // These are the figures that WithdrawBoxes takes its threshold and its coins per box from.
    occasion.events.Append(Event("sync_blast_machine_config", casino.data["bank"]["blast"]));
  });
  features.Add("GET bank/withdraw_records", WithdrawRecords);
  features.Add("POST bank/withdraw_box", WithdrawBoxes);
  features.Add("PUT games/exchange_chip", BoxesForChips);
  features.Add("PUT games/exchange_box", ChipsForBoxes);
}

}  // namespace tidewheel::server
