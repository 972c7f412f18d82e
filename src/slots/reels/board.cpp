/*
 * Brings the number of reels to what the board asks for, then centres and scales them. LayOut can
 * run twice, from ReelsOf and from Created: the second time the count is right and the object is
 * already as large as the board, so the scale stays.
 */
#include "slots/reels/board.h"

#include <algorithm>

#include "engine/object/world.h"

namespace tidewheel::slots {

std::vector<ReelCore*> Board::FindReels() const {
  std::vector<ReelCore*> found = GetObject().GetAllInChildren<ReelCore>(true);
  for (ReelCore* each : found) each->SetVisibleRows(rows);
  // With no reel at all there is nothing to copy, and LayOut gives up.
  while (!found.empty() && std::ssize(found) < reels) {
    const Object& last = found.back()->GetObject();
    ReelCore& next = World::Get().Copy(*found.back(), last.Parent());
    next.GetObject().SetIndex(last.Index() + 1);
    next.GetObject().SetName("Reel" + std::to_string(found.size() + 1));
    found.push_back(&next);
  }
  for (; std::ssize(found) > reels; found.pop_back()) found.back()->GetObject().SetActive(false);
  return found;
}

void Board::LayOut() {
  const std::vector<ReelCore*> all = FindReels();
  if (all.empty()) return;
  const auto columns = static_cast<float>(all.size());
  const Vector2 column{cellWidth, static_cast<float>(rows) * all[0]->LocalCellHeight()};
  const Vector2 board{columns * column.x, column.y}, window = GetObject().Size();
  // The centre of the first column: 5 columns of 160 start at (160 - 800) / 2 = -320 and end at
  // 320.
  float x = (column.x - board.x) / 2;
  for (ReelCore* each : all) {
    each->GetObject().SetSize(column);
    each->GetObject().SetAnchoredPosition({x, -board.y / 2});
    x += column.x;
  }
  // A board of 800 in a window of 640 shrinks to 0.8; the 1 keeps a small board from growing.
  const float scale = GetObject().LocalScale().x * std::min({window.x / board.x, window.y / board.y, 1.f});
  GetObject().SetSize(board);
  GetObject().SetLocalScale({scale, scale, 1});
  for (const Ref<Object>& each : over) {
    if (each) each->SetSize(board * scale);
  }
}

}  // namespace tidewheel::slots
