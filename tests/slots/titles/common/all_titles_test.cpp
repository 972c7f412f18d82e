/*
 * Plays the games of the house as a guest would and holds them against their own data: bets must
 * end, balances and paytables must agree with the server's files, and leaving must free what
 * entering took. The lists of games and deals come from HouseGames and HouseDeals, so a new game
 * is tested as soon as it is listed there. Most fixtures sign in, change the player and sign in
 * again before they enter a game. Two tests at the middle need no screen and check the deals by
 * drawing from them and by their mean win.
 */
#include <fmt/format.h>

#include <regex>
#include <sstream>

#include "app/app.h"
#include "app/driver.h"
#include "app/proofreader.h"
#include "core/text/localize_manager.h"
#include "engine/controls/button.h"
#include "engine/draw/texture_count.h"
#include "engine/platform/speaker.h"
#include "server/slots/deals.h"
#include "slots/titles/common/modes/free_mode_choice.h"
#include "tests/slots/titles/common/house_deals.h"
#include "tests/slots/titles/common/left_behind.h"
#include "tests/slots/titles/common/title.h"
#include "tests/tour.h"

namespace tidewheel::legacy {

namespace {

using namespace testing;

// Write keeps the quotes of each name, so that the names can be joined with commas and given to
// Deal as JSON.
std::vector<std::string> NamesOfDeals(const std::string& game) {
  std::vector<std::string> names;
  for (const Json& deal : HouseDeals()[game]["results"]) {
    if (!deal["name"].IsNone()) names.push_back(deal["name"].Write());
  }
  return names;
}

// What a title shows and the bars of its game hide, or the edge of the screen.
std::set<std::string> OutOfSight() {
  // The paths may begin with "Game/" or not. Falling notes are left out, since they cross the bars
  // and the edge by nature.
  const std::regex hidden("^(Game/)?Screen/.*( lies under (Game/)?Screen/Bars/| runs out of the screen$)"),
      falling("/MoneyCatch/Notes/");
  std::set<std::string> faults;
  for (const std::string& each : app::Proofread()) {
    if (std::regex_search(each, hidden) && !std::regex_search(each, falling)) faults.insert(each);
  }
  return faults;
}

class AllTitlesTest : public SampleTitleTest, public WithParamInterface<std::string> {
 protected:
  AllTitlesTest() { width = 768, height = 1024; }  // where a machine has the least room between its bars

  // He presses whatever a bonus or a choice offers. Gives how many results the bet had.
  int PlayBet() {
    // Starts at -1 so that the first value to arrive isn't counted as a result of this bet.
    int results = -1;
    Subscription counting = Game().SpinResultObservable().Values().Subscribe([&] { ++results; });
    Bet();
    // At most 1200 steps of half a second, so a bet that hangs fails after ten minutes of game
    // time instead of blocking the run.
    for (int step = 0; Game().IsBetting().Current() && step < 1200; ++step, Pass(0.5)) {
      PressAnOffer(step);
      ExpectAllInSight();
    }
    EXPECT_FALSE(Game().IsBetting().Current()) << "the bet doesn't end";
    if (Game().PendingWin() > 0)
      EXPECT_EQ(Game().Win(), Game().PendingWin()) << "the meter hasn't all that he won";
    EXPECT_EQ(Music(), _music);
    return results;
  }
  // To be called once the machine is entered and before the first PlayBet, which compares the
  // music after the bet with what is noted here.
  void NoteMusic() { _music = Music(); }

 private:
  // All that loops, so that nothing of a bonus goes on either.
  std::vector<std::string> Music() {
    // The cast is to a reference, so it throws if the speaker is not the silent one. The order of
    // the sounds counts when two lists are compared.
    std::vector<std::string> music;
    for (const auto& each : dynamic_cast<SilentSpeaker&>(App().GetSpeaker()).played) {
      if (each.loops && !each.isStopped) music.push_back(each.sound);
    }
    return music;
  }
  // What passes under a bar may be on its way to it; what stays there can't be read.
  void ExpectAllInSight() {
    // Only what is hidden at two looks in a row is a fault. Something under a bar at one look and
    // gone half a second later passes. set_intersection needs sorted input, which the sets give.
    std::set<std::string> hidden = OutOfSight(), stay;
    std::ranges::set_intersection(hidden, _hidden, std::inserter(stay, stay.end()));
    EXPECT_THAT(stay, IsEmpty());
    _hidden = std::move(hidden);
  }

  std::vector<std::string> _music;  // of the machine
  std::set<std::string> _hidden;    // at the last look
};

// Each visit is in another fast mode. In the short form only the first plays the named deals, at the highest
// speed; the full run is TITLE_VISITS=20 TITLE_RESULTS=300.
TEST_P(AllTitlesTest, ItPlaysWithoutErrorsAndLeavesNothingBehind) {
  const std::string game = GetParam();
  const std::vector<std::string> names = NamesOfDeals(game);
  const int visits = Repeats("TITLE_VISITS", 4), wanted = Repeats("TITLE_RESULTS", 0);
  LeftBehind left;
  int results = 0;
  SignIn();
  Tour([this](const Json& command) { return MakeOwned<app::Driver>(App())->Do(command); }).BecomeARegular();
  SignIn();  // so that no tile opens meanwhile, and no trial ends
  for (int visit = 0; visit < visits; ++visit) {
    // A full run plays the named deals on the first three visits, and so once in each fast mode,
    // as visits 0, 1 and 2 get the modes 2, 1 and 0.
    const size_t named = visit == 0 || (wanted > 0 && visit < 3) ? names.size() : 0;
    if (named) Deal(game, fmt::format("{}", fmt::join(names, ",")));
    Enter(game);
    Pass(0.5);
    NoteButtonsAtRest();
    NoteMusic();
    Get<slots::ISlotsGame>().SetFastMode(2 - visit % 3);
    // Named deals come first, then as many bets as this visit's share of the results takes. With
    // 20 visits and 300 results the first goes on until it has 15, the second until there are 30
    // in all. With none wanted, a visit without named deals makes no bet.
    for (size_t bet = 0; !HasFailure() && (bet < named || results * visits < wanted * (visit + 1)); ++bet)
      results += PlayBet();
    Tap("Leave");
    ASSERT_TRUE(Comes("TopBar") && Goes("Transition"));
    Pass(6);
    ASSERT_TRUE(Goes("Ticker/Strip", 300));  // it tells of his great wins
    ASSERT_THAT(TakeErrors(), IsEmpty());
    // The first visit isn't noted, so what it loads once and keeps doesn't count as left behind.
    if (visit) left.Note(Counts());
  }
  left.ExpectNothing();
}

// The game's name becomes part of the test's name, for which GoogleTest takes only letters, digits
// and underscores.
INSTANTIATE_TEST_SUITE_P(Content, AllTitlesTest, ValuesIn(DealtGames()),
                         [](const auto& each) { return each.param; });

class AutoSpinTest : public SampleTitleTest, public WithParamInterface<std::string> {
 protected:
  // An old hand, with money for any bet.
  void SignInRich() {
    // The first sign-in gives the server a player to change, and the second brings the changed one
    // into the app.
    SignIn();
    tour.BecomeARegular();
    const Json player = ServerKeeps();
    for (const char* currency : {"coin", "gem"}) player["balance"].Set(currency, 1'000'000'000'000);
    Server().Script(Json::Object({{"kept", "player"}, {"set", player}}));
    SignIn();
  }
  // Ready to bet: in a room he has to sit down first.
  void GoIn() {
    // It may fail fatally, which ends only this function; callers wrap it in
    // ASSERT_NO_FATAL_FAILURE to stop as well.
    Enter(GetParam());
    Pass(0.5);
    NoteButtonsAtRest();
    Get<slots::ISlotsGame>().SetFastMode(2);
    if (isAlone) return;
    tour.BetUntilItIsBooked();
    ASSERT_TRUE(BetEnds());
  }
  // A usual deal, then one after which he chooses. None where he never does.
  std::string DealsWithAChoice() {
    // The first deal is written out in full, as it may have no name; the one with the choice is
    // the first whose text mentions "free_modes", and goes by its name.
    const Json deals = HouseDeals()[GetParam()]["results"];
    for (const Json& deal : deals) {
      if (deal.Write().find("free_modes") != std::string::npos)
        return fmt::format("{},{}", deals[0].Write(), deal["name"].Write());
    }
    return "";
  }

  Tour tour{[this](const Json& command) { return MakeOwned<app::Driver>(App())->Do(command); }};
  const bool isAlone = HouseGames()[GetParam()]["machine"]["collects"].IsNone();  // he would press others
};

// With ordinary luck, but for that choice. The full run is AUTO_BETS=1500.
TEST_P(AutoSpinTest, ItPlaysOnAndNoCoinIsOff) {
  const int bets = Repeats("AUTO_BETS", 4);
  SignInRich();
  Deal(GetParam(), DealsWithAChoice());
  ASSERT_NO_FATAL_FAILURE(GoIn());
  int played = 0;
  const Subscription counting =
      Get<slots::GameManager>().BetAllEventRunCompleted().Subscribe([&] { ++played; });
  Get<slots::AutoSpinManager>().EnableAutoSpin(bets);
  for (int bet = 1; bet <= bets; ++bet) {
    // `played` is raised by the subscription while time passes. Each bet has its own ten minutes,
    // and a dialog ends the test at once with its message, since auto spin would wait behind it in
    // vain.
    for (int step = 0; played < bet && step < 1200; ++step, Pass(0.5)) {
      ASSERT_FALSE(Find("DialogWindow")) << TextOf("DialogWindow/Panel/Body/Message") << ", at bet " << bet;
      if (isAlone) PressAnOffer(step);
    }
    ASSERT_GE(played, bet) << "the bet doesn't end";
  }
  Pass(3);
  ExpectTheServersBalance();
  EXPECT_THAT(TakeErrors(), IsEmpty());
}

std::vector<std::string> GamesWithAutoSpin() {
  std::vector<std::string> names;
  for (auto [name, game] : HouseGames().Members()) {
    // The games that state a kind are left out here.
    if (game["kind"].IsNone()) names.emplace_back(name);
  }
  return names;
}

INSTANTIATE_TEST_SUITE_P(Content, AutoSpinTest, ValuesIn(GamesWithAutoSpin()),
                         [](const auto& each) { return each.param; });

// Only in the full run, AUTO_LEFT=1; a SEED has him leave at other moments.
class LeftAutoSpinTest : public AutoSpinTest {
 protected:
  // Until no bet is left, or for so long.
  void PlayOn(double seconds) {
    // Between two automatic bets none is running, but auto spin is still on; both must be over
    // before play counts as ended.
    auto plays = [this] { return IsBetting() || Get<slots::AutoSpinManager>().IsEnable(); };
    for (int step = 0; step < 2 * seconds && plays(); ++step, Pass(0.5)) {
      if (isAlone) PressAnOffer(step);
      PressAnOldOffer();
    }
  }

 private:
  // A choice that was there already when he came in again.
  static void PressAnOldOffer() {
    // Raises the click itself instead of tapping, and only when the button is running and can be
    // pressed, so a choice that is still opening or already made is left alone.
    auto* choice = World::Get().ActiveScene().FindFirst<FreeModeChoice>();
    if (!choice || !choice->ButtonOf(1).IsRunning() || !choice->ButtonOf(1).IsInteractable()) return;
    choice->ButtonOf(1).Clicked().Raise();
  }
};

TEST_P(LeftAutoSpinTest, EachNamedDealGoesOnForWhoComesBackAndNoCoinIsOff) {
  // The same seed gives the same moments, so a failure can be repeated; the trace below tells the
  // deal and the moment.
  std::mt19937_64 random(Repeats("SEED", 1));
  std::vector<std::string> names = NamesOfDeals(GetParam());
  // One empty name keeps the loop at one round, so that such a game is still left and entered
  // again.
  if (names.empty()) names.emplace_back();  // its machine has none
  SignInRich();
  for (size_t i = 0; i < names.size() && !HasFailure(); ++i) {
    const double moment = std::uniform_real_distribution(1., 40.)(random);
    SCOPED_TRACE(fmt::format("{}, left after {:.1f} s", names[i], moment));
    Deal(GetParam(), names[i]);
    ASSERT_NO_FATAL_FAILURE(GoIn());
    Get<slots::AutoSpinManager>().EnableAutoSpin(10);
    PlayOn(moment);
    tour.Leave();
    ASSERT_NO_FATAL_FAILURE(GoIn());
    PlayOn(600);
    ASSERT_FALSE(IsBetting()) << "the bet doesn't end";
    // One more automatic bet shows that the machine can still be played after the old bet is over.
    Get<slots::AutoSpinManager>().EnableAutoSpin(1);
    PlayOn(600);
    tour.Leave();
    ExpectTheServersBalance();
    EXPECT_THAT(TakeErrors(), IsEmpty());
  }
}

// Without AUTO_LEFT the list of games is empty, and GoogleTest would report a suite without
// instances as a failure.
GTEST_ALLOW_UNINSTANTIATED_PARAMETERIZED_TEST(LeftAutoSpinTest);
INSTANTIATE_TEST_SUITE_P(Content, LeftAutoSpinTest,
                         ValuesIn(Repeats("AUTO_LEFT", 0) ? GamesWithAutoSpin() : std::vector<std::string>()),
                         [](const auto& each) { return each.param; });

TEST(DealtTitles, NoFeatureIsShownTwiceRunningAndNoChoiceIsTheOneToTake) {
  std::mt19937_64 random;
  for (auto [game, file] : HouseDeals().Members()) {
    SCOPED_TRACE(game);
    server::Dealer dealer(file, Json::Object(), random);
    // Draws ten times and compares each result with the one before. The first is compared with an
    // empty text, which no written deal equals.
    auto expectChange = [&](const std::string& what, const auto& draw) {
      std::string last;
      for (int visit = 0; visit < 10; ++visit) {
        const std::string next = draw().Write();
        EXPECT_NE(std::exchange(last, next), next) << what;
      }
    };
    for (const Json& deal : file["results"]) {
      if (const std::string name = deal["name"].Text(); !name.empty())
        expectChange(name, [&] { return dealer.DealNamed(name); });
    }
    for (auto [table, choices] : file["free_modes"].Members()) {
      for (auto [mode, deals] : choices.Members()) {
        expectChange(std::string(mode), [&, mode = mode, table = table] {
          return dealer.Choose(table, std::string(mode)).results;
        });
        // Each choice must be worth what the table's first one is, within 1 percent: if that one
        // wins 20 bets on average, the others may lie between 19.8 and 20.2.
        const double worth = MeanWin(file, deals);
        EXPECT_GT(worth, 0) << mode;
        EXPECT_NEAR(worth / MeanWin(file, (*choices.Members()).value), 1, 0.01) << table << mode;
      }
    }
  }
}

TEST(DealtTitles, TheyReturn95PercentAndEveryRunWinsSomething) {
  for (auto [game, file] : HouseDeals().Members()) {
    // MeanWin counts in bets, so 0.949 to 0.951 will pass. Below, a deal with a run may not have a
    // mean win of nothing.
    EXPECT_NEAR(MeanWin(file, file["results"]), 0.95, 0.001) << game;
    for (const Json& deal : SingleDeals(file["results"])) {
      if (!deal["run"].IsNone()) EXPECT_GT(MeanWin(file, deal), 0) << game << deal.Write();
    }
  }
}

class TilesTest : public WholeGameTest {
 protected:
  Tour tour{[this](const Json& command) { return MakeOwned<app::Driver>(App())->Do(command); }};
};

// Any game of the house: a machine, a room, the table or the sea.
class AllTilesTest : public TilesTest, public WithParamInterface<std::string> {};

TEST_P(AllTilesTest, ItLeadsToABetThatTheServerBooksAndASecondVisitLeavesNoMoreBehind) {
  SignIn();
  tour.BecomeARegular();
  SignIn();
  // Gives the counts as text after he has left. The first visit may load things for good; the
  // second must end with the very same text.
  auto visit = [&] {
    tour.Enter(GetParam());
    tour.BetUntilItIsBooked();
    tour.Leave();
    return fmt::format("{}, {} textures", WithoutTweens(Counts()), CountTextures());
  };
  const std::string afterTheFirst = visit();
  EXPECT_EQ(visit(), afterTheFirst);
  EXPECT_THAT(TakeErrors(), IsEmpty());
}

TEST_F(TilesTest, EachGameOfTheVipHallTakesABetFromWhomItLetsIn) {
  for (auto [name, game] : HouseGames().Members()) {
    if (game["vip"].IsNone()) continue;
    SCOPED_TRACE(name);
    SignIn();
    // He gets just the level at which this game opens, and chips to bet with. This needs a sign-in
    // before, for the player to exist, and one after, for the app to learn of it.
    const Json player = ServerKeeps();
    player["vip"].Set("vip_level", FromJson<int>(game["vip"]["vip_locked_until"]));
    player["balance"].Set("chip", 1000);
    Server().Script(Json::Object({{"kept", "player"}, {"set", player}}));
    SignIn();
    Tap("VipHall");
    Pass(2);
    tour.TapTile(name, "VipLobbyWindow/Panel/Games", "VipEntrance");
    tour.BetUntilItIsBooked();
    EXPECT_THAT(TakeErrors(), IsEmpty());
  }
}

TEST_F(TilesTest, TheStandingLobbyHasEveryGame) {
  // Has to come before the sign-in, so that the lobby is built upright.
  std::swap(width, height);
  SignIn();
  std::set<std::string> unseen;
  for (auto [name, game] : HouseGames().Members()) unseen.insert(TitleOf(name));
  // Titles are struck off as they come into sight, drag by drag; those that remain must be found
  // behind "More".
  for (int drags = 0; drags < 12; ++drags) {
    std::erase_if(unseen, [&](const std::string& title) { return Shows(title); });
    Do(R"({"do":"drag","on":{"path":"Portrait"},"from":[300,1000],"to":[300,550],"hold":0.5})");
  }
  Tap("BottomBar/More");
  Pass(1);
  std::erase_if(unseen, [&](const std::string& title) { return Shows(title); });
  EXPECT_THAT(unseen, IsEmpty());
}

class EveryGameTest : public SampleTitleTest, public WithParamInterface<std::string> {
 protected:
  void GoIn() {
    SignIn();
    // The card table has no Enter of its own here: its button is tapped, which upright is found
    // only behind "More".
    if (GetParam() != "baccarat") return Enter(GetParam());
    if (height > width) Tap("More"), Pass(1);
    Tap("Baccarat");
    ASSERT_TRUE(Comes("Seat0/Guest") && Goes("Transition"));
  }
  // What passes by itself is no fault, such as one text fading into another; and chips and people lie and
  // stand where they like.
  void ProofreadInAllLanguages() {
    const std::regex loose("^(Table/Chips|\\S*/Tag)/.* lies on ");
    for (const char* language : {"zh-CN", "zh-TW", "en"}) {
      Get<core::LocalizeManager>().SetCurrentLanguageCode(language);
      std::vector<std::string> faults;
      // Looks up to twelve times, half a second apart, and stops at the first look without a
      // fault. So a language fails only if some fault is seen at every look for six seconds.
      for (int look = 0; look < 12 && (look == 0 || !faults.empty()); ++look) {
        Pass(0.5);
        faults = app::Proofread();
        std::erase_if(faults, [&](const std::string& each) { return std::regex_search(each, loose); });
      }
      EXPECT_THAT(faults, IsEmpty()) << language << ", " << width << " × " << height;
    }
  }

  // In bets, as the open paytable says it; 0 for what isn't there.
  double ShownPay(const std::string& symbol, size_t count) {
    // A symbol has either a cell of its own name or a small picture in a cell named after another,
    // which is then two levels up. The paytable must be open at its pays, or the symbol counts as
    // lacking.
    Object* cell = Find("Pays/" + symbol);
    if (Object* small = cell ? nullptr : Find("Symbol/" + symbol))
      cell = small->Parent()->Parent();  // with others that pay alike
    if (!cell) {
      ADD_FAILURE() << "the paytable lacks " << symbol;
      return 0;
    }
    // Counts and amounts are two texts whose lines belong together: with "5\n4" beside "2\n0.5", a
    // count of 4 gives 0.5.
    std::istringstream counts(TextOf("Pays/" + cell->Name() + "/Counts")),
        amounts(TextOf("Pays/" + cell->Name() + "/Amounts"));
    for (std::string each, amount; std::getline(counts, each) && std::getline(amounts, amount);) {
      if (std::stoul(each) == count) return std::stod(amount);
    }
    return 0;
  }
  void ExpectTruePays(const std::string& name) {
    const Json game = HouseGames()[name], machine = game["machine"];
    // The list is indexed by the count itself, and its pays are per line, while the paytable shows
    // whole bets. On 20 lines a pay of 10 must be shown as 0.5.
    for (auto [symbol, pays] : machine["pays"].Members()) {
      for (size_t count = 3; count < pays.Size(); ++count)
        EXPECT_DOUBLE_EQ(ShownPay(std::string(symbol), count) * machine["lines"].Size(), pays[count].Real())
            << symbol;
    }
    // These lists begin at a count of three, so index 0 is for three symbols, and they are in
    // hundredths of a bet: 250 must be shown as 2.5.
    for (auto [symbol, pays] : game["playhouse"]["pays"].Members()) {
      for (size_t count = 3; count < pays.Size() + 3; ++count)
        EXPECT_DOUBLE_EQ(ShownPay(std::string(symbol), count) * 100, pays[count - 3].Real()) << symbol;
    }
    const Json deals = HouseDeals()[name];
    // Adds up the shown pay of each winning line and compares it with the bets that the deal is
    // told to win, so paytable and deals can't drift apart.
    for (const Json& deal : SingleDeals(deals["results"])) {
      if (!deal["run"].IsNone()) continue;  // what multiplies, covers or turns again has rules of its own
      const ToldWin told = WinIn(deal, deals["wilds"]);
      double bets = 0;
      for (const auto& [symbol, count] : told.lines) bets += ShownPay(symbol, count);
      EXPECT_NEAR(bets, told.bets, 1e-6) << deal.Write();
    }
  }
};

TEST_P(EveryGameTest, ItsTextsCanBeReadAndItsPaytableIsTrue) {
  const Json game = HouseGames()[GetParam()];
  // The swap stands in the head of the loop so that `continue` doesn't skip it. The paytable is
  // checked only in the wide form.
  for (int way = 0; way < 2; ++way, std::swap(width, height)) {
    ASSERT_NO_FATAL_FAILURE(GoIn());
    ProofreadInAllLanguages();
    if (height > width || game["kind"] == "baccarat" || game["kind"] == "fishing") continue;
    Tap("PayTable");
    ASSERT_TRUE(Comes("Pages/Pays", 1));
    ExpectTruePays(GetParam());
    // Turns the pages until the first one is back; the check for failures keeps a page that won't
    // turn from looping for ever.
    do {
      ProofreadInAllLanguages();
      for (const Json& line : Find("Pages/Lines") ? game["machine"]["lines"] : Json())
        EXPECT_TRUE(Find("Ways/" + line.Text()));
      Tap("Turner/Next");
    } while (!Find("Pages/Pays") && !HasFailure());
  }
  EXPECT_THAT(TakeErrors(), IsEmpty());
}

TEST_P(EveryGameTest, ATabletShowsAllOfIt) {
  if (GetParam() == "baccarat") GTEST_SKIP() << "it has no machine";
  width = 1024, height = 768;
  for (int way = 0; way < 2; ++way, std::swap(width, height)) {
    ASSERT_NO_FATAL_FAILURE(GoIn());
    Pass(4);
    EXPECT_THAT(OutOfSight(), IsEmpty()) << width << " × " << height;
  }
}

std::vector<std::string> AllNames() {
  std::vector<std::string> names;
  for (auto [name, game] : HouseGames().Members()) names.emplace_back(name);
  return names;
}

INSTANTIATE_TEST_SUITE_P(Content, EveryGameTest, ValuesIn(AllNames()),
                         [](const auto& each) { return each.param; });
INSTANTIATE_TEST_SUITE_P(Content, AllTilesTest, ValuesIn(AllNames()),
                         [](const auto& each) { return each.param; });

}  // namespace

}  // namespace tidewheel::legacy
