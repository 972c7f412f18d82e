/*
 * Both buttons and a new maximum go through Set, which clamps the number, writes it out and
 * disables the button that would leave the range.
 */
#include "widgets/buttons/number_spinner.h"

#include <algorithm>

namespace tidewheel::widgets {

void NumberSpinner::Created() {
  less->Clicked().Subscribe([this] { Set(_value.Current() - 1); }).EndWith(*this);
  more->Clicked().Subscribe([this] { Set(_value.Current() + 1); }).EndWith(*this);
  Set(_value.Current());
}

void NumberSpinner::SetMax(int most) {
  max = std::max(0, most);
  // Clamps again: 7 falls to 4 under a maximum of 4.
  Set(_value.Current());
}

void NumberSpinner::Set(int value) {
  value = std::clamp(value, 0, max);
  label->SetText(std::to_string(value));
  less->SetInteractable(value > 0);
  more->SetInteractable(value < max);
  _value.Set(value);
}

}  // namespace tidewheel::widgets
