/*
 * Fills the cells of the store's lists and starts purchases from them. `PurchaseList` gives each
 * pack its place and type, from which the cell finds its picture. A pack's cell keeps its data in
 * `_info`, which the clicks and the sale's stream read later; a bundle's cell gives its click a
 * copy instead.
 */
#include "store/shop/purchase_list.h"

#include "core/scene/scene_objects.h"
#include "core/scene/stream_binding.h"
#include "core/text/localize_manager.h"

namespace tidewheel::store {

void PurchaseListItem::Created() {
  // Bound once for the cell's whole life, not in `SetData`. The handlers read `_info` when
  // clicked, so they buy the pack that the cell shows by then.
  buyButton->Clicked().Subscribe([this] { _purchaseManager->PurchaseAsync(_info).Forget(); }).EndWith(*this);
  freeButton->Clicked().Subscribe([this] { _purchaseManager->FreePurchase(_info); }).EndWith(*this);
}

void PurchaseListItem::SetData(const ListedPack& pack) {
  // Stored before anything else, since `ShowPicture` and `ShowTag` read it.
  const StoreProductInfo& info = _info = pack.info;
  buyButton->GetObject().SetActive(!info.IsFree());
  freeButton->GetObject().SetActive(info.IsFree());
  timesText->SetText(core::Localized(info.IsFree() ? "Widgets/purchase_item_collect"
                                                   : "Widgets/purchase_item_get_for_free"));
  // With `times` 2 the first two marks light up; a number beyond the row lights them all.
  for (int i = 0; i < std::ssize(timesMarks); ++i) timesMarks[i]->SetActive(i < info.times);

  _price = core::SubscribeToText(_purchaseManager->PriceObservable(info), *price);
  amount->SetText(info.amount);
  // The old amount is struck through, and left out when it is no different.
  amountBefore->SetText(info.amount == info.amount_before ? "" : "<s>" + info.amount_before);
  vip->SetText(info.vip);
  points->SetActive(!info.vip.empty());
  extraAssets->Set(info.extra_assets);
  ShowPicture(pack);
  _promotion = _source->IsStorePromotion().Subscribe([this](bool runs) { ShowTag(runs); });
}

// With pictures up to "coin5", the pack at place 7 tries "coin7" and "coin6" and then gets
// "coin5".
void PurchaseListItem::ShowPicture(const ListedPack& pack) {
  bool isGem = pack.type == StoreProductType::Gem;
  const Sprite* picture = nullptr;
  // A list that is longer than the row of pictures goes on with the last one.
  for (int place = pack.place; !picture && place >= 0; --place)
    picture = FindPicture(fmt::format("{}{}", isGem ? "gem" : "coin", place));
  if (picture) icon->SetSprite(*picture);
  core::SetTextAndVisible(*gemsVip, isGem ? _info.gems_vip : "");
}

void PurchaseListItem::ShowTag(bool isPromotion) {
  std::string tag = isPromotion ? "promotion" : _info.tag;
  tagBackground->GetObject().SetActive(!tag.empty());
  const Sprite* picture = FindPicture(tag);
  // A tag without a picture still has its text; only the image is switched off.
  tagBackground->SetOn(picture);
  if (picture) tagBackground->SetSprite(*picture);
  tagText->SetText(isPromotion ? _info.sales : core::Localized(tag));
}

void PurchaseList::SetItems(const std::vector<StoreProductInfo>& packs) {
  std::vector<ListedPack> listed;
  // The size before the pack is added is its place: 0, 1, 2 and so on.
  for (const StoreProductInfo& each : packs) listed.push_back({each, type, static_cast<int>(listed.size())});
  // Named in full because this class's `SetItems` hides the one it inherits.
  RecyclingListView::SetItems(listed);
}

void PurchaseListItem_Item::SetData(const StoreProductInfoV1& item) {
  assets->Set(item.assets);
  if (vipAssets) vipAssets->Set(item.vip_assets);
  vip->SetText(item.vip);
  _price = core::SubscribeToText(_purchaseManager->PriceObservable(item), *price);
  // The item is captured by value, as it must outlast this call.
  core::SetOnClickListener(*buyButton, [this, item] { _purchaseManager->PurchaseAsync(item).Forget(); });
}

}  // namespace tidewheel::store
