/*
 * Plays the whole game and taps the lobby's entrance buttons, on a lying and on a standing screen.
 * Open gives each place the same template, so that a button lies at a known path such as
 * "chat/Way", and only then signs in; the standing test has to swap the sides of the screen before
 * that. Reaches then counts a place as found when a tap there raises its button's click.
 */
#include "engine/controls/button.h"
#include "tests/whole_game.h"
#include "widgets/hints/unread_hint.h"

namespace tidewheel::shell {
namespace {

class EntranceBarTest : public WholeGameTest {
 protected:
  void Open() {
    for (const std::string& place : places) {
      WriteContent("lobby/entrances/" + place + ".template.json",
                   R"({"template": "lobby/entrance_button", "name": "Way"})");
    }
    SignIn();
    if (Find("ImportantUpdate")) Tap("ImportantUpdate/Panel/Close");
    Pass(1);
  }
  // Whether a finger gets there.
  bool Reaches(const std::string& place) {
    bool isClicked = false;
    // The handler writes to a local, so the subscription must not outlive this call.
    Subscription clicks = Find(place + "/Way")->Get<Button>()->Clicked().Subscribe([&] { isClicked = true; });
    Tap(place + "/Way");
    Pass(0.3);
    return isClicked;
  }

  std::vector<std::string> places{"friends",    "chat",    "club",     "rankings",   "tasks",
                                  "free_coins", "bank",    "replays",  "inventory",  "store",
                                  "codes",      "binding", "baccarat", "club_ranks", "awards"};
};

TEST_F(EntranceBarTest, LyingAllEntrancesAreAtHand) {
  Open();
  EXPECT_FALSE(Find("BottomBar/More"));
  for (const std::string& place : places) EXPECT_TRUE(Reaches(place)) << place;
}

TEST_F(EntranceBarTest, StandingWhatDoesNotFitLiesBehindOneButton) {
  std::swap(width, height);
  Open();
  for (const char* place :
       {"friends", "chat", "club", "free_coins", "inventory", "store", "codes", "binding"})
    EXPECT_TRUE(Reaches(place)) << place;
  // A choice closes the drawer again, as the last check here confirms, so each place needs its own
  // tap on More.
  for (const char* place : {"club_ranks", "rankings", "tasks", "awards", "baccarat", "bank", "replays"}) {
    Tap("BottomBar/More");
    Pass(0.3);
    EXPECT_TRUE(Reaches(place)) << place;
    EXPECT_FALSE(Find("BottomBar/Drawer")) << place;
  }

  EXPECT_FALSE(Find("More/Dot"));
  Find("tasks/Way")->GetInChildren<widgets::UnreadHint>(true)->SetUnreadCount(2);
  EXPECT_TRUE(Comes("More/Dot", 1));

  // Those that hide themselves make room.
  for (std::string place : {"friends", "chat", "club_ranks", "awards", "baccarat", "bank"})
    Find(place + "/Way")->SetActive(false);
  // Nine of the fifteen are left, six from the bar and three from behind More, and those fit
  // without it.
  EXPECT_TRUE(Goes("BottomBar/More", 1));
  EXPECT_TRUE(Reaches("tasks"));
}

}  // namespace
}  // namespace tidewheel::shell
