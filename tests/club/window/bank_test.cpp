/*
 * Checks that coins and chips which move between a player and the club's bank are neither lost nor
 * booked twice. A deposit comes off the balance at once and is given back when the server refuses
 * it, while a withdrawal is bound by a wait, a limit and what the bank holds. The tests delay,
 * refuse or cut single calls, then compare the balance, the bank and the book of transactions. A
 * rule for an answer has to be added before the call that it is meant for.
 */
#include <random>

#include "core/time/server_time.h"
#include "core/utils.h"
#include "tests/club/window/club.h"

namespace tidewheel::club {
namespace {

using ClubBankTest = ClubTest;

// The bank's 600 is less than his limit of 1,000, so 600 is offered.
TEST_F(ClubBankTest, AWithdrawalWaitsAndTakesWhatThereIs) {
  SignIn();
  JoinFelix();
  OpenWindow();
  PressTab("Me");
  Await(Play(fmt::format(
      R"({{"type":"sync_club_bank","chip":600}}, {{"type":"update_club_member","club_member":{{"user_id":{},"withdraw_chip_limit":1000,"can_withdraw_time":{}}}}})",
      Me(), core::Utils::ServerTime().Now() + 2)));
  ASSERT_TRUE(Comes(R"({"text":"1s"})", 2));
  Press("Myself/Withdraw");
  EXPECT_TRUE(Shows("You can withdraw again in 1s."));
  // ClubTest lets 0.6 seconds go by after a press. The first press and this one make 1.2, so the
  // last second of the wait is over when he tries again.
  PressOk();
  Press("Myself/Withdraw");
  EXPECT_EQ(TextOf("Content/Amount/Text"), "600");
  Press("Content/Buttons/Ok");
  EXPECT_THAT(Calls("withdraw"), ElementsAre(R"(POST club_transactions/withdraw {"chip":"600"})"));
}

TEST_F(ClubBankTest, ADepositIsWhatTheSliderShowsAndComesBackWhenRefused) {
  SignIn();
  JoinFelix();
  OpenWindow();
  PressTab("Bank");
  // The slider counts whole units: 4,000,000 / 1,500,000 gives an end of 2, and one unit leaves
  // 2,500,000. What is shown may be rounded, as 4,996,000 to 5M, but what is sent is exact. A unit
  // of 0 gives an end of 0, and a deposit of 0 is still sent.
  struct {
    int64_t coins, unit;
    float end, at;
    const char *shown, *remaining;
    int64_t sent;
  } cases[] = {{4'000'000, 1'500'000, 2, 1, "1.5M", "2.5M", 1'500'000},
               {4'996'000, 1000, 4996, 4996, "5M", "0", 4'996'000},
               {500, 0, 0, 0, "0", "500", 0}};
  for (auto& c : cases) {
    // The event carries a change and not a balance, hence the difference to what he has now.
    Await(Play(fmt::format(
        R"({{"type":"change_balance","coin":{}}}, {{"type":"sync_club_bank","deposit_coin_unit":{}}})",
        c.coins - Coins(), c.unit)));
    Press("Bank/Deposit");
    Slider& slider = *Find("Coin/Slider")->Get<Slider>();
    EXPECT_EQ(slider.GetMax(), c.end);
    slider.SetValue(c.at);
    EXPECT_EQ(TextOf("Content/Coin/Amount"), c.shown);
    EXPECT_EQ(TextOf("Coin/Left/Value"), c.remaining);
    Server().Add({.on = "deposit", .delay = 1, .answer = 422});
    Press("Content/Buttons/Ok");
    EXPECT_FALSE(Find("ClubBankDepositWindow"));
    // The refusal takes 1 second and the press only 0.6, so here the coins are already gone though
    // no answer has come. They are back once the 422 is in.
    EXPECT_EQ(Coins(), c.coins - c.sent);
    Pass(1.5);
    EXPECT_THAT(Calls("deposit").back(), HasSubstr(fmt::format(R"("coin":"{}")", c.sent)));
    EXPECT_EQ(Coins(), c.coins);
    if (Find("DialogWindow")) PressOk();
  }
}

TEST_F(ClubBankTest, ADepositWhoseAnswerIsLostIsTakenOnce) {
  SignIn();
  JoinFelix();
  Server().Add({.on = "deposit", .cut = server::Cut::after});
  // The first deposit is booked though its answer is lost: 1,000,000 - 600,000 = 400,000. The
  // second asks for more than is left, so the balance stays where it is.
  for (int deposit = 0; deposit < 2; ++deposit) {
    Get<ClubBankManager>().Deposit({.coin = 600'000});
    Pass(1);
    EXPECT_EQ(Coins(), 400'000);
    PressOk();
  }
}

TEST_F(ClubBankTest, LeavingAndJoiningAgainDoesNotEndTheWaitForAWithdrawal) {
  SignIn();
  JoinFelix();
  As(Me(), "POST club_transactions/withdraw", {{"coin", 20'000}});
  As(Me(), On(Me(), "DELETE", "leave"));
  JoinFelix();
  // The wait belongs to the player and not to his membership, or leaving would be a way around it.
  // After 3,602 seconds it is over.
  EXPECT_THROW(As(Me(), "POST club_transactions/withdraw", {{"coin", 20'000}}), server::Refusal);
  Server().SetTime(static_cast<double>(Now() + 3602));
  EXPECT_NO_THROW(As(Me(), "POST club_transactions/withdraw", {{"coin", 20'000}}));
}

TEST_F(ClubBankTest, WhatWasBookedWhileABookLoadsOrHisLineWasBrokenIsInIt) {
  SignIn();
  JoinFelix();
  auto book = [this]() -> ClubBankMemberTransactions& {
    return Get<ClubBankMemberTransactionManager>().QueryTransaction(felix);
  };
  // The record is read before Felix pays in his 100 but arrives after it. The total must hold both
  // what the answer says and what was told meanwhile.
  Server().Add({.on = "record", .late = 1});
  book();
  Pass(0.3);
  As(felix, "POST club_transactions/deposit", {{"coin", 100}});
  Pass(2);
  EXPECT_EQ(book().TotalDeposit().Current().coin, 100);
  const int before = book().Transactions().Count().Current();
  // With the line broken the game isn't told of this deposit, so the book has to catch up by
  // itself once the line is back.
  BreakLine();
  As(felix, "POST club_transactions/deposit", {{"coin", 100}});
  ASSERT_TRUE(Until([this] { return HasLine(); }, 10));
  Pass(0.5);
  EXPECT_TRUE(Until([&] { return book().Transactions().Count().Current() == before + 1; }, 1));
}

// The player's game and Felix move coins in turns. One call in ten is cut, and half-way the game starts anew.
TEST_F(ClubBankTest, NoCoinIsLostOrBookedTwice) {
  SignIn();
  JoinFelix();
  const int64_t me = Me();
  // Coins only move between these three, so the sum has to stay the same through all the turns.
  auto all = [&] {
    return Coins() + Club().Members().Find(felix)->Coins + Get<ClubBankManager>().Balances().Current().coin;
  };
  const int64_t before = all(), mine = Coins();
  const double start = core::Utils::ServerTime().Now();
  // A fixed seed gives the same turns in each run.
  std::mt19937 random(1);
  int booked = 0;
  for (int i = 1; i <= 100; ++i) {
    // Clears the wait after a withdrawal, which would otherwise have most later ones refused.
    Server().Act(me, [](server::Casino& casino) {
      for (Json member : casino.Shared("clubs/7")["members"]) member.Set("can_withdraw_time", 0);
    });
    Server().SetTime(start + 30 * i);  // the house collects no reward yet
    const bool deposits = random() % 2;
    if (i % 2) {
      As(felix, deposits ? "POST club_transactions/deposit" : "POST club_transactions/withdraw",
         {{"coin", i}});
      continue;
    }
    // Turns 10, 30, 50, 70 and 90 are cut after the server has booked them, turns 20, 40, 60, 80
    // and 100 before it hears of them. Of his 50 turns 45 are thus booked. The new start at 50
    // falls right behind a call whose answer was lost.
    if (i % 10 == 0)
      Server().Add({.on = deposits ? "deposit" : "withdraw",
                    .cut = i % 20 ? server::Cut::after : server::Cut::before});
    booked += i % 20 != 0;
    deposits ? Get<ClubBankManager>().Deposit({.coin = i}) : Get<ClubBankManager>().Withdraw({"coin", i});
    Pass(0.1);
    if (i == 50) SignIn();
  }
  SignIn();
  EXPECT_EQ(all(), before);

  OpenWindow();
  Server().Add({.on = "record", .answer = 422});
  PressTab("Me");
  if (Find("DialogWindow")) PressOk();
  Press("Failed/Retry");
  auto& book = Get<ClubBankMemberTransactionManager>().QueryTransaction(me);
  Server().SetTime(start + 30 * 101);
  Get<ClubBankManager>().Deposit({.coin = 1000});
  for (int pull = 0; pull < 3; ++pull) {
    Pass(0.3);
    // Asked twice in a row, of which only one may lead to a call: the failed one, the retry and
    // three pulls make 5. The deposit just before shifts the pages while they are being read.
    for (int i = 0; i < 2; ++i) book.LoadMoreRecords();
  }
  Pass(0.3);
  EXPECT_EQ(Calls("record").size(), 5);
  std::vector<int64_t> amounts;
  for (const auto& each : book.Transactions().Current()) amounts.push_back(each.Coin);
  EXPECT_EQ(amounts.size(), booked + 1);
  // The amount of a turn is its number, so newest first they must fall strictly: 1000, 98, 96 and
  // so on. With less_equal the search also finds two equal neighbours, which would be a record
  // listed twice.
  EXPECT_EQ(std::ranges::adjacent_find(amounts, std::less_equal()), amounts.end());
  EXPECT_EQ(book.TotalDeposit().Current().coin - book.TotalWithdraw().Current().coin, mine - Coins());
}

}  // namespace

}  // namespace tidewheel::club
