/*
 * Tests rewarded videos and full-screen ads at two levels. The AdsSdkNetwork tests put a fake
 * network under it, which keeps the listener and the number of the last video, so that a test can
 * send notices in its own order while Loop moves the time by hand. The AdsTest cases run the lobby
 * on a simulated phone: a setting under "ad" decides how an ad goes, a tap or a server event
 * starts it, and the outcome is read from dialogs, coins and the requests that reached the server.
 */
#include "engine/task/waits.h"
#include "shell/bridges/ads/ads_sdk_network.h"
#include "shell/bridges/ads/watch_ad_view.h"
#include "tests/shell/bridges/bridges.h"

namespace tidewheel::shell {
namespace {

// An ad network that says what the test wants.
struct TestNetwork : IAdNetwork {
  void Start(IAdNetworkListener& hears) override { listener = &hears; }
  void Stop() override { listener = nullptr; }
  bool IsPlacementCapped(const std::string&) const override { return isCapped; }
  // Keeps the number that came with the video; a notice has to carry it back to be matched with
  // its video.
  void ShowRewardedVideo(const std::string&, int video) override { last = video; }
  void LoadInterstitial() override { ++loads; }
  bool IsInterstitialReady() const override { return true; }
  void ShowInterstitial(const std::string&) override {}

  // The tests use this right after MakeOwned, so AdsSdkNetwork must have called Start by the time
  // it is made.
  IAdNetworkListener* listener = nullptr;
  bool isCapped = false;
  int loads = 0, last = 0;
};

// Each case shows a video and sends up to two notices. The end tells whether the video was shown,
// the reward whether it was earned, and the two can be settled at different times because a reward
// may come after the close.
TEST(AdsSdkNetwork, AVideoEndsOnceHoweverItsNoticesCome) {
  Loop loop;
  TestNetwork network;
  auto ads = MakeOwned<AdsSdkNetwork>(network);
  IAdNetworkListener& hears = *network.listener;
  // Both lambdas read the number when they are called, so they speak of the video of the current
  // case.
  auto rewarded = [&] { hears.RewardedVideoRewarded(network.last); };
  auto closed = [&] { hears.RewardedVideoClosed(network.last); };
  // A reward 50 seconds after the close still counts; by 61 seconds the wait is over.
  auto later = [&] { loop.Advance(50), rewarded(); };
  struct {
    std::function<void()> first, second;
    bool isShown, isEarned;
  } cases[] = {
      {closed, rewarded, true, true},
      {rewarded, closed, true, true},
      {closed, later, true, true},
      {closed, [] {}, true, false},
      {[&] { hears.RewardedVideoShowFailed(network.last, "test"); }, [] {}, false, false},
      {[&] { ads->ShowRewardedVideo("another"); }, [] {}, false, false},
  };
  // In the last case a second video starts while the first runs, and the first ends as not shown.
  // That second video is left without notices, which disturbs nothing as no case follows.
  for (auto& c : cases) {
    RewardedVideo video = ads->ShowRewardedVideo("free_bonus");
    c.first();
    c.second();
    ASSERT_FALSE(video.end.IsRunning()) << &c - cases;
    EXPECT_EQ(video.end.Value(), c.isShown) << &c - cases;
    // Only a closed video without its reward is still undecided here. In the fourth case the
    // reward task runs on after the close and gives false once the 61 seconds have passed.
    EXPECT_EQ(video.reward.IsRunning(), c.isShown && !c.isEarned) << &c - cases;
    loop.Advance(61);
    EXPECT_EQ(video.reward.Value(), c.isEarned) << &c - cases;
  }
}

// The second video starts while the first still waits for its reward. The late notice carries the
// first number, so it must settle watched and leave skipped unrewarded.
TEST(AdsSdkNetwork, ALateRewardIsForItsOwnVideo) {
  Loop loop;
  TestNetwork network;
  auto ads = MakeOwned<AdsSdkNetwork>(network);
  RewardedVideo watched = ads->ShowRewardedVideo("free_bonus");
  int first = network.last;
  network.listener->RewardedVideoClosed(first);
  RewardedVideo skipped = ads->ShowRewardedVideo("free_bonus");
  network.listener->RewardedVideoRewarded(first);
  network.listener->RewardedVideoClosed(network.last);
  loop.Advance(61);
  EXPECT_TRUE(watched.reward.Value());
  EXPECT_FALSE(skipped.reward.Value());
}

TEST(AdsSdkNetwork, AVideoThatNeverTellsOfItsEndCountsAsClosedAfterFiveMinutes) {
  Loop loop;
  TestNetwork network;
  auto ads = MakeOwned<AdsSdkNetwork>(network);
  network.listener->RewardedVideoAvailabilityChanged(true);
  const RewardedVideo video = ads->ShowRewardedVideo("free_bonus");
  network.listener->RewardedVideoRewarded(network.last);
  // The network has said that videos are available, so it is the running video that makes this
  // false.
  EXPECT_FALSE(ads->IsRewardedVideoAvailable("free_bonus"));
  loop.Advance(301);
  EXPECT_TRUE(ads->IsRewardedVideoAvailable("free_bonus"));
  EXPECT_TRUE(video.end.Value() && video.reward.Value());

  // The notices come 100 seconds after the limit of 300, longer than a normally closed video waits
  // for its reward. Reaching the limit must therefore not settle the reward as lost.
  const RewardedVideo longer = ads->ShowRewardedVideo("free_bonus");
  loop.Advance(400);
  network.listener->RewardedVideoRewarded(network.last);
  network.listener->RewardedVideoClosed(network.last);
  EXPECT_TRUE(longer.reward.Value()) << "he has watched it to its end";
}

TEST(AdsSdkNetwork, LoadsAgainAfterAFailure) {
  Loop loop;
  TestNetwork network;
  auto ads = MakeOwned<AdsSdkNetwork>(network);
  network.listener->InterstitialLoadFailed("test");
  loop.Advance(19);
  // The one load was asked for before the wait; the next one comes between 19 and 21 seconds after
  // the failure.
  EXPECT_EQ(network.loads, 1);
  loop.Advance(2);
  EXPECT_EQ(network.loads, 2);
}

class AdsTest : public BridgesTest {
 protected:
  TestPlayer& player = Get<TestPlayer>();
};

TEST_F(AdsTest, AVideoBringsItsRewardOnce) {
  SetPhone("ad", R"({"ends": "Rewarded"})");
  std::string seen;
  auto* view = Show("shell/watch_ad").Get<WatchAdView>();
  // Notes the reward and the coins at its start, then fails after a second. The note "1000 to 0"
  // shows that the effect runs before the coins are added, and its failure must not cost the
  // player the reward.
  view->SetRenderReceiveEffect([&](net::BalanceData reward) -> Task<> {
    seen = fmt::format("{} to {}", reward.coin, player.coins);
    co_await Seconds(1);
    throw std::runtime_error("as a test");
  });
  loop.Frame(0.01);
  Tap("WatchAd");
  EXPECT_FALSE(view->GetObject().IsActive());
  EXPECT_TRUE(Comes("SimulatedAd"));
  EXPECT_TRUE(Comes([&] { return player.coins == 1000; }));
  EXPECT_EQ(seen, "1000 to 0");
  // Leaves time for a second request or a second gain, which the checks below would catch.
  loop.Advance(5);
  auto calls = server->Received("free_bonus/ad_bonus");
  ASSERT_EQ(calls.size(), 1);
  EXPECT_EQ(calls[0].method, "PUT");
  EXPECT_EQ(calls[0].Field("placement_id"), "free_bonus");
  EXPECT_EQ(player.coins, 1000);
}

// A failed video is told to the player, a skipped one ends silently, and neither sends a request
// to the server. A watched one whose request is answered with 503 is asked for once and brings no
// coins.
TEST_F(AdsTest, WithoutAVideoThereIsNoReward) {
  auto& ads = Get<AdsFacade>();
  SetPhone("ad", R"({"ends": "Failed"})");
  EXPECT_FALSE(Await(ads.ShowRewardedVideoAndGetRewardAsync("free_bonus")));
  EXPECT_EQ(Dialogs(), "Something went wrong. Please try again.|OK");
  Tap("Ok");
  SetPhone("ad", R"({"ends": "Skipped"})");
  Task<bool> skipped = ads.ShowRewardedVideoAndGetRewardAsync("free_bonus");
  // Long enough to outlast the wait for a late reward, without which the task would not end.
  loop.Advance(70);
  EXPECT_FALSE(Await(skipped));
  EXPECT_EQ(Dialogs(), "");
  EXPECT_TRUE(server->Received("ad_bonus").empty());
  SetPhone("ad", R"({"ends": "Rewarded"})");
  server->Add({.on = "ad_bonus", .answer = 503});
  EXPECT_FALSE(Await(ads.ShowRewardedVideoAndGetRewardAsync("free_bonus")));
  EXPECT_EQ(server->Received("ad_bonus").size(), 1);
  EXPECT_EQ(player.coins, 0);
}

TEST_F(AdsTest, TheOfferIsThereWhenAVideoIs) {
  SetPhone("ad", R"({"available": false})");
  Object& offer = Show("shell/watch_ad");
  loop.Frame(0.01);
  EXPECT_FALSE(offer.IsActive());
  // What a setting leaves out goes back to its default, so the empty object makes videos available
  // again.
  SetPhone("ad", "{}");
  EXPECT_TRUE(offer.IsActive());
  SetPhone("ad", R"({"available": false})");
  // Videos are available again with this setting, so the cap alone keeps the offer hidden.
  SetPhone("ad", R"({"capped": ["get_more_gems"]})");
  EXPECT_FALSE(offer.IsActive());
}

TEST_F(AdsTest, TheOfferIsBackWhenItsVideoHasEndedWhichNoOtherBreaksOff) {
  Object& offer = Show("shell/watch_ad");
  loop.Frame(0.01);
  for (const char* ending : {"Failed", "Skipped", "Rewarded"}) {
    SetPhone("ad", fmt::format(R"({{"ends": "{}"}})", ending).c_str());
    Tap("WatchAd");
    loop.Advance(1);
    // The server asks for a video while the offer's own is running; this one must neither replace
    // it nor bring the offer back early.
    Run({R"("type":"ad_video","placement_id":"in_game")"}).Forget();
    EXPECT_FALSE(offer.IsActive());
    loop.Advance(2);
    EXPECT_TRUE(offer.IsActive()) << ending;
    // Only the failure opens a dialog, which has to be closed before the next round.
    if (ending == std::string("Failed")) Tap("Ok");
  }
  // Of the three endings only "Rewarded" pays, so the sum is 1000.
  EXPECT_TRUE(Comes([&] { return player.coins == 1000; }));
}

TEST_F(AdsTest, TheGameIsCoveredUntilTheAdHasEndedButNotForGood) {
  auto isCovered = [this] { return Get<net::SystemStatus>().IsCovered().First().Value(); };
  // An ad of 30 seconds still covers the game at 29 and no longer at 31. One of 9999 seconds is
  // cut short: covered at 299, free at 301.
  for (auto [seconds, longest] : {std::pair(30, 31), {9999, 301}}) {
    SetPhone("ad", fmt::format(R"({{"seconds":{}}})", seconds).c_str());
    Run({R"("type":"ad","placement_id":"in_game")"}).Forget();
    loop.Advance(longest - 2);
    EXPECT_TRUE(isCovered());
    loop.Advance(2);
    EXPECT_FALSE(isCovered());
  }
}

TEST_F(AdsTest, TheServersEventsWaitForTheAd) {
  constexpr const char* next = R"("type":"error","msg":"next")";
  // One that names no placement fails, and the others go on.
  Run({R"("type":"ad")", next}).Forget();
  EXPECT_EQ(Dialogs(), "next|OK");
  loop.Frame(0.01);
  Tap("Ok");
  for (const char* ad :
       {R"("type":"ad","placement_id":"in_game")", R"("type":"ad_video","placement_id":"in_game")"}) {
    SetPhone("ad", "{}");
    Run({ad, next}).Forget();
    loop.Advance(1);
    EXPECT_EQ(Dialogs(), "");
    EXPECT_TRUE(Comes([&] { return Dialogs() == "next|OK"; }));
    Tap("Ok");
    // With its placement capped there is no ad to wait for, so the next event runs at once, before
    // the loop moves.
    SetPhone("ad", R"({"capped": ["in_game"]})");
    Run({ad, next}).Forget();
    EXPECT_EQ(Dialogs(), "next|OK");
    loop.Frame(0.01);
    Tap("Ok");
  }
}

}  // namespace
}  // namespace tidewheel::shell
