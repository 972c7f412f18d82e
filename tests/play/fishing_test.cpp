#include <gmock/gmock.h>

#include "tests/play/random_player.h"
#include "tests/play/running_server.h"
#include "tests/server/house.h"
#include "tests/whole_game.h"

namespace tidewheel::play {
namespace {

// KILLS=100 for the long form.
TEST(Fishing, LosesAndDoublesNothingWhenTheGameIsKilled) {
  constexpr int64_t start = 1'000'000'000, shot = 1000;
  const int kills = Repeats("KILLS", 4), seed = Repeats("SEED", 1);
  std::mt19937_64 random(seed);
  server::House house;
  house.Change("player.json", [&](const Json& player) { player["balance"].Set("coin", start); });
  house.ShowFirst("fishing");
  const RunningServer server(house.path, {"--lose", "10", "--seed", std::to_string(seed)});
  const TemporaryFolder phone;

  std::string session;
  int64_t summed = start, records = 0;
  std::optional<int64_t> seenLast;
  for (int killed = 0; killed <= kills && !HasFailure(); ++killed) {
    SCOPED_TRACE(testing::Message() << "SEED=" << seed << ", after " << killed << " kills");
    app::Game game(
        {"--clock", "fast", "--server", server.url, "--data", phone.path, "--scene", "shell/login"},
        phone.PathOf("log"));
    RandomPlayer player(game, random);
    auto answerDialogs = [&] {
      for (const char* key : {"ImportantUpdate/Panel/Close", "DialogWindow/Panel/Buttons/Ok"})
        player.Tap(key);
    };
    for (int seconds = 0; player.Read("Gun/Price").empty(); ++seconds) {
      ASSERT_LT(seconds, 100) << "he doesn't get into the sea";
      answerDialogs();
      for (const char* way : {"Content/fishing", "LevelButton"}) player.Tap(way);
      player.Advance(1);
    }

    // The server keeps the books of the last visits only.
    if (!session.empty()) {
      const Json book = server.Kept("sessions/" + session), shots = book["shoot"], wins = book["win"];
      EXPECT_EQ(book["missing"].Size(), 0) << book;
      EXPECT_EQ(shots["count"].Integer() + wins["count"].Integer(), book["next_id"].Integer()) << book;
      EXPECT_EQ(shots["amount"].Integer(), shots["count"].Integer() * shot) << book;
      summed += wins["amount"].Integer() - shots["amount"].Integer();
      records += book["next_id"].Integer();
    }
    EXPECT_EQ(server.Kept("player")["balance"]["coin"].Integer(), summed);
    EXPECT_EQ(player.ReadNumber("UI_CreditBoard/Score"), summed);
    if (seenLast) EXPECT_EQ(summed, *seenLast);
    const std::string visit = server.Kept("visit")["session"].Text();
    EXPECT_NE(visit, session);
    session = visit;
    if (killed == kills) {
      std::cout << kills << " kills, " << records << " records; " << server.Kept("totals") << '\n';
      break;
    }

    player.Advance(4);  // the first fish come
    seenLast.reset();
    if (killed % 4 == 1) {
      // What he has seen last is what he has then, though the server has heard of none of it.
      server.Do(R"({"on": "confirm", "cut": "before", "times": 8})");
      player.Tap("Water", 1);
      for (int64_t before = -1; seenLast != before; player.Advance(6)) {
        before = seenLast.value_or(-1);
        seenLast = player.ReadNumber("UI_CreditBoard/Score");
      }
    } else {
      player.Tap("Water", 2);
      answerDialogs();
      game.Send(R"({"do": "tap", "on": {"path": "Water"}, "hold": 600})");
      usleep(static_cast<useconds_t>(random() % 400'000));
    }
    game.Signal(SIGKILL);
  }
  if (HasFailure()) std::cout << phone.Read("log").value_or("");
}

}  // namespace
}  // namespace tidewheel::play
