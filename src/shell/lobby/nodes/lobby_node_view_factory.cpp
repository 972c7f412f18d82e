/*
 * Finds the template for a node and decides whether the node can be shown. KeyOf makes the
 * template's key from type and name, and GetPrefab looks it up and keeps what it finds. CanCreate
 * asks for the template and for CanPlay on the games from GamesOf. Create relies on the template
 * being there, so it must follow a successful CanCreate or GetPrefab.
 */
#include "shell/lobby/nodes/lobby_node_view_factory.h"

#include <algorithm>
#include <array>

#include "engine/base/log.h"
#include "engine/object/world.h"
#include "shell/lobby/nodes/node_view.h"

namespace tidewheel::shell {

Object* LobbyNodeViewFactory::GetPrefab(const GalleryNode& node) {
  const std::string key = KeyOf(node);
  // A reference into the map, so the assignment below fills the entry. A miss leaves it empty, and
  // the next call asks the catalog again.
  std::shared_ptr<Object>& kept = _templates[key];
  if (!kept && _catalog.Has(ContentKind::Template, key)) {
    std::shared_ptr<Object> found = _catalog.GetTemplate(key);
    if (found && found->Get<NodeView>()) kept = found;
  }
  return kept.get();
}

std::string LobbyNodeViewFactory::KeyOf(const GalleryNode& node) const {
  if (node.type == LobbyNodeType::Default) return "lobby/" + node.name;
  if (node.type == LobbyNodeType::PromotionEntrance)
    return std::string("lobby/") + LobbyNodeType::EntranceLoader;
  if (IsGroup(node)) return "lobby/" + node.type + "-" + node.name;
  if (IsGame(node)) {
    std::string own = "games/" + node.name + "/" + node.type;
    // Asked anew on each call: once the catalog has the game's own template, the key changes from
    // "lobby/game_entrance" to "games/<name>/game_entrance", whatever was kept under the first.
    if (_catalog.Has(ContentKind::Template, own)) return own;
  }
  return "lobby/" + node.type;
}

bool LobbyNodeViewFactory::CanCreate(const GalleryNode& node) {
  if (!GetPrefab(node)) {
    LogWarning("LobbyNodeViewFactory", "no prefab. type:{} name:{}", node.type, node.name);
    return false;
  }
  std::vector<std::string> games = GamesOf(node);
  // all_of is true for no games, so an empty group has to be ruled out by itself. Other nodes
  // without games need only their template. One game that can't be played hides its whole group.
  return (!games.empty() || !IsGroup(node)) &&
         std::ranges::all_of(games, [this](const std::string& game) { return CanPlay(game); });
}

std::vector<std::string> LobbyNodeViewFactory::GamesOf(const GalleryNode& node) const {
  if (IsGame(node)) return {node.name};
  return IsGroup(node) ? _groups.GetGameNames(node.name) : std::vector<std::string>();
}

bool LobbyNodeViewFactory::CanPlay(const std::string& game) {
  const GameAsset* asset = _assets.Find(game);
  auto isLeftOut = [this](const std::string& key) { return _resources.IsLeftOut(key); };
  // The null check must stay first, as the array reads from the asset.
  if (!asset || !_scenes.ContainsScene(game) ||
      std::ranges::any_of(std::array{asset->machine, asset->entranceBg, asset->entranceBgSmall}, isLeftOut)) {
    LogWarning("LobbyNodeViewFactory", "no asset or scene :{}", game);
    return false;
  }
  return _games.GetLobbyGameInfo(game) != nullptr;
}

Object& LobbyNodeViewFactory::Create(const GalleryNode& node, Object& parent) {
  Object& view = World::Get().Copy(*GetPrefab(node), &parent);
  SetNodeViewData(view, node.name);
  return view;
}

}  // namespace tidewheel::shell
