#pragma once

#include <string>
#include <vector>

namespace tidewheel::shell {

// Something that the phone's store sells.
struct StoreProduct {
  struct Metadata {
    std::string localizedPriceString;  // "US$0.99"
    std::string localizedPrice;        // as a decimal number: "0.99"
    std::string isoCurrencyCode, localizedTitle;
  };

  std::string id;
  Metadata metadata;
  std::string receipt;  // of the transaction that is pending; empty: none
};

// What the phone's store tells the app.
class IPurchaseServiceListener {
 public:
  virtual ~IPurchaseServiceListener() = default;

  virtual void OnInitialized() = 0;
  virtual void OnInitializeFailed(const std::string& reason) = 0;

  // The player was charged. What is not complete comes again after each start, until it is confirmed.
  enum class Processing { Complete, Pending, Failed };
  virtual Processing ProcessPurchase(const StoreProduct& product) = 0;
  virtual void OnPurchaseFailed(const StoreProduct& product, const std::string& reason) = 0;
};

// The phone's store for purchases in apps. All but Initialize and Stop need it to be initialised.
class IPurchaseService {
 public:
  virtual ~IPurchaseService() = default;

  struct Configuration {
    std::vector<std::string> subscriptions, consumables;  // by id
    std::string publicKey;                                // Base64; what receipts are checked with
  };
  // In place of a start that is under way. The listener hears how it ends, and all that follows.
  virtual void Initialize(Configuration configuration, IPurchaseServiceListener& listener) = 0;
  virtual void Stop() = 0;  // it hears no more

  // None when the store doesn't know it.
  virtual const StoreProduct* FindProduct(const std::string& id) const = 0;
  virtual void InitiatePurchase(const std::string& id) = 0;
  virtual void ConfirmPendingPurchase(const std::string& id) = 0;
  // Brings what was bought before, and is still open, to the listener.
  virtual void RestoreTransactions() = 0;

  // Not every store can put one subscription in the place of another.
  virtual bool HasUpgrades() const = 0;
  virtual void UpgradeDowngradeSubscription(const std::string& oldId, const std::string& newId) = 0;
};

}  // namespace tidewheel::shell
