#pragma once

#include "account/items/asset_info_data_source.h"
#include "core/scene/scene_values.h"
#include "engine/content/catalog.h"

namespace tidewheel::account {

// What assets look like and what they are called. Their icons are those of the content's "account/assets", by
// resource name.
class AssetProvider : public Scoped {
 public:
  AssetProvider(const AssetInfoDataSource& infos, Catalog& catalog)
      : _infos(infos), _icons(catalog.Get<Icons>("account/assets")) {}

  // Those that a view has of its own, also by resource name, go before the common ones. None when there is no
  // icon for it.
  Sprite GetIconByAssetName(std::string_view assetName,
                            const std::vector<core::NameSprite>& customIcons = {}) const;
  Sprite GetIconByResName(std::string_view resName) const;

  // In the player's language.
  std::string GetName(std::string_view assetName) const { return _infos.GetName(assetName); }
  std::string GetDescription(std::string_view assetName) const;

 private:
  using Icons = std::shared_ptr<const SpriteAtlas>;

  const AssetInfoDataSource& _infos;
  Icons _icons;
};

}  // namespace tidewheel::account
