#include "club/bank/member_transactions.h"

#include "club/bank/club_bank_manager.h"
#include "core/data/json_fields.h"
#include "net/calls/server_calls.h"

namespace tidewheel::club {
namespace {

bool IsNewer(const ClubBankMemberTransaction& one, const ClubBankMemberTransaction& other) {
  return std::pair(one.Timestamp, one.Id) > std::pair(other.Timestamp, other.Id);
}

}  // namespace

ClubBankMemberTransactions::ClubBankMemberTransactions(net::EventQueueHttpClient& httpClient, int64_t userId)
    : _httpClient(httpClient), _userId(userId), _transactions(IsNewer) {}

void ClubBankMemberTransactions::LoadMoreRecords() {
  if (IsDataReady().Current() && !_further.IsRunning()) _further = LoadPageAsync(_currentPage + 1);
}

// What was booked since the first page has moved the others on, so a page may begin with known ones.
Task<> ClubBankMemberTransactions::LoadPageAsync(int page) {
  net::RunFromServerRequest request{.api = "/club_transactions/record/",
                                    .parameters = {{"user_id", std::to_string(_userId)}},
                                    .isBusy = false};
  if (page > 1) {
    request.parameters.emplace_back("page", std::to_string(page));
    request.parameters.emplace_back("per_page", "20");
  }
  auto callbacks = page == 1 ? LoadCallbacks() : net::RunFromServerCallbacks();
  callbacks.On("sync_club_transaction_records",
               {*this, [this, page](const Json& event) { Take(event, page); }});
  co_await net::RunFromServer(_httpClient, request, callbacks).played;
}

void ClubBankMemberTransactions::Take(const Json& event, int page) {
  const auto records = FromJson<std::vector<ClubBankMemberTransaction>>(event["club_transaction_records"]);
  for (const ClubBankMemberTransaction& each : records) _transactions.Put(each);
  _currentPage = page;
  if (page > 1) return;
  SetTotals(event);
  SetReady();
}

void ClubBankMemberTransactions::SetTotals(const Json& event) {
  _deposited.Set(AmountsIn(event, "total_deposit_{}"));
  _withdrawn.Set(AmountsIn(event, "total_withdraw_{}"));
}

ClubBankMemberTransactionManager::ClubBankMemberTransactionManager(ClubManager& clubs, MyClubManager& club,
                                                                   net::EventQueueHttpClient& httpClient,
                                                                   net::EventHandleMethodMap& events)
    : _httpClient(httpClient) {
  events.Register("update_club_member_transaction", {*this, [this](const Json& event) {
                                                       auto* member =
                                                           Find(core::GetLong(event, "user_id", 0));
                                                       if (!member) return;
                                                       member->SetTotals(event);
                                                       member->Overtake();
                                                     }});
  events.Register("add_club_transaction_record", {*this, [this](const Json& event) {
                                                    const auto record = FromJson<ClubBankMemberTransaction>(
                                                        event["club_transaction_record"]);
                                                    if (auto* member = Find(record.UserId))
                                                      member->_transactions.Put(record);
                                                  }});
  clubs.IsInClub()
      .Changes()
      .Subscribe(*this,
                 [this](bool isIn) {
                   if (!isIn) _cache.clear();
                 })
      .EndWith(*this);
  club.OnReturn()
      .Subscribe(*this,
                 [this] {
                   for (auto& [userId, member] : _cache) member->Expire();
                 })
      .EndWith(*this);
}

ClubBankMemberTransactions& ClubBankMemberTransactionManager::QueryTransaction(int64_t userId) {
  if (!Find(userId)) _cache.emplace(userId, MakeOwned<ClubBankMemberTransactions>(_httpClient, userId));
  Find(userId)->GetDataReady(true);
  return *Find(userId);
}

ClubBankMemberTransactions* ClubBankMemberTransactionManager::Find(int64_t userId) const {
  auto found = _cache.find(userId);
  return found == _cache.end() ? nullptr : &*found->second;
}

}  // namespace tidewheel::club
