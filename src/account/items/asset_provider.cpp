#include "account/items/asset_provider.h"

#include "core/text/localize_manager.h"

namespace tidewheel::account {

Sprite AssetProvider::GetIconByAssetName(std::string_view assetName,
                                         const std::vector<core::NameSprite>& customIcons) const {
  std::string resName = _infos.GetResName(assetName);
  auto custom = std::ranges::find(customIcons, resName, &core::NameSprite::name);
  return custom == customIcons.end() ? GetIconByResName(resName) : custom->sprite;
}

Sprite AssetProvider::GetIconByResName(std::string_view resName) const {
  const Sprite* icon = _icons ? _icons->Find(resName) : nullptr;
  return icon ? *icon : Sprite();
}

std::string AssetProvider::GetDescription(std::string_view assetName) const {
  return core::Localized("Asset/description_" + _infos.GetResName(assetName));
}

}  // namespace tidewheel::account
