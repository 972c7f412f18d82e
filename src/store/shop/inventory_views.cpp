/*
 * Shows what the player owns, kept up to date by streams from the inventory. The list hands each
 * new set of items to the virtual `Show`; the window overrides it to choose an item as well, and
 * shows that one in `detail`, which is the same kind of cell as in a list.
 */
#include "store/shop/inventory_views.h"

#include "core/scene/scene_objects.h"
#include "core/scene/stream_binding.h"
#include "core/text/number_text.h"

namespace tidewheel::store {

void InventoryItemAmountView::Started() {
  auto texts =
      _inventory->ObserveAmount(assetName).Map([](int64_t count) { return core::ToFormatNumber(count); });
  core::SubscribeToText(texts, *amount).EndWith(*this);
}

void InventoryListItemView::SetData(const OwnedItem& item) {
  Scope::Enter own(GetScope());
  core::SetSpriteAndVisible(*icon, _assets->GetIconByAssetName(item->Name, icons));
  // A cell is used again for other items. Assigning here replaces the former item's subscription,
  // which would otherwise go on writing its amount into this cell.
  _amount = core::SubscribeToText(item->AmountStringObservable(), *amount);
  if (name) name->SetText(_assets->GetName(item->Name));
  if (description) description->SetText(_assets->GetDescription(item->Name));
}

void InventoryListView::Started() {
  RecyclingListView::Started();
  auto show = [this](const std::vector<OwnedItem>& items) {
    if (emptyHint) emptyHint->SetActive(items.empty());
    Show(items);
  };
  _inventory->ItemsObservable().Values().Subscribe(show).EndWith(*this);
}

void InventoryWindow::Started() {
  Tapped().Subscribe([this](const OwnedItem& item) { Choose(item); }).EndWith(*this);
  InventoryListView::Started();
}

void InventoryWindow::Show(const std::vector<OwnedItem>& items) {
  SetItems(items);
  // Each new list puts the choice back on its first item; an empty one gives null, which hides the
  // pane.
  Choose(items.empty() ? nullptr : items.front());
}

void InventoryWindow::Choose(const OwnedItem& item) {
  detail->GetObject().SetActive(item != nullptr);
  if (item) detail->SetData(item);
  // Items are compared by pointer, so two entries of the same name are still told apart.
  Select([item](const OwnedItem& each) { return each == item; });
}

}  // namespace tidewheel::store
