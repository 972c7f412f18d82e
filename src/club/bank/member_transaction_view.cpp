#include "club/bank/member_transaction_view.h"

#include "core/text/localize_manager.h"

namespace tidewheel::club {

void ClubBankMemberTransactionListItem::SetData(const ClubBankMemberTransaction& transaction) {
  action->SetText(core::Localized("Club/transaction_" + transaction.Action));
  time->SetText(TimeSince(transaction.Timestamp));
  amounts->Set({transaction.Coffer, transaction.Chip, transaction.Coin});
}

void ClubBankMemberTransactionView::SetUserId(int64_t userId) {
  ClubBankMemberTransactions& member = _manager->QueryTransaction(userId);
  if (_shown.Get() == &member) return;
  _shown = member;
  _following.Clear();
  SetItems(member.Transactions());
  auto follow = [this](const auto& stream, auto apply) {
    stream.Subscribe(*this, apply).EndWith(_following);
  };
  follow(member.TotalDeposit().Values(), [this](const ClubAmounts& sum) { ShowAsOne(*totalDeposit, sum); });
  follow(member.TotalWithdraw().Values(), [this](const ClubAmounts& sum) { ShowAsOne(*totalWithdraw, sum); });
  status->Follow(member, member.Transactions().Count());
  follow(PulledBeyond(), [this](ScrollEnd end) {
    if (_shown && end == ScrollEnd::End) _shown->LoadMoreRecords();
  });
}

}  // namespace tidewheel::club
