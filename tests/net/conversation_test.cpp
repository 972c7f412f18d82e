/*
 * Runs the client's network services, put together in one container, against servers that answer
 * over HTTP. A call goes through the client and the web client to the server, and the events in
 * its answer go on to the handlers in the shared map. The tests turn the loop themselves until a
 * call has ended or the server has heard it. Some use scripted replies, the others a sample server
 * whose answers can be cut off or delayed.
 */
#include <gmock/gmock.h>

#include "core/time/server_time.h"
#include "net/calls/server_calls.h"
#include "net/install_net.h"
#include "server/server.h"
#include "tests/core/services.h"
#include "tests/engine/platform/temporary_folder.h"
#include "tests/engine/web/test_server.h"

namespace tidewheel::net {
namespace {

using testing::SizeIs;

// Notes when something is sent.
struct TimedWeb : IWebClient, Scoped {
  Task<WebResponse> SendAsync(WebRequest request, CancelToken token) override {
    // Taken before the request goes on, so the gap between two attempts includes the time the
    // server needs to answer the first.
    times.push_back(Time::Real());
    return web->SendAsync(std::move(request), std::move(token));
  }
  Owned<WebClient> web = MakeOwned<WebClient>();
  std::vector<double> times;
};

// All services together, over a real connection.
class ConversationTest : public testing::Test {
 protected:
  ConversationTest() {
    app.BindInstance<INetwork>(network);
    app.Bind<TimedWeb>().As<IWebClient>();
    InstallNet(app);
    app.Start();
    Client().SetApiVersion(3);
  }
  EventHandleMethodMap& Events() { return app.Get<EventHandleMethodMap>(); }
  EventQueueHttpClient& Client() { return app.Get<EventQueueHttpClient>(); }

  core::Services services{{.now = 1'600'000'000}};
  Loop& loop = services.loop;
  SimulatedNetwork network;
  // Declared last and so destroyed first, while the loop and the network it was given still exist.
  Container app;
};

TEST_F(ConversationTest, AServerThatComesBackIsHeardInOrder) {
  // The first two requests get a 503 and the third gets the events, so one call makes three
  // attempts.
  TestServer server([count = 0](const TestServer::Request&) mutable {
    return ++count < 3 ? Reply(503) : Reply(200, R"({"events":[
        {"type":"sync_server_time","time":1700000000}, {"type":"x"}, {"type":"y"},
        {"type":"sync_server_time","time":"no time: the clock goes on"}]})");
  });

  bool isBusy = false;
  auto busy = app.Get<SystemStatus>().IsBusy().Subscribe([&](bool value) { isBusy = value; });
  std::string ran;
  auto note = [&](const Json& event) { ran += event["type"].Text() + (isBusy ? " (busy) " : " "); };
  Events().Register("x", [&](const Json& event) {
    // This list is queued while the answer's own list is still playing, so z has to wait until y
    // is through.
    app.Get<EventQueueRunner>().QueueRun(Json::Array({Json::Object({{"type", "z"}})}));
    note(event);
  });
  Events().Register("y", note);
  Events().Register("z", note);

  Client().SetUrlBase(server.Url("http", ""));
  Task<bool> call = Client().RunFromServerAsync(
      {.api = "/wins", .httpMethod = "PUT", .parameters = {{"id", "7"}}, .isBusy = true});
  EXPECT_TRUE(isBusy);
  ASSERT_TRUE(loop.RunUntil([&] { return !call.IsRunning(); }, 10));
  EXPECT_TRUE(call.Value());
  // No name is followed by "(busy)", so the busy state must end before the first handler runs.
  EXPECT_EQ(ran, "x y z ");

  auto seen = server.Seen();
  ASSERT_THAT(seen, SizeIs(3));
  for (auto& request : seen) {
    // The PUT travels as a POST with its real method in the body. The slash in "/wins" is kept,
    // which gives the double one.
    EXPECT_EQ(request.method + " " + request.target, "POST /api/v3//wins");
    EXPECT_EQ(request.headers["content-type"], "application/x-www-form-urlencoded");
    EXPECT_EQ(request.body, "id=7&_method=PUT");
  }
  auto& times = app.Get<TimedWeb>().times;
  EXPECT_NEAR(times[1] - times[0], 0.5, 0.04);
  EXPECT_NEAR(times[2] - times[1], 0.5, 0.04);

  loop.Advance(2.7);
  // The clock was set to 1'700'000'000 and 2.7 seconds have passed; the fraction is cut off, not
  // rounded. The second event has a text for its time and must change nothing.
  EXPECT_EQ(core::Utils::ServerTime().Now(), 1'700'000'002);
}

struct SampleServerTest : ConversationTest {
  // The server is a member, so it already runs when this body asks for its address.
  SampleServerTest() { Client().SetUrlBase(server->Url()); }

  TemporaryFolder folder;
  Owned<server::Server> server = MakeOwned<server::Server>(server::Options{.data = folder.path, .seed = 1});
};

// The client can't know whether the server has acted. What may happen only once is not sent again.
TEST_F(SampleServerTest, OnlyWhatMayHappenTwiceIsSentAgain) {
  // A call that may be repeated is received twice, succeeds and shows no dialog. With isSentOnce
  // it is received once, ends with false and calls the error handler once.
  struct {
    server::Cut cut;
    bool isSentOnce;
    size_t received;
  } cases[] = {{server::Cut::before, false, 2},
               {server::Cut::after, false, 2},
               {server::Cut::before, true, 1},
               {server::Cut::after, true, 1}};
  int dialogs = 0;
  Client().SetDefaultErrorHandler([&](const WebResponse&, bool) { ++dialogs; });
  for (auto& c : cases) {
    server->Add({.on = "session", .cut = c.cut});
    // The server's record grows over all cases, so only the difference belongs to this call.
    const size_t before = server->Received("session").size();
    Task<bool> call = Client().RunFromServerAsync({.api = "session",
                                                   .httpMethod = "POST",
                                                   .parameters = {{"device_id", "a phone"}},
                                                   .isBusy = true,
                                                   .isSentOnce = c.isSentOnce});
    ASSERT_TRUE(loop.RunUntil([&] { return !call.IsRunning(); }, 10));
    EXPECT_EQ(server->Received("session").size() - before, c.received);
    EXPECT_EQ(call.Value(), !c.isSentOnce);
    EXPECT_EQ(std::exchange(dialogs, 0), c.isSentOnce);
    Client().ForgetLost();
  }
}

TEST_F(SampleServerTest, WhatAClosedWindowHasBegunGoesOn) {
  server->Add({.on = "purchase",
               .delay = 1,
               .answer = 200,
               .body = Json::Parse(R"({"events":[{"type":"sync_balance"},{"type":"flight"}]})")});
  std::string ran;
  Events().Register("sync_balance", [&] { ran += "balance "; });
  Events().Register("flight", [&] { ran += "flight "; });
  Owned<Scoped> window = MakeOwned<Scoped>();
  {
    // While this scope is entered, the callbacks made here belong to the window.
    Scope::Enter enter(window->GetScope());
    auto callbacks =
        RunFromServerCallbacks().On("flight", [&] { ran += "flight in the window "; }).OnSucceeded([&] {
          ran += "succeeded ";
        });
    RunFromServer(Client(), {.api = "purchase", .httpMethod = "POST", .isBusy = true}, callbacks);
  }
  ASSERT_TRUE(loop.RunUntil([&] { return !server->Received("purchase").empty(); }, 10));
  // The request has arrived but its answer is held for a second, so the window closes between the
  // two. Its callbacks are then silent, and the shared handler takes the flight instead.
  window = {};
  ASSERT_TRUE(loop.RunUntil([&] { return ran.find("flight") != ran.npos; }, 10));
  EXPECT_EQ(ran, "balance flight ");
}

}  // namespace
}  // namespace tidewheel::net
