#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/stream/property.h"
#include "shell/lobby/games/game_asset_provider.h"

namespace tidewheel::shell {

// The prizes that climb on games of the lobby, and the groups of games that share one. A game outside of all
// groups may have its own.
class GroupJackpotDataSource : public Scoped {
 public:
  // Reads the groups from the content, lobby/groups.json.
  GroupJackpotDataSource(Catalog& catalog, GameAssetProvider& assets);

  // Those of a group, in the order in which they show. None when there is no such group.
  std::vector<std::string> GetGameNames(std::string_view group) const;
  // The prize that counts for a game; none when there is none.
  std::optional<std::string> TryGetJackpotName(std::string_view game) const;

  // What it stands at: now, then 20 times a second. At each moment it is the same for all who watch it; 0
  // when there is no such prize.
  Stream<int64_t> JackpotValueObservable(const std::string& jackpot);

 private:
  struct Group {
    std::string name;
    std::vector<std::string> gameNames;
    std::optional<JackpotInfo> jackpot;
    BOOST_DESCRIBE_CLASS(Group, (), (name, gameNames, jackpot), (), ())
  };
  const JackpotInfo* Find(std::string_view jackpot) const;

  GameAssetProvider& _assets;
  std::vector<Group> _groups;
  std::map<std::string, double> _phases;  // how far each was when the game started, in seconds
  Property<double> _time;                 // in real seconds, for all prizes
};

}  // namespace tidewheel::shell
