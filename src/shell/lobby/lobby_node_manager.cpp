#include "shell/lobby/lobby_node_manager.h"

#include <algorithm>

namespace tidewheel::shell {

Stream<LobbyNodeManager::NodeList> LobbyNodeManager::ObserveChildren(std::string name) const {
  auto children = [this, name = std::move(name)](const NodeList& nodes) {
    NodeList found;
    std::ranges::copy_if(nodes, std::back_inserter(found), [&](const GalleryNode& node) {
      return node.parent == name && _views.CanCreate(node);
    });
    return found;
  };
  auto isNew = [last = std::optional<NodeList>()](const NodeList& now) mutable {
    if (last == now) return false;
    last = now;
    return true;
  };
  return _nodes.Nodes().Values().Map(std::move(children)).Filter(std::move(isNew));
}

Stream<LobbyNodeManager::GameList> LobbyNodeManager::ObserveGames() const {
  return _nodes.Nodes().Values().Map([this](const NodeList& nodes) { return GamesIn(nodes); });
}

LobbyNodeManager::GameList LobbyNodeManager::GamesIn(const NodeList& nodes) const {
  GameList games;
  auto add = [&](const std::string& name) {
    if (_views.CanPlay(name)) games.push_back(_games.GetLobbyGameInfo(name));
  };
  for (const GalleryNode& node : nodes) {
    if (IsGame(node)) add(node.name);
    if (IsGroup(node)) std::ranges::for_each(_groups.GetGameNames(node.name), add);
  }
  return games;
}

Subscription LobbyNodeManager::ScrollToGame(std::string game, Step afterScroll) {
  CancelScrollToGame();
  _scrolling = CancelSource();
  ScrollToGameAsync(std::move(game), std::move(afterScroll), _scrolling.Token()).Forget();
  return Subscription::AtEnd([scrolling = _scrolling] { scrolling.Cancel(); });
}

Task<> LobbyNodeManager::ScrollToGameAsync(std::string game, Step afterScroll, CancelToken token) {
  co_await _scrollToNode(PathOf(game), token);
  token.ThrowIfCancelled();
  co_await afterScroll(token);
}

LobbyNodeManager::NodeList LobbyNodeManager::PathOf(std::string_view game) const {
  const NodeList& nodes = _nodes.Nodes().Current();
  auto node = std::ranges::find_if(nodes, [&](const GalleryNode& each) {
    if (!IsGroup(each)) return each.name == game;
    std::vector<std::string> games = _groups.GetGameNames(each.name);
    return std::ranges::find(games, game) != games.end();
  });
  NodeList path;
  while (node != nodes.end()) {
    path.push_back(*node);
    node = std::ranges::find(nodes, node->parent, &GalleryNode::name);
  }
  return path;
}

}  // namespace tidewheel::shell
