#pragma once

#include <map>
#include <optional>
#include <string>

#include "core/data/record_values.h"
#include "engine/content/catalog.h"

namespace tidewheel::shell {

// A prize that climbs from one value to the other, and then begins anew. It is for the eye only.
struct JackpotInfo {
  int64_t from = 0, to = 0;
  double deltaTime = 60;  // seconds that this takes
};
BOOST_DESCRIBE_STRUCT(JackpotInfo, (), (from, to, deltaTime))

// How a game presents itself outside of its own scene. Pictures are keys of sprites.
struct GameAsset {
  core::LocalizeString title;
  std::string machine;                      // its picture
  std::string entranceBg, entranceBgSmall;  // what that stands on, in the lobby; no larger than the tiles
  core::LocalizeString introduction;        // may be missing
  std::string rankFrontEffect;              // shown in front of its ranking
  std::optional<JackpotInfo> jackpot;
  bool vertical = false;  // played on a standing screen
  bool room = false;      // played with others
};
BOOST_DESCRIBE_STRUCT(GameAsset, (),
                      (title, machine, entranceBg, entranceBgSmall, introduction, rankFrontEffect, jackpot,
                       vertical, room))

// Finds it in the game's own folder of the content: games/<name>/game.json.
class GameAssetProvider : public Scoped {
 public:
  explicit GameAssetProvider(Catalog& catalog) : _catalog(catalog) {}

  // None when there is no such game; Get logs that. It stays as long as this service.
  const GameAsset* Find(std::string_view game);
  const GameAsset* Get(std::string_view game);

 private:
  Catalog& _catalog;
  std::map<std::string, std::optional<GameAsset>, std::less<>> _assets;  // none for a damaged one
};

}  // namespace tidewheel::shell
