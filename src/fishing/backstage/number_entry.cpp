#include "fishing/backstage/number_entry.h"

#include "fishing/backstage/selection.h"
#include "fishing/effects/blinking.h"

namespace tidewheel::fishing {
namespace {

constexpr float digitFirstPause = 0.5f, digitInterval = 0.4f;

// A figure space and a bullet, which are as wide as digits.
constexpr const char *blankPlace = "\u2007", *secretPlace = "\u2022";

// It begins shown.
void BlinkAnew(const Text& text, bool blinks) {
  auto& flash = text.GetObject().GetNeeded<Ef_RendererFlash>();
  flash.StopFlash();
  if (blinks) flash.StartFlash();
}

}  // namespace

uint64_t Ctrl_InputNum::DigitToInt(std::span<const int> digits) {
  uint64_t number = 0;
  for (int digit : digits) number = number * 10 + digit;
  return number;
}

void Ctrl_InputNum::SetNum(int count) {
  if (std::exchange(mNum, count) != count) ResetDigits();
}

void Ctrl_InputNum::ResetDigits() {
  StopRepeating(*this);
  _digits.clear();
  _cursor = 0;
  _isEditing = _isKeyHeld = false;
  Places->SetSize({PlaceWidth * static_cast<float>(mNum), Places->Size().y});
  if (IsRunning()) UpdateCursor();
}

void Ctrl_InputNum::Hidden() {
  StopRepeating(*this);
  for (const Ref<Text>& text : {Text_ViewCurrent, Text_Cursor}) BlinkAnew(*text, false);
  EvtDisable.Raise();
}

void Ctrl_InputNum::Pressed(YorInputKey key) {
  if (StepDown(key)) {
    StartChangingDigit(-StepDown(key));
  } else if (StepRight(key) && !_isKeyHeld) {
    MoveCursor(StepRight(key));
  } else if (key == YorInputKey::BS_Confirm && std::ssize(_digits) == mNum) {
    PlayKeySound();
    EvtConfirm.Raise(_digits);
  }
}

void Ctrl_InputNum::Released(YorInputKey key) {
  if (!StepDown(key)) return;
  StopRepeating(*this);
  _isKeyHeld = false;
}

// The first press on a place only opens it for editing, unless it is held.
void Ctrl_InputNum::StartChangingDigit(int step) {
  const bool opens = !std::exchange(_isEditing, true);
  _isKeyHeld = true;
  if (opens) {
    if (_cursor == std::ssize(_digits)) _digits.push_back(step > 0 ? 0 : 9);
    PlayKeySound();
    UpdateCursor();
  }
  auto change = [this, step] {
    _digits[_cursor] = AroundRing(_digits[_cursor], step, 10);
    UpdateCursor();
  };
  StartRepeating(*this, digitInterval, change, opens ? digitFirstPause : 0);
}

// As far as the first empty place.
void Ctrl_InputNum::MoveCursor(int step) {
  _cursor = std::clamp(_cursor + step, 0, std::min(static_cast<int>(_digits.size()), mNum - 1));
  _isEditing = false;
  PlayKeySound();
  UpdateCursor();
}

void Ctrl_InputNum::UpdateCursor() {
  std::string front, current, back, dash;
  for (int place = 0; place < std::ssize(_digits); ++place) {
    const std::string digit = std::to_string(_digits[place]), atRest = IsSecret ? secretPlace : digit;
    if (place < _cursor) dash += blankPlace;
    if (!_isEditing || place < _cursor) front += atRest;
    if (!_isEditing) continue;
    if (place <= _cursor) current += place == _cursor ? digit : blankPlace;
    back += place > _cursor ? atRest : blankPlace;
  }
  Text_ViewFront->SetText(front);
  Text_ViewCurrent->SetText(current);
  Text_ViewBack->SetText(back);
  Text_Cursor->SetText(_isEditing ? "" : dash + "-");
  BlinkAnew(*Text_ViewCurrent, _isEditing);
  BlinkAnew(*Text_Cursor, !_isEditing);
}

}  // namespace tidewheel::fishing
