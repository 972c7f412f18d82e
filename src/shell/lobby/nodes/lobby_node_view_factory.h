#pragma once

#include "shell/lobby/games/game_info_data_source.h"
#include "shell/lobby/games/group_jackpot_data_source.h"
#include "shell/lobby/nodes/gallery_node.h"
#include "shell/resources/res_manager.h"
#include "shell/scenes/scene_loader.h"

namespace tidewheel::shell {

// Makes the views of the lobby's nodes, from templates in the content's folder "lobby". They are named after
// the node's type, for a group with its name: "game_entrance_group-pearls"; for the type "default" after the
// node alone. A game may bring one of its own, games/<name>/game_entrance. Each has a NodeView at its top.
class LobbyNodeViewFactory : public Scoped {
 public:
  LobbyNodeViewFactory(Catalog& catalog, const ISceneLoader& scenes, GameAssetProvider& assets,
                       const GameInfoDataSource& games, const GroupJackpotDataSource& groups,
                       const ResManager& resources)
      : _catalog(catalog),
        _scenes(scenes),
        _assets(assets),
        _games(games),
        _groups(groups),
        _resources(resources) {}

  // None when there is none.
  Object* GetPrefab(const GalleryNode& node);
  // Whether there is a template, and all that players need for each of its games. If not, that is logged.
  bool CanCreate(const GalleryNode& node);
  bool CanPlay(const std::string& game);
  // The games that it shows, itself or those of its group.
  std::vector<std::string> GamesOf(const GalleryNode& node) const;
  Object& Create(const GalleryNode& node, Object& parent);

 private:
  std::string KeyOf(const GalleryNode& node) const;

  Catalog& _catalog;
  const ISceneLoader& _scenes;
  GameAssetProvider& _assets;
  const GameInfoDataSource& _games;
  const GroupJackpotDataSource& _groups;
  const ResManager& _resources;
  std::map<std::string, std::shared_ptr<Object>> _templates;  // by key; none where there is none yet
};

}  // namespace tidewheel::shell
