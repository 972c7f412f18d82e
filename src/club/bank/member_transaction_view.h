#pragma once

#include "club/bank/member_transactions.h"
#include "club/widgets/rows.h"
#include "engine/lists/recycling_list_view.h"
#include "widgets/lists/list_status.h"

namespace tidewheel::club {

class ClubBankMemberTransactionListItem : public ListCell<ClubBankMemberTransaction> {
 public:
  void SetData(const ClubBankMemberTransaction& transaction) override;

 private:
  Ref<Text> action, time;
  Ref<ClubAmountsView> amounts;

  BOOST_DESCRIBE_CLASS(ClubBankMemberTransactionListItem, (ListCell<ClubBankMemberTransaction>), (), (),
                       (action, time, amounts))
};

// What a member has brought to the bank and taken from it. A pull at its end loads older ones.
class ClubBankMemberTransactionView : public RecyclingListView<ClubBankMemberTransaction> {
 public:
  void SetUserId(int64_t userId);

 private:
  Ref<account::CurrencyRepresentView> totalDeposit, totalWithdraw;
  Ref<widgets::ListStatus> status;
  Injected<ClubBankMemberTransactionManager> _manager;
  Ref<ClubBankMemberTransactions> _shown;
  Subscriptions _following;

  BOOST_DESCRIBE_CLASS(ClubBankMemberTransactionView, (RecyclingListView<ClubBankMemberTransaction>), (), (),
                       (totalDeposit, totalWithdraw, status, _manager))
};

}  // namespace tidewheel::club
