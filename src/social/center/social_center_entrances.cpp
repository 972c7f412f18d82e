/*
 * Ties each tab to the manager's CurrentContainer in both directions: switching a tab on makes its
 * source the current one, and a change of the current source sets toggle and page.
 */
#include "social/center/social_center_entrances.h"

namespace tidewheel::social {

void SocialCenterPageEntrance::Follow(IDataContainer& source) {
  ShowUnhandledCount(*unreadHint, source);
  toggle->ValueChanged()
      .Subscribe([this, &source](bool isOn) {
        if (isOn) _center->CurrentContainer.Set(&source);
      })
      .EndWith(*this);
  _center->CurrentContainer.Values()
      .Subscribe([this, &source](IDataContainer* current) {
        if (current == &source) toggle->SetIsOn(true);
        // The page follows the property and not the toggle, so it also changes when other code
        // sets the source.
        page->SetActive(current == &source);
      })
      .EndWith(*this);
}

void SocialCenterChatPageEntrance::Created() {
  _center->CurrentContainer.Set(_chats.Get());
  Follow(*_chats);
}

}  // namespace tidewheel::social
