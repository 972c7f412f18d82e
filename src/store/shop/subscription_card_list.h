#pragma once

#include "engine/controls/button.h"
#include "engine/ui/graphics/image.h"
#include "engine/ui/graphics/text.h"
#include "store/purchase_manager.h"
#include "widgets/lists/scroll_container.h"

namespace tidewheel::store {

// A subscription, with a button for each period that it can be bought for.
class SubscriptionCardItem : public Component {
 public:
  void SetData(const SubscriptionCard& card);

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

  BOOST_DESCRIBE_CLASS(SubscriptionCardItem, (Component), (), (),
                       (typeIcon, des, expireText, purchaseButtons, priceTexts, vipTexts, stringSprite,
                        _purchaseManager))
};

class SubscriptionCardList : public widgets::ScrollContainer<SubscriptionCardItem> {
  BOOST_DESCRIBE_CLASS(SubscriptionCardList, (ScrollContainer), (), (), ())
};

}  // namespace tidewheel::store
