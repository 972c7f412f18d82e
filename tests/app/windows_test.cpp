#include <set>

#include "app/driver.h"
#include "app/proofreader.h"
#include "core/text/localize_manager.h"
#include "engine/platform/folder.h"
#include "tests/whole_game.h"

namespace tidewheel {
namespace {

// Each begins and ends in the lobby: what the player taps, one after the other. "x" closes the front window,
// and "Tab#2" is the third that has this name.
const std::vector<std::vector<std::string>> walks = {
    {"TopBar/Avatar", "Header/Edit", "x", "x"},
    {"Entrances/VipHall", "Tournament", "Match/Info#1", "Content/Join", "x", "x", "x", "x"},
    {"codes/Codes", "Panel/Enter", "x", "x"},
    {"binding/Binding", "x"},
    {"Entrances/Settings", "Entries/Language", "x", "Entries/Service", "x", "Entries/Invite", "x",
     "Entries/Migration", "x", "Entries/Terms", "x", "x"},
    {"FloatingOffer/Gift", "x"},
    {"Broadcasts/Entrance", "UserTab", "MessageBox/Write", "SystemTab", "Row/Avatar", "Friendship/Gift",
     "Content/Tabs/Tab#1", "x", "Friendship/Transfer", "Buttons/Ok", "x", "x", "x"},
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
    {"awards/Awards", "Award#2", "Award#3", "Award#4", "ToHall", "x"},
    {"lucky_harbor/Ranks", "x"},
    {"Content/lucky_harbor", "x"},
    {"tasks/Tasks", "x"},
    {"bank/Bank", "Purse/Boxes", "x", "x"},
    {"replays/Replays", "Tab#1", "x"},
    {"inventory/Inventory", "x"},
    {"store/Store", "Tab#1", "Tab#2", "Tab#3", "Vip/Info", "x", "x"},
    {"friends/Friends", "FriendTab", "Row/Accept", "List/Content/Row", "ChatTab", "x"},
    {"chat/Chat", "Main/Manage", "x", "x"},
};

class WindowsTest : public WholeGameTest, public testing::WithParamInterface<std::tuple<std::string, bool>> {
 protected:
  // With the longest name and large amounts.
  void SignInAsRich(const std::string& language) {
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

  bool Reaches(const std::string& path, int index) {
    const Json selector = Json::Object({{"path", path}, {"index", index}});
    return Try(Json::Object({{"do", "tap"}, {"on", selector}}));
  }

  bool Take(const std::string& step) {
    if (step == "x")
      return Reaches("Close", 3) || Reaches("Close", 2) || Reaches("Close", 1) || Reaches("Close", 0);
    const size_t mark = step.find('#');
    if (mark != step.npos) return Reaches(step.substr(0, mark), std::stoi(step.substr(mark + 1)));
    return Reaches(step, 0) || (Reaches("BottomBar/More", 0) && Reaches(step, 0));
  }

 private:
  bool Try(const Json& command) { return MakeOwned<app::Driver>(App())->Do(command)["ok"].Boolean(); }
};

TEST_P(WindowsTest, EachEntranceLeadsToOneWhoseTextsCanBeRead) {
  const auto [language, isStanding] = GetParam();
  if (isStanding) std::swap(width, height);
  SignInAsRich(language);
  // Standing too, the banner is the way to its offer.
  Tap("TreasureOffer");
  ASSERT_TRUE(Comes("treasure_offer/Panel", 5));
  Pass(0.7);
  std::set<std::string> faults;
  auto proofread = [&] {
    for (const std::string& fault : app::Proofread()) faults.insert(fault);
  };
  proofread();
  ASSERT_TRUE(Take("x"));

  for (const auto& walk : walks) {
    for (Pass(0.4); const std::string& step : walk) {
      ASSERT_TRUE(Take(step)) << step << " on the way from " << walk[0];
      Pass(0.7);
      proofread();
    }
  }
  for (const std::string& fault : faults) ADD_FAILURE() << fault;
  EXPECT_THAT(TakeErrors(), testing::IsEmpty());
}

INSTANTIATE_TEST_SUITE_P(, WindowsTest,
                         testing::Combine(testing::Values(std::string("en"), std::string("zh-CN"),
                                                          std::string("zh-TW")),
                                          testing::Bool()));

}  // namespace
}  // namespace tidewheel
