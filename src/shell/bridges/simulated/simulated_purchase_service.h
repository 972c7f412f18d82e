#pragma once

#include <map>
#include <set>

#include "engine/content/catalog.h"
#include "engine/json/record.h"
#include "engine/platform/folder.h"
#include "shell/bridges/purchase_service.h"

namespace tidewheel::shell {

// A store for machines that have none; no money moves. It sells what the content's "shell/phone_store" lists.
// Its charges are kept in a file, so what is pending outlasts the app, however that ends.
class SimulatedPurchaseService : public IPurchaseService, public Scoped {
 public:
  SimulatedPurchaseService(Catalog& catalog, const AppFolders& folders);

  // How it goes on from now.
  struct Manner {
    bool starts = true;
    double seconds = 0.5;  // that a start takes, and a purchase
    std::string failure;   // the reason, such as "UserCancelled"; empty: the player pays
    bool hasUpgrades = true;
  };
  void Set(Manner manner) { _manner = std::move(manner); }

  struct Charge {
    std::string transaction, product;
    std::string replaces;  // the subscription before
    bool isPending = true;
  };
  const std::vector<Charge>& Charges() const { return _charges; }
  static constexpr const char* chargesFile = "phone_store.json";

  void Initialize(Configuration configuration, IPurchaseServiceListener& listener) override;
  void Stop() override;
  const StoreProduct* FindProduct(const std::string& id) const override;
  void InitiatePurchase(const std::string& id) override { ChargeAsync(id, {}).Forget(); }
  void ConfirmPendingPurchase(const std::string& id) override;
  void RestoreTransactions() override;
  bool HasUpgrades() const override { return _manner.hasUpgrades; }
  void UpgradeDowngradeSubscription(const std::string& oldId, const std::string& newId) override {
    ChargeAsync(newId, oldId).Forget();
  }

 private:
  Task<> StartAsync(Configuration configuration);
  Task<> ChargeAsync(std::string id, std::string replaces);
  void Deliver(Charge charge);
  Charge* PendingOf(const std::string& id);
  void Save() const;

  Catalog& _catalog;
  Folder _folder;
  Manner _manner;
  std::vector<Charge> _charges;

  // Of this start.
  IPurchaseServiceListener* _listener = nullptr;
  Task<> _starting;
  std::map<std::string, StoreProduct> _products;
  std::set<std::string> _delivered;  // transactions
};
BOOST_DESCRIBE_STRUCT(SimulatedPurchaseService::Manner, (), (starts, seconds, failure, hasUpgrades))
BOOST_DESCRIBE_STRUCT(SimulatedPurchaseService::Charge, (), (transaction, product, replaces, isPending))

}  // namespace tidewheel::shell
