/*
 * Follows money through the cabinet: coins paid into the board, the score of the seat, and the
 * coins and tickets that fall for it. CountPieces starts the count, then a case pays in, presses
 * keys, lets time pass and compares pieces with score. Later cases make the disk refuse or hang,
 * or spoil what it holds, and check that nothing is paid out until it takes a save again and that
 * the loss is told.
 */
#include <fstream>

#include "fishing/backstage/reboot.h"
#include "tests/fishing/cabinet.h"

namespace tidewheel::fishing {
namespace {

using namespace std::string_literals;
using testing::ElementsAre, testing::Each, testing::HasSubstr, testing::Not, testing::IsEmpty,
    testing::SizeIs;

class CabinetMoney : public CabinetTest {
 protected:
  // How many coins and tickets have fallen since.
  void CountPieces() {
    _pieces = 0;
    // Without this a second call would count every piece twice.
    _counting.Clear();
    for (auto* paid : {&Board().EvtOutCoinReflect, &Board().EvtOutTicketReflect})
      paid->Subscribe([this](int) { ++_pieces; }).EndWith(_counting);
  }
  // Score that waits to be paid out at once, apart from the seat's own Score.
  static int64_t Won() { return Setting().Dat_PlayersScoreWon[0].Val(); }
  static void SetRatio(int64_t coins, int64_t tickets) {
    Setting().CoinTicketRatio_Coin.SetVal(coins);
    Setting().CoinTicketRatio_Ticket.SetVal(tickets);
  }

  int _pieces = 0;
  Subscriptions _counting;
};

// RATIOS=999 tries all that the operator's page has.
TEST(TicketPrices, AGroupCostsJustItsCoinsAndNoTicketIsFree) {
  const int64_t scoreOfCoin = 10, mostTickets = 9999;
  for (int64_t coins = 1; coins <= Repeats("RATIOS", 25); ++coins) {
    const int64_t worth = coins * scoreOfCoin;
    for (int64_t tickets = 1; tickets <= std::min(worth, mostTickets); ++tickets) {
      int64_t paid = 0, last = INT64_MAX;
      bool isFair = true;
      for (int64_t place = 0; place < tickets; ++place) {
        const int64_t price = TicketPrice(worth, tickets, place);
        // Prices may not rise within a group: 10 for 6 tickets goes 2, 2, 2, 2, 1, 1. INT64_MAX
        // lets the first one pass.
        isFair &= price > 0 && price <= last;
        paid += last = price;
      }
      ASSERT_TRUE(isFair && paid == worth) << coins << " : " << tickets;
    }
    // With more tickets than score one would be free, so a price of 0 marks a ratio that can't be
    // had.
    EXPECT_EQ(TicketPrice(worth, worth + 1, 0), 0);
  }
}

TEST_F(CabinetMoney, TicketsComeAsTheRatioSays) {
  SwitchOn();
  CountPieces();
  Board().Handle({.coins = 1, .dispenser = 1'000'000, .pace = 0});
  Setting().OutBountyType_.SetVal(OutBountyType::OutTicketButtom);
  SetRatio(1, 6);
  std::vector<int64_t> left;
  for (int ticket = 0; ticket < 7; ++ticket) {
    Press(Key::F);
    left.push_back(Seat().Score());
  }
  // The seventh press finds no score and brings no ticket.
  EXPECT_THAT(left, ElementsAre(8, 6, 4, 2, 1, 0, 0));
  EXPECT_EQ(_pieces, 6);

  Setting().OutBountyType_.SetVal(OutBountyType::OutTicketImmediate);
  for (auto [coins, tickets] : {std::pair(1, 4), {1, 7}, {1, 9}, {2, 3}, {3, 29}, {40, 1}}) {
    SetRatio(coins, tickets);
    CountPieces();
    // Three whole groups: at 2 : 3 that is 60 for 9 tickets.
    Seat().GainScore(coins * 10 * 3);
    EXPECT_TRUE(Until([] { return Won() == 0; }, 10)) << coins << " : " << tickets;
    EXPECT_EQ(_pieces, 3 * tickets);
  }
}

TEST_F(CabinetMoney, ALateCoinIsBookedAndNotOrderedAgain) {
  SwitchOn();
  CountPieces();
  Board().Handle({.coins = 3, .hopper = 60, .pace = 25});
  Press(Key::F);
  Pass(12);
  EXPECT_TRUE(Find("PayoutError"));
  // A second order while the first coin is late must not bring a second coin.
  Press(Key::F);
  Seat().ScoreDown(true);  // all but the coin that may still fall
  Pass(0.1);
  EXPECT_EQ(Seat().Score(), 10);
  Pass(30);
  EXPECT_EQ(Seat().Score(), 0);
  EXPECT_EQ(_pieces, 1);

  Setting().OutBountyType_.SetVal(OutBountyType::OutCoinImmediate);
  Seat().GainScore(50);
  Pass(400);
  EXPECT_EQ(Won(), 0);
  EXPECT_EQ(_pieces, 6);
  // One by key and five for the 50 won; the books agree with what fell.
  EXPECT_EQ(Setting().His_CoinOut.Val(), 6);
}

TEST_F(CabinetMoney, ABoardThatWasAwayHasForgottenWhatItOwed) {
  SwitchOn(GunLayoutType::S_L6S);
  CountPieces();
  for (auto away : {cabinet::Handling{.plugged = false}, {.at = 0, .connected = false}}) {
    const int before = _pieces;
    Board().Handle({.coins = 1, .pace = 60});
    Press(Key::F);
    Board().Handle(away);
    Pass(1);
    EXPECT_EQ(Seat().Score(), 10);
    Board().Handle(away.plugged ? cabinet::Handling{.plugged = true} : cabinet::Handling{.connected = true});
    Board().Handle({.pace = 0});
    Pass(10);  // until nobody waits for it any more
    // The board is quick now, so a coin it still owed would have fallen.
    EXPECT_EQ(_pieces, before);
    Press(Key::F);
    EXPECT_EQ(Seat().Score(), 0);
  }
}

TEST_F(CabinetMoney, WhatWaitedForAHopperIsPaidByTheKeyOnceThatIsSet) {
  SwitchOn();
  Setting().OutBountyType_.SetVal(OutBountyType::OutCoinImmediate);
  Board().Handle({.hopper = 0});
  Seat().GainScore(500);
  Pass(1);
  Setting().OutBountyType_.SetVal(OutBountyType::OutCoinButtom);
  SwitchOn();
  // The 500 have gone over to the seat's score at the start, from which the key takes one coin's
  // 10.
  EXPECT_EQ(Won(), 0);
  Press(Key::F);
  Pass(0.2);
  EXPECT_EQ(Seat().Score(), 490);
}

TEST_F(CabinetMoney, ADiskThatRefusesShowsOnTheScreensUntilItTakesAll) {
  SwitchOn();
  const Folder data = Get<AppFolders>().data;
  SetDiskRefuses(true);
  Board().Handle({.coins = 40});
  Pass(0.1);
  EXPECT_TRUE(Find("BoardError"));
  Pass(3);
  EXPECT_EQ(Count<Text>("Words"), 2) << "for both sides of the table";
  First<CabinetRestart>().RebootSystem();
  Pass(5);
  EXPECT_TRUE(Comes("BoardError", 5)) << "the scene that begins anew tries it, too";
  EXPECT_THAT(TakeErrors(), testing::AllOf(Not(IsEmpty()), Each(HasSubstr("preferences.json"))));
  SetDiskRefuses(false);
  // Saving is tried again within about a second, and success takes the message away.
  EXPECT_TRUE(Goes("BoardError", 1.1));
  EXPECT_THAT(*data.Read("preferences.json"), HasSubstr(R"("Fishingv1_Dat_PlayersScore0":"400")"));
  SetDiskRefuses(true);
  EXPECT_TRUE(Comes("BoardError", 11)) << "also when nobody pays or is paid";
  SetDiskRefuses(false);
  TakeErrors();
}

TEST_F(CabinetMoney, ADiskThatHangsCountsAsOneThatRefusesUntilItGoesOn) {
  SwitchOn();
  CountPieces();
  diskHangs = true;
  Board().Handle({.coins = 60});
  {
    const Loop::Unhold timePasses;  // though a save is awaited
    // A wait of 4 seconds is still borne; after 6 the disk counts as refusing.
    Pass(4);
    EXPECT_FALSE(Find("BoardError"));
    Pass(2);
    EXPECT_TRUE(Find("BoardError"));
    Press(Key::F);
  }
  diskHangs = false;
  EXPECT_TRUE(Goes("BoardError", 1));
  // The press during the hang is dropped and not made up for later.
  EXPECT_EQ(_pieces, 0);
  Press(Key::F);
  Pass(0.1);
  EXPECT_EQ(_pieces, 1);
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("hangs")));
}

TEST_F(CabinetMoney, NothingIsPaidOutWhileTheDiskRefuses) {
  SwitchOn();
  Board().Handle({.coins = 40});
  Pass(0.1);
  SetDiskRefuses(true);
  // Nothing could be saved since the 400, so both starts begin with them. The second round adds 50
  // won that are to be paid at once.
  for (const bool atOnce : {false, true}) {
    Start("cabinet/main");  // at the mains
    Pass(0.1);
    EXPECT_TRUE(Find("BoardError")) << "before anybody has played, and over the screens of the start";
    Strike({KeyCode::Space});
    CountPieces();
    if (atOnce) {
      Setting().OutBountyType_.SetVal(OutBountyType::OutCoinImmediate);
      Seat().GainScore(50);
    }
    for (int press = 0; press < 5; ++press) {
      Press(Key::F);
      Pass(1);
    }
    Seat().ScoreDown(true);
    Pass(0.1);
    EXPECT_EQ(_pieces, 0);
    EXPECT_EQ(Seat().Score(), 400);
    EXPECT_FALSE(Find("PayoutError")) << "the hopper is well";
  }
  SetDiskRefuses(false);
  // 50 won at 10 a coin, held until the disk takes a save.
  EXPECT_TRUE(Until([this] { return _pieces == 5; }, 32));
  EXPECT_FALSE(Find("BoardError"));
  TakeErrors();
}

TEST_F(CabinetMoney, ALossByADamagedFileIsToldUntilTheOperatorHasBeenThere) {
  SwitchOn();
  Board().Handle({.coins = 40});
  Pass(0.1);
  SetDiskRefuses(true);
  // The stream is a temporary and closes with the statement, so the damage is on the disk before
  // the start. While the disk refuses, the running game can't write over it.
  std::ofstream(Get<AppFolders>().data.PathOf("preferences.json")) << "{";
  Start("cabinet/main");  // and again, before anything could be written
  SetDiskRefuses(false);
  auto told = [this] {
    Pass(0.1);
    return TextOf("BoardError/Words");
  };
  for (int start = 0; start < 2; ++start) {
    Start("cabinet/main");
    EXPECT_THAT(told(), HasSubstr("was damaged"));
    EXPECT_EQ(Setting().Dat_GainAdjustIdx.Val(), 0) << "what a new machine gives away isn't given again";
  }
  Press(Key::C, cabinet::IPelkControlIO::operatorPanel);
  ASSERT_TRUE(Comes("Backstage", 4));
  // Opening the operator's page ends the message for good: it stays away after the next start.
  EXPECT_EQ(told(), "");
  SwitchOn();
  EXPECT_EQ(told(), "");
  EXPECT_THAT(TakeErrors(), Each(HasSubstr("preferences.json")));
}

TEST_F(CabinetMoney, ASpoiledNumberIsToldAndItsSeatTakesCoinsAgain) {
  SwitchOn();
  // The first isn't a number; the second is one, but negative.
  for (const char* value : {"1x0", "-600"}) {
    for (const char* spoiled : {"Dat_PlayersScore0", "InsertCoinScoreRatio", "ScoreMax",
                                "PlayerGatheredFishRecs0", "DragonSlayerScores0"})
      PersistentStore().SetText("Fishingv1_"s + spoiled, value);
    SwitchOn();
    EXPECT_THAT(TextOf("BoardError/Words"), HasSubstr("was damaged"));
    // One error for each of the five keys.
    EXPECT_THAT(TakeErrors(), SizeIs(5));
    EXPECT_EQ(Setting().ScoreMax.Val(), Setting().Def_ScoreMax);
    Board().Handle({.coins = 3});
    Pass(0.1);
    // Three coins at 10 on a score that begins at 0, though both the score and the ratio were
    // spoiled.
    EXPECT_EQ(Seat().Score(), 30);
  }
}

TEST_F(CabinetMoney, AllSeatsThatArePaidInAFrameAreSavedAtOnce) {
  SwitchOn(GunLayoutType::S_W20S);
  Setting().OutBountyType_.SetVal(OutBountyType::OutCoinImmediate);
  CountPieces();
  int saves = 0;
  const Subscription counting =
      Game().BSSetting().EvtSaved.Subscribe([&](bool isSaved) { saves += isSaved; });
  for (const Ref<Player>& seat : Game().Players()) seat->GainScore(50);
  Pass(1);
  EXPECT_EQ(_pieces, 100);
  // 100 coins fall, five for each of twenty seats; saving each by itself would take a hundred.
  EXPECT_LE(saves, 6);
}

}  // namespace
}  // namespace tidewheel::fishing
