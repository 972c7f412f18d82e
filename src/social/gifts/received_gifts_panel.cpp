#include "social/gifts/received_gifts_panel.h"

#include "core/text/localize_manager.h"

namespace tidewheel::social {

void ReceivedGiftsListComponent::SetData(const ReceivedGiftInfo& received) {
  gift->SetData(received.GiftInfo);
  sender->SetText(core::Localized("Widgets/send_by", {{"{N}", received.SenderName}}));
  timestamp->SetText(received.Timestamp);
}

void ReceivedGiftsPanel::Created() {
  RecyclingListView::Created();
  status->Retried().Subscribe([this] { Fetch(); }).EndWith(*this);
}

void ReceivedGiftsPanel::SetUser(const net::UserInfo& user) {
  _userId = user.id;
  Fetch();
}

void ReceivedGiftsPanel::Fetch() {
  _fetching.Cancel();
  _fetching = FetchAsync();
}

Task<> ReceivedGiftsPanel::FetchAsync() {
  status->Show(widgets::ListState::Loading);
  const auto gifts = co_await _gifts->GetReceivedGiftInfoAsync(_userId);
  if (!gifts) co_return status->Show(widgets::ListState::Failed);
  SetItems(*gifts);
  status->ShowCount(ItemCount());
}

}  // namespace tidewheel::social
