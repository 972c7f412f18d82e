#pragma once

#include "shell/lobby/nodes/lobby_node_manager.h"
#include "shell/lobby/nodes/node_view.h"

namespace tidewheel::shell {

// Shows the children of its node side by side, in their order; a layout places them.
class NodeContainerView : public NodeView {
 public:
  void SetName(const std::string& name) override;

 protected:
  virtual void CountChanged(int count) {}

 private:
  void Show(const LobbyNodeManager::NodeList& nodes);

  struct Child {
    GalleryNode node;
    Ref<Object> view;
  };
  Ref<Object> content;  // none: its own object
  Injected<LobbyNodeManager> _manager;
  Injected<LobbyNodeViewFactory> _factory;
  std::vector<Child> _children;
  Subscription _nodes;

  BOOST_DESCRIBE_CLASS(NodeContainerView, (NodeView), (), (), (content, _manager, _factory))
};

// The lobby itself: shows what lies at the top of the tree.
class LobbyContainerRootView : public NodeContainerView {
 private:
  void Started() override { SetName("root"); }

  BOOST_DESCRIBE_CLASS(LobbyContainerRootView, (NodeContainerView), (), (), ())
};

}  // namespace tidewheel::shell
