/*
 * Plays a bonus in which notes fly past and a click on one reveals the next value of a given list.
 * PlayAsync slides the panel in, sends out MaxMoney notes and waits for _caughtAll, which
 * CatchAsync sets after the last value; the clicks share _values, _taken and _total.
 */
#include "slots/titles/windfall_fair/money_catch.h"

#include <cmath>

#include "core/scene/running_number.h"
#include "core/scene/scene_objects.h"
#include "core/text/number_text.h"
#include "engine/base/random.h"
#include "engine/object/world.h"
#include "engine/task/waits.h"
#include "slots/kit/bonus/bonus_game.h"
#include "slots/legacy/scenery/audio_helper.h"
#include "slots/titles/common/panels/put_back.h"

namespace tidewheel::windfall_fair {

namespace {

constexpr float start = 400, turn = 410;  // above and below the middle

float EitherWay(int64_t least, int64_t most) {
  const auto rate = static_cast<float>(Random::Int(least, most));
  return Random::Int(-1, 1) < 0 ? -rate : rate;
}

}  // namespace

// -- A note

void FlyingMoney::InitMoney(float x_rate, float y_rate) {
  _rate = {x_rate, y_rate};
  // A rising note starts below the middle and a falling one above it, so both cross the screen.
  _start = {static_cast<float>(Random::Int(-50, 50)), y_rate > 0 ? -start : start};
  _startTime = Time::Fixed();
  _isMoving = true;
  Update();
}

void FlyingMoney::Update() {
  if (!_isMoving) return;
  const double seconds = Time::Fixed() - _startTime;
  // x swings by up to the rate while y moves steadily: at 100 a second the 810 to the turn take
  // 8.1 s. Then the clock restarts, and the next pass begins at _start.
  const float x = _start.x + _rate.x * static_cast<float>(std::sin(seconds));
  float y = _start.y + _rate.y * static_cast<float>(seconds);
  if (std::abs(y) > turn) {
    _startTime = Time::Fixed();
    y = std::copysign(start, y);
  }
  GetObject().SetLocalPosition({x, y, 0});
}

void FlyingMoney::Catch(int64_t value) {
  _isMoving = false;
  GetObject().SetIndex(GetObject().Parent()->Children().size() - 1);  // over those that still fly
  // The note stays for another second, and must not be caught twice.
  button->GetObject().SetActive(false);
  txtResult->SetText(value > 999'999 ? core::ToShortNumber(static_cast<double>(value))
                                     : core::ToThousandFormatString(value));
  resultObject->SetActive(true);
}

// -- The catch

Task<> MoneyCatch::PlayAsync(std::vector<int64_t> values) {
  // With no values there would be no last catch to set _caughtAll, and the wait would not end.
  if (values.empty()) co_return;
  const slots::PutBack away(*this, [this] { End(); });
  legacy::FireAudioEventSafely("money_catch");
  txtTotal->SetText("0");
  co_await SlideIn();

  // Set before the notes exist, since a click reads it at once.
  _values = std::move(values);
  _taken = 0;
  _total = 0;
  _caughtAll = {};
  for (int note = 0; note < MaxMoney; ++note) GenerateMoney();
  co_await _caughtAll.GetTask();
}

void MoneyCatch::End() {
  core::DestroyChildren(*MoneyParent);
  SlideOut(Ease::OutQuad);
}

void MoneyCatch::GenerateMoney() {
  const float x_rate = EitherWay(300, 600), y_rate = EitherWay(100, 200);
  const Ref<FlyingMoney> note = World::Get().Copy(*MoneySample, MoneyParent.Get()).Get<FlyingMoney>();
  note->InitMoney(x_rate, y_rate);
  note->GetButton().Clicked().Subscribe([this, note] { return CatchAsync(note); }).EndWith(*note);
}

Task<> MoneyCatch::CatchAsync(Ref<FlyingMoney> note) {
  if (_taken == _values.size()) co_return;
  // Taken before the first wait, so catches may overlap and still get different values.
  const int64_t value = _values[_taken++];
  // Remembered now: after the wait another catch may have raised _taken, and two of them would
  // look like the last.
  const bool isLast = _taken == _values.size();
  legacy::RaiseBonusOrFreeSelected();
  core::Utils::AudioManager().PlaySound("MoneyCatch");
  note->Catch(value);
  co_await Seconds(1);
  note->GetObject().Destroy();
  _total += value;
  const Tween rolling = core::RenderRunningNumber(txtTotal, _total);
  if (_taken < _values.size()) GenerateMoney();
  if (!isLast) co_return;
  co_await rolling;
  _caughtAll.Set();
}

}  // namespace tidewheel::windfall_fair
