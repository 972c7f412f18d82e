/*
 * Turns screen controls into key events for seat 0. The buttons pass on their presses and releases
 * as they come, while the stick is polled in each update and compared with _held, so that only a
 * change raises events.
 */
#include "fishing/touch/mobile_controller.h"

#include "fishing/base/plane.h"
#include "fishing/game/game_main.h"

namespace tidewheel::fishing {

void MobileController::Started() {
  using enum YorInputKey;
  for (const auto& [button, key] :
       {std::pair(Btn_Fire, Fire), {Btn_ChangeScore, Advance}, {Btn_UpScore, ScoreUp}}) {
    button->EvtDown.Subscribe([key = key](bool isDown) { Game().EvtInputKey.Raise(0, key, isDown); })
        .EndWith(*this);
  }
}

void MobileController::Update() {
  using enum YorInputKey;
  std::optional<YorInputKey> key;
  if (DirectContrller->Strength() > 0.5f) {
    // Turns the angle into degrees clockwise from up, then into quarters centred on the four
    // directions. 100 gives 55 / 90 + 1 = 1.61, rounded up to 2, less 1: Right. Above 315 the
    // index is 4, hence the second Up.
    const float clockwise = std::fmod(450 - AngleOf(DirectContrller->Direction()), 360.f);
    key = std::array{Up, Right, Down, Left, Up}.at(static_cast<size_t>(std::ceil((clockwise - 45) / 90 + 1)) -
                                                   1);
  }
  if (key == _held) return;
  // The old key goes up before the new one goes down, so the stick never holds two.
  if (_held) Game().EvtInputKey.Raise(0, *_held, false);
  if ((_held = key)) Game().EvtInputKey.Raise(0, *key, true);
}

}  // namespace tidewheel::fishing
