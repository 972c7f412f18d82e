/*
 * Keeps one view for each child node and reuses views when the children change. SetName follows
 * the children of the named node, and each list of them goes to Show. That gives the views their
 * nodes and order, and then calls CountChanged, from which the grid computes its layout.
 */
#include "shell/lobby/nodes/node_container_view.h"

#include <algorithm>

namespace tidewheel::shell {

void NodeContainerView::SetName(const std::string& name) {
  _nodes = _manager->ObserveChildren(name).Subscribe(
      *this, [this](const LobbyNodeManager::NodeList& nodes) { Show(nodes); });
}

void NodeContainerView::Show(const LobbyNodeManager::NodeList& nodes) {
  Object& parent = content ? *content : GetObject();
  std::vector<Child> before = std::exchange(_children, {});
  // Drops entries whose view is gone, so that none is handed out again.
  std::erase_if(before, [](const Child& child) { return !child.view; });
  auto take = [&](auto fits) -> Object* {
    auto found = std::ranges::find_if(before, fits);
    if (found == before.end()) return nullptr;
    Object* view = found->view.Get();
    before.erase(found);
    return view;
  };
  // Equal nodes get their views back before others may take any. From {a, b} to {c, a}, a keeps
  // its view and c takes that of b if both have the same template; in a single pass c could take
  // a's.
  for (const GalleryNode& node : nodes) {
    _children.push_back({node, take([&](const Child& child) { return child.node == node; })});
  }
  // Views that are left over show other nodes of their kind.
  for (Child& child : _children) {
    if (child.view) continue;
    // Not null, as ObserveChildren leaves out nodes without a template.
    Object* prefab = _factory->GetPrefab(child.node);
    child.view = take([&](const Child& other) { return _factory->GetPrefab(other.node) == prefab; });
    if (child.view) {
      SetNodeViewData(*child.view, child.node.name);
    } else {
      child.view = _factory->Create(child.node, parent);
    }
  }
  for (const Child& child : before) child.view->Destroy();
  for (size_t i = 0; i < _children.size(); ++i) _children[i].view->SetIndex(i);
  CountChanged(static_cast<int>(nodes.size()));
}

void LobbyContainerGridView::CountChanged(int count) {
  const Vector2 cell = GetObject().Size() * 0.5f;
  const int rows = (count + 1) / 2;
  const float above = rows < 2 ? 0.5f : 0;
  for (int i = 0; i < count; ++i) {
    // The last of an odd number is centred. Five tiles make (5 + 1) / 2 = 3 rows, with the fifth
    // at x = cell.x, the middle. A single row is moved down by half a cell, to the middle of the
    // two-row minimum height.
    const bool isAlone = i == count - 1 && i % 2 == 0;
    Object& tile = *content->Children()[i];
    CanvasBox box = tile.GetBox();
    box.anchorMin = box.anchorMax = {0, 1};
    box.size = cell;
    box.position = {cell.x * (isAlone ? 1 : static_cast<float>(i % 2) + 0.5f),
                    -cell.y * (above + static_cast<float>(i / 2) + 0.5f)};
    tile.SetBox(box);
  }
  content->SetSize({content->Size().x, cell.y * static_cast<float>(std::max(2, rows))});
}

}  // namespace tidewheel::shell
