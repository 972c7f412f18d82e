#pragma once

#include "account/items/assets_view.h"
#include "account/store_windows.h"
#include "engine/controls/button.h"
#include "engine/ui/graphics/image.h"
#include "store/purchase_manager.h"
#include "widgets/lists/scroll_container.h"

// The lists of the store's packs and bundles, and their cells.
namespace tidewheel::store {

using account::StoreProductType;

// A pack of coins or gems. Who has bought it often enough gets the next one free.
class PurchaseListItem : public Component {
 public:
  void SetData(const StoreProductInfo& info);
  // The later in its list, the richer its picture.
  void SetType(StoreProductType type, int index);
  // During a sale it wears that in place of its own tag.
  void SetPromotion(bool isPromotion);

 private:
  void Created() override;
  const Sprite* FindPicture(std::string_view name) const { return pictures->Find(name); }

  Ref<Button> buyButton, freeButton;
  Ref<Text> price, amount, amountBefore, vip, gemsVip, timesText, tagText;
  Ref<Object> points;  // around `vip`
  std::vector<Ref<Object>> timesMarks;
  Ref<account::AssetsView> extraAssets;
  Ref<Image> icon, tagBackground;
  std::shared_ptr<const SpriteAtlas> pictures;  // "coin0", …, "gem0", …; one for each tag, and "promotion"
  Injected<PurchaseManager> _purchaseManager;

  StoreProductInfo _info;
  Subscription _price;

  BOOST_DESCRIBE_CLASS(PurchaseListItem, (Component), (), (),
                       (buyButton, freeButton, price, amount, amountBefore, vip, points, gemsVip, timesText,
                        tagText, timesMarks, extraAssets, icon, tagBackground, pictures, _purchaseManager))
};

class PurchaseList : public widgets::ScrollContainer<PurchaseListItem> {
 public:
  void SetPromotion(bool isPromotion);
  Object& GetCellView(RecyclingList& list, int index) override;

  StoreProductType type = StoreProductType::Coin;

 private:
  bool _isPromotion = false;

  BOOST_DESCRIBE_CLASS(PurchaseList, (ScrollContainer), (), (), ())
};

// A bundle of items.
class PurchaseListItem_Item : public Component {
 public:
  void SetData(const StoreProductInfoV1& item);

 private:
  Ref<Button> buyButton;
  Ref<Text> price, vip;
  Ref<account::AssetsView> assets;
  Ref<account::AssetsView> vipAssets;  // may be missing
  Injected<PurchaseManager> _purchaseManager;

  Subscription _price;

  BOOST_DESCRIBE_CLASS(PurchaseListItem_Item, (Component), (), (),
                       (buyButton, price, vip, assets, vipAssets, _purchaseManager))
};

class PurchaseList_Item : public widgets::ScrollContainer<PurchaseListItem_Item> {
  BOOST_DESCRIBE_CLASS(PurchaseList_Item, (ScrollContainer), (), (), ())
};

}  // namespace tidewheel::store
