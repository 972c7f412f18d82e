/*
 * Checks the sending of coins and gems and the packages in which they arrive, from the arithmetic
 * up to the windows. Coins go in units of 100,000,000 with a tax of one gem each, gems in units of
 * 20 with one more as tax; the first two tests fix this without a game. TransfersTest reads the
 * sending window through Chosen and empties receiving windows through Take. Several tests end by
 * comparing the purse in view with the server's, since lost answers and duplicates must neither
 * make nor lose anything.
 */
#include "engine/controls/typing/input_field.h"
#include "social/transfers/transfer_box_window.h"
#include "social/transfers/transfer_data_source.h"
#include "tests/social/giving.h"

namespace tidewheel::social {
namespace {

TEST(TransferAmount, KeepsWithinWhatThePlayerHas) {
  using enum TransferAmount::Limit;
  // Typed amounts are rounded down to whole units. With 105 gems, 100 typed is 5 units of 21 and
  // leaves 0; with 104 only 4 fit, which leaves 104 - 84 = 20 and reports Most; 39 is one unit and
  // leaves 84.
  struct {
    bool isCoin;
    int64_t coin, gem, typed;
    TransferAmount::Limit limit;
    int64_t count, remainCoin, remainGem;
  } cases[] = {
      {true, 250'000'000, 10, 999, Least, 1, 150'000'000, 9},
      {true, 250'000'000, 10, 200'000'001, Most, 2, 50'000'000, 8},
      {true, 900'000'000, 3, INT64_MAX, Most, 3, 600'000'000, 0},
      {true, 1000, 10, 5, Least, 1, -99'999'000, 9},
      {true, 1000, 10, 100'000'000, Most, 0, 1000, 10},
      {false, 7, 105, 100, None, 5, 7, 0},
      {false, 7, 104, 100, Most, 4, 7, 20},
      {false, 7, 105, 39, None, 1, 7, 84},
  };
  // Too little is raised to one unit even if the player can't pay: 1,000 coins then leave 1,000 -
  // 100,000,000 = -99,999,000. Too much is cut to what coins and gems both allow, so 900,000,000
  // coins with 3 gems make 3 units, and 1,000 coins make none.
  for (auto& c : cases) {
    TransferAmount amount = c.isCoin ? TransferAmount::OfCoins() : TransferAmount::OfGems();
    amount.Set(c.coin, c.gem);
    EXPECT_EQ(amount.SetSendAmount(c.typed), c.limit) << c.typed;
    EXPECT_EQ(std::tuple(amount.SendUnitCount(), amount.RemainCoin(), amount.RemainGem()),
              std::tuple(c.count, c.remainCoin, c.remainGem))
        << c.typed;
  }
}

TEST(TransferAmount, StepsUpAndDown) {
  TransferAmount amount = TransferAmount::OfGems();
  amount.Set(0, 7 * 21);
  amount.SetSendUnitCount(3);
  std::string seen;
  // Steps go to multiples of five, held between 1 and the 7 units that 147 gems pay for: from 3 up
  // to 5 and 7, then down over 5 to 1. The mark appears only when a step changes nothing, so the
  // first 7 has none.
  for (char step : std::string("+++---+")) {
    const auto limit = step == '+' ? amount.Increase() : amount.Decrease();
    seen += fmt::format("{}{} ", amount.SendUnitCount(), limit == TransferAmount::Limit::None ? "" : "!");
  }
  EXPECT_EQ(seen, "5 7 7! 5 1 1! 5 ");
  // A smaller purse cuts back the count already chosen: 42 gems pay for 2 units, so 5 becomes 2.
  amount.Set(0, 2 * 21);
  EXPECT_EQ(amount.SendUnitCount(), 2);
}

class TransfersTest : public Giving<WholeGameTest> {
 protected:
  // Amount, tax, coins left and gems left, in this order.
  std::string Chosen() {
    return fmt::format("{} {} {} {}", TextOf("Content/Amount/Text"), TextOf("Tax/Text"),
                       TextOf("CoinsLeft/Text"), TextOf("GemsLeft/Text"));
  }

  void OpenWindow() {
    OpenProfile(felix);
    Press("Friendship/Transfer");
    // The first press explains the player's right in a dialog, which has to be confirmed before
    // the window comes. The player's level must be 3 or higher.
    ConfirmDialog();
    ASSERT_TRUE(Comes("TransferBoxWindow"));
    Pass(1);
  }

  void TypeAmount(std::string_view text) {
    Type("Content/Amount", text);
    Find("Content/Amount")->Get<InputField>()->EndEdit();
  }

  void Deliver(std::string_view package) {
    Do(fmt::format(R"({{"do":"server","on":"package","package":{}}})", package));
  }

  // Gives the coins that it showed.
  std::string Take() {
    EXPECT_TRUE(Comes("TransferReceiveWindow", 5));
    // The reference turns false when this very window is destroyed. Looking for the name would not
    // do, as the next package may already have opened a window of the same name. The coins are
    // read first, while their text is still there.
    const Ref<Object> window = Find("TransferReceiveWindow");
    const std::string coins = TextOf("Amounts/Coins");
    Press("TransferReceiveWindow/Collect");
    EXPECT_TRUE(Until([&] { return !window; }, 10));
    return coins;
  }
};

TEST_F(TransfersTest, EachRightIsExplainedOnce) {
  SignIn();
  OpenProfile(felix);
  // Level 2 is told why not and gets no window. Level 3 reads about coins once and then goes
  // straight in, 4 reads about gems, and 5 has nothing new to be told.
  for (auto [level, said] :
       {std::pair(2, "Gold VIPs and up"), {3, "can send coins"}, {3, ""}, {4, "send gems"}, {5, ""}}) {
    Await(Play(fmt::format(R"({{"type":"sync_self_vip_info","vip_level":{}}})", level)));
    Press("Friendship/Transfer");
    if (*said) EXPECT_THAT(ConfirmDialog(), HasSubstr(said));
    Pass(1);
    ASSERT_EQ(Find("TransferBoxWindow") != nullptr, level >= 3) << level;
    if (level >= 3) Tap("TransferBoxWindow/Panel/Close");
  }
}

TEST_F(TransfersTest, SendsWhatWasChosen) {
  SignInWith(250'000'000, 10, 3);
  // Markup and braces in the name must come out in the question just as they are.
  Do(R"({"do":"server","kept":"player","player":7,"set":{"profile":{"nickname":"<b>{M}"}}})");
  OpenWindow();
  EXPECT_EQ(Chosen(), "0 0 250M 10");
  Tap("GemTab");
  EXPECT_TRUE(Shows("Ruby VIPs and up can send gems."));
  // 150,000,000 holds one whole unit, which costs one gem and leaves 150M coins and 9 gems. A lone
  // minus is no number, so the choice stays as it was.
  TypeAmount("150000000");
  EXPECT_EQ(Chosen(), "100,000,000 1 150M 9");
  TypeAmount("-");
  EXPECT_EQ(Chosen(), "100,000,000 1 150M 9");

  Tap("Content/Send");
  EXPECT_TRUE(Comes(R"({"text":"Send 100,000,000 coins to <b>{M}?"})", 1));
  ConfirmDialog();
  EXPECT_THAT(ConfirmDialog(), HasSubstr("You have sent 100,000,000 coins"));
  EXPECT_THAT(Calls("transfers"), ElementsAre(R"(POST transfers {"to_id":"7","coin":"100000000"})"));
  EXPECT_EQ(Shown(), Purse(150'000'000, 9));
  EXPECT_EQ(Booked(), Shown());
  // The window reckons again from the new purse: one more unit would leave 50M coins and 8 gems.
  EXPECT_EQ(Chosen(), "100,000,000 1 50M 8");
  EXPECT_THAT(TakeErrors(), IsEmpty());
}

TEST_F(TransfersTest, GemsGoWithTheirTaxAndTooFewCoinsLeadToTheStore) {
  SignInWith(1000, 105, 4);
  OpenWindow();
  Tap("GemTab");
  // Of the five units that 105 gems allow, the tap picks three: 60 gems and 3 of tax, which leaves
  // 105 - 63 = 42.
  Tap("Content/Slider");
  EXPECT_EQ(Chosen(), "60 3 1K 42");
  Tap("Content/Send");
  ConfirmDialog();
  ConfirmDialog();
  EXPECT_EQ(Shown(), Purse(1000, 42));
  EXPECT_EQ(Booked(), Shown());

  Tap("CoinTab");
  // Five is raised to a whole unit, which 1,000 coins can't cover. Sending then ends in the store
  // without a call; the one counted below is that of the gems.
  TypeAmount("5");
  EXPECT_EQ(Chosen(), "100,000,000 1 Not enough coins 41");
  Tap("Content/Send");
  ConfirmDialog();
  EXPECT_TRUE(Comes("StoreWindow", 5));
  EXPECT_EQ(Calls("transfers").size(), 1);
}

TEST_F(TransfersTest, TheServerChecksWhoMaySend) {
  SignIn();
  Endow(felix, 1'000'000'000, 1000, 3);
  Endow(frog, 1'000'000'000, 1000, 2);
  Endow(octavia, 1'000'000'000, 20, 4);
  // In turn: level 2 may not send coins, level 3 may not send gems, nobody sends to himself, a
  // part of a unit and a negative amount are refused, and 20 gems fall short of the 21 that they
  // cost with their tax.
  for (auto [sender, fields] : {std::pair(frog, R"({"to_id":"7","coin":"100000000"})"),
                                {felix, R"({"to_id":"8","gems":"20"})"},
                                {felix, R"({"to_id":"7","coin":"100000000"})"},
                                {felix, R"({"to_id":"8","coin":"99999999"})"},
                                {felix, R"({"to_id":"8","coin":"-100000000"})"},
                                {octavia, R"({"to_id":"8","gems":"20"})"}}) {
    EXPECT_THROW(As(sender, "POST transfers", fields), server::Refusal) << fields;
  }
  Deliver(R"({"category":"transfer_rank","coin":5,"metadata":{"rank":1}})");
  // The package was delivered to the player, so Felix may not take it.
  EXPECT_THROW(As(felix, "PUT transfers/1/receive", "{}"), server::Refusal);
}

TEST_F(TransfersTest, LostCallsNeitherMakeNorLoseCoins) {
  constexpr int64_t unit = 100'000'000;
  SignInWith(100 * unit, 100, 3);
  const int64_t before = Booked(felix).first;
  // Of every twenty calls, counted from 0, number 3 is cut before the server hears of it and
  // number 13 after it has booked.
  auto cutSome = [this](int call, const char* on) {
    if (call % 10 == 3)
      Server().Add({.on = on, .cut = call % 20 == 3 ? server::Cut::before : server::Cut::after});
  };
  for (int i = 0; i < 100; ++i) {
    cutSome(i, "transfers");
    if (!Await(Get<account::UserDataSource>().SendCoin(felix, unit))) ConfirmDialog();
  }
  // Calls 3, 23, 43, 63 and 83 never reached the server, so 95 of the 100 units were booked, and 5
  // units and 5 gems are left. A booked call whose answer was lost must not be booked twice.
  EXPECT_EQ(Booked(), Purse(5 * unit, 5));

  // Taking the transfers 1 to 95 gives Felix all 95 units, as the tax fell on the sender alone.
  for (int i = 1; i <= 95; ++i) As(felix, fmt::format("PUT transfers/{}/receive", i), "{}");
  EXPECT_EQ(Booked(felix).first, before + 95 * unit);

  // Some come back, and the player takes them over a line that is as bad.
  SignIn();
  Endow(felix, 20 * unit, 20, 3);
  // Calls 3 and 13 are cut here, one before and one after booking. Each package must still count
  // just once: 5 + 20 = 25 units, with the gems unchanged at 5.
  for (int i = 0; i < 20; ++i) {
    As(felix, "POST transfers", R"({"to_id":"1001","coin":"100000000"})");
    cutSome(i, "receive");
    EXPECT_EQ(Take(), "100,000,000");
  }
  EXPECT_EQ(Shown(), Purse(25 * unit, 5));
  EXPECT_EQ(Booked(), Shown());
}

TEST_F(TransfersTest, APackageIsHisThoughTheAnswerIsLostAndTheRepeatRefused) {
  WriteContent("server/strict.json", "true");
  SignIn();
  Deliver(R"({"category":"transfer_from_player","coin":1000,"gem":2})");
  // The server has already booked the package when its answer is lost. The window must still close
  // without a dialog, and the game must show what the server holds.
  Server().Add({.on = "receive", .cut = server::Cut::after});
  EXPECT_EQ(Take(), "1,000");
  EXPECT_FALSE(Find("DialogWindow"));
  EXPECT_EQ(Shown(), Booked());
}

TEST_F(TransfersTest, PackagesWaitUntilTheyAreTaken) {
  SignIn();
  Enter("lucky_harbor");
  Deliver(R"({"category":"transfer_from_player","coin":1000})");
  Deliver(R"({"category":"nothing","coin":2000})");
  Deliver(R"({"category":"transfer_from_player","coin":3000})");
  // Packages open no window in this game and wait for the lobby. The one of an unknown category is
  // passed over with an error and must not hold up the one behind it.
  Pass(2);
  EXPECT_FALSE(Find("TransferReceiveWindow"));
  Tap("Leave");
  ASSERT_TRUE(Comes("TransferReceiveWindow"));
  Pass(2);
  EXPECT_EQ(Take(), "1,000");
  ASSERT_TRUE(Comes(R"({"text":"3,000"})", 5));
  EXPECT_THAT(TakeErrors(),
              testing::Contains("[TransferRenderer] create transfer window error category:nothing"));

  // The second window was left untaken, so it comes again after signing in. 1,000,000 + 1,000 +
  // 3,000 make 1,004,000, without the 2,000 of the package passed over.
  SignIn();
  EXPECT_EQ(Take(), "3,000");
  Pass(2);
  EXPECT_FALSE(Find("TransferReceiveWindow"));
  EXPECT_EQ(Shown().first, 1'004'000);
  EXPECT_EQ(Booked(), Shown());
}

TEST_F(TransfersTest, APackageHoldsItsListAndCountsOnce) {
  SignIn();
  const std::string package =
      R"({"id":"../a b","category":"transfer_from_player","gem":1500,"assets":{"ticket#0":2}})";
  // The same package comes three times, once alone and twice in a synced list. One window must do
  // for all, and the gems count once: 100 + 1,500 = 1,600. The id holds a slash and a space, which
  // the path of the call has to survive.
  const Task<> added = Play(R"({"type":"add_pending_transfer","pending_transfer":)" + package + "}");
  const Task<> synced =
      Play(fmt::format(R"({{"type":"sync_transfer_data","transfer_data":[{0},{0}]}})", package));
  // A refused collect leaves the window with its contents, and both lists go on waiting for it.
  Answer("receive", "", 409);
  Press("TransferReceiveWindow/Collect");
  Pass(1);
  if (Find("DialogWindow")) ConfirmDialog();
  EXPECT_EQ(TextOf("Amounts/Gems"), "1,500");
  EXPECT_TRUE(Find("Assets/Asset"));
  EXPECT_FALSE(Find("Amounts/Coins") || Find("Package/Description"));
  EXPECT_TRUE(added.IsRunning() && synced.IsRunning());

  // The event without a type must not keep the one before it from counting.
  Answer("receive", R"({"type":"change_balance","gem":1500},{"no":"type"})");
  Take();
  EXPECT_EQ(Shown().second, 1600);
  Pass(1);
  EXPECT_FALSE(added.IsRunning() || synced.IsRunning() || Find("TransferReceiveWindow"));
}

TEST_F(TransfersTest, WindowsTellWhereAPackageComesFrom) {
  SignIn();
  // The rank may come as text or as a number. Rank 2 gets a cup and no number, rank 4 its number
  // and no cup.
  for (auto [rank, number] : {std::pair("\"2\"", ""), {"4", "4"}}) {
    Deliver(fmt::format(R"({{"category":"transfer_rank","coin":1,"metadata":{{"rank":{}}}}})", rank));
    ASSERT_TRUE(Comes("Package/Rank"));
    EXPECT_EQ(TextOf("Rank/Number"), number);
    EXPECT_EQ(Find("Rank/Cup") != nullptr, !*number);
    Take();
  }

  // Day by day, 1 shows Bonus, Dimmer and Check; 0 shows Bonus, Dimmer and Expired, here with
  // Today; 2 shows Bonus alone and -1 Dimmer alone.
  Deliver(R"({"category":"transfer_member_card","gem":5,"metadata":{"month":3,"content":[1,0,2,2,-1]}})");
  ASSERT_TRUE(Comes("Calendar"));
  std::string days = TextOf("Calendar/Month");
  for (Object* day : Find("Calendar/Days")->Children()) {
    for (Object* part : day->Children()) {
      if (part->IsActiveInTree())
        days += " " + (part->Name() == "Date" ? part->Get<Text>()->GetText() : part->Name());
    }
  }
  EXPECT_EQ(days, "March 01 Bonus Dimmer Check 02 Bonus Dimmer Expired Today 03 Bonus 04 Bonus 05 Dimmer");
}

using SpoiledTransfersTest = Giving<SpoiledAnswersTest>;

TEST_F(SpoiledTransfersTest, NoAnswerTrapsThePlayer) {
  Try({.path = "receive",
       .act =
           [this] {
             Do(R"({"do":"server","on":"package","package":{"category":"transfer_from_player","coin":7}})");
             Press("TransferReceiveWindow/Collect");
           },
       .needsSignIn = true});
  Try({.path = "transfers",
       .act =
           [this] {
             // The purse is set on the server and in the game alike, to just one unit and its tax,
             // so that Increase has a unit to choose and the send is allowed.
             Endow(marina, 100'000'000, 1, 3);
             Await(Play(R"({"type":"sync_balance_values","coin":100000000,"gem":1})"));
             auto window = Await(Get<shell::GameObjectFactory>().CreateTaskAsync<TransferBoxWindow>(
                 "social/transfers/window", net::SystemStatus::Type::None));
             window->SetReceiver({.id = felix});
             Press("Increase");
             Tap("Content/Send");
             Press("DialogWindow/Panel/Buttons/Ok");
           },
       .needsSignIn = true});
}

}  // namespace
}  // namespace tidewheel::social
