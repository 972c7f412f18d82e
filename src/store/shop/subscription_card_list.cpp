#include "store/shop/subscription_card_list.h"

#include "core/scene/scene_objects.h"
#include "core/scene/stream_binding.h"
#include "core/text/localize_manager.h"
#include "core/time/date_time.h"
#include "widgets/lists/fixed_row.h"

namespace tidewheel::store {

void SubscriptionCardItem::SetData(const SubscriptionCard& card) {
  if (auto icon = stringSprite.find(card.name); icon != stringSprite.end()) typeIcon->SetSprite(icon->second);
  des->SetText(card.description);
  ShowState(card);

  _prices.Clear();
  widgets::LayOver(purchaseButtons, card.product_infos,
                   [&](Button&, auto&, size_t i) { ShowPeriod(card, i); });
}

void SubscriptionCardItem::ShowState(const SubscriptionCard& card) {
  expireText->GetObject().SetActive(card.subscribing);
  if (!card.subscribing) return;
  std::tm end = core::ToDateTime(card.expire_at);
  std::string date = fmt::format("{:04}-{:02}-{:02}", end.tm_year + 1900, end.tm_mon + 1, end.tm_mday);
  expireText->SetText(core::Localized(
      card.auto_renew ? "Widgets/renew_subscription" : "Widgets/no_renew_subscription", {{"{N1}", date}}));
}

void SubscriptionCardItem::ShowPeriod(const SubscriptionCard& card, size_t index) {
  const ProductInfo& product = card.product_infos[index];
  bool hasTag = index < card.tags.size(), hasPoints = index < card.real_vips.size();
  if (!hasTag || !hasPoints) LogWarning(LogName(), "{} has no name, or no VIP points", product.sku);

  std::string period = hasTag ? "/" + core::Localized(card.tags[index]) : "";
  auto prices = _purchaseManager->PriceObservable(product).Map(
      [period](const std::string& price) { return price + period; });
  core::SubscribeToText(prices, *priceTexts.at(index)).EndWith(_prices);
  core::SetTextAndVisible(*vipTexts.at(index), hasPoints ? fmt::format("+{}", card.real_vips[index]) : "");
  core::SetOnClickListener(*purchaseButtons[index], [this, product, oldSku = card.current_sku] {
    _purchaseManager->SubscriptionAsync(product, oldSku).Forget();
  });
}

}  // namespace tidewheel::store
