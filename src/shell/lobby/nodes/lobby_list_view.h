#pragma once

#include "engine/lists/recycling_list.h"
#include "shell/lobby/nodes/lobby_node_manager.h"
#include "shell/lobby/nodes/node_view.h"

namespace tidewheel::shell {

// Base of the long lists of the lobby. The one that shows finds games for the player, and is where he left it
// when he comes back; when the screen has been turned, the same game is in view.
class LobbyListView : public NodeView, public IListSource {
 public:
  int GetNumberOfCells(RecyclingList&) override { return static_cast<int>(_nodes.size()); }
  float GetCellViewSize(RecyclingList& list, int index) override;
  Object& GetCellView(RecyclingList& list, int index) override;

 protected:
  using NodeList = LobbyNodeManager::NodeList;

  void Enabled() override;
  void Disabled() override;

  // Shows these, in place of others.
  void Follow(const Stream<NodeList>& nodes);
  virtual const Object& PrefabOf(const GalleryNode& node) = 0;

  Ref<RecyclingList> scroller;
  Injected<LobbyNodeManager> _manager;

 private:
  Task<> ScrollToNodeAsync(Ref<Object> tile, CancelToken token);
  void GoToLastPlace();
  void NoteLastPlace();

  NodeList _nodes;
  float _came = 0;  // the position to which it went by itself
  Subscription _following;

  BOOST_DESCRIBE_CLASS(LobbyListView, (NodeView), (), (scroller, _manager), ())
};

// The main strip of the lobby: the children of its node, each as large as its template.
class LobbyContainerLoopScrollView : public LobbyListView {
 public:
  void SetName(const std::string& name) override { Follow(_manager->ObserveChildren(name)); }

 private:
  const Object& PrefabOf(const GalleryNode& node) override { return *_factory->GetPrefab(node); }

  Injected<LobbyNodeViewFactory> _factory;

  BOOST_DESCRIBE_CLASS(LobbyContainerLoopScrollView, (LobbyListView), (), (), (_factory))
};

// All games of the lobby, whatever they lie in: for a standing screen.
class GameEntrancesVerticalList : public LobbyListView {
 public:
  void SetName(const std::string&) override { Follow(_manager->ObserveGames()); }

 private:
  void Started() override { SetName(""); }
  const Object& PrefabOf(const GalleryNode&) override { return *cellViewPrefab; }

  Ref<Object> cellViewPrefab;

  BOOST_DESCRIBE_CLASS(GameEntrancesVerticalList, (LobbyListView), (), (), (cellViewPrefab))
};

}  // namespace tidewheel::shell
