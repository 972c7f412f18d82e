#pragma once

#include "club/my_club_manager.h"

namespace tidewheel::club {

// The bank of the player's club, as the server tells of it. Money is moved once: a call whose answer is lost
// isn't repeated.
class ClubBankManager : public Scoped {
 public:
  ClubBankManager(account::CurrentUser& user, net::EventQueueHttpClient& httpClient,
                  net::EventHandleMethodMap& events, MyClubManager& club);

  const ReadOnlyProperty<ClubAmounts>& Balances() const { return _balances; }
  // The most that the leader may grant a member.
  const ClubAmounts& WithdrawLimits() const { return _withdrawLimits; }
  const ClubAmounts& DepositUnits() const { return _depositUnits; }
  // What a member gets at one time: his limit, or what there is of that currency.
  ClubAmount WithdrawalFor(const ClubMember& member) const;

  // It is taken from the player at once, and comes back unless the server has booked it.
  void Deposit(const ClubAmounts& amounts);
  void Withdraw(const ClubAmount& withdrawal);
  // In place of what the member was allowed before; a limit of 0 forbids it.
  void AuthorizeWithdraw(int64_t memberId, const ClubAmount& limit);

 private:
  account::CurrentUser& _user;
  net::EventQueueHttpClient& _httpClient;
  net::Newest _told;
  Property<ClubAmounts> _balances;
  ClubAmounts _withdrawLimits, _depositUnits;
};

// Those of an event whose members are named after a pattern, such as "deposit_{}_unit".
ClubAmounts AmountsIn(const Json& event, std::string_view pattern);

}  // namespace tidewheel::club
