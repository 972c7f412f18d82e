#pragma once

#include <map>
#include <optional>
#include <string>
#include <vector>

#include "account/current_user.h"
#include "engine/json/record.h"

// What the store sells, as the server tells it. Times are the server's.
namespace tidewheel::store {

struct ProductInfo {
  std::string sku;    // its id, in the phone's store too
  std::string price;  // see PurchaseManager::PriceObservable
  std::string pack;   // goes back to the server with the receipt
};
BOOST_DESCRIBE_STRUCT(ProductInfo, (), (sku, price, pack))

// A pack of coins or gems.
struct StoreProductInfo : ProductInfo {
  std::string vip, sales, tag, gems_vip, amount, amount_before;
  int times = 0;  // that he has bought it since it was last free
  net::Assets extra_assets;

  bool IsFree() const { return times >= 4; }
};
BOOST_DESCRIBE_STRUCT(StoreProductInfo, (ProductInfo),
                      (vip, sales, tag, gems_vip, amount, amount_before, times, extra_assets))

// A bundle of items.
struct StoreProductInfoV1 : ProductInfo {
  std::string vip;
  net::Assets assets, vip_assets;
};
BOOST_DESCRIBE_STRUCT(StoreProductInfoV1, (ProductInfo), (vip, assets, vip_assets))

struct GiftAssetInfo {
  std::string name;
  int64_t amount = 0, amount_before = 0;
};
BOOST_DESCRIBE_STRUCT(GiftAssetInfo, (), (name, amount, amount_before))

// One of the products of an offer.
struct PromotionProductInfo : ProductInfo {
  int64_t vip = 0;
  std::string sales;
  int64_t coin = 0, coin_amount_before = 0, gem = 0, gem_amount_before = 0;
  std::vector<GiftAssetInfo> assets;
};
BOOST_DESCRIBE_STRUCT(PromotionProductInfo, (ProductInfo),
                      (vip, sales, coin, coin_amount_before, gem, gem_amount_before, assets))

// Another turn of the daily wheel.
struct WheelPurchaseData : ProductInfo {
  int multiple = 0, vip = 0;
};
BOOST_DESCRIBE_STRUCT(WheelPurchaseData, (ProductInfo), (multiple, vip))

struct SubscriptionCard {
  std::string name, description;
  // One of each for each period that can be bought.
  std::vector<ProductInfo> product_infos;
  std::vector<std::string> tags;
  std::vector<int> real_vips;

  bool subscribing = false, auto_renew = false;
  int64_t expire_at = 0;
  std::string current_sku;
};
BOOST_DESCRIBE_STRUCT(SubscriptionCard, (),
                      (name, description, product_infos, tags, real_vips, subscribing, auto_renew, expire_at,
                       current_sku))

// What the pay channels say of themselves. The fourth says nothing.
struct PeiDescription {
  std::string method1, method2, method3;
};
BOOST_DESCRIBE_STRUCT(PeiDescription, (), (method1, method2, method3))

struct InitPurchaseIdsData {
  std::vector<std::string> subscriptions, consumables;
};
BOOST_DESCRIBE_STRUCT(InitPurchaseIdsData, (), (subscriptions, consumables))

// How things are paid for.
struct InitPurchaseData {
  InitPurchaseIdsData ids;
  std::string base64_key;                 // of the phone's store
  std::vector<std::string> current_pays;  // the channels beside it: "method1" to "method4"
  PeiDescription iap_descriptions;
  float init_purchase_time_out = 60;  // seconds that a purchase waits for the phone's store to start
  bool open_subscription = true;
};
BOOST_DESCRIBE_STRUCT(InitPurchaseData, (),
                      (ids, base64_key, current_pays, iap_descriptions, init_purchase_time_out,
                       open_subscription))

struct BalanceDataWithMessage {
  int64_t coin = 0, gem = 0;
  std::string message;
};
BOOST_DESCRIBE_STRUCT(BalanceDataWithMessage, (), (coin, gem, message))

// Prize wheels that come with a purchase. Of each wheel: where it stops, its values, and their assets.
struct WheelBonusData {
  std::vector<int> results;
  std::vector<std::vector<std::string>> reels, reels_name;
  account::ChangeAssetsData _assets;
};
BOOST_DESCRIBE_STRUCT(WheelBonusData, (), (results, reels, reels_name, _assets))

}  // namespace tidewheel::store
