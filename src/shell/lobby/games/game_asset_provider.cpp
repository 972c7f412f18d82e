/*
 * Reads a game's asset from the catalog once and hands out pointers into _assets, where entries
 * are never removed. Get is Find with an error logged when there is none.
 */
#include "shell/lobby/games/game_asset_provider.h"

#include "engine/base/log.h"

namespace tidewheel::shell {

const GameAsset* GameAssetProvider::Get(std::string_view game) {
  const GameAsset* asset = Find(game);
  if (!asset) LogError("GameAssetProvider", "no game entrance asset for {}", game);
  return asset;
}

const GameAsset* GameAssetProvider::Find(std::string_view game) {
  auto found = _assets.find(game);
  if (found == _assets.end()) {
    std::string key = fmt::format("games/{}/game", game);
    Json data = _catalog.Has(ContentKind::Data, key) ? _catalog.GetData(key) : Json();
    if (data.IsNone()) return nullptr;
    // Entered before parsing, so damaged data leaves an empty entry and is neither parsed nor
    // logged here again. A missing asset gets no entry and is looked up each time.
    found = _assets.emplace(game, std::nullopt).first;
    try {
      found->second = FromJson<GameAsset>(data);
    } catch (const JsonError& fault) {
      LogError("GameAssetProvider", "{}: {}", key, fault.what());
    }
  }
  return found->second ? &*found->second : nullptr;
}

}  // namespace tidewheel::shell
