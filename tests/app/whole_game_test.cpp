#include "tests/whole_game.h"

#include "account/money/current_user_balance.h"
#include "engine/platform/folder.h"

namespace tidewheel {
namespace {

TEST_F(WholeGameTest, ANewPlayerSpinsAndFindsHisCoinsAgainAtTheNextStart) {
  auto coins = [&] { return Get<account::CurrentUserBalance>().Coin().Current(); };
  Json player = Json::Parse(*Folder("content").Read("server/player.json"));
  player["balance"].Set("coin", 123'456'789);
  WriteContent("server/player.json", player.Write());
  SignIn();
  EXPECT_EQ(coins(), 123'456'789);

  Enter("lucky_harbor");
  Pass(2);
  Tap("Spin");
  Pass(30);
  const int64_t after = coins();
  EXPECT_NE(after, 123'456'789);

  SignIn();
  EXPECT_EQ(coins(), after);
  EXPECT_THAT(TakeErrors(), testing::IsEmpty());
}

}  // namespace
}  // namespace tidewheel
