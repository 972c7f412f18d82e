/*
 * Passes a node's name on to each view of an object; a collection does the same for its parts, so
 * names travel down nested objects.
 */
#include "shell/lobby/nodes/node_view.h"

namespace tidewheel::shell {

void NodeViewCollection::SetName(const std::string& name) {
  for (const Ref<Object>& part : nodeViews) ShowNode(*part, name);
}

void ShowNode(Object& object, const std::string& name) {
  for (NodeView* view : object.GetAll<NodeView>()) view->SetName(name);
}

void SetNodeViewData(Object& object, const std::string& name) {
  object.SetName(name);
  ShowNode(object, name);
}

}  // namespace tidewheel::shell
