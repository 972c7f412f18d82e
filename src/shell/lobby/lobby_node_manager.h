#pragma once

#include "shell/lobby/lobby_node_data_source.h"
#include "shell/lobby/lobby_node_view_factory.h"

namespace tidewheel::shell {

// The tree of nodes for the views of one lobby scene: only what can be shown.
class LobbyNodeManager : public Scoped {
 public:
  using NodeList = LobbyNodeDataSource::NodeList;

  LobbyNodeManager(LobbyNodeDataSource& nodes, const GameInfoDataSource& games,
                   const GroupJackpotDataSource& groups, LobbyNodeViewFactory& views)
      : _nodes(nodes), _games(games), _groups(groups), _views(views) {}

  // The children of a node, in their order: now, then whenever they have changed.
  Stream<NodeList> ObserveChildren(std::string name) const;
  // All games that the lobby has, wherever they lie: now, then whenever the tree has changed. One that it has
  // twice is there twice.
  using GameList = std::vector<std::shared_ptr<const LobbyGameInfo>>;
  Stream<GameList> ObserveGames() const;

  // From 0 to 1; it stays while the player is in a game.
  float NormalizedScrollPosition() const { return _nodes.ScrollContainerNormalizedScrollPosition; }
  void SetNormalizedScrollPosition(float position) {
    _nodes.ScrollContainerNormalizedScrollPosition = position;
  }

  // Brings a game into view, and then runs the step. Both are given up when the handle goes, by the next
  // scroll, and by CancelScrollToGame.
  using Step = Handler<void(CancelToken token)>;
  Subscription ScrollToGame(std::string game, Step afterScroll);
  void CancelScrollToGame() { _scrolling.Cancel(); }
  // How that is done: it gets the nodes from that of the game up to the top.
  using Scroll = Handler<void(NodeList path, CancelToken token)>;
  void SetScrollToNode(Scroll scroll) { _scrollToNode = std::move(scroll); }

 private:
  Task<> ScrollToGameAsync(std::string game, Step afterScroll, CancelToken token);
  GameList GamesIn(const NodeList& nodes) const;
  NodeList PathOf(std::string_view game) const;

  LobbyNodeDataSource& _nodes;
  const GameInfoDataSource& _games;
  const GroupJackpotDataSource& _groups;
  LobbyNodeViewFactory& _views;
  Scroll _scrollToNode;
  CancelSource _scrolling;
};

}  // namespace tidewheel::shell
