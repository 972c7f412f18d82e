/*
 * Feeds a recycling list from a stream of nodes, and brings the player back to his place. Disabled
 * notes the place as a game and an offset, not as a bare position, so that another list can find
 * it too. GoToLastPlace uses it when the list is enabled with nodes, or else when the first nodes
 * come.
 */
#include "shell/lobby/nodes/lobby_list_view.h"

#include <algorithm>

namespace tidewheel::shell {

void LobbyListView::Enabled() {
  _manager->SetScrollToNode({*this, [this](Ref<Object> tile, CancelToken token) {
                               return ScrollToNodeAsync(tile, std::move(token));
                             }});
  if (!_nodes.empty()) GoToLastPlace();
}

void LobbyListView::Disabled() {
  // A list that still stands where it was put leaves the noted place alone, as its own position
  // may be only an approximation of it.
  if (!_nodes.empty() && scroller->Position() != _came) NoteLastPlace();
}

void LobbyListView::NoteLastPlace() {
  const float position = scroller->Position();
  for (int i = std::max(scroller->FirstShown(), 0); i < std::ssize(_nodes); ++i) {
    const std::vector<std::string> games = _manager->GamesIn(_nodes[i]);
    // Takes the first cell with games that starts at or after the position. With cells at 0, 300
    // and 600 and position 250, that is the second, with offset -50; going back gives 300 - 50 =
    // 250. If there is none, the old place stays.
    if (games.empty() || scroller->StartOf(i) < position) continue;
    _manager->LastPlace() = {games[0], position - scroller->StartOf(i), scroller->IsHorizontal()};
    return;
  }
}

void LobbyListView::GoToLastPlace() {
  const auto& [game, before, isHorizontal] = _manager->LastPlace();
  auto holdsIt = [&](const GalleryNode& node) {
    return std::ranges::count(_manager->GamesIn(node), game) > 0;
  };
  const auto found = std::ranges::find_if(_nodes, holdsIt);
  const int index = static_cast<int>(found - _nodes.begin());
  scroller->SetPosition(0);
  // The offset is a distance along the list, so it has a meaning only for the same direction.
  // Otherwise the game is just brought into view.
  if (found != _nodes.end() && isHorizontal == scroller->IsHorizontal()) {
    scroller->ScrollTo(scroller->StartOf(index) + before, 0);
  } else if (found != _nodes.end()) {
    scroller->ScrollIntoView(index);
  }
  _came = scroller->Position();
}

void LobbyListView::Follow(const Stream<NodeList>& nodes) {
  _nodes.clear();
  scroller->SetSource(this);
  _following = nodes.Subscribe(*this, [this](const NodeList& now) {
    // Asked before the nodes are replaced. Later changes don't move the player, unless the list
    // was empty in between.
    bool isFirst = _nodes.empty();
    _nodes = now;
    scroller->Reload();
    if (isFirst) GoToLastPlace();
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
  // Looks only through the cells now shown; for a tile in none of them the task ends without a
  // scroll.
  for (int i = std::max(scroller->FirstShown(), 0); i <= scroller->LastShown(); ++i) {
    Object* cell = scroller->CellAt(i);
    if (!cell || !IsWithin(tile.Get(), *cell)) continue;
    Tween scroll = scroller->ScrollIntoView(i, 0.3);
    auto stop = token.OnCancel([scroll] { scroll.Kill(); });
    co_return co_await scroll;
  }
}

}  // namespace tidewheel::shell
