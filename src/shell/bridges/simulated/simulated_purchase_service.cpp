/*
 * Runs a store on a list of charges that is written to a file after each change. A purchase adds a
 * pending charge, Confirm settles it, and each start offers those still pending to the game again
 * through the redeem handler. The handler and the products belong to the latest start, the charges
 * to all of them.
 */
#include "shell/bridges/simulated/simulated_purchase_service.h"

#include <algorithm>
#include <random>

#include "engine/platform/kept_json.h"
#include "engine/task/waits.h"

namespace tidewheel::shell {
namespace {

// Not of the game's luck: that may be the same in each run.
std::string NewTransactionId() {
  std::random_device device;
  return fmt::format("{:08x}{:08x}", device(), device());
}

StoreCharge WithReceipt(const SimulatedPurchaseService::Charge& charge) {
  const Json receipt = Json::Object(
      {{"store", "simulated"}, {"transaction_id", charge.transaction}, {"product_id", charge.product}});
  return {charge.transaction, charge.product, receipt.Write(), {}};
}

}  // namespace

SimulatedPurchaseService::SimulatedPurchaseService(Catalog& catalog, const AppFolders& folders)
    : _catalog(catalog), _folder(folders.data) {
  // Charges of earlier runs are back before the first start, so IsPaid knows them at once.
  ReadInto(_charges, ReadKeptJson(_folder, chargesFile)["charges"]);
}

Task<> SimulatedPurchaseService::StartAsync(Configuration configuration, Handler<void(StoreCharge)> redeem) {
  // An earlier start that still waits would otherwise go on to fill the new list of products and
  // offer the charges a second time.
  _starting.Cancel();
  _products.clear();
  _redeem = std::move(redeem);
  return _starting = OpenAsync(std::move(configuration));
}

Task<> SimulatedPurchaseService::OpenAsync(Configuration configuration) {
  co_await RealSeconds(_manner.seconds);
  if (!_manner.starts) throw std::runtime_error("PurchasingUnavailable");

  const Json prices = _catalog.GetData("shell/phone_store");
  for (const auto& ids : {configuration.subscriptions, configuration.consumables}) {
    for (const std::string& id : ids) {
      const std::string price = prices[id].Text();
      // A product without a price isn't sold, and FindProduct returns null for it. A price of
      // "4.99" is shown as "US$4.99".
      if (!price.empty()) _products[id] = {"US$" + price, price, "USD", id};
    }
  }
  // Goes through a copy, as redeeming may lead to a Confirm or a new purchase, which change the
  // list. A pending charge for a product that isn't on sale in this start is left for a later one.
  for (const Charge& charge : std::vector(_charges)) {
    if (charge.isPending && _products.contains(charge.product)) _redeem(WithReceipt(charge)).Forget();
  }
}

const StoreProduct* SimulatedPurchaseService::FindProduct(const std::string& id) const {
  auto found = _products.find(id);
  return found == _products.end() ? nullptr : &found->second;
}

bool SimulatedPurchaseService::IsPaid(const std::string& id) const {
  // Only pending charges count, so a product can be bought again once its charge is confirmed.
  return std::ranges::any_of(_charges, [&](auto& each) { return each.isPending && each.product == id; });
}

Task<StoreCharge> SimulatedPurchaseService::ChargeAsync(std::string id, std::string replaced) {
  // Remembers who asked: a new start during the wait replaces _redeem.
  const Handler<void(StoreCharge)> before = _redeem;
  co_await RealSeconds(_manner.seconds);
  // Looked up after the wait, so of two purchases of one product at the same time the second finds
  // the first one's charge and fails. This goes before the failure that was set.
  const std::string failure = IsPaid(id) ? "DuplicateTransaction" : _manner.failure;
  if (!failure.empty()) co_return {.product = id, .failure = failure};

  _charges.push_back({NewTransactionId(), id, std::move(replaced)});
  Save();
  StoreCharge charge = WithReceipt(_charges.back());
  // The game that has asked is over, and the next one has been told of all others.
  if (before.IsOver() && _products.contains(id)) _redeem(charge).Forget();
  co_return charge;
}

void SimulatedPurchaseService::Confirm(const StoreCharge& charge) {
  auto found = std::ranges::find(_charges, charge.transaction, &Charge::transaction);
  // An unknown transaction is ignored. A confirmed charge stays in the list and in the file, only
  // no longer pending.
  if (found == _charges.end()) return;
  found->isPending = false;
  Save();
}

void SimulatedPurchaseService::Save() const {
  _folder.Write(chargesFile, Json::Object({{"charges", ToJson(_charges)}}).WriteIndented());
}

}  // namespace tidewheel::shell
