#include <fmt/format.h>

#include <regex>
#include <sstream>

#include "app/driver.h"
#include "app/proofreader.h"
#include "core/text/localize_manager.h"
#include "engine/controls/button.h"
#include "engine/draw/texture_count.h"
#include "tests/slots/titles/common/title.h"
#include "tests/tour.h"

namespace tidewheel::legacy {

namespace {

using namespace testing;

// The games that have results to deal from, with the names of these.
std::map<std::string, std::vector<std::string>> DealtGames() {
  std::map<std::string, std::vector<std::string>> games;
  for (auto [name, game] : HouseGames().Members()) {
    if (game["results"].IsNone() || !game["room"].IsNone()) continue;
    std::vector<std::string>& names = games[std::string(name)];
    for (const Json& deal : game["results"]) {
      if (!deal["name"].IsNone()) names.push_back(deal["name"].Write());
    }
  }
  return games;
}

// The lobby's own come and go.
std::string WithoutTweens(const std::string& counts) {
  return std::regex_replace(counts, std::regex(", \\d+ tweens"), "");
}

class AllTitlesTest : public SampleTitleTest, public WithParamInterface<std::string> {
 protected:
  // He presses whatever a bonus or a choice offers. Gives how many results the bet had.
  int PlayBet() {
    int results = -1;
    Subscription counting = Game().SpinResultObservable().Values().Subscribe([&] { ++results; });
    Bet();
    for (int step = 0; Game().IsBetting().Current() && step < 1200; ++step, Pass(0.5)) {
      std::vector<Button*> offered;
      for (Object* root : World::Get().ActiveScene().Roots()) {
        for (Button* each : root->GetAllInChildren<Button>()) {
          if (each->IsRunning() && each->IsInteractable() && !_atRest.contains(each)) offered.push_back(each);
        }
      }
      if (!offered.empty()) offered[step % offered.size()]->Clicked().Raise();
    }
    EXPECT_FALSE(Game().IsBetting().Current()) << "the bet doesn't end";
    if (Game().PendingWin() > 0) EXPECT_EQ(Game().Win(), Game().PendingWin()) << "the meter hasn't all that he won";
    return results;
  }
  void NoteButtonsAtRest() {
    _atRest.clear();
    for (Button* each : Find("Bars")->GetAllInChildren<Button>(true)) _atRest.insert(each);
    for (Button* each : Find("Screen")->GetAllInChildren<Button>()) _atRest.insert(each);
  }

  std::set<Button*> _atRest;
};

// Each visit is in another fast mode. In the short form only the first plays the named deals, at the highest
// speed; the full run is TITLE_VISITS=20 TITLE_RESULTS=300.
TEST_P(AllTitlesTest, ItPlaysWithoutErrorsAndLeavesNothingBehind) {
  const std::string game = GetParam();
  const std::vector<std::string> names = DealtGames()[game];
  const int visits = Repeats("TITLE_VISITS", 2), wanted = Repeats("TITLE_RESULTS", 0);
  const int settled = std::min(2, visits - 2);  // the visit after which nothing more may stay
  std::string counts;
  int results = 0;
  SignIn();
  for (int visit = 0; visit < visits; ++visit) {
    const size_t named = visit == 0 || (wanted > 0 && visit < 3) ? names.size() : 0;
    if (named) Deal(game, fmt::format("{}", fmt::join(names, ",")));
    Enter(game);
    Pass(0.5);
    NoteButtonsAtRest();
    Get<slots::ISlotsGame>().SetFastMode(2 - visit % 3);
    for (size_t bet = 0; !HasFailure() && (bet < named || results * visits < wanted * (visit + 1)); ++bet)
      results += PlayBet();
    Tap("Leave");
    ASSERT_TRUE(Comes("TopBar") && Goes("Transition"));
    Pass(6);
    ASSERT_TRUE(Goes("Ticker/Strip", 300));  // it tells of his great wins
    if (visit == settled) counts = WithoutTweens(Counts());
    ASSERT_THAT(TakeErrors(), IsEmpty());
  }
  EXPECT_EQ(WithoutTweens(Counts()), counts);
}

std::vector<std::string> DealtNames() {
  std::vector<std::string> names;
  for (const auto& [name, deals] : DealtGames()) names.push_back(name);
  return names;
}

INSTANTIATE_TEST_SUITE_P(Content, AllTitlesTest, ValuesIn(DealtNames()),
                         [](const auto& each) { return each.param; });

// What one of these runs wins on average.
double MeanWin(const Json& deals) {
  double win = 0, weights = 0;
  for (const Json& deal : deals) {
    const double weight = deal["weight"].IsNone() ? 1 : deal["weight"].Real();
    for (const Json& result : deal["run"]) win += weight * result["win"].Real();
    weights += weight;
  }
  return win / weights;
}

TEST(DealtTitles, FreeGamesWinSomethingAndNoTreasureIsTheOneToTake) {
  for (auto [name, game] : HouseGames().Members()) {
    for (const Json& deal : game["results"]) {
      if (!deal["run"].IsNone()) EXPECT_GT(MeanWin(Json::Array({deal.Copy()})), 0) << name;
    }
    for (auto [table, choices] : game["free_modes"].Members()) {
      for (auto [mode, deals] : choices.Members()) {
        EXPECT_GT(MeanWin(deals), 0) << name << mode;
        if (name == "treasure_choice") EXPECT_NEAR(MeanWin(deals) / MeanWin(choices["1"]), 1, 0.01) << mode;
      }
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
    const Json player = ServerKeeps();
    player["vip"].Set("vip_level", FromJson<int>(game["vip"]["vip_locked_until"]));
    player["balance"].Set("chip", 1000);
    Server().Script(Json::Object({{"kept", "player"}, {"set", player}}));
    SignIn();
    Tap("VipHall");
    Pass(2);
    tour.TapTile(name, "VipLobbyWindow/Panel/Games");
    tour.BetUntilItIsBooked();
    EXPECT_THAT(TakeErrors(), IsEmpty());
  }
}

TEST_F(TilesTest, TheStandingLobbyHasEveryGame) {
  std::swap(width, height);
  SignIn();
  std::set<std::string> unseen;
  for (auto [name, game] : HouseGames().Members()) unseen.insert(TitleOf(name));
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
      for (int look = 0; look < 12 && (look == 0 || !faults.empty()); ++look) {
        Pass(0.5);
        faults = app::Proofread();
        std::erase_if(faults, [&](const std::string& each) { return std::regex_search(each, loose); });
      }
      EXPECT_THAT(faults, IsEmpty()) << language << ", " << width << " × " << height;
    }
  }

  // In bets, as the open paytable says it. Its last line is for three.
  double ShownPay(const std::string& symbol, size_t count) {
    Object* cell = Find("Pays/" + symbol);
    if (!cell) cell = Find("Symbol/" + symbol)->Parent()->Parent();  // with others that pay alike
    std::istringstream lines(TextOf("Pays/" + cell->Name() + "/Amounts"));
    std::vector<double> pays;
    for (std::string line; std::getline(lines, line);) pays.insert(pays.begin(), std::stod(line));
    return pays.at(count - 3);
  }
  void ExpectTruePays(const Json& game) {
    const Json machine = game["machine"];
    for (auto [symbol, pays] : machine["pays"].Members()) {
      for (size_t count = 3; count < pays.Size(); ++count)
        EXPECT_DOUBLE_EQ(ShownPay(std::string(symbol), count) * machine["lines"].Size(), pays[count].Real())
            << symbol;
    }
    for (const Json& deal : game["results"]) {
      const Json spin = deal["events"][0];
      if (spin.IsNone()) continue;  // a run, whose free spins have rules of their own
      double bets = 0;
      for (const Json& line : spin["lines"])
        bets += ShownPay(spin["result"][0][static_cast<size_t>(line[0][1].Integer())].Text(), line.Size());
      EXPECT_NEAR(bets * deal["bet_standard"].Real(), spin["win"].Real(), 0.5) << spin.Write();
    }
  }
};

TEST_P(EveryGameTest, ItsTextsCanBeReadAndItsPaytableIsTrue) {
  const Json game = HouseGames()[GetParam()];
  for (int way = 0; way < 2; ++way, std::swap(width, height)) {
    ASSERT_NO_FATAL_FAILURE(GoIn());
    ProofreadInAllLanguages();
    if (height > width || game["kind"] == "baccarat" || game["kind"] == "fishing") continue;
    Tap("PayTable");
    ASSERT_TRUE(Comes("Pages/Pays", 1));
    ExpectTruePays(game);
    do {
      ProofreadInAllLanguages();
      for (const Json& line : Find("Pages/Lines") ? game["machine"]["lines"] : Json())
        EXPECT_TRUE(Find("Ways/" + line.Text()));
      Tap("Turner/Next");
    } while (!Find("Pages/Pays") && !HasFailure());
  }
  EXPECT_THAT(TakeErrors(), IsEmpty());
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
