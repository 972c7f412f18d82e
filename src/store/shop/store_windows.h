#pragma once

#include "account/store_windows.h"
#include "shell/lobby/player.h"
#include "store/bank/bank_window.h"
#include "store/bank/box_chip.h"
#include "store/shop/store_window.h"

namespace tidewheel::store {

// The store, for the floors below it.
class StoreWindows : public account::IStoreWindows, public shell::ISubscriptions, public Scoped {
 public:
  StoreWindows(StoreWindow::Factory& stores, shell::GameObjectFactory& objects, PurchaseDataSource& source)
      : _stores(stores), _objects(objects), _source(source) {}

  void OpenStore(StoreProductType tab) override { _stores.Create(tab); }
  void OpenVipTable() override { _objects.ShowTaskAsync("store/vip_table").Forget(); }
  void OpenBank() override { _objects.ShowTaskAsync<BankWindowV1>().Forget(); }
  void OpenBoxChip() override { _objects.ShowTaskAsync<BoxChipWindow>().Forget(); }

  Stream<bool> IsSubscriberObservable() const override { return _source.IsSubscriberObservable(); }
  void OpenStore() override { OpenStore(StoreProductType::Subscription); }

 private:
  StoreWindow::Factory& _stores;
  shell::GameObjectFactory& _objects;
  PurchaseDataSource& _source;
};

}  // namespace tidewheel::store
