/*
 * Checks that the server books bets exactly once and for the right amount, whatever the client
 * repeats, loses or makes up. One long test lets a simulated player bet over a poor connection and
 * compares his books with the server's; the others send single requests to a small house whose
 * results are known. In these a bet is confirmed by the id of a result that was dealt on entering
 * a game, and the balance is then read from the server's kept data rather than from its answers.
 */
#include <fmt/core.h>
#include <gmock/gmock.h>

#include "server/server.h"
#include "tests/server/house.h"
#include "tests/server/paper_player.h"

namespace tidewheel::server {
namespace {

// One call in five is lost, before or after the server has acted, and the game is killed at any moment.
TEST(Bets, LoseAndDoubleNoCoin) {
  House house;
  // Enough for the whole run: 30 lives of 20 bets at 49,999 stake less than 30 million coins.
  house.Change("player.json", [](const Json& player) {
    player.Set("balance", Json::Object({{"coin", 1'000'000'000}, {"gem", 1'000'000}}));
  });
  house.Change("games/lucky_harbor.json", [](const Json& game) {
    game["info"]["game_levels"][0].Set("bets", Json::Array({10'007, 20'011, 49'999}));
    game["machine"].Set("free_spins", Json::Array({0, 0, 3, 8, 12, 20}));
    game["machine"].Set("offers", Json::Object({{"double_win", 0.3}, {"re_spin", 0.2}, {"re_free", 0.7}}));
  });
  std::map<std::string, int> seen;
  for (uint64_t seed : {1, 2}) {
    SCOPED_TRACE(seed);
    // Each seed starts with an empty folder. The server is declared after it and is therefore gone
    // before the folder is removed.
    TemporaryFolder data;
    Loop loop;
    Server server({.data = data.path, .content = house.path, .lose = 5, .seed = seed, .takesScripts = true});
    PaperPlayer player(server.Url(), "121", seed);
    // One player lives through all the rounds, so what he remembers is carried from one start to
    // the next.
    for (int lives = 30; lives > 0; --lives) {
      // In the last life he can't be killed, so each seed ends with a full round of bets and a
      // comparison.
      player.isMortal = lives > 1;
      try {
        player.Start();
        for (int bets = 0; bets < 20; ++bets) player.PlayBet();
        player.Compare();
      } catch (const PaperPlayer::Killed&) {
      }
    }
    for (auto [what, times] : player.seen) seen[what] += times;
  }
  // Without this the test could pass although chance never led to one of these cases.
  for (const char* what : {"free spin", "draw won", "draw lost", "re_free", "re_spin", "given up",
                           "play sold without an answer", "comparison"}) {
    EXPECT_GT(seen[what], 0) << what;
  }
}

// A player in two games whose results always win twice the bet, and offer everything.
class SmallBetsTest : public testing::Test {
 protected:
  SmallBetsTest() {
    for (auto [zone, currency] : {std::pair("1", "coin"), {"71", "gem"}}) {
      const Json game = Json::Parse(R"({"info":{"game_levels":[{"bets":[5,10000]}]}})");
      game["info"].Set("bet_type", currency);
      game["info"]["game_levels"][0].Set("game_zone_id", zone);
      house.Write(fmt::format("games/{}s.json", currency), game.Write());
      // A win of 200 for a standard bet of 100 pays double, so a bet of 5 takes 5, gives 10 and
      // raises the balance by 5.
      house.Write(fmt::format("deals/{}s.json", currency), R"({"results":[
          {"win":200,"bet_standard":100,"events":[{"type":"spin","result":[]},{"type":"bet_finish"}],
           "double_win_offer":{},"re_free_offer":{},"re_spin_offer":{}}]})");
    }
    house.Change("offers.json", [](const Json& offers) {
      // The second price of a draw is a billion coins, far beyond the million the player has. At
      // 3.9 times the bet, the gem price of the free games comes to a fraction, 19.5 for a bet of
      // 5.
      offers["prices"]["double_win"].Append(Json::Parse(R"({"id":2,"cost":{"coin":1000000000}})"));
      offers["prices"]["re_free"][0]["cost"].Set("gem", 3.9);
    });
    server.emplace(Options{.data = data.path, .content = house.path, .seed = 1});
    client.emplace(server->Url()).SignIn();
    for (const char* zone : {"1", "71"}) {
      const WebResponse answer =
          client->Post("/api/v2/game_sessions/enter", std::string("game_zone_id=") + zone);
      // What each game dealt, in the order of the loop: entered[0] is the coin game, entered[1]
      // the gem game. The tests take the ids of results from here.
      entered.push_back(Client::Decrypt(answer));
    }
  }

  // Session and game are given apart so that a result can be confirmed under the session of the
  // other game.
  int Confirm(const std::string& session, size_t game, size_t result, int64_t bet) {
    const Json record = Json::Object({{"id", entered[game]["batch"][result]["id"]}, {"bet", bet}});
    return client
        ->Post("/api/v2/game_sessions/" + session + "/confirm",
               "_method=PUT&confirm_infos=" + Json::Array({record}).Write())
        .status;
  }
  WebResponse Buy(const std::string& offer, int gems) {
    const Json cost = Json::Object({{"id", 1}, {"cost", Json::Object({{"gem", gems}})}});
    return client->Post("/api/v2/" + offer, "id=s71&chosen_cost=" + cost.Write());
  }
  // With records of the gem game, {"id", "bet"}, that the server hasn't heard of.
  WebResponse SignInWith(const std::string& records) {
    return client->Post("/api/v2/session", "device_id=a%20phone&pending_confirm_infos=" + records);
  }
  Json Record(size_t result, const Json& bet) {
    return Json::Object({{"id", entered[1]["batch"][result]["id"]}, {"bet", bet}});
  }
  std::string Balance() {
    // Taken from the server's kept player, so it shows what was really booked. The text is coins,
    // a space, then gems.
    const Json balance = server->Script(Json::Parse(R"({"kept":"player"})"))["kept"]["balance"];
    return balance["coin"].Text() + " " + balance["gem"].Text();
  }

  House house;
  TemporaryFolder data;
  Loop loop;
  // Optional because the house has to be written before the server starts, and because tests stop
  // it and start another on the same data.
  std::optional<Server> server;
  std::optional<Client> client;
  std::vector<Json> entered;
};

TEST_F(SmallBetsTest, CountOnceInWhicheverSession) {
  // The result belongs to the coin game but is confirmed in the session of the gem game: it counts
  // by its id. Sending it again under its own session is answered with 200 and changes nothing.
  EXPECT_EQ(Confirm("s71", 0, 0, 10'000), 200);
  EXPECT_EQ(Balance(), "1010000 100");
  EXPECT_EQ(Confirm("s1", 0, 0, 10'000), 200);
  EXPECT_EQ(Balance(), "1010000 100");
  EXPECT_EQ(Confirm("s71", 1, 0, 5), 200);
  EXPECT_EQ(Balance(), "1010000 105");
  // A negative bet would otherwise add gems; it is refused and leaves the balance alone.
  EXPECT_EQ(Confirm("s71", 1, 1, -5), 400);
  EXPECT_EQ(Balance(), "1010000 105");
}

// Whoever plays knows twenty results ahead.
TEST_F(SmallBetsTest, AreOnTheNextResultAndOfWhatHeHas) {
  // Skipping ahead is answered with 200 but books nothing: there are still 100 gems, so 101 is
  // refused. The same result counts later, after the one before it: 100 + 100 + 200 = 400 gems.
  EXPECT_EQ(Confirm("s71", 1, 1, 5), 200) << "as one that was never to be played";
  EXPECT_EQ(Confirm("s71", 1, 0, 101), 422);
  EXPECT_EQ(Balance(), "1000000 100");
  EXPECT_EQ(Confirm("s71", 1, 0, 100), 200);
  EXPECT_EQ(Confirm("s71", 1, 1, 200), 200);
  EXPECT_EQ(Balance(), "1002400 400") << "with the awards of two levels";
}

TEST_F(SmallBetsTest, AreFollowedByWhatIsOfferedAndPaid) {
  // The entries in braces are evaluated in their written order, so each balance is read right
  // after the request beside it, and the comparisons run once all of it is done. The free games
  // cost 3.9 times 5, and 20 is accepted for that 19.5. Had it been taken at once, 85 gems would
  // be left and the bet of 104 refused; as it isn't, 105 + 104 gives 209.
  struct {
    int status, rightStatus;
    std::string balance, rightBalance;
  } steps[] = {
      // one after the other
      {Buy("re_spin", 12).status, 422, Balance(), "1000000 100"},
      {Confirm("s71", 1, 0, 5), 200, Balance(), "1000000 105"},
      {Buy("re_spin", 11).status, 422, Balance(), "1000000 105"},
      {Buy("re_free", 20).status, 200, Balance(), "1000000 105"},  // paid when it is played
      {Confirm("s71", 1, 1, 104), 200, Balance(), "1000800 209"},  // it never is; and a new level is reached
  };
  for (const auto& step : steps) {
    EXPECT_EQ(step.status, step.rightStatus) << &step - steps;
    EXPECT_EQ(step.balance, step.rightBalance) << &step - steps;
  }
}

// It costs as much as a bet of its win. Whoever asks again may choose another price, but not one that he
// can't pay.
TEST_F(SmallBetsTest, AreFollowedByADrawThatIsPaid) {
  Confirm("s71", 1, 0, 5);
  auto buy = [this](const char* cost) {
    return client->Post("/api/v2/double_win", std::string("chosen_cost=") + cost);
  };
  const WebResponse drawn = buy(R"({"id":1,"cost":{"gem":7}})");
  EXPECT_EQ(drawn.status, 200);
  // Read after the first draw has been paid, so the later comparisons show that neither the
  // refused price nor the repetition takes anything more.
  const std::string balance = Balance();
  EXPECT_EQ(buy(R"({"id":2,"cost":{"coin":1000000000}})").status, 422);
  EXPECT_EQ(Balance(), balance);
  const Json again = Json::Parse(buy(R"({"id":1,"cost":{"gem":7}})").body);
  // The same spin means that the draw isn't made again; asking until it is won gets nobody
  // anywhere.
  EXPECT_EQ(again["spin"], Json::Parse(drawn.body)["spin"]);
  EXPECT_EQ(again["events"][0]["type"].Text(), "sync_balance");
  EXPECT_EQ(Balance(), balance);
}

TEST_F(SmallBetsTest, GiveTheSamePlayToWhoAsksAgain) {
  Confirm("s71", 1, 0, 5);
  // The two requests are sent one after the other, and the second has to get the very batch that
  // the first was given.
  const Json first = Client::Decrypt(Buy("re_spin", 12)), again = Client::Decrypt(Buy("re_spin", 12));
  EXPECT_EQ(first["batch"].Size(), 20u);
  EXPECT_EQ(first, again);
}

TEST_F(SmallBetsTest, AreBookedOneByOneAtASignInAndKeepNobodyOut) {
  // Just the first and the last record are proper bets: 100 + 5 + 5 = 110. Between them are a
  // negative bet, a missing one, a record that is only a number, and a text in place of a bet;
  // none of these may keep the others from being booked.
  const Json records =
      Json::Array({Record(0, 5), Record(1, -5), Record(2, nullptr), 7, Record(3, "much"), Record(4, 5)});
  const Json pending = Json::Object({{"session_id", "s71"}, {"confirm_infos", records}});
  // A client that missed the answer sends the same records at its next sign-in, which must not
  // count them twice.
  for (int twice = 0; twice < 2; ++twice) {
    const WebResponse answer = SignInWith(pending.Write());
    EXPECT_EQ(answer.status, 200);
    EXPECT_THAT(answer.body, testing::HasSubstr("clear_pending_confirm_infos"));
    EXPECT_EQ(Balance(), "1000000 110");
  }
  const Json again = Client::Decrypt(client->Post("/api/v2/game_sessions/enter", "game_zone_id=71"));
  EXPECT_EQ(again["batch"][0]["id"], entered[1]["batch"][5]["id"]) << "the others count as played";
  // Records that can't even be parsed must still let the player in.
  EXPECT_EQ(SignInWith("{\"confirm_infos\":[").status, 200);
}

// The first result brings three free games; a bet that was never paid doesn't.
TEST_F(SmallBetsTest, ThatCannotBeBookedBringNoFreeGames) {
  house.Write("games/gems.json",
              R"({"info":{"bet_type":"gem","game_levels":[{"bets":[5],"game_zone_id":"71"}]}})");
  house.Write("deals/gems.json", R"({
      "results":[{"run":[{"win":0,"events":[{"type":"spin","result":[]}]},
                         {"win":1000000,"events":[{"type":"spin","result":[]}]},
                         {"win":1000000,"events":[{"type":"spin","result":[]},{"type":"bet_finish"}]}]}]})");
  // With -5 none of the three records counts and 100 remains. With 5 the first takes 5 and wins
  // nothing, and those that follow bring 10 together: 100 - 5 + 10 = 105.
  for (auto [bet, gems] : {std::pair(-5, 100), {5, 105}}) {
    // The server has to be stopped before its data is cleared. The new one deals new ids, so
    // entered[1] is filled again before records are made from it.
    server.reset();
    data.Clear();
    server.emplace(Options{.data = data.path, .content = house.path, .seed = 1});
    client.emplace(server->Url()).SignIn();
    entered[1] = Client::Decrypt(client->Post("/api/v2/game_sessions/enter", "game_zone_id=71"));
    const Json records = Json::Array({Record(0, bet), Record(1, bet), Record(2, bet)});
    SignInWith(Json::Object({{"session_id", "s71"}, {"confirm_infos", records}}).Write());
    EXPECT_EQ(Balance(), "1000000 " + std::to_string(gems));
  }
}

// The game was killed, and the house has other levels, bets and games when he is back.
TEST_F(SmallBetsTest, AreBookedInAHouseThatHasChanged) {
  // Puts the player on level 20, while just three levels are left below. Unlike in the test
  // before, the data is kept over the restart.
  server->Script(Json::Parse(R"({"kept":"player","set":{"level":{"level":20,"exp":99000000}}})"));
  server.reset();
  house.Change("levels.json", [](const Json& levels) {
    while (levels.Size() > 3) levels.RemoveAt(3);
  });
  house.Remove("games/gems.json");
  house.Change("games/coins.json",
               [](const Json& game) { game["info"]["game_levels"][0].Set("bets", Json::Array({77})); });
  house.Write("deals/coins.json", R"({"results":[{"win":0,"events":[{"type":"bet_finish"}]}]})");
  server.emplace(Options{.data = data.path, .content = house.path, .seed = 1});
  client.emplace(server->Url());
  // These results were dealt by a game that no longer exists; they are still booked with their old
  // win, 100 + 5 + 5.
  const Json records = Json::Array({Record(0, 5), Record(1, 5)});
  const WebResponse answer =
      SignInWith(Json::Object({{"session_id", "s71"}, {"confirm_infos", records}}).Write());
  EXPECT_EQ(answer.status, 200);
  EXPECT_EQ(Balance(), "1000000 110");
  // 10,000 is no longer among the bets of this game, and its results now win nothing. The old
  // result still takes that bet and pays double.
  EXPECT_EQ(Confirm("s1", 0, 0, 10'000), 200);
  EXPECT_EQ(Balance(), "1010000 110");
}

}  // namespace
}  // namespace tidewheel::server
