/*
 * Shows an announcement on the screens and takes it away again, in one task that keeps the copies
 * from opening to end. Who awaits it goes on about 6.3 s after the start.
 */
#include "fishing/hunts/big_board.h"

#include "core/scene/scene_objects.h"
#include "engine/task/waits.h"
#include "engine/ui/show_tweens.h"
#include "fishing/game/game_main.h"

namespace tidewheel::fishing {

Task<> ShowBigBoardsAsync(const Object& prefab, Object& parent, const Player& seat,
                          std::optional<int64_t> score) {
  constexpr double moveSeconds = 0.2, holdSeconds = 5, untilGone = 1.1;
  constexpr Vector3 closed{0, 1, 1}, open{1, 1, 1};
  const float below = Game().Layout().isTwoSided ? -135 : 0;
  const auto boards =
      Game().CopyForReaders(prefab, parent, Game().Screens(), {0, below, Defines::GlobleDepth_PrepareInBG});
  for (const Ref<Object>& board : boards) {
    // Seats count from 0, but players read them from 1.
    core::SetText(*board, "TextPlayerId", std::to_string(seat.Idx + 1));
    if (score) core::SetText(*board, "TextScore", std::to_string(*score));
    board->SetLocalScale(closed);
    TweenScale(board, open, moveSeconds).SetEase(Ease::Spring);
  }
  // Counted from the start of the opening, so the boards stand fully open for 5 s.
  co_await Seconds(moveSeconds + holdSeconds);
  for (const Ref<Object>& board : boards) TweenScale(board, closed, moveSeconds).SetEase(Ease::InQuad);
  // Longer than the 0.2 s of closing, so the boards are shut before they are destroyed.
  co_await Seconds(untilGone);
  for (const Ref<Object>& board : boards) board->Destroy();
}

}  // namespace tidewheel::fishing
