#pragma once

namespace tidewheel::account {

enum class StoreProductType { Coin, Gem, Subscription, Item };

// Where the player gets what he lacks: the store's side. Each opens a window, and nobody waits for it.
class IStoreWindows {
 public:
  virtual ~IStoreWindows() = default;
  virtual void OpenStore(StoreProductType tab) = 0;
  virtual void OpenBank() = 0;
  virtual void OpenBoxChip() = 0;  // boxes for chips, and back
  virtual void OpenVipTable() = 0;
};

}  // namespace tidewheel::account
