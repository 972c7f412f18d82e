#include "club/bank/club_bank_manager.h"

#include "core/data/amounts.h"
#include "net/calls/server_calls.h"

namespace tidewheel::club {

// Sums of coins may come as reals.
ClubAmounts AmountsIn(const Json& event, std::string_view pattern) {
  auto read = [&](const char* type) {
    const Json amount = event[fmt::format(fmt::runtime(pattern), type)];
    return amount.Kind() == JsonKind::Real ? core::ToAmount(amount.Real()) : FromJson<int64_t>(amount);
  };
  return {read("coffer"), read("chip"), read("coin")};
}

ClubBankManager::ClubBankManager(account::CurrentUser& user, net::EventQueueHttpClient& httpClient,
                                 net::EventHandleMethodMap& events, MyClubManager& club)
    : _user(user), _httpClient(httpClient) {
  events.Register("sync_club_bank", {*this, [this, &club](const Json& event) {
                                       const bool isNewest = _told.Take();
                                       const ClubAmounts now = AmountsIn(event, "{}");
                                       if (now != _balances.Current() && _told.IsUnclear()) club.AskAgain();
                                       if (!isNewest) return;
                                       _balances.Set(now);
                                       _withdrawLimits = AmountsIn(event, "withdraw_{}_limit");
                                       _depositUnits = AmountsIn(event, "deposit_{}_unit");
                                     }});
  auto take = [this](const ClubDescription& own) {
    if (_told.Take() && !_told.IsUnclear()) _balances.Set({own.BankCoffers, own.BankChips, own.BankCoins});
  };
  club.LookedUp().Subscribe(*this, take).EndWith(*this);
}

ClubAmount ClubBankManager::WithdrawalFor(const ClubMember& member) const {
  const ClubAmount limit = member.WithdrawLimits().FirstFromCoins();
  return {limit.type, std::min(limit.amount, _balances.Current().Of(limit.type))};
}

void ClubBankManager::Deposit(const ClubAmounts& amounts) {
  _user
      .PayAsync({{"coin", amounts.coin}, {"box", amounts.coffer}, {"chip", amounts.chip}},
                {.api = "club_transactions/deposit",
                 .httpMethod = "POST",
                 .parameters = {{"coin", std::to_string(amounts.coin)},
                                {"chip", std::to_string(amounts.chip)},
                                {"coffer", std::to_string(amounts.coffer)}},
                 .isBusy = true})
      .Forget();
}

void ClubBankManager::Withdraw(const ClubAmount& withdrawal) {
  net::RunFromServer(_httpClient, {.api = "club_transactions/withdraw",
                                   .httpMethod = "POST",
                                   .parameters = {{withdrawal.type, std::to_string(withdrawal.amount)}},
                                   .isBusy = true,
                                   .isSentOnce = true});
}

void ClubBankManager::AuthorizeWithdraw(int64_t memberId, const ClubAmount& limit) {
  WebFields fields{{"type", limit.amount != 0 ? limit.type : "none"}};
  if (limit.amount != 0) fields.emplace_back("amount", std::to_string(limit.amount));
  net::RunFromServer(_httpClient, {.api = fmt::format("club_memberships/{}/set_permission", memberId),
                                   .httpMethod = "PUT",
                                   .parameters = fields,
                                   .isBusy = true});
}

}  // namespace tidewheel::club
