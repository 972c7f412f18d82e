#pragma once

#include "account/items/asset_provider.h"
#include "engine/inject/injected.h"
#include "engine/ui/graphics/text.h"
#include "net/balance_data.h"
#include "shell/resources/game_object_factory.h"

namespace tidewheel::account {

// Shows assets with their amounts, in the order in which they come: a cell for each. Those of which there are
// 0 are left out.
class AssetsView : public Component {
 public:
  // In place of those before.
  void Set(const net::Assets& assets);

 private:
  Ref<Object> group;  // holds the cells
  Ref<Object> cell;   // has an IAssetView
  std::vector<core::NameSprite> customIcons;
  Injected<AssetProvider> _assets;
  Injected<shell::GameObjectFactory> _objects;

  BOOST_DESCRIBE_CLASS(AssetsView, (Component), (), (), (group, cell, customIcons, _assets, _objects))
};

// The same, but a line for each.
class AssetsTextView : public Component {
 public:
  void Set(const net::Assets& assets);

 private:
  Ref<Text> text;
  Injected<AssetProvider> _assets;

  BOOST_DESCRIBE_CLASS(AssetsTextView, (Component), (), (), (text, _assets))
};

// How much of an asset an offer gives, and how much it was before. Each label may be missing.
struct GiftAssets {
  std::string tagName;  // the asset's name
  Ref<Text> normalTxt, normalBeforeTxt;

  void Set(const std::string& normal, const std::string& before) const;
};
BOOST_DESCRIBE_STRUCT(GiftAssets, (), (tagName, normalTxt, normalBeforeTxt))

}  // namespace tidewheel::account
