/*
 * Checks who may collect the rewards on the club's wall and its loot, what is counted, and what is
 * paid when an answer is lost. Rewards are either told to the game as events or posted on the
 * server; the tests then press the buttons and compare rows, calls and balances. Where an answer
 * is cut, a new sign-in fetches what the server really booked, and the game has to agree with it.
 */
#include "server/club/rewards.h"
#include "club/rewards/club_rewards.h"
#include "club/rewards/loot_views.h"
#include "core/text/localize_manager.h"
#include "server/base/features.h"
#include "server/club/life.h"
#include "tests/club/life/life.h"

namespace tidewheel::club {

namespace {

using ClubRewardsTest = ClubLifeTest;

// A personal reward can be collected by any member, a public one only once he is promoted. Here 11
// and 13 are public, so at first only the row of 12 has a button. Reward 13 ends after 2 seconds
// and shows as expired from then on.
TEST_F(ClubRewardsTest, ARowCollectsItsOwnRewardIfThePlayerMay) {
  const char* wall = "ClubWall/Main/List";
  OpenCard("Wall");
  Tell(fmt::format(R"({{"type":"sync_club_wall_rewards","club_wall_rewards":[{},{},{}]}})",
                   Reward(11, "public", Now(), Now() + 99), Reward(12, "personal", Now(), Now() + 99),
                   Reward(13, "public", Now(), Now() + 2)));
  EXPECT_THAT(Column(wall, "Collect"), ElementsAre("-", "Collect", "-"));
  As(felix, On(Me(), "PUT", "promote"));
  Pass(0.1);
  EXPECT_THAT(Column(wall, "Collect"), ElementsAre("Collect", "Collect", "Collect"));
  Pass(2);
  EXPECT_THAT(Column(wall, "Expired"), ElementsAre("-", "-", "Expired"));

  // Three events in one go: 11 is raised to 5,000, 12 is removed, and 11 is added once more with
  // other values. The row stays at 5,000, so adding an id that is already there neither replaces
  // it nor makes a second row. The 700 below it is 13.
  Tell(fmt::format(
      R"({{"type":"update_club_wall_reward","club_wall_reward":{}}}, {{"type":"remove_club_wall_rewards","club_wall_rewards":[{{"id":12}}]}}, {{"type":"add_club_wall_rewards","club_wall_rewards":[{}]}})",
      Reward(11, "public", Now(), Now() + 99, 5000), Reward(11, "public", 0, 0)));
  EXPECT_THAT(Column(wall, "Prize"), ElementsAre("5,000", "700"));
  Answer("collect", "");
  Press("Reward/Collect");
  EXPECT_THAT(Calls("collect"), ElementsAre(HasSubstr("PUT club_walls/11/collect")));
}

TEST_F(ClubRewardsTest, OnlyWhatHeCanCollectIsCountedAndSold) {
  const auto& unread = Get<ClubWallRewardsManager>().TotalUnreadCount();
  auto expect = [&](int count, const char* coins) {
    EXPECT_EQ(TextOf("Head/Count"), fmt::format("{} to collect:", count));
    EXPECT_EQ(TextOf("Head/Coins"), coins);
    EXPECT_EQ(unread.Current(), count);
    EXPECT_EQ(Find("CollectAll")->Get<Button>()->IsInteractable(), count > 0);
  };
  OpenCard("Wall");
  std::string collected = Reward(11, "personal", Now(), Now() + 99);
  // Marks the reward as collected; 10 is the length of the text replaced. Were that text not
  // found, replace would throw std::out_of_range, so a change in Reward can't pass unnoticed.
  collected.replace(collected.find(R"("status":0)"), 10, R"("status":1)");
  Tell(fmt::format(R"({{"type":"sync_club_wall_rewards","club_wall_rewards":[{},{},{},{}]}})", collected,
                   Reward(12, "personal", Now(), Now() + 99, 500), Reward(13, "personal", Now(), Now() + 3),
                   Reward(14, "public", Now(), Now() + 99)));
  // Reward 11 is collected and 14 is public, which leaves 12 and 13: 500 + 700 = 1,200. After 3
  // seconds 13 has ended and 500 is left; the promotion then adds the 700 of 14.
  expect(2, "1.2K");
  Pass(3);
  expect(1, "500");
  As(felix, On(Me(), "PUT", "promote"));
  Pass(0.1);
  expect(2, "1.2K");
  Tell(R"({"type":"remove_club_wall_rewards","club_wall_rewards":[{"id":12},{"id":14}]})");
  expect(0, "");
}

// What is his own is known, what is shared isn't.
TEST_F(ClubRewardsTest, ARewardWhoseAnswerIsLostCountsOrIsAQuestion) {
  WriteContent("server/strict.json", "true");
  SignIn();
  As(felix, On(Me(), "PUT", "promote"));
  const std::string restart = core::Localized("no_answer_restart");
  // The number is the status that the repeated call gets, with 0 for no scripted answer. A
  // personal reward is credited whatever the repeat says. For a public one the game can't know
  // whether he was the one who got it, so it offers a restart and adds nothing.
  for (auto [type, repeat] :
       {std::pair("personal", 0), {"personal", 200}, {"personal", 422}, {"public", 0}, {"public", 200}}) {
    SCOPED_TRACE(fmt::format("{} {}", type, repeat));
    Server().Act(felix, [&, type = type](server::Casino& casino) {
      server::PostClubReward(casino, server::ClubOf(casino), server::RewardList::wall,
                             Json::Object({{"type", type}, {"coin", 700}}));
    });
    Pass(0.5);
    const int64_t coins = Coins();
    // The server books the reward and only then is the line cut, so the coins are his though the
    // game hasn't heard of it.
    Server().Add({.on = "collect", .cut = server::Cut::after});
    if (repeat) Answer("collect", "", repeat);
    auto& wall = Get<ClubWallRewardsManager>();
    // Held by its own pointer, so that its kind can still be read after the collecting.
    const SharedReward reward = wall.Rewards().Current().back();
    wall.Collect(reward->Id);
    Pass(5);
    EXPECT_EQ(Shows(restart), !reward->IsPersonal());
    EXPECT_EQ(Coins(), coins + (reward->IsPersonal() ? 700 : 0));
    // Signing in reads the balance afresh, which shows whether the guess made without an answer
    // was right.
    SignIn();
    EXPECT_EQ(Coins(), ServerKeeps()["balance"]["coin"].Integer());
  }
}

TEST_F(ClubRewardsTest, CollectingAllCostsWhatTheDialogSaysOnce) {
  auto& gems = Get<account::CurrentUserBalance>().Gem();
  const int64_t coins = Coins(), gemsBefore = gems.Current();
  OpenCard("Wall");
  Press("CollectAll");
  EXPECT_TRUE(Shows("Collect all rewards at once for 2 gems?"));
  PressOk();
  EXPECT_THAT(Calls("collect_all"),
              ElementsAre(HasSubstr(R"(PUT club_walls/collect_all {"cost_gems":"2",)")));
  EXPECT_THAT(Column("ClubWall/Main/List", "Collected"), ElementsAre("Collected"));
  EXPECT_FALSE(Find("CollectAll")->Get<Button>()->IsInteractable());
  // Asked again before the balances are compared, so that a second payment or a second charge of 2
  // gems would show in them.
  EXPECT_THROW(As(Me(), "PUT club_walls/collect_all", {{"cost_gems", 2}}), server::Refusal);
  EXPECT_EQ(Coins(), coins + 10'000);
  EXPECT_EQ(gems.Current(), gemsBefore - 2);
}

TEST_F(ClubRewardsTest, CollectingAllIsNotRepeatedWhenItsAnswerIsLost) {
  // Looked up at each call, since SignIn starts the game anew and a reference from before could
  // belong to the old one.
  auto gems = [this] { return Get<account::CurrentUserBalance>().Gem().Current(); };
  const int64_t coins = Coins(), gemsBefore = gems();
  OpenCard("Wall");
  Server().Add({.on = "collect_all", .cut = server::Cut::after});
  Press("CollectAll");
  PressOk();
  Pass(5);
  // Unlike the collecting of one reward, this costs gems, so a lost answer must not lead to a
  // second call. That the first one was booked is seen after the next sign-in.
  EXPECT_EQ(Calls("collect_all").size(), 1);
  SignIn();
  EXPECT_EQ(Coins(), coins + 10'000);
  EXPECT_EQ(gems(), gemsBefore - 2);
}

TEST_F(ClubRewardsTest, LootWaitsForThoseWhoLeadAndIsSharedAmongAll) {
  const auto& unread = Get<ClubLootManager>().TotalUnreadCount();
  EXPECT_EQ(unread.Current(), 0);
  As(felix, On(Me(), "PUT", "promote"));
  // The second territory has no prize and shows a dash. Both names lead to the same title, with or
  // without the chip in front.
  Answer(
      "territory",
      R"({"type":"sync_club_territories","territories":[{"game_name":"chip_lucky_harbor","level":"high","total_club_coin_prize":2500},{"game_name":"lucky_harbor"}]})");
  OpenCard("Territories");
  EXPECT_EQ(unread.Current(), 2);
  EXPECT_THAT(Column("Territories/List", "Game"), ElementsAre("Lucky Harbor", "Lucky Harbor"));
  EXPECT_THAT(Column("Territories/List", "Amount"), ElementsAre("2.5K", "-"));
  const int64_t coins = Coins();
  PressTab("Loot");
  Press(R"({"path":"Reward/Collect","index":0})");
  EXPECT_EQ(unread.Current(), 1);
  // The loot of 210,000 is split seven ways, so he gets 30,000.
  EXPECT_EQ(Coins(), coins + 210'000 / 7);
}

TEST_F(ClubRewardsTest, TheShareEditorTellsWhatIsLeft) {
  auto window = Await(Get<shell::GameObjectFactory>().CreateTaskAsync<ClubPrizeApportionmentEditWindow>(
      "club/rewards/edit_share", net::SystemStatus::Type::All));
  int chosen = 0;
  const Subscription finish = window->OnFinish().Subscribe([&](int share) { chosen = share; });
  // He starts at 30 and can give up to 60, so with the slider at 45 there is 60 - 45 = 15 left.
  window->SetInit(30, 60);
  Pass(0.5);
  Find("Content/Slider")->Get<Slider>()->SetValue(45);
  EXPECT_EQ(TextOf("Left/Value"), "15%");
  Press("Content/Buttons/Ok");
  EXPECT_EQ(chosen, 45);
}

}  // namespace

}  // namespace tidewheel::club
