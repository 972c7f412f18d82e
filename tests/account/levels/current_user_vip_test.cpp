/*
 * Checks the player's VIP state: it follows the server's messages, tells its observers, and sends
 * the listener a hint when a required level isn't reached. The points need care, because a message
 * may come late: one outside an answer can raise them but not lower them, while the answer to a
 * call has the last word.
 */
#include "account/levels/current_user_vip.h"

#include "tests/account/events.h"
#include "tests/account/listener.h"

namespace tidewheel::account {
namespace {

using testing::ElementsAre;

class CurrentUserVipTest : public EventsTest {
 protected:
  Listener listener;
  Owned<CurrentUserVip> vip = MakeOwned<CurrentUserVip>(events, listener);
};

TEST_F(CurrentUserVipTest, FollowsTheServer) {
  std::vector<bool> isVip, isThird;
  std::vector<int64_t> bets;
  Subscription ofVip = vip->IsVipObservable().Subscribe([&](bool now) { isVip.push_back(now); });
  Subscription ofThird = vip->IsReachVipObservable(3).Subscribe([&](bool now) { isThird.push_back(now); });
  Subscription ofChips = vip->ChipMaxBetObservable().Subscribe([&](int64_t now) { bets.push_back(now); });
  // Gem bets are stored as negatives, so one list shows which of the two was told: 70 is chips and
  // -8 is gems.
  Subscription ofGems = vip->GemMaxBetObservable().Subscribe([&](int64_t now) { bets.push_back(-now); });

  Run(R"({"type":"sync_self_vip_info","vp":5000000000,"vp_next":6000000000,"vip_level":3,"vip_sub_level":1,
          "next_vip_level":3,"next_vip_sub_level":2,"chip_max_bet":70,"gem_max_bet":8})");
  EXPECT_EQ(vip->Vp(), 5'000'000'000);
  EXPECT_EQ(vip->VpNext(), 6'000'000'000);
  EXPECT_EQ(vip->CurrentVip(), (Vip{3, 1}));
  EXPECT_FALSE(vip->IsMaxVip());
  // The next level equals the current one, which marks the top. The bets are left out and fall to
  // 0.
  Run(R"({"type":"sync_self_vip_info","vip_level":3,"vip_sub_level":2,"next_vip_level":3,"next_vip_sub_level":2})");
  EXPECT_TRUE(vip->IsMaxVip());

  // Each message tells again, even when the value is the same.
  EXPECT_THAT(isVip, ElementsAre(false, true, true));
  EXPECT_THAT(isThird, ElementsAre(false, true, true));
  EXPECT_THAT(bets, ElementsAre(0, 0, 70, -8, 0, 0));
}

TEST_F(CurrentUserVipTest, LosesNothingByALateMessage) {
  struct {
    // The cases build on each other: 95 outside an answer leaves the 100, 110 raises it, and 40 in
    // an answer lowers it.
    bool isAnswer;
    int points, shown;
  } cases[] = {{true, 100, 100}, {false, 95, 100}, {false, 110, 110}, {true, 40, 40}};
  for (auto& each : cases) {
    loop.Advance(10);
    const std::string event = fmt::format(R"({{"type":"sync_self_vip_info","vp":{}}})", each.points);
    const net::Booking call;
    call.Send();
    call.End();
    // Inside Do the event counts as part of the answer to this call; otherwise it comes by itself.
    each.isAnswer ? call.Do([&] { Run(event); }) : Run(event);
    EXPECT_EQ(vip->Vp(), each.shown) << each.points;
  }
}

TEST_F(CurrentUserVipTest, TellsHowToGetThere) {
  EXPECT_TRUE(vip->ValidateIsReachVip(0));
  EXPECT_FALSE(vip->ValidateIsVip());
  Run(R"({"type":"sync_self_vip_info","vip_level":2})");
  EXPECT_TRUE(vip->ValidateIsVip());
  EXPECT_TRUE(vip->ValidateIsReachVip(2));
  EXPECT_FALSE(vip->ValidateIsReachVip(3));
  // Only the two failed checks leave a hint, and the second names the level that was asked for.
  EXPECT_THAT(listener.told, ElementsAre("vip", "vip 3"));
}

}  // namespace
}  // namespace tidewheel::account
