/*
 * Reads a game's asset from the catalog at the first request and answers later ones from _assets.
 * A miss isn't kept, so the catalog is asked again next time; Get differs from Find by logging it.
 */
#include "shell/lobby/game_asset_provider.h"

namespace tidewheel::shell {

const GameAsset* GameAssetProvider::Get(std::string_view game) {
  const GameAsset* asset = Find(game);
  if (!asset) LogError("GameAssetProvider", "no game entrance asset for {}", game);
  return asset;
}

const GameAsset* GameAssetProvider::Find(std::string_view game) {
  auto found = _assets.find(game);
  if (found != _assets.end()) return &found->second;
  std::string key = fmt::format("games/{}/game", game);
  if (!_catalog.Has(ContentKind::Data, key)) return nullptr;
  Json data = _catalog.GetData(key);
  if (data.IsNone()) return nullptr;
  return &_assets.emplace(game, FromJson<GameAsset>(data)).first->second;
}

}  // namespace tidewheel::shell
