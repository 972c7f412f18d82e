#pragma once

#include <gmock/gmock.h>

#include "account/current_user.h"
#include "club/bank/club_bank_manager.h"
#include "club/bank/member_transactions.h"
#include "club/membership/club_detail_window.h"
#include "server/server.h"
#include "tests/whole_game.h"

namespace tidewheel::club {

using testing::ElementsAre;
using testing::EndsWith;
using testing::HasSubstr;
using testing::IsEmpty;

// The whole game with the clubs of the house. Felix leads club 7, which is public.
class ClubTest : public WholeGameTest {
 protected:
  static constexpr int64_t felix = 7, frog = 8;

  ClubTest() {
    afterPress = 0.6;
    LetThemGiveAll();
  }

  MyClubManager& Club() { return Get<MyClubManager>(); }
  bool IsInClub() { return Get<ClubManager>().IsInClub().Current(); }

  // The call that does this to a member.
  std::string On(int64_t userId, const std::string& method, const std::string& what) {
    return fmt::format("{} club_memberships/{}/{}", method, Club().Members().Find(userId)->Id, what);
  }
  int AllShares() {
    int sum = 0;
    for (const ClubMember& each : Club().Members().Current()) sum += each.PrizeApportionment;
    return sum;
  }
  // The player founds one; what the server tells of it.
  Json FoundClub() {
    return As(Me(), "POST clubs",
              {{"name", "Gulls"},
               {"description", "x"},
               {"icon", "{}"},
               {"guard_day", 7},
               {"join_type", 0},
               {"join_level", 1}});
  }
  // How others get into Felix's club.
  void SetAccess(ClubJoinType type) {
    As(felix, "PUT clubs/7",
       {{"description", "x"},
        {"icon", R"({"background":"a","foreground":"b"})"},
        {"guard_day", 3},
        {"join_type", static_cast<int>(type)},
        {"join_level", 1}});
  }
  void JoinFelix() { ASSERT_TRUE(Await(Get<ClubService>().JoinAsync(7))); }

  void PressTab(std::string_view text) {
    Press(fmt::format(R"({{"path":"Tabs/Tab/Label","text":"{}"}})", text));
  }
  void PressOk() { Press("DialogWindow/Panel/Buttons/Ok"); }
  void OpenWindow() {
    Pass(0.5);
    Press(R"({"component":"club.ClubQuickEntrance"})");
    if (IsInClub()) Press("ClubFeed/Panel/Home");
  }
  void OpenClub(int64_t id) {
    ClubDetailWindow::Open(Get<shell::GameObjectFactory>(), id);
    Pass(0.6);
  }
  // Of the list that is shown, those with a button to edit them.
  std::vector<std::string> Editable() {
    std::vector<std::string> roles;
    for (Object* row : Find("Rows/List/Content")->Children()) {
      if (row->FindChild("Edit")->IsActiveInTree())
        roles.push_back(row->FindChild("Role")->Get<Text>()->GetText());
    }
    return roles;
  }
};

}  // namespace tidewheel::club
