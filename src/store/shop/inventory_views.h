#pragma once

#include "account/items/asset_provider.h"
#include "account/items/inventory_data_source.h"
#include "engine/controls/button.h"
#include "engine/inject/injected.h"
#include "engine/ui/graphics/image.h"
#include "engine/ui/graphics/text.h"
#include "widgets/lists/scroll_container.h"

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
class InventoryListItemView : public Component {
 public:
  void SetData(const OwnedItem& item);

 private:
  Ref<Image> icon;
  Ref<Text> name, amount, description;
  std::vector<core::NameSprite> icons;
  Injected<account::AssetProvider> _assets;

  Subscription _amount;

  BOOST_DESCRIBE_CLASS(InventoryListItemView, (Component), (), (),
                       (icon, name, amount, description, icons, _assets))
};

// All of them, in as many columns as the scroller has.
class InventoryListView : public widgets::ScrollContainer<InventoryListItemView> {
 protected:
  void Started() override;
  virtual void Show(const std::vector<OwnedItem>& items) { Set(items); }

 private:
  Ref<Object> emptyHint;  // may be missing
  Injected<account::InventoryDataSource> _inventory;

  BOOST_DESCRIBE_CLASS(InventoryListView, (ScrollContainer), (), (), (emptyHint, _inventory))
};

// The same with cells that are buttons. One is chosen, at first the first; a pane tells more of it.
class InventoryWindow : public InventoryListView {
 private:
  void Show(const std::vector<OwnedItem>& items) override;
  void SetData(InventoryListItemView& cell, const OwnedItem& item) override;
  void Select(const OwnedItem& item);

  Ref<InventoryListItemView> detail;
  std::string selectFrame;  // the path of what marks a cell, below that

  OwnedItem _selected;

  BOOST_DESCRIBE_CLASS(InventoryWindow, (InventoryListView), (), (), (detail, selectFrame))
};

}  // namespace tidewheel::store
