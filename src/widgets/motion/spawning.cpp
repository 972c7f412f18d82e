/*
 * Measures real time since the last copy, or since the start, and acts in the first frame in which
 * more than Period seconds have passed.
 */
#include "widgets/motion/spawning.h"

#include "engine/object/world.h"

namespace tidewheel::widgets {

void CoinController::Started() {
  // A sample that is no template is hidden, so that just its copies show; Make turns each copy on.
  if (!CoinSample->IsTemplate()) CoinSample->SetActive(false);
  Make();
}

void CoinController::Update() {
  if (Time::Real() - _time > Period) Make();
}

void CoinController::Make() {
  World::Get().Copy(*CoinSample, &GetObject()).SetActive(true);
  _time = Time::Real();
}

void AutoKill::Started() { _time = Time::Real(); }

void AutoKill::Update() {
  if (Time::Real() - _time > Period) GetObject().Destroy();
}

}  // namespace tidewheel::widgets
