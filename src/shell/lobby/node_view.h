#pragma once

#include "engine/object/object.h"

namespace tidewheel::shell {

// Base of all that shows something of a node of the lobby.
class NodeView : public Component {
 public:
  // In place of the node before. A game's node has the name of the game.
  virtual void SetName(const std::string& name) = 0;

 private:
  BOOST_DESCRIBE_CLASS(NodeView, (Component), (SetName), (), ())
};

// Lets an object show a node, with all node views that it has.
void SetNodeViewData(Object& object, const std::string& name);

}  // namespace tidewheel::shell
