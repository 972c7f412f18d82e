/*
 * Plays the game together with its server and checks what must hold for the player's coins and
 * windows. One test compares the balance across two sign-ins. The other taps twice on one spot and
 * compares the open windows, the requests left to accept and the coins with what a single tap
 * should leave.
 */
#include "tests/whole_game.h"

#include "account/money/current_user_balance.h"
#include "engine/controls/touch/input.h"
#include "engine/platform/folder.h"
#include "engine/ui/stage.h"
#include "widgets/windows/close_able.h"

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
  // Has to differ from the 123,456,789 in the player's file. Otherwise the last comparison
  // couldn't tell a kept balance from one read from that file again.
  const int64_t after = coins();
  EXPECT_NE(after, 123'456'789);

  SignIn();
  EXPECT_EQ(coins(), after);
  EXPECT_THAT(TakeErrors(), testing::IsEmpty());
}

// Who sees nothing happen taps again, and hits what has come under his finger by then.
TEST_F(WholeGameTest, ASecondTapDoesNothingElse) {
  auto tapTwice = [this](std::string_view object) {
    // Taken once, before the first tap, so the second lands on the same spot even if the object
    // has moved or gone by then.
    const Vector2 place = Stage::Get().ViewOf(*Find(object)).ToScreen(*Find(object)).Center();
    for (int i = 0; i < 2; ++i, Pass(0.2)) {
      for (auto type : {InputEvent::Type::PointerDown, InputEvent::Type::PointerUp})
        Input::Get().Handle({.type = type, .position = place});
    }
  };
  // The windows that are open, and how many requests he can accept.
  auto seen = [this] {
    std::string windows;
    int requests = 0;
    for (Object* root : World::Get().ActiveScene().Roots()) {
      if (root->Get<widgets::CloseAble>() || root->Name() == "DialogWindow") windows += root->Name() + " ";
    }
    // ends_with gives a bool, which adds 1 for a match and 0 otherwise.
    for (Json each : Do(R"({"do":"tree"})")["objects"]) requests += each["path"].Text().ends_with("/Accept");
    return windows + std::to_string(requests);
  };
  SignIn();
  const int64_t coins = Coins();
  for (int64_t guest : {8, 9}) As(guest, "POST friend_requests", {{"user_id", Me()}, {"remark", "hi"}});
  Pass(2);
  while (Object* request = Find("FriendRequestPreviewPanel")) request->Destroy(), Pass(0.1);
  struct {
    std::vector<const char*> way;
    const char *twice, *seen;
  } cases[] = {
      {{"Entrances/Settings"}, "Entries/Language", "SettingsWindow LanguageSettingWindow 0"},
      {{"store/Store"}, "Close", "0"},
      {{}, "store/Store", "StoreWindow 0"},
      {{"friends/Friends", "FriendTab"}, "Row/Accept", "SocialCenterWindow 2"},
      {{"chat/Chat", R"({"do":"type","on":{"path":"Post/Field"},"text":"Ahoy"})"},
       "Post/Send",
       "ChatWindow 0"},
  };
  // The way leads to the object that is tapped twice. What is open afterwards is destroyed by way
  // of its Close button, without a tap, so the next case doesn't begin under an old window.
  for (auto& c : cases) {
    for (const char* step : c.way) *step == '{' ? void(Do(step)) : Press(step);
    Pass(1);
    tapTwice(c.twice);
    Pass(3);
    EXPECT_EQ(seen(), c.seen) << c.twice;
    EXPECT_EQ(Coins(), coins) << c.twice;
    while (Object* close = Find("Close")) close->Parent()->Parent()->Destroy(), Pass(0.1);
  }
}

}  // namespace
}  // namespace tidewheel
