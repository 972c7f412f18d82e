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
  StoreWindows(StoreWindow::Factory& stores, BankWindowV1::Factory& banks, BoxChipWindow::Factory& exchanges,
               shell::GameObjectFactory& objects, PurchaseDataSource& source)
      : _stores(stores), _banks(banks), _exchanges(exchanges), _objects(objects), _source(source) {}

  void OpenStore(StoreProductType tab) override { _stores.Create(tab); }
  void OpenVipTable() override { Open("store/vip_table"); }
  void OpenBank() override { _banks.CreateTaskAsync().Forget(); }
  void OpenBoxChip() override { _exchanges.CreateTaskAsync().Forget(); }

  Stream<bool> IsSubscriberObservable() const override { return _source.IsSubscriberObservable(); }
  void OpenStore() override { OpenStore(StoreProductType::Subscription); }

 private:
  void Open(std::string window) {
    _objects.ShowTaskAsync(std::move(window), net::SystemStatus::Type::All).Forget();
  }

  StoreWindow::Factory& _stores;
  BankWindowV1::Factory& _banks;
  BoxChipWindow::Factory& _exchanges;
  shell::GameObjectFactory& _objects;
  PurchaseDataSource& _source;
};

}  // namespace tidewheel::store
