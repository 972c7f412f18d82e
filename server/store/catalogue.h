#pragma once

#include "server/base/casino.h"

// What the house sells: the content's store.json. A product there has "sku", "price", "vp" (its VIP points)
// and "assets"; perhaps "extra_assets", and "vip_assets" for VIP players.
//
// Kept("purchases") has "sale_end", "times" by sku, "subscription", "daily_bought" (a
// day), "peak" and "is_bankrupt". Kept("credited") has what he was told of each charge since he signed in.
namespace tidewheel::server {

struct Product {
  enum class Kind { pack, bundle, period, promotion, replay };
  Kind kind;
  std::string group;  // "coins", the name of a card or of an offer, …
  Json data;
};
// Refuses the call when there is none, with the text of this term.
Product FindProduct(Casino& casino, const std::string& sku, const char* otherwise = "not_sold");
constexpr int purchasesForFreePack = 4;

// What he is offered now, or was so many seconds ago: "sale", or the day of a daily offer. It comes back with
// the receipt, or the call.
std::string PackOf(Casino& casino, const Product& product, int64_t ago = 0);

// Its "assets", with what a sale adds to those of a pack.
Json AssetsOf(Casino& casino, const Product& product, bool isSale);
int64_t SaleEnd(Casino& casino);
bool IsSaleOn(Casino& casino);

// The members of "init_purchase", and of "set_purchase_data" or "update_purchase_data".
Json PurchaseConfiguration(Casino& casino);
Json Catalogue(Casino& casino);

// All that the store tells, as it is now: for who may last have heard something old.
Json StoreEvents(Casino& casino);

}  // namespace tidewheel::server
