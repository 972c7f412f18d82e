/*
 * Runs a server and its websocket clients in one loop on a virtual clock, and checks which texts
 * reach a line, in what order and when. The fixture signs a client in first, as that gives it the
 * cable's address and the id it signs with, and then takes the welcome off the queue, so that a
 * test starts with nothing waiting.
 */
#include <fmt/format.h>
#include <gmock/gmock.h>

#include "server/server.h"
#include "tests/engine/platform/temporary_folder.h"
#include "tests/server/client.h"

namespace tidewheel::server {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

class CableTest : public testing::Test {
 protected:
  // The time is set before anyone connects: the pings are counted from this second.
  CableTest() {
    server.SetTime(1'700'000'000);
    client.SignIn();
    listener.emplace(client);
    EXPECT_EQ(listener->Next(), R"({"type":"welcome"})");
  }

  TemporaryFolder folder;
  Loop loop;
  Server server{{.data = folder.path}};
  Client client{server.Url()};
  // Optional, so that a test can put a new connection in its place. Declared last, it is destroyed
  // before the client and the server.
  std::optional<Listener> listener;
};

TEST_F(CableTest, SpeaksToThoseWhoListen) {
  listener->Subscribe("Room");
  EXPECT_EQ(listener->Next(), R"({"identifier":"{\"channel\":\"Room\"}","type":"confirm_subscription"})");
  server.Add({.on = "Hall", .answer = 403});
  listener->Subscribe("Hall");
  EXPECT_EQ(listener->Next(), R"({"identifier":"{\"channel\":\"Hall\"}","type":"reject_subscription"})");

  const Json events = Json::Parse(R"([{"type":"x"}])");
  // A push gives the number of lines it reached: 0 for the refused Hall, 1 for Room.
  EXPECT_EQ(server.Push(events, "Hall"), 0);
  EXPECT_EQ(server.Push(events, "Room"), 1);
  EXPECT_EQ(listener->Next(), R"({"identifier":"{\"channel\":\"Room\"}","message":[{"type":"x"}]})");

  listener->socket->Send(
      R"({"command":"message","identifier":"{\"channel\":\"Room\"}","data":"{\"x\":1,\"action\":\"bet\"}"})");
  listener->socket->Send(R"({"command":"unsubscribe","identifier":"{\"channel\":\"Room\"}"})");
  // What was sent is still on its way, so the loop has to run before the checks that follow.
  loop.RunUntil([&] { return server.Received("Room").size() == 2; }, 1e5);
  EXPECT_EQ(server.Received("Room/bet").at(0).fields["x"].Integer(), 1);
  EXPECT_EQ(server.Push(events), 0);
}

// On the virtual clock every ping arrives at its second, however slow the line is.
TEST_F(CableTest, PingsByGameTime) {
  // The condition never holds, so the loop runs for the whole time. 9.5 seconds hold the pings at
  // 3, 6 and 9.
  auto pass = [&](double seconds) { loop.RunUntil([] { return false; }, seconds); };
  pass(9.5);
  EXPECT_THAT(listener->pings, ElementsAre(1'700'000'003, 1'700'000'006, 1'700'000'009));
  server.SetPings(false);
  pass(300);
  EXPECT_EQ(listener->pings.size(), 3u);
}

TEST_F(CableTest, KeepsTheOrderOfEachSlowLineButNotOfBoth) {
  listener->Subscribe("Room");
  listener->Next();
  server.SetLag(400);
  const double start = Time::Real();
  for (int i = 0; i < 20; ++i) client.Get("/api/v2/session");
  EXPECT_GT(Time::Real() - start, 1);

  server.Add({.on = "session", .late = 30});
  const auto answer = client.web->SendAsync({.url = client.url + "/api/v2/session"});
  // The sign-in, the twenty requests and the late one make 22. Only then is the late one surely
  // with the server before the first push.
  loop.RunUntil([&] { return server.Received("session").size() == 22; }, 10);
  for (int i = 0; i < 50; ++i) server.Push(Json::Array({i}), "Room");
  loop.RunUntil([] { return false; }, 5);
  for (int i = 0; i < 50; ++i) EXPECT_THAT(listener->Next(), HasSubstr(fmt::format("[{}]", i)));
  EXPECT_TRUE(answer.IsRunning()) << "what was written first comes last";
  loop.RunUntil([&] { return !answer.IsRunning(); }, 60);
  EXPECT_EQ(answer.Value().status, 200);
}

TEST_F(CableTest, DisturbsTheLine) {
  struct {
    const char *script, *next;
  } cases[] = {
      {R"({"send":"no JSON"})", "no JSON"},
      {R"({"send":"x","times":10000000})", "failed 0"},
      {R"({"cable":"close"})", "closed 1000"},
      {R"({"cable":"break"})", "failed 0"},
  };
  // A disturbed line is not used again: the new listener shows that the server still welcomes
  // whoever comes next.
  for (auto& c : cases) {
    server.Script(Json::Parse(c.script));
    EXPECT_EQ(listener->Next(), c.next);
    listener.emplace(client);
    EXPECT_EQ(listener->Next(), R"({"type":"welcome"})");
  }
  // The listener signs with the client's id, so a wrong one is refused before any welcome.
  client.id = 7;
  listener.emplace(client);
  EXPECT_EQ(listener->Next(), "failed 401");
}

TEST(Cable, BreaksWhenItsServerEnds) {
  TemporaryFolder folder;
  Loop loop;
  std::optional<Server> server(std::in_place, Options{.data = folder.path});
  Client client(server->Url());
  client.SignIn();
  Listener listener(client);
  EXPECT_EQ(listener.Next(), R"({"type":"welcome"})");
  server.reset();
  EXPECT_EQ(listener.Next(), "failed 0") << "after an orderly close nobody would come back";
}

}  // namespace
}  // namespace tidewheel::server
