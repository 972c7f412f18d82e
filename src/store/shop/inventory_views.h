#pragma once

#include "account/items/asset_provider.h"
#include "account/items/inventory_data_source.h"
#include "engine/inject/injected.h"
#include "engine/lists/recycling_list_view.h"
#include "engine/ui/graphics/image.h"
#include "engine/ui/graphics/text.h"

// The player's items: one amount, a list, or a grid to choose from.
namespace tidewheel::store {

using OwnedItem = std::shared_ptr<account::InventoryItem>;

class InventoryItemAmountView : public Component {
 private:
  void Started() override;

  Ref<Text> amount;
  std::string assetName;
  Injected<account::InventoryDataSource> _inventory;

  BOOST_DESCRIBE_CLASS(InventoryItemAmountView, (Component), (), (), (amount, assetName, _inventory))
};

// An item with its amount as it changes. Its name and description may be missing.
class InventoryListItemView : public ListCell<OwnedItem> {
 public:
  void SetData(const OwnedItem& item) override;

 private:
  Ref<Image> icon;
  Ref<Text> name, amount, description;
  std::vector<core::NameSprite> icons;
  Injected<account::AssetProvider> _assets;

  Subscription _amount;

  BOOST_DESCRIBE_CLASS(InventoryListItemView, (ListCell<OwnedItem>), (), (),
                       (icon, name, amount, description, icons, _assets))
};

// All of them.
class InventoryListView : public RecyclingListView<OwnedItem> {
 protected:
  void Started() override;
  virtual void Show(const std::vector<OwnedItem>& items) { SetItems(items); }

 private:
  Ref<Object> emptyHint;  // may be missing
  Injected<account::InventoryDataSource> _inventory;

  BOOST_DESCRIBE_CLASS(InventoryListView, (RecyclingListView<OwnedItem>), (), (), (emptyHint, _inventory))
};

// The same to choose from, at first the first. A pane tells more of that.
class InventoryWindow : public InventoryListView {
 private:
  void Started() override;
  void Show(const std::vector<OwnedItem>& items) override;
  void Choose(const OwnedItem& item);

  Ref<InventoryListItemView> detail;

  BOOST_DESCRIBE_CLASS(InventoryWindow, (InventoryListView), (), (), (detail))
};

}  // namespace tidewheel::store
