#pragma once

#include "shell/lobby/nodes/lobby_node_data_source.h"
#include "shell/lobby/nodes/lobby_node_view_factory.h"

namespace tidewheel::shell {

// The tree of nodes for the views of one lobby scene: only what can be shown.
class LobbyNodeManager : public Scoped {
 public:
  using NodeList = LobbyNodeDataSource::NodeList;

  LobbyNodeManager(LobbyNodeDataSource& nodes, LobbyNodeViewFactory& views, const ResManager& resources)
      : _nodes(nodes), _views(views), _resources(resources) {}

  // The children of a node, in their order: now, then whenever they have changed. Containers that would be
  // empty are left out.
  Stream<NodeList> ObserveChildren(std::string name) const;
  // All games of the lobby as if they were alone in it, wherever they lie. One that it has twice is there
  // twice.
  Stream<NodeList> ObserveGames() const;

  // The games that a node shows, itself or below it.
  std::vector<std::string> GamesIn(const GalleryNode& node) const;

  // It stays while the player is in a game.
  LobbyNodeDataSource::Place& LastPlace() const { return _nodes.LastPlace; }

  // Brings the tile of a game into view, and then runs the step. Both are given up when the handle goes, by
  // the next scroll, and by CancelScrollToGame.
  using Step = Handler<void(CancelToken token)>;
  Subscription ScrollToGame(Object& tile, Step afterScroll);
  void CancelScrollToGame() { _scrolling->Cancel(); }
  // How that is done.
  using Scroll = Handler<void(Ref<Object> tile, CancelToken token)>;
  void SetScrollToNode(Scroll scroll) { _scrollToNode = std::move(scroll); }

 private:
  Task<> ScrollToGameAsync(Ref<Object> tile, Step afterScroll, CancelToken token);
  bool CanShow(const GalleryNode& node, const NodeList& nodes) const;
  Stream<NodeList> Observe(std::function<NodeList(const NodeList& nodes)> choose) const;

  LobbyNodeDataSource& _nodes;
  LobbyNodeViewFactory& _views;
  const ResManager& _resources;
  Scroll _scrollToNode;
  std::shared_ptr<CancelSource> _scrolling = std::make_shared<CancelSource>();
};

}  // namespace tidewheel::shell
