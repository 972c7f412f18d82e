#include "net/server_settings.h"

#include <gtest/gtest.h>

#include "tests/net/fake_web.h"

namespace tidewheel::net {
namespace {

const ServerSettings::Values values = {.url = "https://game", .cnUrl = "https://game.cn"};

TEST(ServerSettings, TheRegionChoosesTheAddress) {
  struct {
    WebResponse answer;
    const char *cnUrl, *url;
  } cases[] = {
      {{.status = 200}, "https://game.cn", "https://game"},
      {{.status = 403}, "https://game.cn", "https://game"},
      {{.failure = WebFailure::Timeout}, "https://game.cn", "https://game.cn"},
      {{.failure = WebFailure::Network}, "", "https://game"},
  };
  for (auto& c : cases) {
    Loop loop;
    FakeWeb web;
    web.answers = {c.answer};
    ServerSettings settings({.url = "https://game", .cnUrl = c.cnUrl}, web);
    EXPECT_EQ(settings.CheckRegionAsync().Status(), TaskStatus::Done);
    EXPECT_EQ(settings.Url(), c.url);
    EXPECT_EQ((ServerInfo{.url = "https://game", .cn_url = c.cnUrl}.UrlFor(settings.CurrentRegion())), c.url);
  }
}

TEST(ServerSettings, OneProbeForAllWhoAsk) {
  Loop loop;
  FakeWeb web;
  web.delay = 1;
  ServerSettings settings(values, web);
  Task<> first = settings.CheckRegionAsync(), second = settings.CheckRegionAsync();
  EXPECT_TRUE(first.IsRunning());
  loop.Advance(1.1);
  EXPECT_EQ(first.Status(), TaskStatus::Done);
  EXPECT_EQ(second.Status(), TaskStatus::Done);
  EXPECT_EQ(settings.CheckRegionAsync().Status(), TaskStatus::Done);
  ASSERT_EQ(web.sent.size(), 1u);
  EXPECT_EQ(web.sent[0].request.method, WebMethod::Head);
  EXPECT_EQ(web.sent[0].request.timeout, 3);
}

TEST(ServerSettings, AProbeThatCannotStartHoldsUpNobody) {
  struct BrokenWeb : FakeWeb {
    Task<WebResponse> SendAsync(WebRequest request, CancelToken token) override {
      if (isBroken) throw std::runtime_error("no thread");
      return FakeWeb::SendAsync(request, token);
    }
    bool isBroken = true;
  };
  Loop loop;
  BrokenWeb web;
  ServerSettings settings(values, web);
  settings.SetCurrentRegion(Region::Cn);
  EXPECT_EQ(settings.CheckRegionAsync().Status(), TaskStatus::Done);
  EXPECT_EQ(settings.CurrentRegion(), Region::Cn);
  web.isBroken = false;
  EXPECT_EQ(settings.CheckRegionAsync().Status(), TaskStatus::Done);
  EXPECT_EQ(settings.CurrentRegion(), Region::Us);
}

TEST(ServerSettings, TheFirstServerThatIsRecommended) {
  ServerListInfo list = FromJson<ServerListInfo>(Json::Parse(
      R"({"servers":[{"name":"a"},{"name":"b","recommended":true},{"name":"c","recommended":true}]})"));
  EXPECT_EQ(list.FirstRecommendedServer()->name, "b");
  EXPECT_EQ(ServerListInfo().FirstRecommendedServer(), nullptr);
}

}  // namespace
}  // namespace tidewheel::net
