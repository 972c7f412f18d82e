#include "shell/bridges/simulated/simulated_purchase_service.h"

#include <algorithm>
#include <random>

#include "engine/base/log.h"
#include "engine/platform/kept_json.h"
#include "engine/task/waits.h"

namespace tidewheel::shell {
namespace {

// Not of the game's luck: that may be the same in each run.
std::string NewTransactionId() {
  std::random_device device;
  return fmt::format("{:08x}{:08x}", device(), device());
}

}  // namespace

SimulatedPurchaseService::SimulatedPurchaseService(Catalog& catalog, const AppFolders& folders)
    : _catalog(catalog), _folder(folders.data) {
  ReadInto(_charges, ReadKeptJson(_folder, chargesFile)["charges"]);
}

void SimulatedPurchaseService::Initialize(Configuration configuration, IPurchaseServiceListener& listener) {
  Stop();
  _listener = &listener;
  _starting = StartAsync(std::move(configuration));
}

void SimulatedPurchaseService::Stop() {
  _starting.Cancel();
  _listener = nullptr;
  _products.clear();
  _delivered.clear();
}

Task<> SimulatedPurchaseService::StartAsync(Configuration configuration) {
  co_await RealSeconds(_manner.seconds);
  if (!_manner.starts) co_return _listener->OnInitializeFailed("PurchasingUnavailable");

  Json prices = _catalog.GetData("shell/phone_store");
  for (const auto& ids : {configuration.subscriptions, configuration.consumables}) {
    for (const std::string& id : ids) {
      std::string price = prices[id].Text();
      if (!price.empty()) _products[id] = {id, {"US$" + price, price, "USD", id}, {}};
    }
  }
  _listener->OnInitialized();
  RestoreTransactions();
}

const StoreProduct* SimulatedPurchaseService::FindProduct(const std::string& id) const {
  auto found = _products.find(id);
  return found == _products.end() ? nullptr : &found->second;
}

Task<> SimulatedPurchaseService::ChargeAsync(std::string id, std::string replaces) {
  StoreProduct product = _products.at(id);
  co_await RealSeconds(_manner.seconds);
  std::string failure = PendingOf(id) ? "DuplicateTransaction" : _manner.failure;
  if (failure.empty()) {
    _charges.push_back({NewTransactionId(), id, std::move(replaces)});
    Save();
    Deliver(_charges.back());
  } else if (_listener) {
    _listener->OnPurchaseFailed(product, failure);
  }
}

void SimulatedPurchaseService::RestoreTransactions() {
  for (const Charge& charge : std::vector(_charges)) {
    if (charge.isPending) Deliver(charge);
  }
}

void SimulatedPurchaseService::Deliver(Charge charge) {
  auto product = _products.find(charge.product);
  if (product == _products.end() || !_delivered.insert(charge.transaction).second) return;
  product->second.receipt =
      Json::Object(
          {{"store", "simulated"}, {"transaction_id", charge.transaction}, {"product_id", charge.product}})
          .Write();
  if (_listener->ProcessPurchase(product->second) == IPurchaseServiceListener::Processing::Complete) {
    ConfirmPendingPurchase(charge.product);
  }
}

void SimulatedPurchaseService::ConfirmPendingPurchase(const std::string& id) {
  Charge* charge = PendingOf(id);
  if (!charge) return;
  charge->isPending = false;
  _products.at(id).receipt.clear();
  Save();
}

SimulatedPurchaseService::Charge* SimulatedPurchaseService::PendingOf(const std::string& id) {
  auto found =
      std::ranges::find_if(_charges, [&](auto& each) { return each.isPending && each.product == id; });
  return found == _charges.end() ? nullptr : &*found;
}

void SimulatedPurchaseService::Save() const {
  _folder.Write(chargesFile, Json::Object({{"charges", ToJson(_charges)}}).WriteIndented());
}

}  // namespace tidewheel::shell
