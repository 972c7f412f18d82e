/*
 * Shows the lobby's nodes in a recycling list, which asks back by index for the size and the view
 * of each cell. The manager keeps the scroll position while the view is disabled, and gets a
 * function with which it can scroll to a node.
 */
#include "shell/lobby/lobby_list_view.h"

#include <algorithm>

namespace tidewheel::shell {

void LobbyListView::Enabled() {
  _manager->SetScrollToNode({*this, [this](std::vector<std::string> names, CancelToken token) {
                               return ScrollToNodeAsync(std::move(names), std::move(token));
                             }});
  // With no nodes yet there is nothing to scroll; Follow then restores the position when the first
  // ones come.
  if (!_nodes.empty()) scroller->SetFraction(_manager->NormalizedScrollPosition());
}

void LobbyListView::Disabled() {
  // An empty list would overwrite the kept position with a meaningless one.
  if (!_nodes.empty()) _manager->SetNormalizedScrollPosition(scroller->Fraction());
}

void LobbyListView::Follow(const Stream<NodeList>& nodes) {
  // Makes the next nodes count as the first, so they load at the kept position.
  _nodes.clear();
  scroller->SetSource(this);
  _following = nodes.Subscribe(*this, [this](const NodeList& now) {
    bool isFirst = _nodes.empty();
    // Before the reload, which reads the sizes and cells from here.
    _nodes = now;
    if (isFirst) {
      scroller->ReloadAt(_manager->NormalizedScrollPosition());
    } else {
      scroller->Reload();
    }
  });
}

float LobbyListView::GetCellViewSize(RecyclingList& list, int index) {
  return Along(PrefabOf(_nodes[index]).Size(), list.Direction());
}

Object& LobbyListView::GetCellView(RecyclingList& list, int index) {
  // A copy: what the view does may change the tree.
  std::string name = _nodes[index].name;
  Object& cell = list.GetCell(PrefabOf(_nodes[index]));
  SetNodeViewData(cell, name);
  return cell;
}

Task<> LobbyListView::ScrollToNodeAsync(std::vector<std::string> names, CancelToken token) {
  // The names are tried in order, and the first one in the list decides; if none is there, nothing
  // moves.
  for (const std::string& name : names) {
    auto node = std::ranges::find(_nodes, name, &GalleryNode::name);
    if (node == _nodes.end()) continue;
    int index = static_cast<int>(node - _nodes.begin());
    float start = scroller->StartOf(index) - scroller->Position();
    // In a view of 500 at position 200, a cell at 600 of size 150 has start 400 and beyond 50, so
    // it is scrolled to with 1. At position 700 its start is -100, which takes 0.
    float beyond = start + scroller->SizeOf(index) - scroller->ViewSize();
    if (start >= 0 && beyond <= 0) co_return;
    Tween scroll = scroller->ScrollToCell(index, start < 0 ? 0 : 1, 0.3);
    auto stop = token.OnCancel([scroll] { scroll.Kill(); });
    co_return co_await scroll;
  }
}

}  // namespace tidewheel::shell
