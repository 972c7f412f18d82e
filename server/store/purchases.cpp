// Receipts, free packs and orders: the ways by which a product comes to a player.
#include <algorithm>

#include "engine/base/address.h"
#include "engine/json/record.h"
#include "engine/platform/hash.h"
#include "server/account/accounts.h"
#include "server/account/player.h"
#include "server/account/words.h"
#include "server/bank/daily_wheel.h"
#include "server/base/events.h"
#include "server/base/features.h"
#include "server/line/unheard.h"
#include "server/store/catalogue.h"
#include "server/store/member_card.h"
#include "server/store/promotions.h"
#include "server/store/vip.h"
#include "server/videos/videos.h"

namespace tidewheel::server {
namespace {

constexpr int64_t longestOnItsWay = 30 * secondsOfDay;              // a charge
constexpr int64_t longestUnheard = 3600;                            // the end of an offer, on a bad line
constexpr std::string_view windowOfSold = "AssetsWindow_Purchase";  // of what answers no receipt

void SumUp(const Json& sum, const Json& amounts) {
  for (auto [name, amount] : amounts.Members()) Raise(sum, name, amount.Integer());
}

// Gives the event that tells him. `display` is its window, where the client doesn't choose one by itself.
Json Give(Casino& casino, const Json& assets, std::string_view display = {}) {
  bool isMoney = true;
  for (auto [name, amount] : assets.Members()) {
    if (!IsCurrency(casino, name)) isMoney = false;
    Add(casino, std::string(name), "purchases", amount.Integer());
  }
  if (isMoney && display.empty()) return Event("change_balance", assets);
  return Event("change_assets", Json::Object({{"display", display}, {"assets", assets}}));
}

Json AllOf(Casino& casino, const Product& product, bool isSale) {
  const Json assets = AssetsOf(casino, product, isSale);
  SumUp(assets, product.data["extra_assets"]);
  if (casino.Kept("player")["vip"]["vip_level"].Integer() > 0) SumUp(assets, product.data["vip_assets"]);
  return assets;
}

// Adds to how often he has bought a pack since it was last free; gives that.
int CountPack(Casino& casino, const Product& pack, int more) {
  const Json kept = casino.Kept("purchases");
  if (kept["times"].IsNone()) kept.Set("times", Json::Object());
  Raise(kept["times"], pack.data["sku"].Text(), more);
  return FromJson<int>(kept["times"][pack.data["sku"].Text()]);
}

void Subscribe(Casino& casino, const Product& period) {
  const Json kept = casino.Kept("purchases");
  const int64_t from = std::max(casino.Now(), FromJson<int64_t>(kept["subscription"]["expire_at"]));
  const int64_t end = from + period.data["days"].Integer() * secondsOfDay;
  const Json since = from > casino.Now() ? kept["subscription"]["since"] : Json(from);
  kept.Set("subscription",
           Json::Object(
               {{"card", period.group}, {"sku", period.data["sku"]}, {"since", since}, {"expire_at", end}}));
  casino.After(static_cast<double>(end - casino.Now()), "store/catalogue", "subscription");
  DeliverDailyOfCard(casino);
}

// Books what is paid for, as he was offered it, and gives the events that tell him. Those that answer a
// receipt have windows of their own; all others need a `display`.
Json Sell(Casino& casino, const Product& product, const std::string& pack, std::string_view display = {}) {
  const bool isSale = pack == "sale" || IsSaleOn(casino);
  const Json events = Json::Array({product.kind == Product::Kind::replay
                                       ? TurnWheelAgain(casino, product.data)
                                       : Give(casino, AllOf(casino, product, isSale), display)});
  const std::vector<Json> gifts = AddVipPoints(casino, product.data["vp"].Integer());
  events.Append(VipEvent(casino));
  if (!gifts.empty()) {
    const Json reward = Json::Object();
    for (const Json& gift : gifts) SumUp(reward, gift);
    const Json given = Give(casino, reward.Copy(), display);
    reward.Set("message", InHisLanguage(casino, casino.data["store"]["vip_message"]));
    events.Append(display.empty() ? Event("render_vip_up_reward", Json::Object({{"vip_up_reward", reward}}))
                                  : given);
    events.Append(FreeBonusEvent(casino));
  }

  if (product.kind == Product::Kind::pack) CountPack(casino, product, 1);
  if (product.kind == Product::Kind::period) Subscribe(casino, product);
  if (product.kind == Product::Kind::promotion)
    AppendAll(events, EventList(UseOffer(casino, product.group, pack)));
  events.Append(Event("update_purchase_data", Catalogue(casino)));
  return events;
}

Json ReadIfJson(const std::string& text) {
  try {
    return Json::Parse(text);
  } catch (const JsonError&) {
    return {};
  }
}

// By one of the last addresses that it was called by. Without one, nobody else would take the charge.
bool IsOfThisHouse(Casino& casino, const std::string& address) {
  const std::string host(HostOf(address));
  return host.empty() || !casino.Shared("hosts")[host].IsNone();
}

// The receipts are those of the simulated phone: no money has moved, and there is no store to ask.
Json TakeReceipt(Casino& casino, const Call& call) {
  const Json receipt = ReadIfJson(call.Field("receipt")),
             record = ReadIfJson(call.fields["purchase_info"].Text());
  if (receipt["transaction_id"].Text().empty())
    throw Refusal(422, "no receipt", ErrorEvent("receipt_taken_later"));
  const Product product = FindProduct(casino, receipt["product_id"].Text(), "receipt_taken_later");

  const std::string id = receipt["transaction_id"].Text();
  const Json transaction = casino.Shared("transactions/" + id), credited = casino.Kept("credited");
  const Json answer = Events({Event("purchase_completed")});
  if (transaction.Size() > 0) {
    if (casino.IsStrict()) return answer;  // what he has since signed in with may hold it
    AppendAll(answer["events"], credited[id].Copy());
    AppendAll(answer["events"], StoreEvents(casino));  // the rest of that may be out of date
    return WithHoldings(casino, answer);
  }

  if (!IsOfThisHouse(casino, record["server_url"].Text())) throw Refusal(422, "a charge of another house");

  // It may have waited until somebody else has signed in on the device.
  const auto payer = FromJson<PlayerId>(record["user_id"]);
  const bool isOwn = payer == casino.player || !SharesDevice(casino, payer);
  Casino& buyer = isOwn ? casino : casino.As(payer);
  transaction.Set("player", buyer.player);

  // Who was charged during the sale has its amounts, also when the receipt comes late.
  std::string pack = record["pack"].Text();
  if (pack == "sale" && casino.Now() >= SaleEnd(buyer) + longestOnItsWay) pack.clear();
  const Json events = Sell(buyer, product, pack, isOwn ? "" : windowOfSold);
  if (isOwn) {
    AppendAll(answer["events"], events);
    credited.Set(id, events.Copy());
  } else {
    Tell(buyer, events);
  }
  return answer;
}

// What he was shown when he tapped, as far as the call names it.
std::string PackIn(Casino& casino, const Call& call, const Product& product) {
  const std::string before = PackOf(casino, product, longestUnheard);
  return call.fields["pack"] == Json(before) ? before : PackOf(casino, product);
}

Json GiveFreePack(Casino& casino, const Call& call) {
  const Product pack = FindProduct(casino, call.Field("product_id"));
  const Json before = Event("update_purchase_data", Catalogue(casino));
  if (CountPack(casino, pack, -purchasesForFreePack) < 0) throw Refusal(422, "not free", before);
  return Events({Event("purchase_completed"),
                 Give(casino, AllOf(casino, pack, PackIn(casino, call, pack) == "sale")),
                 Event("update_purchase_data", Catalogue(casino))});
}

// Shared("orders/<id>") has the player, and Kept("orders") what he was offered, {"sku", "pack"}, until it is
// paid.
Json TakeOrder(Casino& casino, const Call& call) {
  const Product product = FindProduct(casino, call.Field("product_id"));
  bool isOffered = false;
  for (Json channel : casino.data["store"]["current_pays"])
    isOffered |= channel == Json(call.Field("sub_type"));
  if (!isOffered) throw Refusal(422, "no such channel", Event("channel_unavailable"));

  const std::string id = MakeSecret(8);
  casino.Shared("orders/" + id).Set("player", casino.player);
  casino.Kept("orders").Set(
      id, Json::Object({{"sku", product.data["sku"]}, {"pack", PackIn(casino, call, product)}}));
  return Events({Event("render_url", Json::Object({{"url", casino.url + "/pay/" + id}}))});
}

void CloseOrder(Casino& casino, const std::string& id) {
  if (!casino.Kept("orders").RemoveMember(id)) throw Refusal(404, "no such order");
  casino.ForgetShared("orders/" + id);
}

// Opening the page counts as paying.
Answer PayOrder(Casino& house, const Call& call) {
  const std::string id = call.path.substr(call.path.rfind('/') + 1);
  const Json player = house.Shared("orders/" + id)["player"];
  if (player.IsNone()) throw Refusal(404, "no such order");
  Casino& casino = house.As(player.Integer());
  const Json order = casino.Kept("orders")[id].Copy();
  // As it was once kept, that was all, or there was "is_sale".
  const Json sku = order.IsObject() ? order["sku"] : order;
  const std::string pack = order["is_sale"] == true ? "sale" : order["pack"].Text();
  const Product product = FindProduct(casino, sku.Text());
  CloseOrder(casino, id);
  Tell(casino, Sell(casino, product, pack, windowOfSold));
  return Answer::Page("<!doctype html><title>Paid</title><p>Thank you! Go back to the game.</p>");
}

Json CheckOrders(Casino& casino, const Call&) {
  if (casino.Kept("orders").Size() > 0) return Events({ErrorEvent("order_not_paid")});
  return WithHoldings(casino, Events({}));
}

// Whether they have changed since he was last told for sure.
bool NotePrices(Casino& casino, const Json& catalogue) {
  const std::string now = HashOf(catalogue.Write());
  const Json kept = casino.Kept("purchases"), before = kept["prices"];
  kept.Set("prices", now);
  return before != Json(now);
}

void OpenStore(Casino& casino, const Occasion& occasion) {
  const Json kept = casino.Kept("purchases");
  casino.Forget("credited");
  if (kept["sale_end"].IsNone()) {  // a newcomer's
    const int64_t seconds = casino.data["store"]["sale"]["seconds"].Integer();
    kept.Set("sale_end", casino.Now() + seconds);
    casino.After(static_cast<double>(seconds), "store/catalogue", "sale");
  }
  const Json catalogue = Catalogue(casino);
  NotePrices(casino, catalogue);
  occasion.events.Append(Event("set_purchase_data", catalogue));
  AppendAll(occasion.events, OfferEvents(casino));
}

}  // namespace

void AddStore(Features& features) {
  features.On(Moment::signedIn, OpenStore);
  features.On(Moment::listening, [](Casino& casino, const Occasion& occasion) {
    const Json catalogue = Catalogue(casino);
    if (NotePrices(casino, catalogue)) occasion.events.Append(Event("update_purchase_data", catalogue));
  });
  features.On(Moment::midnight, [](Casino& casino, const Occasion& occasion) {
    occasion.events.Append(Event("update_purchase_data", Catalogue(casino)));
    AppendAll(occasion.events, OfferEvents(casino));
  });
  features.On(Moment::reworded, [](Casino& casino, const Occasion& occasion) {
    occasion.events.Append(Event("update_purchase_data", Catalogue(casino)));
  });
  // Only now, so that he sees what a charge of an earlier run brings.
  features.On(Moment::inLobby, [](Casino& casino, const Occasion& occasion) {
    occasion.events.Append(Event("init_purchase", PurchaseConfiguration(casino)));
  });
  features.On(Moment::played, [](Casino& casino, const Occasion&) {
    if (Json offer = WatchCoins(casino); !offer.IsNone()) Tell(casino, offer);
  });
  features.Add("timer store/catalogue", [](Casino& casino, const Call&) {
    casino.Push(casino.player, Event("update_purchase_data", Catalogue(casino)));
    return Json();
  });

  features.Add("POST iap_purchases/process_iap", TakeReceipt);
  features.Add("POST iap_purchases/free", GiveFreePack);
  features.Add("POST orders", TakeOrder);
  features.Add("GET orders/check", CheckOrders);
  features.Add("DELETE orders/*", [](Casino& casino, const Call& call) {
    CloseOrder(casino, call.Part(1));
    return Events({});
  });
  features.Add("GET /pay/*", PayOrder);
  features.Add("GET inventory", [](Casino& casino, const Call&) {
    const Json answer = Events({InventoryEvent(casino)});
    TellBalance(casino, answer["events"]);
    if (casino.IsStrict()) return answer;
    // His game asks when an answer was lost or overtaken, which may have been that to a purchase, or to more
    // room for films.
    AppendAll(answer["events"], StoreEvents(casino));
    answer["events"].Append(QuotaEvent(casino));
    return answer;
  });
}

}  // namespace tidewheel::server
