/*
 * Lets goods wait for a player as packages until he takes them. A transfer books the amount and a
 * tax off the sender and hands a package to DeliverPackage, as a script may; KeepPackage gives it
 * an id and puts it on the receiver's list. Taking it books the contents to him and keeps a record
 * of them under that id, from which a repeated request is answered.
 */
#include "server/giving/packages.h"

#include "engine/json/record.h"
#include "server/account/accounts.h"
#include "server/account/people.h"
#include "server/account/player.h"
#include "server/base/events.h"
#include "server/base/features.h"

namespace tidewheel::server {
namespace {

// Gives the kept list itself: appending to it or removing from it changes what he has waiting.
Json WaitingPackages(Casino& casino) { return ListIn(casino.Kept("packages"), "waiting"); }

void TellOfPackages(Casino& casino, const Occasion& occasion) {
  const Json waiting = WaitingPackages(casino);
  // An occasion that already carries the list gets no second one.
  if (waiting.Size() == 0 || !FindBy(occasion.events, "type", "sync_transfer_data").IsNone()) return;
  occasion.events.Append(Event("sync_transfer_data", Json::Object({{"transfer_data", waiting.Copy()}})));
}

// Whole units, each with its tax in gems.
Json SendTransfer(Casino& casino, const Call& call) {
  Casino& receiver = FindPlayer(casino, call.Field("to_id"));
  const bool isCoin = !call.fields["coin"].IsNone();
  const char* currency = isCoin ? "coin" : "gem";
  const Json rule = casino.data["giving"]["transfers"][currency], sender = BriefInfo(casino);
  const int64_t amount = call.Number(isCoin ? "coin" : "gems"), unit = rule["unit"].Integer();
  // With a unit of 100, 300 passes and 250 is refused, so the division for the tax leaves no
  // remainder.
  if (amount <= 0 || amount % unit != 0)
    throw Refusal(422, "that can't be given", ErrorEvent("transfer_no_amount"));
  if (sender["vip_level"].Integer() < rule["vip_level"].Integer()) {
    throw Refusal(403, "his grade is too low",
                  ErrorEvent(isCoin ? "Dialog/above_gold_vip" : "Dialog/vip_below_ruby"));
  }
  if (receiver.player == casino.player || HasBlocked(receiver, casino.player)) {
    throw Refusal(403, "he takes nothing from him", ErrorEvent("giving_refused"));
  }

  const int64_t tax = amount / unit * rule["tax"].Integer();
  CheckCanPay(casino, Json::Object({{currency, amount}}));
  Add(casino, currency, "transfers", -amount);
  Pay(casino, Json::Object({{"gem", tax}}));

  const Json from = Json::Object({{"sender_id", sender["id"]}, {"sender_avatar", sender["avatar"]}});
  DeliverPackage(receiver, Json::Object({{"category", "transfer_from_player"},
                                         {currency, amount},
                                         {"content", sender["nickname"]},
                                         {"metadata", from}}));
  // If 300 are given at a tax of 6 gems, a coin transfer changes coin by -300 and gem by -6, a gem
  // transfer changes gem by -306.
  const Json change = Json::Object({{"coin", isCoin ? -amount : 0}, {"gem", isCoin ? -tax : -amount - tax}});
  return Events({Event("change_balance", change)});
}

// A game whose answer was lost asks again, and gets the same.
Json TakePackage(Casino& casino, const Call& call) {
  // Through a number and back, so that the name of the kept record ends in a plain number: "007"
  // gives "7", a text without digits "0".
  const std::string id = std::to_string(std::atoll(call.Part(1).c_str()));
  const Json waiting = WaitingPackages(casino), gain = casino.Kept("packages_taken/" + id);
  if (const Json package = FindBy(waiting, "id", id); !package.IsNone()) {
    for (const char* currency : {"coin", "gem", "box", "chip"}) {
      // Set even when it is 0: a "coin" in the record marks the package as taken when the request
      // is repeated.
      gain.Set(currency, FromJson<int64_t>(package[currency]));
      if (gain[currency].Integer() != 0) Add(casino, currency, "transfers", gain[currency].Integer());
    }
    waiting.RemoveElement(package);
    return Events({Event("change_balance", gain)});
  }
  if (gain["coin"].IsNone()) throw Refusal(404, "there is no such package", ErrorEvent("transfer_gone"));
  return WithHoldings(casino, Events({Event("change_balance", gain)}));
}

}  // namespace

Json KeepPackage(Casino& casino, const Json& package) {
  const Json kept = package.Copy();
  // As text, because TakePackage looks for it as text.
  kept.Set("id", std::to_string(casino.NextId("packages")));
  WaitingPackages(casino).Append(kept);
  return kept;
}

void DeliverPackage(Casino& casino, const Json& package) {
  const Json kept = KeepPackage(casino, package);
  // Sends the kept copy, which has the id that he needs to take it.
  casino.Push(casino.player, Event("add_pending_transfer", Json::Object({{"pending_transfer", kept}})));
}

void AddPackages(Features& features) {
  for (Moment moment : {Moment::inLobby, Moment::returned, Moment::midnight, Moment::listening})
    features.On(moment, TellOfPackages);
  features.Add("POST transfers", SendTransfer);
  features.Add("PUT transfers/*/receive", TakePackage);
  // {"on": "package", "package": {…}}
  features.Add("script package", [](Casino& casino, const Call& call) {
    DeliverPackage(casino, call.fields["package"]);
    return Json::Object();
  });
}

}  // namespace tidewheel::server
