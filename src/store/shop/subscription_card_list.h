#pragma once

#include "engine/controls/button.h"
#include "engine/inject/injected.h"
#include "engine/lists/recycling_list_view.h"
#include "engine/ui/graphics/image.h"
#include "engine/ui/graphics/text.h"
#include "store/purchase_manager.h"

namespace tidewheel::store {

// A subscription, with a button for each period that it can be bought for.
class SubscriptionCardItem : public ListCell<SubscriptionCard> {
 public:
  void SetData(const SubscriptionCard& card) override;

 private:
  void ShowState(const SubscriptionCard& card);
  void ShowPeriod(const SubscriptionCard& card, size_t index);

  Ref<Image> typeIcon;
  Ref<Text> des, expireText;
  // One of each for a period.
  std::vector<Ref<Button>> purchaseButtons;
  std::vector<Ref<Text>> priceTexts, vipTexts;
  std::map<std::string, Sprite> stringSprite;  // by the names of cards
  Injected<PurchaseManager> _purchaseManager;

  Subscriptions _prices;

  BOOST_DESCRIBE_CLASS(SubscriptionCardItem, (ListCell<SubscriptionCard>), (), (),
                       (typeIcon, des, expireText, purchaseButtons, priceTexts, vipTexts, stringSprite,
                        _purchaseManager))
};

class SubscriptionCardList : public RecyclingListView<SubscriptionCard> {
  BOOST_DESCRIBE_CLASS(SubscriptionCardList, (RecyclingListView<SubscriptionCard>), (), (), ())
};

}  // namespace tidewheel::store
