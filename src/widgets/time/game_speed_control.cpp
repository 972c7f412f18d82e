/*
 * Changes the time scale of the whole game, by keys read in each frame or by calls from outside.
 */
#include "widgets/time/game_speed_control.h"

#include "engine/base/log.h"
#include "engine/controls/touch/input.h"

namespace tidewheel::widgets {

void GameSpeedControl::SpeedUp() {
  // The limit is checked before doubling, so 1 goes to 2, 4 and 8, and stays there.
  if (Time::Scale() < 5) Time::SetScale(Time::Scale() * 2);
}

void GameSpeedControl::SpeedDown() { Time::SetScale(Time::Scale() / 2); }

// Play goes back to 1, not to the speed before the pause.
void GameSpeedControl::PauseOrPlay() { Time::SetScale(Time::Scale() > 0 ? 0 : 1); }

void GameSpeedControl::Update() {
  if (!IsLogInfoOn()) return;
  Input& input = Input::Get();
  if (input.WentDown(KeyCode::F9)) SpeedUp();
  if (input.WentDown(KeyCode::F7)) SpeedDown();
  if (input.WentDown(KeyCode::F8)) PauseOrPlay();
}

}  // namespace tidewheel::widgets
