#include "shell/lobby/nodes/lobby_list_view.h"

#include <algorithm>

namespace tidewheel::shell {

void LobbyListView::Enabled() {
  _manager->SetScrollToNode({*this, [this](Ref<Object> tile, CancelToken token) {
                               return ScrollToNodeAsync(tile, std::move(token));
                             }});
  if (!_nodes.empty()) scroller->SetFraction(_manager->NormalizedScrollPosition());
}

void LobbyListView::Disabled() {
  if (!_nodes.empty()) _manager->SetNormalizedScrollPosition(scroller->Fraction());
}

void LobbyListView::Follow(const Stream<NodeList>& nodes) {
  _nodes.clear();
  scroller->SetSource(this);
  _following = nodes.Subscribe(*this, [this](const NodeList& now) {
    bool isFirst = _nodes.empty();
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

Task<> LobbyListView::ScrollToNodeAsync(Ref<Object> tile, CancelToken token) {
  for (int i = std::max(scroller->FirstShown(), 0); i <= scroller->LastShown(); ++i) {
    Object* cell = scroller->CellAt(i);
    if (!cell || !IsWithin(tile.Get(), *cell)) continue;
    Tween scroll = scroller->ScrollIntoView(i, 0.3);
    auto stop = token.OnCancel([scroll] { scroll.Kill(); });
    co_return co_await scroll;
  }
}

}  // namespace tidewheel::shell
