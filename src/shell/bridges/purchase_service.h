#pragma once

#include <string>
#include <vector>

#include "engine/task/handler.h"

namespace tidewheel::shell {

// Something that the phone's store sells.
struct StoreProduct {
  std::string localizedPriceString;  // "US$0.99"
  std::string localizedPrice;        // as a decimal number: "0.99"
  std::string isoCurrencyCode, localizedTitle;
};

// What a player has paid for. The phone's store keeps it, over any number of starts, until it is confirmed.
struct StoreCharge {
  std::string transaction, product;
  std::string receipt;  // proves it to the server
  std::string failure;  // why he wasn't charged after all, such as "UserCancelled"; empty: he was
};

// The phone's store for purchases in apps.
class IPurchaseService {
 public:
  virtual ~IPurchaseService() = default;

  struct Configuration {
    std::vector<std::string> subscriptions, consumables;  // by id
    std::string publicKey;                                // Base64; what receipts are checked with
  };
  // In place of any start before. It ends when these are on sale, or fails with the store's reason. From then
  // on, `redeem` gets each charge for them that nobody awaits: at once those that were never confirmed, and
  // later one that was asked for before this start.
  virtual Task<> StartAsync(Configuration configuration, Handler<void(StoreCharge)> redeem) = 0;

  // These need a start that has ended. None when the store doesn't know it.
  virtual const StoreProduct* FindProduct(const std::string& id) const = 0;
  // Whether he has paid for one that isn't confirmed. Until it is, he can't buy another.
  virtual bool IsPaid(const std::string& id) const = 0;
  // Lets the player pay, for a subscription maybe in place of another one; not every store can do that.
  virtual Task<StoreCharge> ChargeAsync(std::string id, std::string replaced) = 0;
  virtual void Confirm(const StoreCharge& charge) = 0;
};

}  // namespace tidewheel::shell
