#include <fmt/format.h>

#include <filesystem>
#include <fstream>
#include <regex>

#include "engine/controls/button.h"
#include "tests/slots/titles/common/title.h"

namespace tidewheel::legacy {

namespace {

using namespace testing;

// The games whose file on the server has results to deal from, with the names of these.
std::map<std::string, std::vector<std::string>> DealtGames() {
  std::map<std::string, std::vector<std::string>> games;
  for (const auto& entry : std::filesystem::directory_iterator("content/server/games")) {
    std::ifstream file(entry.path());
    const Json game = Json::Parse(std::string(std::istreambuf_iterator<char>(file), {}));
    if (game["results"].IsNone() || !game["room"].IsNone()) continue;
    std::vector<std::string>& names = games[entry.path().stem()];
    for (const Json& deal : game["results"]) {
      if (!deal["name"].IsNone()) names.push_back(deal["name"].Write());
    }
  }
  return games;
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
    return results;
  }
  // The lobby's own tweens come and go.
  std::string LastingCounts() { return std::regex_replace(Counts(), std::regex(", \\d+ tweens"), ""); }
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
    if (visit == settled) counts = LastingCounts();
    ASSERT_THAT(TakeErrors(), IsEmpty());
  }
  EXPECT_EQ(LastingCounts(), counts);
}

std::vector<std::string> DealtNames() {
  std::vector<std::string> names;
  for (const auto& [name, deals] : DealtGames()) names.push_back(name);
  return names;
}

INSTANTIATE_TEST_SUITE_P(Content, AllTitlesTest, ValuesIn(DealtNames()),
                         [](const auto& each) { return each.param; });

}  // namespace

}  // namespace tidewheel::legacy
