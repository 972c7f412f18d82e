/*
 * Checks how results are dealt, both from weighted deals in a file and from the rules of a
 * playhouse. The fixture's deals win one digit each, so a string of wins tells which deals came
 * and in what order. Tests play through a kept session or ask a Dealer or Playhouse directly. The
 * generators start from fixed seeds, so the averages come out the same on each run and the
 * tolerances don't make a test fail by chance.
 */
#include <gmock/gmock.h>

#include "server/account/people.h"
#include "server/server.h"
#include "server/slots/bets.h"
#include "server/slots/check_deals.h"
#include "server/slots/deals.h"
#include "server/slots/machine.h"
#include "server/slots/playhouse.h"
#include "server/slots/results.h"
#include "tests/server/house.h"

namespace tidewheel::server {
namespace {

// A game whose results stand in its file. Each is known by its "win".
class DealsTest : public testing::Test {
 protected:
  // The playhouse is taken out so that the results come from the deals written here. A deal
  // without a weight counts as 1. One with weight 0 is never drawn by chance: it comes when it is
  // named.
  DealsTest() {
    house.Change("games/dragon_playhouse.json", [](const Json& game) { game.RemoveMember("playhouse"); });
    house.Write("deals/dragon_playhouse.json", R"({
      "results":[{"weight":3,"win":1,"game":{}},{"name":"run","run":[{"win":2},{"win":3,"game":{}}]},
                 {"name":"told","weight":0,"win":9,"announced":{"wilds":2}},
                 {"name":"choice","weight":0,"win":4,"game":{},"free_modes":"chests"},
                 {"name":"cards","weight":0,"any":[{"win":1},{"win":2},{"run":[{"win":3}]}]},
                 {"name":"pool","weight":0,"run":[{"of":"sky","events":[{"type":"bet_finish"}],"game":{"freespins":1}},
                                                  {"of":"sky"}]}],
      "spins":{"sky":[{"win":7,"events":[{"type":"spin"}]},{"win":8,"events":[{"type":"spin"}]}]},
      "free_modes":{"chests":{"1":[{"game":{"freespins":2},"run":[{"win":5},{"win":6}]}],"2":[{"win":7}]}}})");
    Restart();
    player = server->Admit("a");
    InSession([](Casino&, const Json& session) {
      SetAll(session,
             Json::Parse(R"({"id":"s","game":"dragon_playhouse","zone":"471","results":[],"last":{}})"));
    });
  }
  // The new server opens the same data folder, so whatever it still knows was kept on disk.
  void Restart() {
    server.reset();
    server.emplace(Options{.data = data.path, .content = house.path, .seed = 1});
  }
  void InSession(const std::function<void(Casino&, const Json&)>& act) {
    server->Act(player, [&](Casino& casino) { act(casino, casino.Kept("sessions/s")); });
  }
  // The wins of the next results, a digit each. One that offers a choice is the last.
  std::string Play(size_t count) {
    std::string wins;
    InSession([&](Casino& casino, const Json& session) {
      // Each round makes the first waiting result the last one played, which is where a choice is
      // looked for. It stops early when MakeResults adds nothing, as happens while a choice is
      // open.
      for (MakeResults(casino, session); wins.size() < count && session["results"].Size();
           MakeResults(casino, session)) {
        session.Set("last", session["results"][0]);
        session["results"].RemoveAt(0);
        wins += session["last"]["win"].Text();
      }
    });
    return wins;
  }
  Json Choose(const std::string& mode) {
    Json answer;
    InSession(
        [&](Casino& casino, const Json& session) { answer = ChooseFreeMode(casino, session, mode).Copy(); });
    return answer;
  }

  Loop loop;
  House house;
  TemporaryFolder data;
  std::optional<Server> server;
  PlayerId player = nobody;
};

TEST_F(DealsTest, RunsComeWholeAndByWeight) {
  const std::string wins = Play(1000);
  // The count may cut the last run after its first half, hence the single 2 at the end.
  EXPECT_THAT(wins, testing::MatchesRegex("(1|23)*2?"));
  // Of four deals, three are the 1 and one is the run, which gives two digits. That makes 3 ones
  // in 5 digits, or 600 in 1000.
  EXPECT_NEAR(std::ranges::count(wins, '1'), 600, 60);
  EXPECT_THROW(Choose("1"), Refusal);
}

TEST_F(DealsTest, FreeGamesAreDrawnOnceWhenTheyAreChosen) {
  const Json script =
      Json::Parse(R"({"on":"results","game":"dragon_playhouse","first":[{"win":9},"run","choice"]})");
  script.Set("player", player);
  server->Script(script);
  // 9 is the result written in the script, 23 the run and 4 the choice. Play stops there, though
  // it was asked for 100.
  EXPECT_EQ(Play(100), "9234");
  EXPECT_THROW(Choose("3"), Refusal);

  const Json answer = Choose("1");
  EXPECT_EQ(answer["events"].Write(),
            R"([{"type":"result","data":{"game":{"freespins":2,"id":"471","free_mode":"1"}}}])");
  EXPECT_EQ(answer["batch"][0]["win"], 5);
  Restart();
  // The first choice holds, even after a restart: asking for 2 gives the answer for 1 again, and
  // the wins that follow are 5 and 6, not the 7 of the second chest.
  EXPECT_EQ(Choose("2"), answer);
  InSession([](Casino&, const Json& session) { EXPECT_EQ(session["last"]["game"]["freespins"], 2); });
  EXPECT_EQ(Play(2), "56");
}

TEST_F(DealsTest, WhatHasComeSaysOnlyThatItDoesNotComeTwiceRunning) {
  const Json file = Json::Parse(house.Read("deals/dragon_playhouse.json").value()), drawn = Json::Object();
  std::mt19937_64 random;
  std::map<std::string, int> pairs;
  // A new dealer each time: what has come is kept.
  std::string last;
  for (int visit = 0; visit < 6000; ++visit) {
    const std::string next = Dealer(file, drawn, random).DealNamed("cards")[0]["win"].Text();
    // The exchange gives the win before and stores the new one, so the key is the two in a row.
    // The first visit has none before it and makes a key of one digit, which is not checked.
    ++pairs[std::exchange(last, next) + next];
  }
  // Without repeats six ordered pairs are left, and 6000 visits give each about 1000.
  for (const char* pair : {"12", "13", "21", "23", "31", "32"}) EXPECT_NEAR(pairs[pair], 1000, 120) << pair;
  EXPECT_EQ(pairs["11"] + pairs["22"] + pairs["33"], 0);
}

TEST_F(DealsTest, WhatIsAnnouncedFollowsAnyDeal) {
  const Json file = Json::Parse(house.Read("deals/dragon_playhouse.json").value()), drawn = Json::Object();
  std::mt19937_64 random;
  int before = 0;
  for (int i = 0; i < 1000; ++i) {
    const Json results = Dealer(file, drawn, random).DealNamed("told");
    // The announced result is the last. The deal before it may be one result or a run of two, so
    // places are counted from the end.
    const size_t told = results.Size() - 1;
    EXPECT_EQ(results[told].Write(), R"({"win":9})");
    // The announcement has moved into the result before, and the announced one no longer has it.
    EXPECT_EQ(results[told - 1]["game"]["next"]["wilds"], 2);
    before += results[0]["win"] == 1;
  }
  // The deal before is drawn by weight: the 1 comes in 3 of 4 cases, a run that starts with 2 in
  // the others.
  EXPECT_NEAR(before, 750, 50);
}

TEST_F(DealsTest, SpinsAreDrawnForARun) {
  const Json file = Json::Parse(house.Read("deals/dragon_playhouse.json").value()), drawn = Json::Object();
  std::mt19937_64 random;
  const Json run = Dealer(file, drawn, random).DealNamed("pool");
  // 7 + 8: neither spin was drawn twice for the same run.
  EXPECT_EQ(run[0]["win"].Integer() + run[1]["win"].Integer(), 15);
  // The spin's own events come first, then those that the run adds.
  EXPECT_EQ(run[0]["events"].Write(), R"([{"type":"spin"},{"type":"bet_finish"}])");
  EXPECT_EQ(run[0]["game"]["freespins"], 1);
  // The dealer added to a copy. Had it changed the file's spin, later runs would carry the extra
  // event too.
  EXPECT_EQ(file["spins"]["sky"][0]["events"].Size(), 1);
}

TEST(FreeGames, NeverEndWithNothing) {
  House house;
  TemporaryFolder data;
  Loop loop;
  Server server({.data = data.path, .content = house.path, .seed = 1});
  server.Act(server.Admit("a"), [](Casino& casino) {
    const Json session = casino.Kept("sessions/s");
    SetAll(session, Json::Parse(R"({"id":"s","game":"dragon_boat","zone":"151","results":[],"last":{}})"));
    int ended = 0;
    for (int i = 0; i < 20'000; ++i) {
      MakeResults(casino, session);
      session.Set("last", session["results"][0]);
      session["results"].RemoveAt(0);
      const Json end = FindBy(session["last"]["events"], "type", "freespin_end");
      if (end.IsNone()) continue;
      ++ended;
      EXPECT_GT(end["total_win"].Integer(), 0);
    }
    // Makes sure that the check above was reached at all, as the loop passes over results without
    // an end.
    EXPECT_GT(ended, 20);
  });

  const Json file = Json::Parse(R"({"spins":{"sky":[{"win":7}]},
      "results":[{"name":"free","run":[{"of":"sky","game":{"free_played":1}},{"of":"sky","game":{"free_played":2}}]}]})");
  while (file["spins"]["sky"].Size() < 30) file["spins"]["sky"].Append(Json::Object({{"win", 0}}));
  const Json drawn = Json::Object();
  std::mt19937_64 random;
  // One spin wins 7 and 29 win nothing, so two drawn by chance would win in only one run of 15.
  // That all 300 win has to come from the dealer.
  for (int i = 0; i < 300; ++i) {
    const Json run = Dealer(file, drawn, random).DealNamed("free");
    EXPECT_GT(run[0]["win"].Integer() + run[1]["win"].Integer(), 0);
  }
}

TEST(BadDeals, AreToldByTheirPlace) {
  EXPECT_THAT(FindBadDeals("content/server"), testing::IsEmpty());
  TemporaryFolder house;
  house.Write("games/a.json", "{}");
  house.Write("games/b.json", R"({"machine":{}})");
  house.Write("deals/c.json", R"({
    "results":[{"win":1,"events":[{"type":"bet_finish"}]},{"name":"endless","any":[{"run":[{"win":1,"events":[{}]}]}]},
               {"name":"offer","events":[{"type":"spin"}],"bet_standard":0,"free_modes":"chests"},
               {"name":"pool","run":[{"of":"sky","events":[{"type":"bet_finish"}]}]},
               {"name":"two","run":[{"win":1,"events":[{"type":"bet_finish"}]},{"win":1,"events":[{"type":"bet_finish"}]}]}],
    "free_modes":{"eggs":{"1":[]}}})");
  // The whole list is compared, in order. b.json is absent from it because it has a machine, and
  // the first result of c.json because it wins and ends its bet.
  EXPECT_THAT(
      FindBadDeals(house.path),
      testing::ElementsAre(
          "deals/c.json: there is no such game", "deals/c.json: endless: an event has no type",
          "deals/c.json: endless: it never ends", "deals/c.json: offer: a result doesn't say what it wins",
          "deals/c.json: offer: the \"bet_standard\" must be more than 0",
          "deals/c.json: offer: there are no free modes chests", "deals/c.json: pool: there are no spins sky",
          "deals/c.json: two: it goes on after the end of the bet",
          "deals/c.json: eggs 1: there is nothing to deal",
          "games/a.json: it has neither a machine nor deals"));
}

// What the client makes of the coins, and of the sigils.
double ShownByPicks(const Json& spin) {
  double shown = 0;
  for (Json sigil : spin["progressive"]["pick"]) shown += sigil["win"].Real();
  // Each "D" moves on to the next multiplier for the picks after it, and the count goes on from
  // stage to stage. With the multipliers 1, 2, 3 the picks 5, D, 5 show 5 + 10 = 15.
  size_t dragons = 0;
  for (Json stage : spin["multiplier_sequence"].IsNone() ? Json() : spin["result"]) {
    EXPECT_LE(stage["pick"].Size(), 6);
    // A dragon at the end would have nothing left in its stage to multiply.
    EXPECT_NE(stage["pick"][stage["pick"].Size() - 1], "D");
    for (Json pick : stage["pick"]) {
      dragons += pick == "D";
      if (pick != "D") shown += FromJson<double>(pick) * spin["multiplier_sequence"][dragons].Real();
    }
  }
  return shown;
}

TEST(Playhouse, EachStateLeadsBackPaysWhatItShowsAndAllReturn95Percent) {
  const Json rules = Json::Parse(House().Read("games/dragon_playhouse.json").value())["playhouse"];
  std::mt19937_64 random;
  Playhouse playhouse(rules, random);
  double returned = 0, weights = 0;
  for (auto [act, weight] : rules["acts"].Members()) {
    const int bets = act == "plain" ? 6000 : 900;
    double won = 0;
    for (int bet = 0; bet < bets; ++bet) {
      const Json run = playhouse.Deal(std::string(act))["run"];
      // This act deals only the offer. The chosen nest gives the rest of the run, and the
      // remainder goes through the choices 0, 1 and 2 in turn.
      if (act == "dragon_nest") run.Append(playhouse.DealNest(std::to_string(bet % 3), run[0])["run"][0]);
      std::string state = "main";
      // `left` is lowered with each result, so "freespins" must say how many still follow, and
      // only the one with 0 left may finish the bet.
      for (size_t left = run.Size(); Json result : run) {
        ASSERT_EQ(result["game"]["state"], state);
        ASSERT_EQ(result["game"]["freespins"], --left);
        const Json events = result["events"], change = FindBy(events, "type", "switch_state");
        ASSERT_EQ(events[events.Size() - 1]["type"] == "bet_finish", left == 0);
        // A switch holds from the next result on: this one was still checked against the old
        // state.
        if (!change.IsNone()) state = change["state"].Text();
        ASSERT_EQ(change.IsNone(), change["layout"].IsNone());
        const double win = result["win"].Real() / result["bet_standard"].Real();
        // Wins are compared as multiples of the bet. Where the picks show 0 there is nothing to
        // compare.
        if (const double shown = ShownByPicks(events[0])) ASSERT_DOUBLE_EQ(win, shown);
        won += win;
      }
      ASSERT_EQ(state, "main");
    }
    RecordProperty(std::string(act), std::to_string(won / bets));
    // The mean of each act counts by its weight. Weights 3 and 1 with means 0.8 and 1.4 would give
    // (2.4 + 1.4) / 4 = 0.95.
    returned += weight.Real() * won / bets;
    weights += weight.Real();
  }
  RecordProperty("returned", std::to_string(returned / weights));
  EXPECT_NEAR(returned / weights, 0.95, 0.06);
}

TEST(Playhouse, NoEggIsTheOneToTake) {
  const Json rules = Json::Parse(House().Read("games/dragon_playhouse.json").value())["playhouse"];
  std::mt19937_64 random;
  Playhouse playhouse(rules, random);
  // One offer serves all eggs, so a difference between their averages comes from the eggs alone.
  const Json offer = playhouse.Deal("dragon_nest")["run"][0];
  for (auto [egg, rule] : rules["eggs"].Members()) {
    constexpr int nests = 10'000;
    double won = 0;
    for (int nest = 0; nest < nests; ++nest)
      won += playhouse.DealNest(std::string(egg), offer)["run"][0]["win"].Real() / Machine::standardBet;
    // Each egg has to win about the same 18.3 bets on average, however differently it spreads
    // them.
    EXPECT_NEAR(won / nests, 18.3, 0.5) << egg;
  }
}

}  // namespace
}  // namespace tidewheel::server
