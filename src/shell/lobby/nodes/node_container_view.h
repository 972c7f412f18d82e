#pragma once

#include "shell/lobby/nodes/lobby_node_manager.h"
#include "shell/lobby/nodes/node_view.h"

namespace tidewheel::shell {

// Shows the children of its node side by side, in their order; a layout places them.
class NodeContainerView : public NodeView {
 public:
  void SetName(const std::string& name) override;

 protected:
  // The views are the first children of the content.
  virtual void CountChanged(int count) {}

  Ref<Object> content;  // none: its own object

 private:
  void Show(const LobbyNodeManager::NodeList& nodes);

  struct Child {
    GalleryNode node;
    Ref<Object> view;
  };
  Injected<LobbyNodeManager> _manager;
  Injected<LobbyNodeViewFactory> _factory;
  std::vector<Child> _children;
  Subscription _nodes;

  BOOST_DESCRIBE_CLASS(NodeContainerView, (NodeView), (), (content), (_manager, _factory))
};

// The lobby itself: shows what lies at the top of the tree.
class LobbyContainerRootView : public NodeContainerView {
 private:
  void Started() override { SetName("root"); }

  BOOST_DESCRIBE_CLASS(LobbyContainerRootView, (NodeContainerView), (), (), ())
};

// Four small tiles, two by two. Fewer stand in its middle, more are scrolled to.
class LobbyContainerGridView : public NodeContainerView {
 private:
  void CountChanged(int count) override;

  BOOST_DESCRIBE_CLASS(LobbyContainerGridView, (NodeContainerView), (), (), ())
};

}  // namespace tidewheel::shell
