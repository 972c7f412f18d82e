#include "account/items/assets_view.h"

#include "account/items/asset_view.h"
#include "core/scene/scene_objects.h"
#include "core/text/number_text.h"

namespace tidewheel::account {

void AssetsView::Set(const net::Assets& assets) {
  core::DestroyChildren(*group);
  for (const auto& [name, amount] : assets) {
    if (amount == 0) continue;
    _objects->Create<IAssetView>(*cell, group.Get())
        .Set(name, _assets->GetIconByAssetName(name, customIcons), amount);
  }
}

void AssetsTextView::Set(const net::Assets& assets) {
  std::string lines;
  for (const auto& [name, amount] : assets) {
    if (amount != 0) lines += _assets->GetName(name) + ": " + core::ToFormatNumber(amount) + '\n';
  }
  text->SetText(lines);
}

void GiftAssets::Set(const std::string& normal, const std::string& before) const {
  if (normalTxt) normalTxt->SetText(normal);
  if (normalBeforeTxt) normalBeforeTxt->SetText(before);
}

}  // namespace tidewheel::account
