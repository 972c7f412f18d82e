/*
 * Brings about the calls of finding and of leading a club, for TryEach to spoil their answers. The
 * second test wraps its acts in asLeader, which has the server found a club, fill its bank, let
 * one member in and hold one request before the act begins. So an act there can count on the same
 * club, people and open window.
 */
#include "club/bank/club_bank_manager.h"
#include "club/club_service.h"
#include "club/my_club_manager.h"
#include "tests/answers/regular.h"

namespace tidewheel::club {
namespace {

constexpr const char* clubEntrance = R"({"component":"club.ClubQuickEntrance"})";

// The doubled braces are fmt's way to write single ones. ClubTab("Me") gives
// {"path":"Tabs/Tab/Label","text":"Me"}, which ends in a brace and so goes through Press as it
// stands, not as a text.
std::string ClubTab(const char* text) {
  return fmt::format(R"({{"path":"Tabs/Tab/Label","text":"{}"}})", text);
}

TEST_F(AnswersTest, OfFindingAClub) {
  TryEach({
      {.path = "clubs", .act = [&] { Press({clubEntrance}); }},
      {.path = "clubs/search",
       .act =
           [&] {
             Press({clubEntrance, "Find/Filter", "Sheet/Go"});
           }},
      {.path = "club_requests",
       .act = [&] { Press({clubEntrance}), Get<ClubService>().SendJoinRequestAsync(6).Forget(); }},
      {.path = "clubs",
       .holding = "name=",
       .act =
           [&] {
             Press({clubEntrance, ClubTab("Start a club")});
             // Gives the tab time to appear before its fields are typed into.
             Pass(0.6);
             Type("Words/Name", "Gulls");
             Type("Words/Description", "Ahoy");
             Press({"Rules/Create"});
           },
       .needsSignIn = true},
  });
}

TEST_F(AnswersTest, OfLeadingAClub) {
  // His window is open. The frog is a member, and a stranger wants to be one.
  auto asLeader = [this](std::function<void()> act) {
    // Copies act, since the wrapper is called by TryEach after asLeader has returned.
    return [=, this] {
      As(me, "POST clubs",
         R"({"name":"Gulls","description":"Ahoy","icon":"{}","guard_day":7,"join_type":0,"join_level":1})");
      As(me, "POST club_transactions/deposit", R"({"coin":5000000})");
      // The paths from here on count on the new club getting the id 101, so the founding must come
      // first.
      As(frog, "POST clubs/101/club_memberships");
      As(Server().Admit("a stranger's phone"), "POST clubs/101/club_requests");
      Press({clubEntrance, "ClubFeed/Panel/Home"});
      act();
    };
  };
  // Membership calls take the membership's id, not the player's. It must be looked up inside an
  // act, because the frog becomes a member only in asLeader's setup.
  auto idOf = [this](int64_t player) { return Get<MyClubManager>().Members().Find(player)->Id; };
  const char *edit = R"({"path":"Row/Edit","index":1})", *ok = "DialogWindow/Panel/Buttons/Ok";
  std::vector<Call> calls = {
      {.path = "clubs/101", .holding = "PUT", .act = asLeader([&] {
                                                Press({"Actions/EditClub", "JoinLevel/Plus", "Rules/Save"});
                                              })},
      {.path = "construct", .act = asLeader([&] {
                              Press({"Actions/Upgrade", "Content/Buttons/Ok"});
                            })},
      {.path = "approve", .act = asLeader([&] {
                            Press({ClubTab("Requests"), "Row/Accept"});
                          })},
      {.path = "refuse", .act = asLeader([&] {
                           Press({ClubTab("Requests"), "Row/Decline"});
                         })},
      {.path = "promote", .act = asLeader([&] {
                            Press({edit, "Actions/Promote", ok});
                          })},
      {.path = "demote", .act = asLeader([&] {
                           // Promoted by a call to the server first, so that there is a rank to
                           // take from him.
                           As(me, fmt::format("PUT club_memberships/{}/promote", idOf(frog)));
                           Press({edit, "Actions/Demote", ok});
                         })},
      {.path = "kick", .act = asLeader([&] {
                         Press({edit, "Actions/Kick", ok});
                       })},
      {.path = "set_permission", .act = asLeader([&] {
                                   Press({edit, "Actions/SetLimit", "Coin/Allow", "Content/Buttons/Ok"});
                                 })},
      {.path = "record/", .act = asLeader([&] { Press({ClubTab("Me")}); })},
      {.path = "withdraw", .act = asLeader([&] {
                             // The limit is set to the 1000 coins withdrawn next, well within the
                             // 5000000 deposited.
                             As(me, fmt::format("PUT club_memberships/{}/set_permission", idOf(me)),
                                R"({"type":"coin","amount":1000})");
                             Press({ClubTab("Me")}), Get<ClubBankManager>().Withdraw({"coin", 1000});
                           })},
      {.path = "leave", .act = asLeader([&] {
                          Press({"Actions/Settings", "Sheet/Quit", ok});
                        })},
  };
  // By reference, or the flag would be set on copies.
  for (Call& each : calls) each.needsSignIn = true;  // the deposit wasn't made by the game
  TryEach(calls);
}

}  // namespace
}  // namespace tidewheel::club
