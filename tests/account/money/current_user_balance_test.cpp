/*
 * Sends server events to the balance and reads its four amounts, what its subscribers hear and
 * what the listener is told. Spending gives an entry with which Refund() can put the price back,
 * and a sync in between leaves a price that the server hasn't booked in force. A coin gain that
 * reaches the threshold turns coins into boxes, and while the show for it runs, later events wait.
 * Have() sets all four amounts and gives a test its known start.
 */
#include "account/money/current_user_balance.h"

#include "engine/task/waits.h"
#include "tests/account/events.h"
#include "tests/account/listener.h"

namespace tidewheel::account {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

class CurrentUserBalanceTest : public EventsTest {
 protected:
  void Have(int64_t coin, int64_t gem, int64_t box, int64_t chip) {
    Run(fmt::format(R"({{"type":"sync_balance","coin":{},"gem":{},"box":{},"chip":{}}})", coin, gem, box,
                    chip));
  }
  // Coins, gems, boxes, chips.
  std::vector<int64_t> Amounts() const {
    return {balance->Coin().Current(), balance->Gem().Current(), balance->Box().Current(),
            balance->Chip().Current()};
  }

  Listener listener;
  Owned<CurrentUserBalance> balance = MakeOwned<CurrentUserBalance>(events, listener);
};

TEST_F(CurrentUserBalanceTest, TellsOfWhatTheServerChanges) {
  std::vector<std::string> changes;
  std::vector<Subscription> subscriptions;
  // Subscribed in reverse, to show that the order of the news below comes from the balance and not
  // from the subscriptions.
  for (CurrencyType type : {CurrencyType::Chip, CurrencyType::Box, CurrencyType::Gem, CurrencyType::Coin}) {
    subscriptions.push_back(balance->Get(type).Changes().Subscribe(
        [&, type](int64_t now) { changes.push_back(fmt::format("{}: {}", static_cast<int>(type), now)); }));
  }
  Have(10, 20, 30, 40);
  EXPECT_THAT(std::exchange(changes, {}), ElementsAre("0: 10", "1: 20", "2: 30", "3: 40"));
  Have(10, 20, 30, 40);
  EXPECT_THAT(changes, IsEmpty());
  Run(R"({"type":"change_balance","coin":-4,"chip":1})");
  EXPECT_THAT(changes, ElementsAre("3: 41", "0: 6"));
  Run(R"({"type":"sync_balance_values","coin":1})");
  // This event sets what it leaves out to 0, unlike change_balance.
  EXPECT_THAT(Amounts(), ElementsAre(1, 0, 0, 0));
}

TEST_F(CurrentUserBalanceTest, WhatIsSpentCanBePutBack) {
  Have(100, 10, 1, 5);
  Purse::Entry price = balance->Spend({.coin = 100}, {});
  ASSERT_TRUE(price);
  EXPECT_EQ(balance->Coin().Current(), 0);
  Run(R"({"type":"change_balance","coin":7})");  // meanwhile
  balance->Refund(price);
  // The 7 that came meanwhile and the refunded 100.
  EXPECT_EQ(balance->Coin().Current(), 107);

  price = balance->Spend({.coin = 7, .gem = 10, .chip = 5}, {});
  EXPECT_THAT(Amounts(), ElementsAre(100, 0, 1, 0));
  balance->Refund(price);
  // An entry is put back once; the second call does nothing.
  balance->Refund(price);
  EXPECT_THAT(Amounts(), ElementsAre(107, 10, 1, 5));
  EXPECT_THAT(listener.told, IsEmpty());

  price = balance->Spend({.coin = 7}, {});
  // The sync says 107, but the price of 7 is still open, so 100 stays.
  Have(107, 10, 1, 5);  // the server hasn't heard of it
  EXPECT_EQ(balance->Coin().Current(), 100);
  balance->Refund(price);
  EXPECT_EQ(balance->Coin().Current(), 107);
}

TEST_F(CurrentUserBalanceTest, TellsTheFirstThatIsLacking) {
  Have(100, 10, 1, 5);
  EXPECT_FALSE(balance->Spend({.coin = 101}, {}));
  // The 100 coins suffice, so the gems are the first to fail, and the chips aren't told.
  EXPECT_FALSE(balance->Spend({.coin = 100, .gem = 11, .chip = 6}, {}));
  EXPECT_FALSE(balance->ValidateEnough(2, CurrencyType::Box));
  EXPECT_FALSE(balance->Spend({.chip = 6}, {}));
  // A callback takes the place of the listener, so "gem" isn't told a second time.
  EXPECT_FALSE(
      balance->ValidateEnough(11, CurrencyType::Gem, [&] { listener.told.emplace_back("the caller"); }));
  EXPECT_THAT(listener.Take(), ElementsAre("coin, has box", "gem", "box", "chip", "the caller"));
  EXPECT_THAT(Amounts(), ElementsAre(100, 10, 1, 5));

  Have(100, 10, 0, 5);
  Run(R"({"type":"render_not_enough_coins"},{"type":"render_not_enough_gems"})");
  EXPECT_THAT(listener.Take(), ElementsAre("coin, no box", "gem"));
}

TEST_F(CurrentUserBalanceTest, AmountsEndWhereTheirTypeDoes) {
  constexpr int64_t most = std::numeric_limits<int64_t>::max(), least = std::numeric_limits<int64_t>::min();
  for (int64_t change : {most, least}) {
    Have(-2, change, 5, 0);
    for (int i = 0; i < 2; ++i) Run(fmt::format(R"({{"type":"change_balance","coin":{0},"gem":{0}}})", -5));
    // The coins fall by 10 to -12. Gems at the least value stay there rather than wrap around,
    // while those at the largest have room to fall.
    EXPECT_THAT(Amounts(), ElementsAre(-12, change == least ? least : most - 10, 5, 0));
    Run(fmt::format(R"({{"type":"change_balance","chip":{0}}},{{"type":"change_balance","chip":{0}}})",
                    change));
    EXPECT_EQ(balance->Chip().Current(), change);
  }
}

// Coins after a gain, and the boxes that it gave.
TEST_F(CurrentUserBalanceTest, TheBlastMachineTurnsCoinsIntoBoxes) {
  constexpr int64_t after = 88'888'888'888'888;
  constexpr const char* small = R"("blast_machine_threshold":1000,"blast_after_coin":100,)";
  // By default the machine starts at 888'888'888'888'888 coins, and a box stands for
  // 100'000'000'000'000. In the second case the 800'000'000'000'000 coins that go would make 8
  // boxes, but 10 is the least; further down 31 are cut to 30. A gain has to bring the coins
  // there: 0 or a loss starts nothing.
  struct {
    std::string config;
    int64_t coins, gain, coinsAfter, boxes;
  } cases[] = {
      {"", 888'888'888'888'000, 887, 888'888'888'888'887, 0},
      {"", 888'888'888'888'000, 888, after, 10},
      {"", 900'000'000'000'000, 0, 900'000'000'000'000, 0},
      {"", 900'000'000'000'000, -1, 899'999'999'999'999, 0},
      {"", 0, after + 2'050'000'000'000'000, after, 20},  // 20.5 and 21.5: halves go to the even one
      {"", 0, after + 2'150'000'000'000'000, after, 22},
      {"", 0, after + 3'100'000'000'000'000, after, 30},
      {"", 5, std::numeric_limits<int64_t>::max(), after, 30},
      // Keys that the server leaves out are as they always are.
      {R"("blast_max_box":25)", 0, 500, 500, 0},
      {R"("blast_max_box":25)", 0, after + 3'100'000'000'000'000, after, 25},
      // No ratio, and more boxes than an int holds, up and down.
      {std::string(small) + R"("box_to_coin_ratio":0)", 0, 1000, 100, 10},
      {std::string(small) + R"("box_to_coin_ratio":1)", 0, 100'000'000'000, 100, 30},
      {R"("blast_machine_threshold":1000,"box_to_coin_ratio":1)", 0, 1000, after, 10},
  };
  for (auto& c : cases) {
    // A config replaces the one before as a whole, so the limit of 25 boxes doesn't reach into the
    // cases after it.
    Run(R"({"type":"sync_blast_machine_config")" + (c.config.empty() ? "" : "," + c.config) + "}");
    Have(c.coins, 0, 0, 0);
    Run(fmt::format(R"({{"type":"change_balance","coin":{}}})", c.gain));
    EXPECT_THAT(Amounts(), ElementsAre(c.coinsAfter, 0, c.boxes, 0)) << c.config << ' ' << c.gain;
  }
}

TEST_F(CurrentUserBalanceTest, TheNextEventWaitsForTheBlastMachinesShow) {
  std::vector<int64_t> shown;
  balance->RenderBlastMachine = [&](RenderBlastMachineData data) -> Task<> {
    shown = {data.FromCoin, data.ToCoin, data.FromBox, data.ToBox, data.BoxDelta};
    co_await Seconds(2);
    // Only the second show starts from 13 boxes, so only that one fails.
    if (data.FromBox == 13) throw std::runtime_error("a show");
  };
  Have(888'888'888'888'000, 0, 1, 0);
  Run(R"({"type":"change_balance","coin":888,"box":2},{"type":"change_balance","gem":1})");
  // The 2 boxes of the same event are booked before the show, which therefore starts from 1 + 2.
  EXPECT_THAT(shown, ElementsAre(888'888'888'888'000, 88'888'888'888'888, 3, 13, 10));
  // During the show the gain and its boxes aren't in the amounts yet, and the gem of the next
  // event waits.
  EXPECT_THAT(Amounts(), ElementsAre(888'888'888'888'000, 0, 3, 0));
  loop.Advance(2.1);
  EXPECT_THAT(Amounts(), ElementsAre(88'888'888'888'888, 1, 13, 0));

  // With the 88'888'888'888'888 that he has, this is just the threshold.
  Task<> failing = balance->GainAsync({.coin = 800'000'000'000'000, .gem = 1});
  loop.Advance(2.1);
  EXPECT_TRUE(failing.Failure());
  // The gem is booked in spite of the failure, the 10 boxes aren't.
  EXPECT_THAT(Amounts(), ElementsAre(88'888'888'888'888, 2, 13, 0));
}

}  // namespace
}  // namespace tidewheel::account
