#include "store/shop/purchase_list.h"

#include "core/scene/scene_objects.h"
#include "core/scene/stream_binding.h"
#include "core/text/localize_manager.h"

namespace tidewheel::store {

void PurchaseListItem::Created() {
  buyButton->Clicked().Subscribe([this] { _purchaseManager->PurchaseAsync(_info).Forget(); }).EndWith(*this);
  freeButton->Clicked().Subscribe([this] { _purchaseManager->FreePurchase(_info.sku); }).EndWith(*this);
}

void PurchaseListItem::SetData(const StoreProductInfo& info) {
  Scope::Enter own(GetScope());
  _info = info;
  buyButton->GetObject().SetActive(!info.IsFree());
  freeButton->GetObject().SetActive(info.IsFree());
  timesText->SetText(core::Localized(info.IsFree() ? "Widgets/purchase_item_collect"
                                                   : "Widgets/purchase_item_get_for_free"));
  for (int i = 0; i < std::ssize(timesMarks); ++i) timesMarks[i]->SetActive(i < info.times);

  _price = core::SubscribeToText(_purchaseManager->PriceObservable(info), *price);
  amount->SetText(info.amount);
  amountBefore->SetText(info.amount == info.amount_before ? "" : "<s>" + info.amount_before);
  vip->SetText(info.vip);
  points->SetActive(!info.vip.empty());
  extraAssets->Set(info.extra_assets);
}

void PurchaseListItem::SetType(StoreProductType type, int index) {
  bool isGem = type == StoreProductType::Gem;
  const Sprite* picture = nullptr;
  // A list that is longer than the row of pictures goes on with the last one.
  for (; !picture && index >= 0; --index)
    picture = FindPicture(fmt::format("{}{}", isGem ? "gem" : "coin", index));
  if (picture) icon->SetSprite(*picture);
  core::SetTextAndVisible(*gemsVip, isGem ? _info.gems_vip : "");
}

void PurchaseListItem::SetPromotion(bool isPromotion) {
  std::string tag = isPromotion ? "promotion" : _info.tag;
  tagBackground->GetObject().SetActive(!tag.empty());
  const Sprite* picture = FindPicture(tag);
  tagBackground->SetOn(picture);
  if (picture) tagBackground->SetSprite(*picture);
  tagText->SetText(isPromotion ? _info.sales : core::Localized(tag));
}

void PurchaseList::SetPromotion(bool isPromotion) {
  _isPromotion = isPromotion;
  Refresh();
}

Object& PurchaseList::GetCellView(RecyclingList& list, int index) {
  Object& cell = ScrollContainer::GetCellView(list, index);
  auto& pack = cell.GetNeeded<PurchaseListItem>();
  pack.SetType(type, index);
  pack.SetPromotion(_isPromotion);
  return cell;
}

void PurchaseListItem_Item::SetData(const StoreProductInfoV1& item) {
  Scope::Enter own(GetScope());
  assets->Set(item.assets);
  if (vipAssets) vipAssets->Set(item.vip_assets);
  vip->SetText(item.vip);
  _price = core::SubscribeToText(_purchaseManager->PriceObservable(item), *price);
  core::SetOnClickListener(*buyButton, [this, item] { _purchaseManager->PurchaseAsync(item).Forget(); });
}

}  // namespace tidewheel::store
