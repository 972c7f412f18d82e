/*
 * Moves a choice through a list of places and draws the shared cursor there. Rows and message
 * boxes each hold a Selection, turn keys into steps of it, and tell their owners the index through
 * events.
 */
#include "fishing/backstage/selection.h"

#include "fishing/backstage/backstage_main.h"

namespace tidewheel::fishing {

bool Selection::SetIndex(int index) {
  if (index < 0 || index >= std::ssize(_places)) return false;
  _index = index;
  return true;
}

void Selection::ShowCursor() const { Backstage().UpdateCursor(*_places.at(_index)); }

void Selection::Step(int direction) {
  const int from = _index;
  // From 0 of four places, a step of -1 gives (0 - 1 + 4) % 4 = 3. Back at the start it ends, even
  // if every other place is hidden.
  do _index = AroundRing(_index, direction, std::ssize(_places));
  while (_index != from && !_places[_index]->GetObject().IsActive());
  ShowCursor();
  PlayKeySound();
}

void Wnd_OptionMoveAble::Pressed(YorInputKey key) {
  if (!IsControlable) return;
  if (key == YorInputKey::BS_Confirm) {
    EvtConfirm.Raise(_row.Index());
  } else if (const int step = StepDown(key)) {
    _row.Step(step);
    EvtSelectChanged.Raise(_row.Index());
  }
}

void Ctrl_MsgBox::Shown() {
  _button.ShowCursor();
  // Kept for Hidden, which switches the same one on again.
  _pointer = Backstage().Cursor->Ani_Cursor;
  _pointer->SetOn(false);
}

void Ctrl_MsgBox::Hidden() {
  if (_pointer) _pointer->SetOn(true);
  EvtDisable.Raise();
}

void Ctrl_MsgBox::Pressed(YorInputKey key) {
  if (const int step = StepRight(key)) {
    _button.Step(step);
  } else if (key == YorInputKey::BS_Confirm) {
    PlayKeySound();
    EvtResult.Raise(_button.Index());
  } else if (key == YorInputKey::BS_Cancel) {
    PlayKeySound();
    GetObject().SetActive(false);
  }
}

}  // namespace tidewheel::fishing
