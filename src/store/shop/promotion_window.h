#pragma once

#include "account/items/assets_view.h"
#include "engine/controls/button.h"
#include "store/purchase_data_source.h"
#include "store/purchase_manager.h"
#include "widgets/looks/value_views.h"

namespace tidewheel::store {

// One product of an offer. All of its texts may be missing.
class PromotionItem : public Component {
 public:
  // It can't be bought after its end; 0: there is none.
  void SetData(const PromotionProductInfo& info, int64_t endTime);

  Handler<void(PromotionProductInfo)> ClickPurchase;

 private:
  void ShowAmounts(const PromotionProductInfo& info);

  Ref<Text> txtPrice, txtVP, txtSales, countdown;
  std::vector<Ref<Text>> txtItemSales;
  // Either of them shows what it brings.
  std::vector<account::GiftAssets> assets;
  Ref<Text> txtCoinCount, txtOriginCoinCount, txtGemCount, txtOriginGemCount;
  Ref<Button> purcahseBtn;
  Injected<PurchaseManager> _purchaseManager;

  Subscriptions _bindings;

  BOOST_DESCRIBE_CLASS(PromotionItem, (Component), (), (),
                       (txtPrice, txtVP, txtSales, countdown, txtItemSales, assets, txtCoinCount,
                        txtOriginCoinCount, txtGemCount, txtOriginGemCount, purcahseBtn, _purchaseManager))
};

// An offer with its products. It goes when the server takes the offer away.
class PromotionWindow : public Component {
 private:
  void Started() override;
  void UpdateAll(const std::optional<PurchaseGiftData>& data);
  void ShowEnd(int64_t endTime);
  Task<> PurchaseAsync(PromotionProductInfo info);

  std::string giftName;
  std::vector<Ref<PromotionItem>> promotionItems;
  // These may be missing.
  Ref<Text> countDownText;
  Ref<Object> expiredHint;
  Ref<widgets::MetaDataView> metaDataView;
  // The server has accepted a purchase; the player has all that it brings.
  SceneEvent<> purchaseCompleted, purchaseEventsRunCompleted;
  Injected<PurchaseDataSource> _source;
  Injected<PurchaseManager> _purchaseManager;

  Subscription _countDown;

  BOOST_DESCRIBE_CLASS(PromotionWindow, (Component), (), (),
                       (giftName, promotionItems, countDownText, expiredHint, metaDataView, purchaseCompleted,
                        purchaseEventsRunCompleted, _source, _purchaseManager))
};

// Reminds a player who has lost all of his best day.
class BankruptOfferMetaView : public widgets::MetaDataView {
 public:
  void SetData(const Json& metadata) override;

 private:
  Ref<Text> description;

  BOOST_DESCRIBE_CLASS(BankruptOfferMetaView, (MetaDataView), (), (), (description))
};

}  // namespace tidewheel::store
