#pragma once

#include <map>

#include "club/club_manager.h"
#include "club/my_club_manager.h"

namespace tidewheel::club {

struct ClubBankMemberTransaction {
  int64_t Id = 0, UserId = 0, Timestamp = 0;
  std::string Action;
  int64_t Coffer = 0, Chip = 0, Coin = 0;

  static constexpr JsonKey JsonKeys[] = {{"Id", "id"},       {"UserId", "user_id"}, {"Timestamp", "time"},
                                         {"Action", "type"}, {"Coffer", "coffer"},  {"Chip", "chip"},
                                         {"Coin", "coin"}};
};
BOOST_DESCRIBE_STRUCT(ClubBankMemberTransaction, (), (Id, UserId, Timestamp, Action, Coffer, Chip, Coin))

// One member's dealings with the bank, the newest first. It is ready with their first page, and asks for one
// page at a time.
class ClubBankMemberTransactions : public social::DataContainer {
 public:
  using List = IdList<ClubBankMemberTransaction, &ClubBankMemberTransaction::Id>;

  ClubBankMemberTransactions(net::EventQueueHttpClient& httpClient, int64_t userId);

  const List& Transactions() const { return _transactions; }
  const ReadOnlyProperty<ClubAmounts>& TotalDeposit() const { return _deposited; }
  const ReadOnlyProperty<ClubAmounts>& TotalWithdraw() const { return _withdrawn; }
  void LoadMoreRecords();

 private:
  friend class ClubBankMemberTransactionManager;

  Task<> LoadAsync() override { return LoadPageAsync(1); }
  Task<> LoadPageAsync(int page);
  void Take(const Json& event, int page);
  void SetTotals(const Json& event);

  net::EventQueueHttpClient& _httpClient;
  int64_t _userId;
  List _transactions;
  Property<ClubAmounts> _deposited, _withdrawn;
  int _currentPage = 0;
  Task<> _further;
};

// Keeps those that were looked at up to date, until the player is out of the club.
class ClubBankMemberTransactionManager : public Scoped {
 public:
  ClubBankMemberTransactionManager(ClubManager& clubs, MyClubManager& club,
                                   net::EventQueueHttpClient& httpClient, net::EventHandleMethodMap& events);

  // They are loaded, unless they have been.
  ClubBankMemberTransactions& QueryTransaction(int64_t userId);

 private:
  ClubBankMemberTransactions* Find(int64_t userId) const;

  net::EventQueueHttpClient& _httpClient;
  std::map<int64_t, Owned<ClubBankMemberTransactions>> _cache;
};

}  // namespace tidewheel::club
