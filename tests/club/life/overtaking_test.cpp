/*
 * Checks that club news which reaches the player late doesn't undo what he has since been told.
 * The fixture has him promoted in Felix's club with a request pending, then lets other players
 * change the club while an older answer or batch of events is held back. Once the old state has
 * come through, the server's present standing is played to him, and nothing he sees may change by
 * it. The cases of one test share a club, so what one leaves behind is the start of the next.
 */
#include "club/life/missions.h"
#include "club/membership/join_managers.h"
#include "club/rewards/club_rewards.h"
#include "server/base/features.h"
#include "server/club/membership.h"
#include "server/club/rewards.h"
#include "tests/club/life/life.h"

namespace tidewheel::club {
namespace {

// He helps to lead, and others act while something older is on its way to him.
class OvertakenClubTest : public ClubLifeTest {
 protected:
  // On looks him up among the members, so the base set-up must have put him in the club before he
  // can be promoted. The request made here is the one that the refuse case declines.
  void SetUp() override {
    ClubLifeTest::SetUp();
    As(felix, On(Me(), "PUT", "promote"));
    Apply();
    Pass(0.5);
  }

  // The number goes up before it is used, so no two newcomers of a test come from the same device.
  int64_t Newcomer() { return Server().Admit("device " + std::to_string(++_newcomers)); }
  void Apply() { As(Newcomer(), "POST clubs/7/club_requests"); }
  // Touches the kinds of things that Seen lists: a request, a member, the bank, a played game for
  // the missions and a reward on the wall. An old state that is wrongly taken then differs from
  // the new one in some line.
  void OthersAct() {
    Apply();
    As(Newcomer(), "POST clubs/7/club_memberships");
    As(felix, "POST club_transactions/deposit", {{"coin", 300}});
    Server().Act(felix, [](server::Casino& casino) {
      casino.features.Tell(
          server::Moment::played, casino,
          {.about = Json::Parse(R"({"game":"lucky_harbor","currency":"coin","bet":3000,"win":0})")});
      server::PostClubReward(casino, server::ClubOf(casino), server::RewardList::wall,
                             Json::Parse(R"({"type":"public","coin":700})"));
    });
  }

  Json Standing() {
    // Copied inside the act, so that what the server does later can't change the events kept here.
    Json events;
    Server().Act(Me(), [&](server::Casino& casino) { events = server::ClubStanding(casino).Copy(); });
    return events;
  }
  std::vector<std::string> Seen() {
    const ClubDescription& club = *Club().Description().Current();
    std::vector<std::string> all{fmt::format("in club {}: {}", club.ClubId, IsInClub()),
                                 fmt::format("{} members, {} coins", club.MemberCount, club.BankCoins),
                                 fmt::format("bank {}", Get<ClubBankManager>().Balances().Current().coin)};
    for (const ClubMember& each : Club().Members().Current())
      all.push_back(fmt::format("member {} {}%", each.UserId, each.PrizeApportionment));
    for (const ClubRequest& each : Get<ClubRequestManager>().Requests().Current())
      all.push_back(fmt::format("request {}", each.RequestId));
    for (const ClubEvent& each : Get<ClubEventsManager>().Events().Current())
      all.push_back(fmt::format("mission {} {} {}", each.Description, each.Progress, each.RewardCoins));
    for (const SharedReward& each : Get<ClubWallRewardsManager>().Rewards().Current())
      all.push_back(fmt::format("reward {}", each->Id));
    // Sorted, so that the order in which things arrived doesn't count as a difference.
    std::ranges::sort(all);
    return all;
  }
  // That he sees what he would be told now.
  void ExpectTheNewest() {
    // An old state that had slipped in would be put right by the standing played here, and the two
    // lists would differ. Equal lists mean that he was up to date before it came.
    const std::vector<std::string> seen = Seen();
    Await(Get<net::EventQueueRunner>().RunAsync(Standing()));
    EXPECT_EQ(seen, Seen());
  }

 private:
  int _newcomers = 0;
};

TEST_F(OvertakenClubTest, WhatOthersDoWhileHisAnswerIsOnItsWayStays) {
  // The order matters: he has to leave before he can join again, and member 216 can be kicked just
  // once. The change of locale is there because it is a call that isn't about clubs.
  const std::pair<std::string, std::function<void()>> calls[] = {
      {"refuse",
       [this] {
         Get<ClubService>().Decline(Get<ClubRequestManager>().Requests().Current().front().RequestId);
       }},
      {fmt::format("users/{}", Me()),
       [this] { Get<account::CurrentUserInfo>().UpdateLocale("zh-CN").Forget(); }},
      {"deposit", [this] { Get<ClubBankManager>().Deposit({.coin = 1000}); }},
      {"kick", [this] { Get<ClubService>().KickAsync(Club().Members().Find(216)->Id).Forget(); }},
      {"leave", [this] { Club().Quit(); }},
      {"club_memberships", [this] { Club().JoinAsync(7).Forget(); }}};
  for (const auto& [call, act] : calls) {
    SCOPED_TRACE(call);
    Server().Add({.on = call, .late = 1});
    act();
    // After 0.3 his answer, held back for 1, is still on its way, so the others act in between.
    // After 2 more it has come in, behind the news of what they did.
    Pass(0.3);
    OthersAct();
    Pass(2);
    ExpectTheNewest();
  }
}

// As other servers may tell it: all of it or parts, with an answer or from behind a window.
TEST_F(OvertakenClubTest, AnOldStateIsNotTakenForTheNewest) {
  for (const bool isAnswer : {true, false}) {
    for (const bool isWhole : {true, false}) {
      SCOPED_TRACE(fmt::format("answer {}, whole {}", isAnswer, isWhole));
      Json old = Standing();
      // The parts are single events for the bank, the club, Felix as a member and the requests, in
      // place of the whole standing.
      if (!isWhole) {
        Server().Act(Me(), [&](server::Casino& casino) {
          const Json club = server::ClubOf(casino);
          old = Json::Array({server::ClubBankEvent(casino, club), server::ClubChangedEvent(casino, club),
                             server::ClubMemberEvent(casino, club, server::MemberOf(club, felix)),
                             server::ClubRequestsEvent(casino, club)});
        });
      }
      if (isAnswer) {
        // The body was written before the others act but is delivered 1 second after the call,
        // when their news has already come.
        Server().Add(
            {.on = "clubs", .delay = 1, .answer = 200, .body = Json::Object({{"events", old.Copy()}})});
        Get<ClubService>().GetClubsAsync().Forget();
      } else {
        // The dialog stands first in the batch, so the old events behind it wait until Ok is
        // pressed, which is after the others have acted.
        old.Insert(0, Json::Parse(R"({"type":"render_dialog","content":"Ahoy"})"));
        Get<net::EventQueueRunner>().RunAsync(old.Copy()).Forget();
      }
      Pass(0.3);
      OthersAct();
      Pass(3);  // who has just asked waits before he asks again
      if (!isAnswer) PressOk();
      ExpectTheNewest();
    }
  }
}

// Each was under way while the other came.
TEST_F(OvertakenClubTest, OfTwoAnswersTheOneThatIsDroppedMayBeTheNewer) {
  const char* old[] = {R"({"type":"set_club"})", R"({"type":"sync_club_bank","coin":1})",
                       R"({"type":"update_club_description","club_description":{"id":7}})",
                       R"({"type":"update_club_member","club_member":{"user_id":7,"club_id":7}})"};
  // The i-th old event is paired with the i-th of the server's present ones: the bank with 1 coin,
  // for example, with the bank as it is now.
  for (size_t i = 0; const char* each : old) {
    SCOPED_TRACE(each);
    Json now;
    Server().Act(Me(), [&](server::Casino& casino) {
      const Json club = server::ClubOf(casino);
      now = Json::Array({server::ClubStanding(casino)[size_t{0}], server::ClubBankEvent(casino, club),
                         server::ClubChangedEvent(casino, club),
                         server::ClubMemberEvent(casino, club, server::MemberOf(club, felix))})[i++]
                .Copy();
    });
    // Both calls are sent before either ends, so their times can't tell which answer is the newer.
    // The old event is run first, under taken, and the present one second, under dropped. Should
    // the second be thrown away, the 3 seconds that follow leave time for the game to learn the
    // present state in another way.
    const net::Booking dropped, taken;
    for (const net::Booking* call : {&dropped, &taken}) call->Send();
    for (const net::Booking* call : {&dropped, &taken}) call->End();
    auto& runner = Get<net::EventQueueRunner>();
    Await(runner.RunAsync(Json::Array({Json::Parse(each)}), nullptr, taken));
    Await(runner.RunAsync(Json::Array({now}), nullptr, dropped));
    Pass(3);
    ExpectTheNewest();
  }
}

}  // namespace
}  // namespace tidewheel::club
