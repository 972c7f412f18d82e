#pragma once

#include "engine/stream/property.h"
#include "shell/bridges/purchase_service.h"
#include "store/products.h"

namespace tidewheel::store {

// The game's side of the phone's store. A charge stays pending there until it is confirmed, so none is lost
// on its way to the server.
class InAppPurchaseSdk : public Scoped, private shell::IPurchaseServiceListener {
 public:
  class IListener {
   public:
    virtual ~IListener() = default;

    // Around each attempt, however it ends. The latter also follows a charge of an earlier run.
    virtual void OnPurchaseStarted() = 0;
    virtual void OnPurchaseCompleted() = 0;

    virtual void OnPurchasePending(const std::string& productId, const std::string& receipt) = 0;
    virtual void OnPurchaseError_NotInitialized() = 0;
    virtual void OnPurchaseError_NoProduct() = 0;
    virtual void OnPurchaseError_PurchaseFailed(const std::string& error) = 0;
  };

  InAppPurchaseSdk(shell::IPurchaseService& service, IListener& listener)
      : _service(service), _listener(listener) {}
  ~InAppPurchaseSdk() override { _service.Stop(); }

  // Once it has started, this is ignored.
  void Initialize(const InitPurchaseData& data);
  void RetryInitialize();
  bool IsInitialized() const { return _isInitialized.Current(); }

  // Where the store hasn't started, these try that again, and wait so many real seconds for it.
  float PurchaseTimeOutSeconds = 0;
  void Purchase(std::string productId) { PurchaseAsync(std::move(productId), {}).Forget(); }
  // In place of the one that he has; empty: none.
  void Subscription(std::string productId, std::string oldProductId) {
    PurchaseAsync(std::move(productId), std::move(oldProductId)).Forget();
  }

  // Whether he has been charged for it, and that isn't confirmed yet.
  bool HasPendingProduct(const std::string& productId) const;
  void ConfirmPendingProduct(const std::string& productId);
  LocalizedPrice ObserveLocalizePrice(std::string productId) const;
  // None while the store doesn't know it.
  const shell::StoreProduct::Metadata* GetMetaData(const std::string& productId) const;

 private:
  Task<> PurchaseAsync(std::string productId, std::string oldProductId);

  void OnInitialized() override;
  void OnInitializeFailed(const std::string& reason) override;
  Processing ProcessPurchase(const shell::StoreProduct& product) override;
  void OnPurchaseFailed(const shell::StoreProduct& product, const std::string& reason) override;

  shell::IPurchaseService& _service;
  IListener& _listener;
  std::optional<shell::IPurchaseService::Configuration> _configuration;
  Property<bool> _isInitialized;
};

}  // namespace tidewheel::store
