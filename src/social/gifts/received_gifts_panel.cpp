/*
 * Shows on a profile who gave which gift and when, following the list that GiftManager keeps for
 * that user.
 */
#include "social/gifts/received_gifts_panel.h"

#include "core/text/localize_manager.h"

namespace tidewheel::social {

void ReceivedGiftsListComponent::SetData(const ReceivedGiftInfo& received) {
  gift->SetData(received.GiftInfo);
  sender->SetText(core::Localized("Widgets/send_by", {{"{N}", received.SenderName}}));
  timestamp->SetText(received.Timestamp);
}

void ReceivedGiftsPanel::SetUser(const net::UserInfo& user) {
  // Empties the list first, so that the gifts of a user shown before don't stand under the new
  // one.
  Clear();
  status->ShowCount(0);
  status->Follow(_gifts->GetReceivedGiftInfo(user.id), [this](const ReceivedGifts& received) {
    SetItems(received.gifts);
    status->ShowCount(ItemCount());
  });
}

}  // namespace tidewheel::social
