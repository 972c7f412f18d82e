#include <gmock/gmock.h>

#include "core/server_time.h"
#include "engine/task/loop.h"
#include "net/install_net.h"
#include "net/server_calls.h"
#include "tests/engine/web/test_server.h"

namespace tidewheel::net {
namespace {

using testing::SizeIs;

// Notes when something is sent.
struct TimedWeb : IWebClient, Scoped {
  Task<WebResponse> SendAsync(WebRequest request, CancelToken token) override {
    times.push_back(Time::Real());
    return web->SendAsync(std::move(request), std::move(token));
  }
  Owned<WebClient> web = MakeOwned<WebClient>();
  std::vector<double> times;
};

// All services together, over a real connection.
TEST(Conversation, AServerThatComesBackIsHeardInOrder) {
  TestServer server([count = 0](const TestServer::Request&) mutable {
    return ++count < 3 ? Reply(503) : Reply(200, R"({"events":[
        {"type":"sync_server_time","time":1700000000}, {"type":"x"}, {"type":"y"}]})");
  });
  Loop loop;
  SimulatedNetwork network;
  core::ServerTime serverTime({.now = 1'600'000'000});
  Container app;
  app.BindInstance<INetwork>(network);
  app.BindInstance(serverTime);
  app.Bind<TimedWeb>().As<IWebClient>();
  InstallNet(app);
  app.Start();

  bool isBusy = false;
  auto busy = app.Get<SystemStatus>().IsBusy().Subscribe([&](bool value) { isBusy = value; });
  std::string ran;
  auto note = [&](const Json& event) { ran += event["type"].Text() + (isBusy ? " (busy) " : " "); };
  auto& events = app.Get<EventHandleMethodMap>();
  events.Register("x", [&](const Json& event) {
    app.Get<IEventQueueRunner>().QueueRun(Json::Array({Json::Object({{"type", "z"}})}));
    note(event);
  });
  events.Register("y", note);
  events.Register("z", note);

  auto& client = app.Get<IEventQueueHttpClient>();
  std::string url = server.Url("http", "");
  client.SetUrlBase(url);
  client.SetApiVersion(3);
  Task<bool> call =
      client.RunFromServerAsync({.api = "/wins", .httpMethod = "PUT", .parameters = {{"id", "7"}}});
  EXPECT_TRUE(isBusy);
  ASSERT_TRUE(loop.RunUntil([&] { return !call.IsRunning(); }, 10));
  EXPECT_TRUE(call.Value());
  EXPECT_EQ(ran, "x y z ");

  auto seen = server.Seen();
  ASSERT_THAT(seen, SizeIs(3));
  for (auto& request : seen) {
    EXPECT_EQ(request.method + " " + request.target, "POST /api/v3//wins");
    EXPECT_EQ(request.headers["content-type"], "application/x-www-form-urlencoded");
    EXPECT_EQ(request.body, "id=7&_method=PUT");
  }
  auto& times = app.Get<TimedWeb>().times;
  EXPECT_NEAR(times[1] - times[0], 0.5, 0.04);
  EXPECT_NEAR(times[2] - times[1], 0.5, 0.04);

  loop.Advance(2.7);
  EXPECT_EQ(serverTime.Now(), 1'700'000'002);
}

}  // namespace
}  // namespace tidewheel::net
