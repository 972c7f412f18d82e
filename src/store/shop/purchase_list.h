#pragma once

#include "account/items/assets_view.h"
#include "account/store_windows.h"
#include "engine/controls/button.h"
#include "engine/lists/recycling_list_view.h"
#include "engine/ui/graphics/image.h"
#include "store/purchase_data_source.h"
#include "store/purchase_manager.h"

// The lists of the store's packs and bundles, and their cells.
namespace tidewheel::store {

using account::StoreProductType;

// A pack of coins or gems. The later in its list, the richer its picture.
struct ListedPack {
  StoreProductInfo info;
  StoreProductType type = StoreProductType::Coin;
  int place = 0;
};

// Who has bought a pack often enough gets the next one free.
class PurchaseListItem : public ListCell<ListedPack> {
 public:
  void SetData(const ListedPack& pack) override;

 private:
  void Created() override;
  void ShowPicture(const ListedPack& pack);
  // During a sale it wears that in place of its own tag.
  void ShowTag(bool isPromotion);
  const Sprite* FindPicture(std::string_view name) const { return pictures->Find(name); }

  Ref<Button> buyButton, freeButton;
  Ref<Text> price, amount, amountBefore, vip, gemsVip, timesText, tagText;
  Ref<Object> points;  // around `vip`
  std::vector<Ref<Object>> timesMarks;
  Ref<account::AssetsView> extraAssets;
  Ref<Image> icon, tagBackground;
  std::shared_ptr<const SpriteAtlas> pictures;  // "coin0", …, "gem0", …; one for each tag, and "promotion"
  Injected<PurchaseManager> _purchaseManager;
  Injected<PurchaseDataSource> _source;

  StoreProductInfo _info;
  Subscription _price, _promotion;

  BOOST_DESCRIBE_CLASS(PurchaseListItem, (ListCell<ListedPack>), (), (),
                       (buyButton, freeButton, price, amount, amountBefore, vip, points, gemsVip, timesText,
                        tagText, timesMarks, extraAssets, icon, tagBackground, pictures, _purchaseManager,
                        _source))
};

class PurchaseList : public RecyclingListView<ListedPack> {
 public:
  void SetItems(const std::vector<StoreProductInfo>& packs);

 private:
  StoreProductType type = StoreProductType::Coin;

  BOOST_DESCRIBE_CLASS(PurchaseList, (RecyclingListView<ListedPack>), (), (), (type))
};

// A bundle of items.
class PurchaseListItem_Item : public ListCell<StoreProductInfoV1> {
 public:
  void SetData(const StoreProductInfoV1& item) override;

 private:
  Ref<Button> buyButton;
  Ref<Text> price, vip;
  Ref<account::AssetsView> assets;
  Ref<account::AssetsView> vipAssets;  // may be missing
  Injected<PurchaseManager> _purchaseManager;

  Subscription _price;

  BOOST_DESCRIBE_CLASS(PurchaseListItem_Item, (ListCell<StoreProductInfoV1>), (), (),
                       (buyButton, price, vip, assets, vipAssets, _purchaseManager))
};

class PurchaseList_Item : public RecyclingListView<StoreProductInfoV1> {
  BOOST_DESCRIBE_CLASS(PurchaseList_Item, (RecyclingListView<StoreProductInfoV1>), (), (), ())
};

}  // namespace tidewheel::store
