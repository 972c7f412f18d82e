#include "store/in_app_purchase_sdk.h"

#include "engine/base/log.h"
#include "engine/task/waits.h"

namespace tidewheel::store {

void InAppPurchaseSdk::Initialize(const InitPurchaseData& data) {
  if (IsInitialized()) return LogWarning(LogName(), "already initialized");
  _configuration = {data.ids.subscriptions, data.ids.consumables, data.base64_key};
  RetryInitialize();
}

void InAppPurchaseSdk::RetryInitialize() {
  if (!_configuration) return LogWarning(LogName(), "the server hasn't said what there is to buy");
  _service.Initialize(*_configuration, *this);
}

void InAppPurchaseSdk::OnInitialized() {
  _isInitialized.Set(true);
  _service.RestoreTransactions();
}

void InAppPurchaseSdk::OnInitializeFailed(const std::string& reason) {
  LogError(LogName(), "the phone's store doesn't start: {}", reason);
}

Task<> InAppPurchaseSdk::PurchaseAsync(std::string productId, std::string oldProductId) {
  _listener.OnPurchaseStarted();
  if (!IsInitialized()) {
    LogError(LogName(), "{} is wanted before the phone's store has started", productId);
    RetryInitialize();
    double end = Time::Real() + PurchaseTimeOutSeconds;
    while (!IsInitialized() && Time::Real() < end) co_await NextFrame();
  }
  if (!IsInitialized()) {
    _listener.OnPurchaseCompleted();
    co_return _listener.OnPurchaseError_NotInitialized();
  }
  bool isChange = !oldProductId.empty();
  if (!GetMetaData(productId) || (isChange && !GetMetaData(oldProductId))) {
    LogError(LogName(), "the phone's store doesn't know {}",
             GetMetaData(productId) ? oldProductId : productId);
    _listener.OnPurchaseCompleted();
    co_return _listener.OnPurchaseError_NoProduct();
  }

  LogInfo(LogName(), "purchase of {}", productId);
  if (isChange && _service.HasUpgrades()) {
    _service.UpgradeDowngradeSubscription(oldProductId, productId);
  } else {
    _service.InitiatePurchase(productId);
  }
}

InAppPurchaseSdk::Processing InAppPurchaseSdk::ProcessPurchase(const shell::StoreProduct& product) {
  if (product.receipt.empty()) {
    LogError(LogName(), "{} has no receipt", product.id);
    _listener.OnPurchaseCompleted();
    return Processing::Failed;
  }
  LogInfo(LogName(), "{} is paid", product.id);
  _listener.OnPurchasePending(product.id, product.receipt);
  _listener.OnPurchaseCompleted();
  return Processing::Pending;
}

void InAppPurchaseSdk::OnPurchaseFailed(const shell::StoreProduct& product, const std::string& reason) {
  LogError(LogName(), "the purchase of {} has failed: {}", product.id, reason);
  _listener.OnPurchaseError_PurchaseFailed(reason);
  _listener.OnPurchaseCompleted();
}

bool InAppPurchaseSdk::HasPendingProduct(const std::string& productId) const {
  const shell::StoreProduct* product = IsInitialized() ? _service.FindProduct(productId) : nullptr;
  return product && !product->receipt.empty();
}

void InAppPurchaseSdk::ConfirmPendingProduct(const std::string& productId) {
  if (GetMetaData(productId)) _service.ConfirmPendingPurchase(productId);
}

const shell::StoreProduct::Metadata* InAppPurchaseSdk::GetMetaData(const std::string& productId) const {
  const shell::StoreProduct* product = IsInitialized() ? _service.FindProduct(productId) : nullptr;
  return product ? &product->metadata : nullptr;
}

LocalizedPrice InAppPurchaseSdk::ObserveLocalizePrice(std::string productId) const {
  return _isInitialized.Values().Map([this, productId] {
    const auto* metadata = GetMetaData(productId);
    return metadata ? std::optional(metadata->localizedPriceString) : std::nullopt;
  });
}

}  // namespace tidewheel::store
