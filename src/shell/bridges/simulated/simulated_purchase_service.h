#pragma once

#include <map>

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
  };
  void Set(Manner manner) { _manner = std::move(manner); }

  struct Charge {
    std::string transaction, product;
    std::string replaces;  // the subscription before
    bool isPending = true;
  };
  const std::vector<Charge>& Charges() const { return _charges; }
  static constexpr const char* chargesFile = "phone_store.json";

  Task<> StartAsync(Configuration configuration, Handler<void(StoreCharge)> redeem) override;
  const StoreProduct* FindProduct(const std::string& id) const override;
  bool IsPaid(const std::string& id) const override;
  Task<StoreCharge> ChargeAsync(std::string id, std::string replaced) override;
  void Confirm(const StoreCharge& charge) override;

 private:
  Task<> OpenAsync(Configuration configuration);
  void Save() const;

  Catalog& _catalog;
  Folder _folder;
  Manner _manner;
  std::vector<Charge> _charges;

  // Of this start.
  Task<> _starting;
  Handler<void(StoreCharge)> _redeem;
  std::map<std::string, StoreProduct> _products;  // none before it has ended
};
BOOST_DESCRIBE_STRUCT(SimulatedPurchaseService::Manner, (), (starts, seconds, failure))
BOOST_DESCRIBE_STRUCT(SimulatedPurchaseService::Charge, (), (transaction, product, replaces, isPending))

}  // namespace tidewheel::shell
