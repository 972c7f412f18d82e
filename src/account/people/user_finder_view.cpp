/*
 * Takes the id typed into the field and opens that player's profile when the button is clicked.
 * Empty text is ignored.
 */
#include "account/people/user_finder_view.h"

#include "core/text/number_text.h"

namespace tidewheel::account {

void UserFinderView::Created() {
  _button->Clicked().Subscribe([this] { Find(); }).EndWith(*this);
}

void UserFinderView::Find() {
  const std::string text = _input->GetText();
  if (text.empty()) return;
  // Cleared before the text is parsed, so an entry that is no number disappears too.
  _input->SetText("");
  int64_t userId = 0;
  try {
    userId = core::ToLong(text);
  } catch (const JsonError&) {
    return;  // nobody has such an id
  }
  _profiles->Create(userId);
}

}  // namespace tidewheel::account
