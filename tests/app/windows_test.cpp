/*
 * Walks through the game's windows as a player would and proofreads the texts after each step, in
 * three languages, lying and standing. A walk is a list of short strings: Go runs them in turn,
 * Take finds out what a step means, and the driver or the server carries it out. SignInAsRich has
 * to come first, since it prepares the player, the screen and the language. Faults in texts are
 * gathered and don't stop a walk, whereas a step that can't be taken does.
 */
#include <set>

#include "app/driver.h"
#include "app/proofreader.h"
#include "core/text/localize_manager.h"
#include "engine/platform/folder.h"
#include "engine/ui/stage.h"
#include "engine/video/video_player.h"
#include "server/server.h"
#include "tests/video/recording/film.h"
#include "tests/whole_game.h"

namespace tidewheel {
namespace {

// What the player taps, one after the other. "x" closes the front window, "Tab#2" is the third that has this
// name, "~Collect" is waited for, and with "turn" he turns his phone. "[…]" are events from the server, "{…}"
// is a command of the driver.
using Walk = std::vector<std::string>;

// Each begins and ends in the lobby.
const std::vector<Walk> fromEntrances = {
    {"TopBar/Avatar", "Header/Edit", "turn", "x", "x", "turn"},
    {R"([{"type":"sync_level_values","level":8,"exp":0}])", "Entrances/VipHall", "turn", "turn", "Tournament",
     "Match/Info#1", "Content/Join", "x", "x", "x", "x"},
    {"codes/Codes", "Panel/Enter", "x", "x"},
    {"binding/Binding", "Items/Email", "x", "Items/Facebook", "~Buttons/Cancel", "Buttons/Cancel", "x"},
    {"Entrances/Settings", "Entries/Language", "x", "Entries/Service", "x", "Entries/Invite", "x",
     "Entries/Terms", "x", "x"},
    {"Entrances/Settings", "Entries/Migration", "Code/Unlock", "Buttons/Restore",
     R"({"do":"type","on":{"path":"UserMigrationApplyPanel/Panel/Content/Code"},"text":"MOON-88"})",
     "Content/Apply", "x", "x", "x", "x"},
    {"FloatingOffer/Gift", "x"},
    {"Broadcasts/Entrance", "UserTab", "MessageBox/Write", "SystemTab", "Row/Avatar", "Friendship/Gift",
     "turn", "turn", "Content/Tabs/Tab#1", "x", "Friendship/Transfer", "Buttons/Ok", "x", "x", "x"},
    {"club/Clubs",
     "Tab#1",
     "Tab#2",
     "Tab#0",
     "Content/Row#3",
     "Main/Join",
     "Tab#2",
     "Bank/Deposit",
     "x",
     "Tab#3",
     "Tab#1",
     "Life/League",
     "Head/Info",
     "Back",
     "Back",
     "Life/Missions",
     "x",
     "Life/Wall",
     "Back",
     "Life/Territories",
     "Tab#1",
     "Tab#2",
     "Back",
     "Donation/Donate",
     "x",
     "Life/Talk",
     "x",
     "x"},
    {"club_ranks/ClubRanks", "Held", "x", "Panel/Info", "x"},
    {"rankings/Rankings", "Tab#0", "x"},
    {"awards/Awards", "turn", "turn", "Award#2", "Award#3", "Award#4", "ToHall", "x"},
    {"lucky_harbor/Ranks", "x"},
    {"Content/lucky_harbor", "turn", "x", "turn"},
    {"tasks/Tasks", "turn", "x", "turn"},
    {"bank/Bank", "turn", "turn", "Purse/Boxes", "x", "~Input/Draw", "Spinner/More", "Input/Draw", "SkipDoor",
     "Box3", "~Game/Collect", "Game/Collect"},
    {"replays/Replays", "Tab#1", "turn", "x", "turn"},
    {"inventory/Inventory", "turn", "x", "turn"},
    {"store/Store", "turn", "turn", "Tab#1", "Tab#2", "Tab#3", "Vip/Info", "x", "x"},
    {"friends/Friends", "FriendTab", "Row/Accept", "List/Content/Row", "ChatTab", "x"},
    {"chat/Chat", "turn", "turn", "Main/Manage", "Buttons/Invite", "x", "x", "x"},
};

// Takes the inside of a JSON object, without braces. Doubled braces come out of fmt as single
// ones, so "coin":5 ends up as {"do":"server","on":"package","package":{"coin":5}}, which Take
// hands to the driver because of its first character.
std::string Package(std::string_view members) {
  return fmt::format(R"({{"do":"server","on":"package","package":{{{}}}}})", members);
}

// Those that others, or the server, bring about.
const std::vector<Walk> rarer = {
    {R"({"do":"server","call":"POST conversations","player":8,"fields":{"user_ids":[7,1001,9,42]}})",
     "chat/Chat", "Main/Manage", "Buttons/Kick", "x", "Buttons/Quit", "Buttons/Cancel", "x", "x"},
    {"club/Clubs",
     "Tab#1",
     R"({"do":"type","on":{"path":"Words/Name"},"text":"WWWWWWWWWWWWWWWWWWWW"})",
     R"({"do":"type","on":{"path":"Words/Description"},"text":"Ahoy"})",
     "Words/Badge",
     "Sheet/Buttons/Ok",
     "Rules/Create",
     R"({"do":"server","call":"POST clubs/101/club_requests","player":8})",
     "Actions/EditClub",
     "Rules/Save",
     "Actions/Upgrade",
     "x",
     "Members/Applicants",
     "x",
     "Tab#4",
     "Row/Accept",
     "Tab#0",
     "Row/Edit#1",
     "Actions/SetLimit",
     "x",
     "Actions/Promote",
     "Buttons/Cancel",
     "x",
     "Actions/Settings",
     "Sheet/Lobby"},
    {Package(R"("category":"transfer_from_player","coin":98765432100,"gem":12345,"box":12,"chip":12345)"),
     "Collect"},
    {Package(R"("category":"transfer_rank","coin":1000000,"metadata":{"rank":100})"), "Collect"},
    {Package(R"("category":"transfer_member_card","gem":5,"metadata":{"month":9,"content":[1,0,2,2,-1]})"),
     "Collect"},
    {R"({"do":"server","call":"POST gifts/send_to_user","player":7,"fields":{"user_id":"1001","id":"13"}})",
     R"({"do":"wait","for":{"path":"GiftScreenEffect"},"gone":true})"},
    {R"([{"type":"render_wheel_game","results":[0,1,0],"first_reel":[500000,20000],"second_reel":[1000,200000],"third_reel":[10,2],
          "days_mul":["x1","x1.2","x1.4","x1.6","x1.8","x2","x3"],"vip_mul":["x1","x2","x3","x4","x5","x6","x7","x8","x9","x10"],
          "coin":70000000,"enable_purchase":true,"purchase_play_again":{"sku":"wheel_again","multiple":10}}])",
     "Pulse/Spin", "~Results/Collect", "Results/Collect", "~DailyWheelBonusPurchase", "x"},
    {R"([{"type":"sync_level_values","level":2,"exp":0}, {"type":"add_exp","exp":200000}])",
     "~LevelUpWindow/Collect", "Collect", "~UnlockNewGameWindow", "x"},
    {R"([{"type":"render_no_enough_chip"}])", "Buttons/Ok",
     R"({"do":"drag","on":{"path":"Panel/Slider"},"to":[700,400]})", "x"},
    {R"([{"type":"render_window","window":"rate_window"}])", "x"},
    {R"({"do":"server","on":"tournaments","answer":503,"times":9})", "Entrances/VipHall", "Tournament",
     "~Buttons/Ok", "Buttons/Ok", "x", "x"},
};

// The parameter is a language and whether the phone stands. googletest makes a new fixture for
// each test, so the faults already seen are forgotten between tests, but not between the walks of
// one test.
class WindowsTest : public WholeGameTest, public testing::WithParamInterface<std::tuple<std::string, bool>> {
 protected:
  // With the longest name and large amounts; in one of the languages, on a tablet.
  void SignInAsRich() {
    const auto [language, isStanding] = GetParam();
    // The size has to be settled before Start. The swap comes after it so that it holds for the
    // tablet too, which then stands at 768 by 1024.
    if (language == "zh-TW") width = 1024, height = 768;
    if (isStanding) std::swap(width, height);
    const Json player = Json::Parse(*Folder("content").Read("server/player.json"));
    player["profile"].Set("nickname", "WWWWWWWWWWWWWWWW");
    player.Set("balance",
               Json::Parse(R"({"coin": 98765432109, "gem": 1234567, "box": 120, "chip": 345678})"));
    for (const char* each : {"vip_level", "next_vip_level"}) player["vip"].Set(each, 9);
    player["vip"].Set("vip_sub_level", 3);
    WriteContent("server/player.json", player.Write());
    Start();
    Get<core::LocalizeManager>().SetCurrentLanguageCode(language);
    SignIn();
  }

  // Proofreads after each step.
  void Go(const Walk& walk) {
    // A failed assertion in here leaves only Go, not the test. Callers wrap Go in
    // ASSERT_NO_FATAL_FAILURE where going on would be pointless.
    for (Pass(0.4); const std::string& step : walk) {
      _error.clear();
      ASSERT_TRUE(Take(step)) << step << " on the way from " << walk[0] << ": " << _error;
      Pass(0.7);
      // The second member of what insert returns is false for a known fault, so a text that stays
      // in view for ten steps is reported once. ADD_FAILURE isn't fatal, and the walk goes on.
      for (const std::string& fault : app::Proofread()) {
        if (_faults.insert(fault).second) ADD_FAILURE() << fault;
      }
    }
  }

 private:
  // A refused command doesn't fail the test yet, as Take may have another way to try. With several
  // tries in one step the first error stays, for instance that of the direct tap and not that of
  // BottomBar/More.
  bool Try(const Json& command) {
    const Json answer = MakeOwned<app::Driver>(App())->Do(command);
    if (_error.empty()) _error = answer["error"].Text();
    return answer["ok"].Boolean();
  }

  bool Reaches(const std::string& path, int index) {
    const Json selector = Json::Object({{"path", path}, {"index", index}});
    return Try(Json::Object({{"do", "tap"}, {"on", selector}}));
  }

  // The order counts: JSON is told by its first character before a '#' is sought in the step, and
  // "turn" and "x" are settled before a step is taken for a path.
  bool Take(const std::string& step) {
    if (step[0] == '{') return Try(Json::Parse(step));
    if (step[0] == '[') return Server().Push(Json::Parse(step)) > 0;
    if (step[0] == '~') return Comes(step.substr(1));
    if (step == "turn") {
      // Asks how the screen lies now, so two turns in a row proofread both ways and end as they
      // began.
      const bool isLying = Stage::Get().GetScreen().IsLandscape().Current();
      return Try(Json::Object({{"do", "phone"}, {"set", "screen"}, {"to", isLying ? "standing" : "lying"}}));
    }
    // Goes from the fourth Close down to the first, as the front window's has the highest index.
    // With two windows open, 3 and 2 find nothing and 1 closes the front one.
    if (step == "x")
      return Reaches("Close", 3) || Reaches("Close", 2) || Reaches("Close", 1) || Reaches("Close", 0);
    const size_t mark = step.find('#');
    if (mark != step.npos) return Reaches(step.substr(0, mark), std::stoi(step.substr(mark + 1)));
    // What can't be tapped right away is tried once more after BottomBar/More. If More can't be
    // tapped either, the step has failed and the second try is left out.
    return Reaches(step, 0) || (Reaches("BottomBar/More", 0) && Reaches(step, 0));
  }

  std::set<std::string> _faults;
  std::string _error;  // the first of a step
};

TEST_P(WindowsTest, EachEntranceLeadsToOneWhoseTextsCanBeRead) {
  SignInAsRich();
  // Standing too, the banner is the way to its offer.
  Tap("TreasureOffer");
  ASSERT_NO_FATAL_FAILURE(Go({"~treasure_offer/Panel", "x"}));
  // A walk that breaks off may leave windows open, and the next one expects the lobby, so the
  // first such failure ends the test.
  for (const Walk& walk : fromEntrances) ASSERT_NO_FATAL_FAILURE(Go(walk));
  EXPECT_THAT(TakeErrors(), testing::IsEmpty());
}

TEST_P(WindowsTest, TheRarerOnesCanBeReadToo) {
  SignInAsRich();
  for (const Walk& walk : rarer) ASSERT_NO_FATAL_FAILURE(Go(walk));
  // The last walk has the server answer 503 for the tournaments, nine times, and a single error is
  // all that may come of it. An error from another walk fails here too.
  EXPECT_THAT(TakeErrors(), testing::ElementsAre(testing::HasSubstr("503")));

  // Makes a step that pushes a video. {0} is used twice for the film's address on the test's own
  // server, and {1} prints the bool as true or false, which is valid JSON as it stands.
  auto shortVideo = [&](bool isSuper) {
    return fmt::format(
        R"([{{"type":"display_short_video","videos":[{{"video_id":1,"url":"{0}","full_video_url":"{0}",
        "game_name":"lucky_harbor","nickname":"WWWWWWWWWWWWWWWW","ratio":1225,"win":98765432100,"full_screen_win":{1}}}]}}])",
        Server().Url() + "/content/films/lucky_harbor.mp4", isSuper);
  };
  Go({shortVideo(false), "~ShortVideo", "Popup/Watch", "Full/Close"});
  Go({R"([{"type":"sync_balance","coin":888888888888000}, {"type":"change_balance","coin":888}])",
      "BlastMachine/Skip"});
  Go({shortVideo(true), "~SuperWinVideo/Close"});
}

TEST_P(WindowsTest, SoCanThoseOfAReplayWhichShowsWhole) {
  records = true;
  SignInAsRich();
  Await(video::FilmAsync(19, 1'000'000));
  ASSERT_NO_FATAL_FAILURE(Go({"replays/Replays", "LocalRow/Preview"}));
  // The display is measured only once the film has moved on from its beginning.
  ASSERT_TRUE(Until([&] { return Find("Player/Display")->Get<VideoPlayer>()->Position() > 0; }));
  Pass(0.1);
  const Rect film = Find("Player/Display")->LocalRect();
  // The cast avoids a division of integers, which would turn 768 / 1024 into 0 instead of 0.75. On
  // the standing tablet the display's ratio has to lie between 0.73 and 0.77.
  EXPECT_NEAR(film.width / film.height, static_cast<double>(width) / height, 0.02);
  Go({"Action/Upload", R"({"do":"advance","seconds":3})", "replays/Replays", "Buttons/Ok", "Tab#1",
      "Facts/Thumbnail", "x", "x"});
}

TEST_P(WindowsTest, SoCanThoseInGames) {
  SignInAsRich();
  const Json bets = Json::Array();
  for (const char* offer : {"double_win_offer", "re_free_offer", "re_spin_offer"}) {
    const Json bet =
        Json::Parse(R"({"win":2,"bet_standard":1,"game":{"freespins":0},"events":[{"type":"bet_finish"}]})");
    bet.Set(offer, Json::Object({{"rounds", 0}}));
    bets.Append(bet);
  }
  Server().Script(Json::Object({{"on", "results"}, {"game", "lucky_harbor"}, {"first", bets}}));
  Enter("lucky_harbor");
  Pass(1);
  // One spin for each scripted bet. The wait for Spin at the end is needed because the next round
  // taps it first.
  for (size_t i = 0; i < bets.Size(); ++i)
    ASSERT_NO_FATAL_FAILURE(Go({"SpinControls/Spin", "~Price", "x", "~SpinControls/Spin"}));
  Go({R"([{"type":"sync_balance_values","coin":5}])", "SpinControls/Spin", "Buttons/Ok", "x", "Leave",
      "~TopBar"});
  // TopBar can be there while the transition still fades, so its end is awaited before the next
  // game is entered.
  ASSERT_TRUE(Goes("Transition"));
  Enter("fishing");
  Go({"~bangzhu", "bangzhu", "baike", "fanhui", "jiaocheng", "next", "next", "next", "next", "chengjiu",
      "fanhui"});
  EXPECT_THAT(TakeErrors(), testing::IsEmpty());
}

// Three languages, lying and standing, make 6 runs of each of the four tests, 24 in all.
INSTANTIATE_TEST_SUITE_P(, WindowsTest,
                         testing::Combine(testing::Values(std::string("en"), std::string("zh-CN"),
                                                          std::string("zh-TW")),
                                          testing::Bool()));

}  // namespace
}  // namespace tidewheel
