#include "social/gifts/received_gifts_panel.h"

#include "core/text/localize_manager.h"

namespace tidewheel::social {

void ReceivedGiftsListComponent::SetData(const ReceivedGiftRow& row) {
  gift->SetData(row.gift.GiftInfo);
  sender->SetText(core::Localized("Widgets/send_by", {{"{N}", row.gift.SenderName}}));
  timestamp->SetText(row.gift.Timestamp);
  bg->SetActive(row.isShaded);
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

  std::vector<ReceivedGiftRow> rows;
  for (const ReceivedGiftInfo& each : *gifts) rows.push_back({each, rows.size() % 2 == 0});
  SetItems(rows);
  status->ShowCount(ItemCount());
}

}  // namespace tidewheel::social
