/*
 * Shows the id with a prefix, as "UID:42", but gives the copy button, where there is one, the bare
 * "42".
 */
#include "account/people/profile_header.h"

namespace tidewheel::account {

void ProfileHeader::SetId(int64_t userId) {
  id->SetText("UID:" + std::to_string(userId));
  if (copyButton) copyButton->SetCopyText(std::to_string(userId));
}

}  // namespace tidewheel::account
