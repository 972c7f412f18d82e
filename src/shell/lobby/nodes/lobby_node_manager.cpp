/*
 * Chooses from the lobby's nodes what its views can show, and runs the scroll to a game's tile.
 * The observers give Observe a function that it applies to each new list, and to the current one
 * again when content comes late. CanShow and GamesIn go down the tree by parent names, which ends
 * because the data source takes in no circles. The scroll itself is the work of the handler from
 * SetScrollToNode; here it gets its token and the step that follows.
 */
#include "shell/lobby/nodes/lobby_node_manager.h"

#include <algorithm>

#include "engine/stream/combine.h"
#include "shell/lobby/nodes/node_container_view.h"

namespace tidewheel::shell {

Stream<LobbyNodeManager::NodeList> LobbyNodeManager::ObserveChildren(std::string name) const {
  return Observe([this, name = std::move(name)](const NodeList& nodes) {
    NodeList children;
    std::ranges::copy_if(nodes, std::back_inserter(children), [&](const GalleryNode& node) {
      return node.parent == name && CanShow(node, nodes);
    });
    return children;
  });
}

bool LobbyNodeManager::CanShow(const GalleryNode& node, const NodeList& nodes) const {
  if (!_views.CanCreate(node)) return false;
  // The prefab can't be null here, since CanCreate has just found it.
  bool isContainer = _views.GetPrefab(node)->Get<NodeContainerView>();
  // Goes down recursively, so a container that holds only empty containers is left out as well.
  return !isContainer || std::ranges::any_of(nodes, [&](const GalleryNode& each) {
    return each.parent == node.name && CanShow(each, nodes);
  });
}

Stream<LobbyNodeManager::NodeList> LobbyNodeManager::ObserveGames() const {
  return Observe([this](const NodeList& nodes) {
    NodeList games;
    for (const GalleryNode& node : nodes) {
      for (const std::string& game : _views.GamesOf(node)) {
        // Groups are resolved into their games. Type and parent are the same for all, so moving a
        // game to another node changes the result only if the order changes.
        if (_views.CanPlay(game)) games.push_back({game, LobbyNodeType::GameEntranceSmall, ""});
      }
    }
    return games;
  });
}

std::vector<std::string> LobbyNodeManager::GamesIn(const GalleryNode& node) const {
  std::vector<std::string> games = _views.GamesOf(node);
  for (const GalleryNode& each : _nodes.Nodes().Current()) {
    // Own games come first, then those of the children in list order. LobbyListView notes the
    // first one as the player's place.
    if (each.parent == node.name) std::ranges::move(GamesIn(each), std::back_inserter(games));
  }
  return games;
}

Stream<LobbyNodeManager::NodeList> LobbyNodeManager::Observe(
    std::function<NodeList(const NodeList& nodes)> choose) const {
  // Distinct doesn't compare lists.
  auto isNew = [last = std::optional<NodeList>()](const NodeList& now) mutable {
    if (last == now) return false;
    last = now;
    return true;
  };
  // With content that comes late, more can be shown.
  const auto again = _resources.CameLate().Map([this](auto) { return _nodes.Nodes().Current(); });
  // The filter comes after the choice: late content that changes nothing in the result causes no
  // update. The first result passes even when empty, which LobbyEmptyView needs to show its hint.
  return Merge(_nodes.Nodes().Values(), again).Map(std::move(choose)).Filter(std::move(isNew));
}

Subscription LobbyNodeManager::ScrollToGame(Object& tile, Step afterScroll) {
  CancelScrollToGame();
  _scrolling = std::make_shared<CancelSource>();
  ScrollToGameAsync(tile, std::move(afterScroll), _scrolling->Token()).Forget();
  // The handle shares the source of its own scroll, so it can't cancel one that was started later.
  return Subscription::AtEnd([scrolling = _scrolling] { scrolling->Cancel(); });
}

Task<> LobbyNodeManager::ScrollToGameAsync(Ref<Object> tile, Step afterScroll, CancelToken token) {
  co_await _scrollToNode(tile, token);
  // A cancelled scroll may still return normally, and the step must not run then.
  token.ThrowIfCancelled();
  co_await afterScroll(token);
}

}  // namespace tidewheel::shell
