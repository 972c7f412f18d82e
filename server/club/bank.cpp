/*
 * Moves money between a player's purse and the bank of his club, and lets the leader spend from
 * it. The handlers check the call, Book changes the bank and writes a record with totals into the
 * acting player's book, and TellBooking tells the club of it. Some refusals come after something
 * has been changed, so the handlers rely on the whole act being rolled back when one throws.
 */
#include "server/club/bank.h"

#include <algorithm>

#include "engine/json/record.h"
#include "server/account/people.h"
#include "server/account/player.h"
#include "server/base/events.h"
#include "server/base/features.h"

namespace tidewheel::server {
namespace {

// The names in the bank, the books and the calls. InPurse gives the name that the same currency
// has in a player's purse.
constexpr const char* bankCurrencies[] = {"coin", "chip", "coffer"};
constexpr int64_t bookingsOnAPage = 20;

// {"records": […], "total_deposit_coin": …}, the oldest first.
Json BookOf(Casino& casino, const Json& club, PlayerId member) {
  // One book for each member of a club, such as "club_books/7/12".
  return casino.Shared("club_books/" + club["id"].Text() + "/" + std::to_string(member));
}

Json TotalsEvent(std::string_view type, const Json& book, PlayerId member) {
  const Json event = Event(type, Json::Object({{"user_id", member}}));
  for (const std::string total : {"total_deposit_", "total_withdraw_"}) {
    // A total that was never raised is told as 0.
    for (const char* each : bankCurrencies) event.Set(total + each, FromJson<int64_t>(book[total + each]));
  }
  return event;
}

// All but a "deposit" is taken out.
void Book(Casino& casino, const Json& club, const std::string& type, const Json& amounts) {
  const Json book = BookOf(casino, club, casino.player);
  const Json record = Json::Object({{"id", casino.NextId("club_transactions")},
                                    {"user_id", casino.player},
                                    {"time", casino.Now()},
                                    {"type", type}});
  // Goes through the whole list, so the record has a number for currencies that weren't named too:
  // 0.
  for (const char* currency : bankCurrencies) {
    const auto amount = FromJson<int64_t>(amounts[currency]);
    // Refuses before this currency is touched, though an earlier one may have been changed
    // already.
    if (type != "deposit" && club["bank"][currency].Integer() < amount)
      throw ClubRefusal(422, "bank_too_low");
    Raise(club["bank"], currency, type == "deposit" ? amount : -amount);
    // A withdrawal of 50 coin takes 50 from the bank and adds 50 to "total_withdraw_coin": totals
    // grow in both directions.
    Raise(book, "total_" + type + "_" + currency, amount);
    record.Set(currency, amount);
  }
  ListIn(book, "records").Append(record);
}

// Of the player's last booking.
Json TellBooking(Casino& casino, const Json& club) {
  // Book has to come first, for the last record is read without asking whether there is one.
  const Json book = BookOf(casino, club, casino.player), records = book["records"];
  return TellClub(casino, club,
                  {ClubBankEvent(casino, club), ClubChangedEvent(casino, club),
                   ClubMemberEvent(casino, club, MemberOf(club, casino.player)),
                   TotalsEvent("update_club_member_transaction", book, casino.player),
                   Event("add_club_transaction_record",
                         Json::Object({{"club_transaction_record", records[records.Size() - 1]}}))});
}

// Those that the call names, but for any of 0.
Json AmountsOf(const Call& call) {
  const Json amounts = Json::Object();
  for (const char* currency : bankCurrencies) {
    const int64_t amount = call.fields[currency].IsNone() ? 0 : call.Number(currency);
    // Otherwise a negative deposit would take money out of the bank, past the limit and the
    // waiting time.
    if (amount < 0) throw Refusal(422, "an amount can't be below 0");
    if (amount > 0) amounts.Set(currency, amount);
  }
  return amounts;
}

// The answer tells no balance: the client has taken it from his already.
Json Deposit(Casino& casino, const Call& call) {
  const Json club = OwnClub(casino), amounts = AmountsOf(call);
  if (amounts.Size() == 0) return Events({});
  // Checks the currencies in a loop of its own, before the first one is taken from the purse.
  for (auto [currency, amount] : amounts.Members()) {
    if (AmountOf(casino, InPurse(currency)) < amount.Integer()) throw ClubRefusal(422, "cannot_deposit");
    CheckCanGive(casino, Json::Object({{InPurse(currency), amount}}));
  }
  for (auto [currency, amount] : amounts.Members()) {
    Add(casino, InPurse(currency), "club", -amount.Integer());
    const auto unit = FromJson<int64_t>(casino.data["clubs"]["deposit_unit"][currency]);
    // Whole units count: with a unit of 1000, a deposit of 2500 adds 2. A missing unit counts as
    // 1, which also avoids a division by 0.
    Raise(MemberOf(club, casino.player), "contributions", amount.Integer() / std::max<int64_t>(unit, 1));
  }
  Book(casino, club, "deposit", amounts);
  return TellBooking(casino, club);
}

Json Withdraw(Casino& casino, const Call& call) {
  const Json club = OwnClub(casino), member = MemberOf(club, casino.player), amounts = AmountsOf(call);
  // Refuses a call without any amount too, since zeros have been left out.
  if (amounts.Size() != 1) throw Refusal(422, "one currency at a time");
  for (auto [currency, amount] : amounts.Members()) {
    // A currency without a limit has 0, so nobody can withdraw it until the leader permits it.
    if (amount.Integer() > FromJson<int64_t>(member["limit"][currency]))
      throw ClubRefusal(403, "withdraw_denied");
  }
  if (casino.Now() < member["can_withdraw_time"].Integer()) throw ClubRefusal(422, "withdraw_too_soon");
  // Set before the booking is told, so that the member event carries the new time.
  member.Set("can_withdraw_time", casino.Now() + FromJson<int64_t>(casino.data["clubs"]["withdraw_wait"]));
  const Json paid = PayOut(casino, club, amounts), answer = TellBooking(casino, club);
  // The balance change is added to the player's own answer, and isn't among the events handed to
  // TellClub.
  answer["events"].Append(paid);
  return answer;
}

Json SetPermission(Casino& casino, const Call& call) {
  const Json club = OwnClub(casino, ClubRole::leader), member = FindBy(club["members"], "id", call.Part(1));
  if (member.IsNone()) throw ClubRefusal(404, "no_such_member");
  // Clears the old limit first, so a member may withdraw one currency at most, and "none" leaves
  // him without any.
  member.Set("limit", Json::Object());
  if (const std::string type = call.Field("type"); type != "none") {
    const int64_t amount = call.Number("amount");
    // A type that the data doesn't list has a largest limit of 0, so whatever amount is asked for
    // is refused.
    if (amount <= 0 || amount > FromJson<int64_t>(casino.data["clubs"]["largest_limit"][type]))
      throw ClubRefusal(422, "not_allowed");
    member["limit"].Set(type, amount);
  }
  return TellClub(casino, club, {ClubMemberEvent(casino, club, member)});
}

Json Construct(Casino& casino, const Call&) {
  const Json club = OwnClub(casino, ClubRole::leader), cost = ClubLevel(casino, club, 1)["cost"];
  if (cost.IsNone()) throw ClubRefusal(422, "not_allowed");
  // Paid before the level rises: when the bank has too little, Book throws and the club stays as
  // it is.
  Book(casino, club, "construct", Json::Object({{cost["currency_type"].Text(), cost["cost"]}}));
  Raise(club, "level", 1);
  return TellBooking(casino, club);
}

Json GetBookings(Casino& casino, const Call& call) {
  const PlayerId member = call.Number("user_id");
  // The book is looked up in the caller's own club, whatever user the call names.
  const Json book = BookOf(casino, OwnClub(casino), member);
  const Page page =
      PageOf(book["records"], call.fields["page"].IsNone() ? 1 : call.Number("page"), bookingsOnAPage);
  const Json event = TotalsEvent("sync_club_transaction_records", book, member);
  SetAll(event, page.place);
  event.Set("club_transaction_records", page.records);
  return Events({event});
}

}  // namespace

Json PayOut(Casino& casino, const Json& club, const Json& amounts) {
  // Booked first, so a bank that is too low refuses before the purse gets anything. The booking
  // goes into the acting player's book.
  Book(casino, club, "withdraw", amounts);
  const Json event = Event("change_balance");
  for (auto [currency, amount] : amounts.Members()) {
    Add(casino, InPurse(currency), "club", amount.Integer());
    // The event tells the amount that was added, not the new balance.
    event.Set(InPurse(currency), amount);
  }
  return event;
}

void AddClubBank(Features& features) {
  features.Add("POST club_transactions/deposit", Deposit);
  features.Add("POST club_transactions/withdraw", Withdraw);
  features.Add("POST club_transactions/construct", Construct);
  features.Add("GET club_transactions/record", GetBookings);
  // The star is the member's id, which SetPermission reads as part 1 of the path.
  features.Add("PUT club_memberships/*/set_permission", SetPermission);
}

}  // namespace tidewheel::server
