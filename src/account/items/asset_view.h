#pragma once

#include "account/items/asset_provider.h"
#include "engine/controls/button.h"
#include "engine/inject/injected.h"
#include "engine/ui/graphics/alpha_group.h"
#include "engine/ui/graphics/image.h"
#include "engine/ui/graphics/text.h"

namespace tidewheel::account {

// A cell that shows so much of an asset.
class IAssetView {
 public:
  virtual ~IAssetView() = default;
  virtual void Set(const std::string& assetName, const Sprite& iconSprite, int64_t value) = 0;
};

class AssetView : public Component, public IAssetView {
 public:
  void Set(const std::string& assetName, const Sprite& iconSprite, int64_t value) override;

 private:
  bool unit = false;  // the short form: 12.3K
  Ref<Image> icon;
  Ref<Text> amount;

  BOOST_DESCRIBE_CLASS(AssetView, (Component), (), (), (unit, icon, amount))
};

// The same with a name, and a button that tells what the asset is for: in a bubble over all windows, until
// the player presses anywhere.
class AssetView_Info : public AssetView {
 public:
  void Set(const std::string& assetName, const Sprite& iconSprite, int64_t value) override;

 private:
  void Created() override;
  Task<> ShowInfoAsync();

  Ref<Text> name, description;
  Ref<Button> info;
  Ref<AlphaGroup> bubble;  // on a canvas of its own
  Injected<AssetProvider> _assets;

  BOOST_DESCRIBE_CLASS(AssetView_Info, (AssetView), (), (), (name, description, info, bubble, _assets))
};

}  // namespace tidewheel::account
