/*
 * Derives what the lobby's views show from one flat list of nodes, and runs the scroll that brings
 * a game into view. Both observers hand a choosing function to Observe, which applies it to the
 * list and passes a result on only when it differs from the last. A scroll first cancels the one
 * before it, then awaits the handler in _scrollToNode with the path to the game, and at last the
 * caller's step.
 */
#include "shell/lobby/lobby_node_manager.h"

#include <algorithm>

namespace tidewheel::shell {

Stream<LobbyNodeManager::NodeList> LobbyNodeManager::ObserveChildren(std::string name) const {
  return Observe([this, name = std::move(name)](const NodeList& nodes) {
    NodeList children;
    std::ranges::copy_if(nodes, std::back_inserter(children), [&](const GalleryNode& node) {
      return node.parent == name && _views.CanCreate(node);
    });
    return children;
  });
}

Stream<LobbyNodeManager::NodeList> LobbyNodeManager::ObserveGames() const {
  return Observe([this](const NodeList& nodes) {
    NodeList games;
    for (const GalleryNode& node : nodes) {
      for (const std::string& game : _views.GamesOf(node)) {
        if (_views.CanPlay(game)) games.push_back({game, LobbyNodeType::GameEntranceSmall, ""});
      }
    }
    return games;
  });
}

Stream<LobbyNodeManager::NodeList> LobbyNodeManager::Observe(
    std::function<NodeList(const NodeList& nodes)> choose) const {
  // Starts without a value, which equals no list, so the first result passes even when it is
  // empty.
  auto isNew = [last = std::optional<NodeList>()](const NodeList& now) mutable {
    if (last == now) return false;
    last = now;
    return true;
  };
  return _nodes.Nodes().Values().Map(std::move(choose)).Filter(std::move(isNew));
}

Subscription LobbyNodeManager::ScrollToGame(std::string game, Step afterScroll) {
  CancelScrollToGame();
  _scrolling = std::make_shared<CancelSource>();
  ScrollToGameAsync(std::move(game), std::move(afterScroll), _scrolling->Token()).Forget();
  // The handle holds its own source: ending an old handle late can't stop a newer scroll.
  return Subscription::AtEnd([scrolling = _scrolling] { scrolling->Cancel(); });
}

Task<> LobbyNodeManager::ScrollToGameAsync(std::string game, Step afterScroll, CancelToken token) {
  co_await _scrollToNode(PathOf(std::move(game)), token);
  // The handler may return normally after a cancel; without this check the step would still run.
  token.ThrowIfCancelled();
  co_await afterScroll(token);
}

std::vector<std::string> LobbyNodeManager::PathOf(std::string game) const {
  const NodeList& nodes = _nodes.Nodes().Current();
  auto node = std::ranges::find_if(nodes, [&](const GalleryNode& each) {
    std::vector<std::string> games = _views.GamesOf(each);
    return std::ranges::find(games, game) != games.end();
  });
  std::vector<std::string> path{std::move(game)};
  // Climbs by parent names until one belongs to no node. Game "a" in group "g" under "root" gives
  // {"a", "g"}.
  while (node != nodes.end()) {
    path.push_back(node->name);
    node = std::ranges::find(nodes, node->parent, &GalleryNode::name);
  }
  return path;
}

}  // namespace tidewheel::shell
