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
  icon->SetSprite(_assets->GetIconByAssetName(item->Name, icons));
  _amount = core::SubscribeToText(item->AmountStringObservable(), *amount);
  if (name) name->SetText(_assets->GetName(item->Name));
  if (description) description->SetText(_assets->GetDescription(item->Name));
}

void InventoryListView::Started() {
  auto show = [this](const std::vector<OwnedItem>& items) {
    if (emptyHint) emptyHint->SetActive(items.empty());
    Show(items);
  };
  _inventory->ItemsObservable().Values().Subscribe(show).EndWith(*this);
}

void InventoryWindow::Show(const std::vector<OwnedItem>& items) {
  Set(items);
  Select(items.empty() ? nullptr : items.front());
}

void InventoryWindow::SetData(InventoryListItemView& cell, const OwnedItem& item) {
  cell.SetData(item);
  Object& object = cell.GetObject();
  if (Object* frame = core::FindSceneObject(object, selectFrame)) frame->SetActive(item == _selected);
  core::SetOnClickListener(object.GetNeeded<Button>(), {*this, [this, item] { Select(item); }});
}

void InventoryWindow::Select(const OwnedItem& item) {
  _selected = item;
  detail->GetObject().SetActive(item != nullptr);
  if (item) detail->SetData(item);
  Refresh();
}

}  // namespace tidewheel::store
