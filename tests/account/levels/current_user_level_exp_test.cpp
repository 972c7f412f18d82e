/*
 * Checks the player's level and points: what the server sets, what a gain adds, and what observers
 * get to hear. The values change silently when points are added, and observers learn of it through
 * the Notify calls, so that a show can decide when. Server messages tell the observers directly.
 * The thresholds come as a list that starts at the level named in the message.
 */
#include "account/levels/current_user_level_exp.h"

#include "tests/account/events.h"

namespace tidewheel::account {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

class CurrentUserLevelExpTest : public EventsTest {
 protected:
  Owned<CurrentUserLevelExp> levelExp = MakeOwned<CurrentUserLevelExp>(events);
};

TEST_F(CurrentUserLevelExpTest, TellsOnlyWhatItsOwnerLetsShow) {
  std::vector<int> levels;
  std::vector<float> fractions;
  std::vector<int64_t> bets;
  Subscription ofLevel = levelExp->LevelObservable().Subscribe([&](int now) { levels.push_back(now); });
  Subscription ofExp =
      levelExp->ExpPercentageObservable().Subscribe([&](float now) { fractions.push_back(now); });
  Subscription ofBet = levelExp->MaxBetObservable().Subscribe([&](int64_t now) { bets.push_back(now); });
  // Joins what was told as levels, then fractions, then bets, and clears all three, so that each
  // check covers only the steps since the last.
  auto take = [&] {
    std::vector<float> all(levels.begin(), levels.end());
    all.insert(all.end(), fractions.begin(), fractions.end());
    all.insert(all.end(), bets.begin(), bets.end());
    levels.clear(), fractions.clear(), bets.clear();
    return all;
  };
  EXPECT_THAT(take(), ElementsAre(0, 0, 0));

  Run(R"({"type":"sync_level_values","level":12,"exp":25,"level_config":[
      {"level_up_exp":100,"max_bet":500},{"level_up_exp":200,"coin":9,"gem":1,"max_bet":600},{"max_bet":700}]})");
  // 25 of 100 points. The first entry belongs to level 12, so 13 has the 9 coins, 14 the bet of
  // 700, and 15 is past the end and reads as zeros.
  EXPECT_THAT(take(), ElementsAre(12, 0.25, 500));
  EXPECT_EQ(levelExp->GetLevelConfig(13).coin, 9);
  EXPECT_EQ(levelExp->GetLevelConfig(14).max_bet, 700);
  EXPECT_EQ(levelExp->GetLevelConfig(15).max_bet, 0);

  // With only_sync_config the 13 says where the list starts; the player stays at level 12 with 25
  // points.
  Run(R"({"type":"sync_level_values","level":13,"only_sync_config":true,"level_config":[{"level_up_exp":400}]})");
  levelExp->AddExp(85);
  EXPECT_THAT(take(), IsEmpty());
  EXPECT_EQ(levelExp->Level(), 13);
  // 25+85 passes the 100 of level 12 by 10, and level 13 now needs 400.
  EXPECT_EQ(levelExp->ExpPercentage(), 10 / 400.f);
  // Tells the given value, not the true fraction, so a bar can be filled before it starts anew.
  levelExp->NotifyExpPercentageChangeTo(1);
  levelExp->NotifyLevelChanged();
  // The new level brings its bet along: 0, as the second list had none for 13.
  EXPECT_THAT(take(), ElementsAre(13, 1, 0));
}

TEST_F(CurrentUserLevelExpTest, AGainRaisesOneLevelAtMost) {
  struct {
    int64_t needed, exp, gain;
    int level;
    int64_t expAfter;
  } cases[] = {
      {1'000, 900, 99, 7, 999},      {1'000, 900, 100, 8, 0},
      {1'000, 900, 5'000, 8, 4'900}, {50'000, 0, 1, 7, 5},  // a ten-thousandth at least
      {0, 900, 5'000, 7, 5'900},     {1'000, 900, std::numeric_limits<int64_t>::max(), 8, 100'000},
  };
  for (auto& c : cases) {
    Run(fmt::format(R"({{"type":"sync_level_values","level":7,"exp":{},
                        "level_config":[{{"level_up_exp":{}}},{{"level_up_exp":100000}}]}})",
                    c.exp, c.needed));
    levelExp->AddExp(c.gain);
    EXPECT_EQ(levelExp->Level(), c.level) << c.gain;
    // Of a level that had none, the threshold comes later.
    Run(fmt::format(R"({{"type":"sync_level_values","level":{},"only_sync_config":true,
                        "level_config":[{{"level_up_exp":100000}}]}})",
                    c.level));
    EXPECT_EQ(levelExp->ExpPercentage(), static_cast<float>(c.expAfter) / 100'000) << c.gain;
    EXPECT_EQ(levelExp->GetLevelConfig(7).level_up_exp, c.level == 7 ? 100'000 : 0) << c.gain;
  }
}

// What was booked before is in what the server tells; the new level is his all the same.
TEST_F(CurrentUserLevelExpTest, AGainThatTheServerHasToldOfCountsOnce) {
  struct {
    int toldLevel, toldExp;
    bool isTold;
    int from, level;
    int64_t exp;
  } cases[] = {{7, 600, true, 7, 7, 600}, {7, 600, false, 7, 8, 200}, {8, 50, true, 7, 8, 50}};
  for (auto& c : cases) {
    auto tell = [&](int level, int exp) {
      Run(fmt::format(R"({{"type":"sync_level_values","level":{},"exp":{},
                          "level_config":[{{"level_up_exp":1000}},{{"level_up_exp":1000}}]}})",
                      level, exp));
    };
    // The assignment below makes the new object before it drops the old one; without this line
    // both would exist on the same events for a moment.
    levelExp = {};
    levelExp = MakeOwned<CurrentUserLevelExp>(events);
    tell(7, 0);
    net::Booking gain;
    // Ended before the message, the gain is part of what it tells; otherwise it ends after it and
    // still has to be added. 600 told plus 600 gained passes 1000 and leaves 200 at level 8.
    if (c.isTold) gain.End();
    tell(c.toldLevel, c.toldExp);
    gain.End();
    // Told level 8 with the gain in it, he still comes from 7, so the rise can be shown. Once
    // AddExp has taken the gain, that is over.
    EXPECT_EQ(levelExp->LevelBefore(gain), c.from);
    levelExp->AddExp(600, gain);
    EXPECT_EQ(levelExp->Level(), c.level);
    EXPECT_EQ(levelExp->ExpPercentage(), static_cast<float>(c.exp) / 1000);
    EXPECT_EQ(levelExp->LevelBefore(gain), c.level) << "once";
  }
}

}  // namespace
}  // namespace tidewheel::account
