/*
 * Moves the knobs of the sound switches and of the joystick. A switch takes its first state from
 * the stored volumes, then flips with each press, sliding the knob and setting the sound. The
 * joystick only records its offset and shows it, for others to read.
 */
#include "fishing/touch/knobs.h"

#include "fishing/base/over_time.h"
#include "fishing/base/plane.h"
#include "fishing/game/game_main.h"
#include "fishing/touch/mobile_interface.h"

namespace tidewheel::fishing {

namespace {

constexpr int musicSwitch = 1, effectsSwitch = 2;
constexpr float knobOff = 35, knobOn = 125, knobSeconds = 0.1f;

}  // namespace

void btn_move::Started() {
  const BackStageSetting& setting = Game().BSSetting();
  if (btnID == musicSwitch) _isOn = setting.Dat_BGMVolum.Val() != 0;
  if (btnID == effectsSwitch) _isOn = setting.Dat_SoundVolum.Val() != 0;
  PlaceAt(_isOn ? knobOn : knobOff);
}

void btn_move::PointerPressed(const PointerEvent&) {
  _isOn = !_isOn;
  // An unfinished slide must end first, or two tasks would both set x. The sound below changes at
  // once, without waiting for delayTime.
  _slide.Cancel();
  _slide = SlideAsync();
  if (btnID == musicSwitch || btnID == effectsSwitch) MobileInterface::TurnSound(_isOn, btnID == musicSwitch);
}

Task<> btn_move::SlideAsync() {
  if (delayTime > 0) co_await Seconds(delayTime);
  // Read after the delay, so a slide that follows a broken one goes on from where the knob stands.
  const float from = GetObject().LocalPosition().x;
  co_await OverTime(knobSeconds, [&](float part) { PlaceAt(Lerp(from, _isOn ? knobOn : knobOff, part)); });
}

void btn_move::PlaceAt(float x) {
  const Vector3 place = GetObject().LocalPosition();
  GetObject().SetLocalPosition({x, place.y, place.z});
}

void UI_DirectController::Dragged(const PointerEvent& event) {
  const Vector2 way = WayOn(GetObject(), event);
  // Keeps the direction and cuts the length: with a radius of 10, (30, 40) is 50 long and becomes
  // (6, 8).
  MoveTo(way.Length() > CircleRadius ? Normalized(way) * CircleRadius : way);
}

void UI_DirectController::MoveTo(Vector2 direction) {
  _direction = direction;
  GetObject().SetLocalPosition(_origin + direction);
}

}  // namespace tidewheel::fishing
