/*
 * Tests what the game tells other services and what it makes of their answers, along with its
 * response to low memory. Reports takes the place of analytics and attribution and writes down
 * what each is told as text, so one comparison covers names, fields and order. The sign-in test
 * gives the phone one answer at a time and compares what the two bridges make of it.
 */
#include "shell/bridges/reports/tuv_statistics.h"
#include "shell/bridges/social_sign_in.h"
#include "tests/shell/bridges/bridges.h"

namespace tidewheel::shell {
namespace {

// Both services, which note what they are told.
struct Reports : net::IAnalytics, IAttributionSdk {
  void CustomEvent(const std::string& name, const Json& data) override {
    analytics += name + data.Write() + " ";
  }
  void SendEvent(const std::string& name, const Json& values) override {
    attribution += name + values.Write() + " ";
  }
  // Each entry is a name, its JSON and a space, so an extra or missing report changes the text.
  std::string analytics, attribution;
};

TEST(TuvStatistics, ReportsToBothServices) {
  Loop loop;
  Preferences preferences;
  Reports reports;
  // The second manager has no service behind it: reports through it must still reach analytics,
  // and attribution must stay empty.
  AttributionManager attribution(&reports), silent(nullptr);
  TuvStatistics statistics(attribution, preferences, &reports), withoutKey(silent, preferences, &reports);
  struct {
    std::function<void(TuvStatistics&)> log;
    const char *analytics, *attribution;
  } cases[] = {
      {[](auto& to) { to.LogDownloadThem("x", false); }, R"(T04{"T":"x","S":"2"} )",
       R"(DL_THEME{"T":"x","S":"2"} )"},
      {[](auto& to) { to.LogClickIcon("shop"); }, R"(T06{"value":"shop"} )",
       R"(click_shop{"content_type":"category_a"} )"},
      {[](auto& to) { to.LogLoginSuccess("guest", "me", "7"); }, R"(T05{"T":"1","A":"0","U":"7"} )",
       R"(LOGIN_SUCCESS{"T":"1","A":"0","U":"7"} )"},
      {[](auto& to) { to.LogAPNsLogin(5); }, R"(T0I{"value":"5"} )", ""},
      {[](auto& to) {
         // The amount is beyond 32 bits, whose unsigned maximum is 4294967295, and must arrive
         // digit for digit. The "Gift" category in the next case is reported to neither service.
         to.LogReceiveTransfer(Json::Parse(R"({"category":"IapTransfer","coin":"9000000000"})"));
       },
       R"(T0A{"E":"01","C":"9000000000"} )", R"(GET_COINS{"E":"01","C":"9000000000"} )"},
      {[](auto& to) { to.LogReceiveTransfer(Json::Parse(R"({"category":"Gift","coin":9})")); }, "", ""},
  };
  for (auto& c : cases) {
    // Clears both texts in place; the statistics and the manager hold the address of this object,
    // so it has to stay the same one.
    reports = {};
    c.log(statistics);
    EXPECT_EQ(reports.analytics, c.analytics);
    EXPECT_EQ(reports.attribution, c.attribution);
    reports = {};
    c.log(withoutKey);
    EXPECT_EQ(reports.analytics, c.analytics);
    EXPECT_EQ(reports.attribution, "");
  }
  // The last round left the attribution text empty, so the purchase stands alone in it.
  attribution.TrackPurchase("4.99", "USD", "coins_1", "store");
  EXPECT_EQ(reports.attribution,
            R"(purchase{"revenue":"4.99","content_type":"category_a","content_id":"coins_1",)"
            R"("currency":"USD","media_source":"store"} )");
}

using SignInTest = BridgesTest;

TEST_F(SignInTest, OtherServicesSayWhoThePlayerIs) {
  auto& wechat = Get<WechatBridge>();
  auto& apple = Get<SignWithAppleBridge>();
  auto text = [](const SignInAnswer& answer) { return (answer.isGranted ? "yes " : "no ") + answer.text; };
  // The same phone answer can mean different things: an empty proof is still a yes from wechat but
  // a failure for apple, and without the installed app wechat passes on "p2" while apple gives an
  // error.
  struct {
    const char *phone, *wechat, *apple;
  } cases[] = {
      {R"({"proof": "p1"})", "yes p1", "yes p1"},
      {R"({"isGranted": false})", "no refused", "no failed"},
      {R"({"proof": ""})", "yes ", "no failed"},
      {R"({"isInstalled": false, "proof": "p2"})", "yes p2", "no error"},
  };
  for (auto& c : cases) {
    SetPhone("sign_in", c.phone);
    EXPECT_EQ(text(Await(wechat.SendAuthRequestAsync())), c.wechat);
    EXPECT_EQ(text(Await(apple.LoginAsync())), c.apple);
  }
  EXPECT_FALSE(wechat.IsWechatInstalled());

  // The declarations run from left to right, so the second request starts while the first is open
  // and cancels it. The phone still has the last case's settings.
  Task<SignInAnswer> first = wechat.SendAuthRequestAsync(), second = wechat.SendAuthRequestAsync();
  EXPECT_EQ(first.Status(), TaskStatus::Cancelled);
  EXPECT_TRUE(Await(second).isGranted);
}

TEST_F(BridgesTest, WhatNobodyNeedsGoesWhenMemoryIsShort) {
  // Keeps the id and not the pointer, since the template is to be gone when it is looked up again.
  int original = catalog->GetTemplate("shell/star")->Id();
  EXPECT_TRUE(world.FindById(original));
  // The inner quotes belong to the value, as SetPhone parses it as JSON.
  SetPhone("memory", R"("low")");
  loop.Frame(0);
  EXPECT_FALSE(world.FindById(original));
}

}  // namespace
}  // namespace tidewheel::shell
