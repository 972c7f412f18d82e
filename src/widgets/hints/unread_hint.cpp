/*
 * Shows a badge for a count other than 0; of type Number, it writes 99 as it is and 100 as 99+.
 */
#include "widgets/hints/unread_hint.h"

namespace tidewheel::widgets {

void UnreadHint::SetUnreadCount(int count) {
  constexpr int most = 99;
  GetObject().SetActive(count != 0);
  if (type == UnreadHintType::Number) text->SetText(count > most ? "99+" : std::to_string(count));
}

}  // namespace tidewheel::widgets
