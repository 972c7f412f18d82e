// The store as players have it: the game and its server, two programs, and one of them is killed.
#include <gmock/gmock.h>

#include <iostream>

#include "engine/platform/kept_json.h"
#include "tests/play/random_player.h"
#include "tests/play/running_server.h"
#include "tests/whole_game.h"

namespace tidewheel::play {
namespace {

// Taps what lies in his way; whether there was anything.
bool GoOnShopping(RandomPlayer& player) {
  for (const char* button :
       {"ImportantUpdate/Panel/Close", "DialogWindow/Panel/Buttons/Ok", "PurchaseResultWindow/Collect",
        "VipUpRewardWindow/Collect", "AssetsWindow_Purchase/Collect"}) {
    if (player.Tap(button)) return true;
  }
  return false;
}

TEST(Store, LosesAndDoublesNoPurchaseWhenTheGameIsKilled) {
  const int kills = Repeats("KILLS", 4), seed = Repeats("SEED", 1);
  std::mt19937_64 random(seed);
  const RunningServer server("content/server", {"--lose", "10", "--seed", std::to_string(seed)});
  const TemporaryFolder phone;
  auto start = [&] {
    return app::Game(
        {"--clock", "fast", "--server", server.url, "--data", phone.path, "--scene", "shell/login"},
        phone.PathOf("log"));
  };
  auto charges = [&] {
    return ReadKeptJson(AppFolders::Find(phone.path).data, "phone_store.json")["charges"];
  };
  auto pending = [&] {
    int count = 0;
    for (Json charge : charges()) count += charge["isPending"] == true;
    return count;
  };

  // After a start, and all that it brings of earlier charges.
  auto compare = [&](RandomPlayer& player) {
    for (int quiet = 0; quiet < 8; player.Advance(1)) quiet = GoOnShopping(player) ? 0 : quiet + 1;
    const Json kept = server.Kept("player");
    EXPECT_EQ(pending(), 0);
    // Only what is paid for brings VIP points, ten for each of these packs.
    EXPECT_EQ(kept["vip"]["vp"].Integer(), 10 * charges().Size());
    EXPECT_EQ(player.ReadNumber("TopBar/Coins/Amount"), kept["balance"]["coin"].Integer());
    EXPECT_EQ(player.ReadNumber("TopBar/Gems/Amount"), kept["balance"]["gem"].Integer());
  };

  int leftPending = 0;
  for (int killed = 0; killed < kills && !HasFailure(); ++killed) {
    app::Game game = start();
    RandomPlayer immortal(game, random);
    if (killed % 2) compare(immortal);  // otherwise he may die while an old charge is credited
    for (int tries = 0; !immortal.Tap("store/Store"); ++tries) {
      ASSERT_LT(tries, 100) << phone.Read("log").value_or("");
      GoOnShopping(immortal);
      immortal.Advance(0.3);
    }
    RandomPlayer player(game, random, 8 + random() % 100);
    try {
      for (;; player.Advance(0.2)) {
        if (GoOnShopping(player) || player.Tap("Pack/Free")) continue;
        player.Do(Json::Parse(R"({"do":"tap","on":{"text":"US$0.99"}})"));
      }
    } catch (const RandomPlayer::Killed&) {
      leftPending += pending();
    }
  }

  app::Game game = start();
  RandomPlayer player(game, random);
  compare(player);
  EXPECT_GT(charges().Size(), 0);
  std::cout << kills << " kills, " << charges().Size() << " charges; " << leftPending
            << " kills left one pending\n";
}

}  // namespace
}  // namespace tidewheel::play
