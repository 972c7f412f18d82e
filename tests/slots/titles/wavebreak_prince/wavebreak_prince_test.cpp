/*
 * Plays battles between princes and a line of enemies and reads the field afterwards. Enemies of
 * one type form a group whose worth grows with its size; new enemies join before the princes
 * strike, and a won battle pays by prince. LineUp and Worth turn the scene into short strings that
 * can be polled or compared. A line-up sent by the server replaces what the field held, both in an
 * event and after signing in again.
 */
#include "slots/framework/wins/win_shows.h"
#include "slots/legacy/scenery/effect_sequences.h"
#include "slots/titles/wavebreak_prince/battle_field.h"
#include "tests/slots/titles/common/title.h"

namespace tidewheel::wavebreak_prince {

namespace {

using namespace testing;

// At a bet of 10,000, a hundredth of the standard one.
class WavebreakPrinceTest : public legacy::SampleTitleTest {
 protected:
  void Visit(std::string_view first) {
    SampleTitleTest::Visit("wavebreak_prince", first);
    // Set once the title is open. The scripted amounts are for the standard bet, so a win of
    // 60,000 counts as 600 here.
    Game().SetOriginBet(10'000);
  }
  static std::string Spin(int left, const std::string& events, int win = 0, const char* enemies = "[]") {
    return fmt::format(
        R"({{"win":{},"events":[{{"type":"spin","result":[["A2","B1","B2"],["W","B1","B3"],["B4","W","B5"],["B1","B2","B3"],["B4","B5","B1"]]}},{}],
            "game":{{"freespins":{},"enemies":{}}}}})",
        win, events, left, enemies);
  }
  static constexpr const char* begin = R"({"type":"freespin_begin","times":3,"scatters":[[0,0]]})";
  static constexpr const char* end = R"({"type":"freespin_end","total_win":0},{"type":"bet_finish"})";
  // The two princes stand where Spin puts W, at [1,0] and [2,1], and the new enemy where it puts
  // A2, at [0,0]. Each prince has his own entry in win.
  static constexpr const char* fight =
      R"({"type":"battle","enemy":["A1","A2","A3","A4"],"nezha_pos":[[1,0],[2,1]],"new_enemy":["A2"],
          "new_enemy_pos":[[0,0]],"result":"win","win":[60000,40000]},{"type":"score"})";

  BattleField& Field() { return *Find("Field/Line")->Get<BattleField>(); }
  // From the right: "A1 A2 A2", and the prince in his place.
  std::string LineUp() {
    // Keys run from the greatest x down, which gives the order from the right; two symbols at the
    // same x would leave only one name.
    std::map<float, std::string, std::greater<>> names;
    for (legacy::Symbol* each : Field().GetObject().GetAllInChildren<legacy::Symbol>())
      names[each->GetObject().LocalPosition().x] = each->GetObject().Name();
    std::string line;
    for (const auto& [x, name] : names) line += (line.empty() ? "" : " ") + name;
    return line;
  }
  std::string Worth() {
    std::string all;
    // A group without a number gives an empty part but keeps its comma, so a field of A1 and two
    // A2 reads 55,70,, in full.
    for (int i = 1; i <= 4; ++i) all += (i > 1 ? "," : "") + TextOf(fmt::format("Line/Boost{}", i));
    return all;
  }
  // As after the first battle of free spins.
  void PlayLineUp(const std::string& names) {
    Await(Play(fmt::format(R"({{"type":"battle","enemy":[{}]}})", names)));
  }
};

TEST_F(WavebreakPrinceTest, EachPrinceStrikesDownAGroupAndAKilledGameFindsTheRest) {
  Visit(fmt::format(R"({{"run":[{},{},{},{}]}})", Spin(3, begin, 0, R"(["A1","A2","A3","A4"])"),
                    Spin(2, fight, 100'000, R"(["A1","A2","A2"])"), Spin(1, fight, 0, R"(["A1","A2","A2"])"),
                    Spin(0, end)));
  Bet();
  ASSERT_TRUE(Until([this] { return Worth() == "55,40,30,20"; }));
  EXPECT_EQ(LineUp(), "A1 A2 A3 A4 Prince");

  ASSERT_TRUE(Comes("Cabinet/Edge"));
  const double began = Time::Now();
  // The new A2 makes its group two strong before the first strike, and its worth goes from 40 to
  // 70.
  ASSERT_TRUE(Until([this] { return Worth() == "55,70,30,20"; }, 8));
  EXPECT_EQ(LineUp(), "A1 A2 A2 A3 A4 Prince");
  std::vector<double> times;
  // The strikes take the groups from the prince's end, A4 first and then A3.
  for (const char* left : {"A1 A2 A2 A3 Prince", "A1 A2 A2 Prince"}) {
    ASSERT_TRUE(Until([&] { return LineUp() == left; }, 8));
    times.push_back(Time::Now());
  }
  EXPECT_NEAR(times[1] - times[0], 4, 0.1);
  // Only the first prince's 60,000 has been counted so far, as 600; the second's 40,000 adds 400.
  EXPECT_EQ(Game().Win(), 600);
  ASSERT_TRUE(Until([this] { return Game().Win() == 1000; }, 2));
  ASSERT_TRUE(Goes("Cabinet/Edge"));
  EXPECT_NEAR(Time::Now() - began, 14.5, 0.3);

  SignIn();
  Enter("wavebreak_prince");
  ASSERT_TRUE(Until([this] { return Worth() == "55,70,,"; }, 4));
  EXPECT_EQ(LineUp(), "A1 A2 A2 Prince");
  EXPECT_TRUE(BetEnds());
  EXPECT_THAT(TakeErrors(), IsEmpty());
}

TEST_F(WavebreakPrinceTest, TheFieldHoldsSixteenAndTheServersLineUpCounts) {
  Visit("");
  const std::string fourteen = R"("A1","A1","A1","A1","A1","A1","A1","A1","A1","A1","A1","A1","A1","A1")";
  Await(Play(fmt::format(
      R"({{"type":"battle","enemy":[{}],"new_enemy":["A4","A3","A2","A2"],"new_enemy_pos":[[0,0],[1,0],[2,0],[3,9]],"result":"win"}})",
      fourteen)));
  // Fourteen and four would make eighteen. A4 and A3 take the last two places and the two A2 stay
  // out, which is why the second worth is empty.
  EXPECT_EQ(Field().TotalEnemyCount(), 16);
  EXPECT_EQ(Worth(), "65000,,30,20");
  // One more of a type than the table knows, what is no enemy, and more princes than groups.
  PlayLineUp(R"("B1","A9","A1","A1",)" + fourteen);
  EXPECT_EQ(Worth(), "100000,,,");
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("B1"), HasSubstr("A9")));
  // Three princes meet one group and one entry in win; those left without either must do nothing
  // and raise no error.
  Await(Play(R"({"type":"battle","enemy":["A3"],"nezha_pos":[[0,0],[1,0],[2,0]],"result":"win","win":[1]})"));
  EXPECT_EQ(LineUp(), "Prince");
  EXPECT_THAT(TakeErrors(), IsEmpty());
}

TEST_F(WavebreakPrinceTest, APrinceWhoFellIsBackInTheNextBattle) {
  Visit("");
  PlayLineUp(R"("A1","A4")");
  Await(Play(R"({"type":"battle","enemy":["A1","A4"],"nezha_pos":[[0,0]],"result":"lose","win":[500]})"));
  EXPECT_EQ(LineUp(), "A1 A4");
  // A lost battle takes the prince and not the enemies, and its win of 500 is not paid.
  EXPECT_EQ(Game().Win(), 0);
  Await(Play(R"({"type":"battle"})"));  // without a line-up, they stay
  EXPECT_EQ(LineUp(), "A1 A4 Prince");
}

TEST_F(WavebreakPrinceTest, EachShowOfAGreatWinBeginsAnewAndClosesItself) {
  Visit("");
  auto& show = Get<slots::ISuperWinRenderer>();
  auto coins = [this] { return Find("SuperWin")->GetAllInChildren<legacy::TDCoin>().size(); };
  struct {
    Task<> (slots::ISuperWinRenderer::*render)(int64_t);
    double counted, closed;
  } shows[] = {{&slots::ISuperWinRenderer::RenderMegaWin, 4, 10.2},
               {&slots::ISuperWinRenderer::RenderBigWin, 2, 8.2}};
  for (auto& each : shows) {
    const double began = Time::Now();
    Task<> playing = (show.*each.render)(1'234'567);
    ASSERT_TRUE(Until([&] { return Find("SuperWin") && coins() > 0; }, 3));
    EXPECT_NEAR(Time::Now() - began, 1.2, 0.05);
    ASSERT_TRUE(Until([this] { return TextOf("Board/Amount") == "1,234,567"; }, 6));
    // The amount is complete 5.2 seconds after the start for the mega win and 3.2 for the big one;
    // both close five seconds later.
    EXPECT_NEAR(Time::Now() - began, 1.2 + each.counted, 0.05);
    Await(playing);
    EXPECT_NEAR(Time::Now() - began, each.closed, 0.05);
    EXPECT_FALSE(Find("SuperWin"));
  }
}

}  // namespace

}  // namespace tidewheel::wavebreak_prince
