#include "server/store/catalogue.h"

#include <fmt/core.h>

#include "engine/json/record.h"
#include "server/account/words.h"
#include "server/base/events.h"
#include "server/store/promotions.h"
#include "server/store/vip.h"

namespace tidewheel::server {
namespace {

std::vector<Product> AllProducts(Casino& casino) {
  const Json store = casino.data["store"];
  std::vector<Product> all;
  auto add = [&](Product::Kind kind, std::string_view group, const Json& products) {
    for (Json each : products) all.push_back({kind, std::string(group), each});
  };
  for (const char* group : {"coins", "gems"}) add(Product::Kind::pack, group, store[group]);
  add(Product::Kind::bundle, "items", store["items"]);
  for (Json card : store["subscription_cards"])
    add(Product::Kind::period, card["name"].Text(), card["periods"]);
  for (auto [offer, products] : store["promotions"].Members()) add(Product::Kind::promotion, offer, products);
  add(Product::Kind::replay, "wheel", store["wheel"]);
  return all;
}

std::string Plus(const Json& amount, std::string_view unit = {}) {
  return fmt::format("+{}{}", amount.Text(), unit);
}

void DescribePack(Casino& casino, const Product& pack, const Json& info) {
  const char* currency = pack.group == "coins" ? "coin" : "gem";
  const bool isSale = IsSaleOn(casino);
  const Json forVips = pack.data["vip_assets"]["gem"];
  info.Set("amount", Grouped(AssetsOf(casino, pack, isSale)[currency].Integer()));
  info.Set("amount_before", Grouped(pack.data["assets"][currency].Integer()));
  info.Set("sales", Plus(casino.data["store"]["sale"]["percent"], "%"));
  info.Set("gems_vip", forVips.IsNone() ? "" : "VIP " + Plus(forVips));
  const auto times = FromJson<int>(casino.Kept("purchases")["times"][pack.data["sku"].Text()]);
  info.Set("times", times);
  if (times >= purchasesForFreePack) info.Set("vip", "");  // which only money brings
  for (const char* member : {"tag", "extra_assets"}) info.Set(member, pack.data[member]);
}

void DescribePromotion(const Product& product, const Json& info) {
  const int64_t percent = product.data["percent"].Integer();
  info.Set("vip", product.data["vp"]);
  info.Set("sales", Plus(percent, "%"));
  for (auto [currency, amount] : product.data["assets"].Members()) {
    info.Set(currency, amount);
    info.Set(std::string(currency) + "_amount_before", amount.Integer() * 100 / (100 + percent));
  }
}

Json DescribeCard(Casino& casino, const Json& card) {
  const Json held = casino.Kept("purchases")["subscription"];
  const bool isHeld = held["card"] == card["name"] && held["expire_at"].Integer() > casino.Now();
  const Json info = Json::Object({{"name", card["name"]},
                                  {"description", InHisLanguage(casino, card["description"])},
                                  {"subscribing", isHeld},
                                  {"auto_renew", false},
                                  {"expire_at", held["expire_at"]},
                                  {"current_sku", isHeld ? held["sku"] : ""}});
  for (Json period : card["periods"]) {
    ListIn(info, "product_infos").Append(Json::Object({{"sku", period["sku"]}, {"price", period["price"]}}));
    ListIn(info, "tags").Append(period["tag"]);
    ListIn(info, "real_vips").Append(period["vp"]);
  }
  return info;
}

}  // namespace

Product FindProduct(Casino& casino, const std::string& sku, const char* otherwise) {
  for (const Product& product : AllProducts(casino)) {
    if (product.data["sku"] == Json(sku)) return product;
  }
  throw Refusal(422, "no such product", ErrorEvent(otherwise));
}

std::string PackOf(Casino& casino, const Product& product, int64_t ago) {
  const int64_t then = casino.Now() - ago;
  if (product.group == "daily_offer") return std::to_string(then / secondsOfDay);
  return product.kind == Product::Kind::pack && then < SaleEnd(casino) ? "sale" : "";
}

int64_t SaleEnd(Casino& casino) {
  const int64_t seconds = casino.data["store"]["sale"]["seconds"].Integer();
  return KeptTime(casino.Kept("purchases"), "sale_end", casino.Now() + seconds);
}

bool IsSaleOn(Casino& casino) { return casino.Now() < SaleEnd(casino); }

Json AssetsOf(Casino& casino, const Product& product, bool isSale) {
  const Json assets = product.data["assets"].Copy();
  if (!isSale || product.kind != Product::Kind::pack) return assets;
  const int64_t percent = casino.data["store"]["sale"]["percent"].Integer();
  for (auto [name, amount] : assets.Members()) assets.Set(name, amount.Integer() * (100 + percent) / 100);
  return assets;
}

Json PurchaseConfiguration(Casino& casino) {
  const Json ids = Json::Object();
  for (const Product& product : AllProducts(casino)) {
    ListIn(ids, product.kind == Product::Kind::period ? "subscriptions" : "consumables")
        .Append(product.data["sku"]);
  }
  return Json::Object({{"ids", ids}, {"current_pays", casino.data["store"]["current_pays"]}});
}

Json Catalogue(Casino& casino) {
  // Always with the offers' products: a client that gets none has none.
  const Json promotions = Json::Object();
  const Json catalogue = Json::Object({{"shop_end_time", SaleEnd(casino)},
                                       {"sale", casino.data["store"]["sale"]["percent"].Text() + "%"},
                                       {"promotions", promotions}});
  for (const Product& product : AllProducts(casino)) {
    const Json& data = product.data;
    const Json info =
        Json::Object({{"sku", data["sku"]}, {"price", data["price"]}, {"vip", Plus(data["vp"])}});
    info.Set("pack", PackOf(casino, product));
    switch (product.kind) {
      case Product::Kind::pack:
        DescribePack(casino, product, info);
        break;
      case Product::Kind::bundle:
        for (const char* member : {"assets", "vip_assets"}) info.Set(member, data[member]);
        break;
      case Product::Kind::promotion:
        DescribePromotion(product, info);
        break;
      case Product::Kind::period:
      case Product::Kind::replay:
        continue;
    }
    ListIn(product.kind == Product::Kind::promotion ? promotions : catalogue, product.group).Append(info);
  }
  for (Json card : casino.data["store"]["subscription_cards"]) {
    ListIn(catalogue, "subscription_cards").Append(DescribeCard(casino, card));
  }
  return catalogue;
}

Json StoreEvents(Casino& casino) {
  const Json events = Json::Array(
      {VipEvent(casino), FreeBonusEvent(casino), Event("update_purchase_data", Catalogue(casino))});
  AppendAll(events, OfferEvents(casino));
  return events;
}

}  // namespace tidewheel::server
