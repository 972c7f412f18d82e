#pragma once

#include "engine/inject/injected.h"
#include "engine/object/object.h"

namespace tidewheel::shell {

// Base of all that shows something of a node of the lobby, or of a game.
class NodeView : public Component {
 public:
  // In place of the one before. A game's node has the name of the game.
  virtual void SetName(const std::string& name) = 0;

 private:
  BOOST_DESCRIBE_CLASS(NodeView, (Component), (SetName), (), ())
};

// Hands the name on to objects that are parts of a view or window.
class NodeViewCollection : public NodeView {
 public:
  void SetName(const std::string& name) override;

 private:
  std::vector<Ref<Object>> nodeViews;

  BOOST_DESCRIBE_CLASS(NodeViewCollection, (NodeView), (), (), (nodeViews))
};

// Lets an object show a node, with all node views that it has.
void ShowNode(Object& object, const std::string& name);
// The same, and the object takes the node's name.
void SetNodeViewData(Object& object, const std::string& name);

}  // namespace tidewheel::shell
