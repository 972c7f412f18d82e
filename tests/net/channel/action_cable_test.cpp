#include <gmock/gmock.h>

#include <cmath>
#include <fstream>

#include "core/data/cipher.h"
#include "engine/platform/preferences.h"
#include "net/channel/action_cable_game_client.h"
#include "net/install_net.h"
#include "server/server.h"
#include "tests/core/services.h"
#include "tests/engine/platform/temporary_folder.h"
#include "tests/net/logged.h"

namespace tidewheel::net {
namespace {

using testing::HasSubstr;
using testing::Not;

const std::string room = R"({"channel":"Room","id":7})", hall = R"({"channel":"Hall"})";

// A player in a game, with the services of the app, on a real line to the sample server.
class ActionCableTest : public testing::Test,
                        public ICurrentUser,
                        public ICurrentUserBalance,
                        public IConnectionNotices {
 protected:
  ActionCableTest() {
    std::ifstream file("content/server/settings.json");
    const Json settings = Json::Parse(std::string(std::istreambuf_iterator<char>(file), {}));
    app.BindInstance<INetwork>(network);
    app.BindInstance<ICurrentUser>(*this);
    app.BindInstance<ICurrentUserBalance>(*this);
    app.BindInstance<IConnectionNotices>(*this);
    app.BindValue(FromJson<CipherKeys>(settings));
    app.BindValue(FromJson<ActionCableManager::Settings>(settings));
    app.Bind<Preferences>();
    app.Bind<WebClient>().As<IWebClient>();
    app.Bind<WebSocket>().As<IWebSocket>();
    InstallNet(app);
    InstallActionCable(app);
    app.Start();
    app.Get<WebSocket>().HoldUntilRead();
    app.Get<EventQueueHttpClient>().SetUrlBase(server->Url());
    app.Get<EventQueueHttpClient>().SetApiVersion(1);
    app.Get<EventHandleMethodMap>().Register("note",
                                             [this](const Json& event) { ran += event["text"].Text(); });

    server->Add({.on = "PlayerChannel", .times = INT_MAX, .answer = 403});  // only what the tests subscribe
    game->Bind<GameSyncService>();
    game->Bind<ActionCableGameClient>();
    game->Start();

    WebRequest session = FormPost(server->Url() + "/api/v1/session", {{"device_id", "a phone"}});
    session.hasCookies = true;
    auto signIn = app.Get<IWebClient>().SendAsync(session);
    loop.RunUntil([&] { return !signIn.IsRunning(); }, 1);
    for (Json event : Json::Parse(signIn.Value().body)["events"]) {
      if (event["type"] == "connect_cable") connect = event;
    }
  }

  int64_t UserId() const override { return 1001; }
  std::string UuId() const override { return "a1"; }
  Task<> GainAsync(BalanceData, Task<>, Booking) override { return {}; }
  Subscription ShowReconnecting() override {
    ++panels;
    ++shown;
    return Subscription::AtEnd([this] { --panels; });
  }
  void OfferReboot() override { ++offers; }

  // What the server's answers do.
  void Run(const std::string& event) {
    app.Get<EventQueueRunner>().RunAsync(Json::Parse("[" + event + "]")).Forget();
  }
  void Connect() { Run(connect.Write()); }
  // The answer tells him to connect, where he has no line.
  void EnterGame() {
    Task<ServerResponse> entering = app.Get<IGameRemoteApi>().EnterAsync("121", UuId());
    loop.RunUntil([&] { return !entering.IsRunning(); }, 1);
    app.Get<EventQueueRunner>().RunAsync(entering.Value().content["events"]).Forget();
    ComeIn();
  }
  void ComeIn() { Run(R"({"type":"subscribe_game_channel","channel":"Room","params":{"id":7}})"); }
  void LeaveGame() { Run(R"({"type":"unsubscribe_game_channel","identifier":)" + room + "}"); }

  void Pass(double seconds) {
    loop.RunUntil([] { return false; }, seconds);
  }
  // While something is on its way: no game time passes.
  void Await(const std::function<bool()>& condition) {
    Loop::Hold hold;
    ASSERT_TRUE(loop.RunUntil(condition, 0.1));
  }
  // Until all that has been said over the line has arrived, and been answered.
  void Settle() { Pass(0.1); }
  // Until the line has been opened so many times in all.
  void AwaitLine(size_t openings) {
    ASSERT_TRUE(loop.RunUntil([&] { return Count("GET", "cable") == openings; }, 5));
    Settle();
  }
  void Break() {
    server->BreakCable();
    Await([this] { return panels > 0; });
  }
  void Close() {
    server->CloseCable();
    Await([this] { return panels > 0; });
  }
  // Pushes an event to all channels, and gives all that has run then.
  std::string Push() {
    EXPECT_GT(server->Push(Json::Parse(R"([{"type":"note","text":"!"}])")), 0);
    Pass(0.1);
    return std::exchange(ran, {});
  }
  bool IsReconnecting() { return game->Get<ActionCableGameClient>().IsReconnecting().Current(); }
  // What came to the server: commands, calls and openings of the line, on a path that ends so.
  size_t Count(const char* method, const char* path) const {
    size_t count = 0;
    for (auto& call : server->Received(path)) count += call.method == method;
    return count;
  }

  TemporaryFolder folder;
  core::Services services;
  Loop& loop = services.loop;
  Owned<server::Server> server = MakeOwned<server::Server>(server::Options{.data = folder.path, .seed = 1});
  SimulatedNetwork network;
  Json connect;  // the event
  std::string ran;
  int panels = 0, shown = 0, offers = 0;
  Container app;
  std::optional<Container> game{&app};
};

TEST_F(ActionCableTest, ComesBackAfterTheServerFallsSilent) {
  EnterGame();
  Run(R"({"type":"subscribe_channel","channel":"Hall"})");
  EXPECT_TRUE(IsReconnecting());
  Settle();
  EXPECT_FALSE(IsReconnecting());
  EXPECT_EQ(Count("PUT", "perform"), 1u);

  Pass(10 - Time::Real());
  server->SetPings(false);  // the last came after 9 s
  ASSERT_TRUE(loop.RunUntil([this] { return panels == 1; }, 100));
  EXPECT_GT(Time::Real(), 9 + 31);
  EXPECT_LT(Time::Real(), 9 + 34.1);
  EXPECT_TRUE(IsReconnecting());

  AwaitLine(2);
  EXPECT_EQ(panels, 0);
  EXPECT_FALSE(IsReconnecting());
  EXPECT_EQ(Push(), "!!") << "on both channels";
  EXPECT_EQ(Count("PUT", "perform"), 2u);

  // Not a single ping has come over the new line.
  ASSERT_TRUE(loop.RunUntil([this] { return panels == 1; }, 35));
  AwaitLine(3);
}

TEST_F(ActionCableTest, RunsWhatOthersCause) {
  EnterGame();
  Settle();
  struct {
    const char *message, *ran;
  } cases[] = {
      {R"([{"__sender":"a1"},{"type":"note","text":"x"}])", ""},
      {R"([{"__sender":"b2"},{"type":"note","text":"x"},{"type":"note","text":"y"}])", "xy"},
      {R"([{"__sender":null},{"type":"note","text":"x"}])", "x"},
      {R"([{"type":"note","text":"x"},{"type":"note","text":"y"}])", "xy"},
      {R"([])", ""},
      {R"({"type":"note","text":"x"})", ""},
      {R"(7)", ""},
  };
  for (auto& c : cases) {
    EXPECT_EQ(server->Push(Json::Parse(c.message), "Room"), 1);
    Pass(0.1);
    EXPECT_EQ(std::exchange(ran, {}), c.ran) << c.message;
  }
}

TEST_F(ActionCableTest, HearsTheNextMessageWhateverCameBefore) {
  EnterGame();
  struct {
    const char* script;
    bool isLost;
  } cases[] = {
      {R"({"send":"garbage"})", false},
      {R"({"send":"[[]]"})", false},
      {R"({"send":"{\"identifier\":7,\"message\":{}}"})", false},
      {R"({"send":"x","times":10000000})", true},
      {R"({"cable":"break"})", true},
  };
  Settle();
  size_t openings = 1;
  for (auto& c : cases) {
    server->Script(Json::Parse(c.script));
    if (c.isLost) Await([this] { return panels > 0; });
    openings += c.isLost;
    AwaitLine(openings);
    EXPECT_EQ(Push(), "!") << c.script;
  }
}

TEST_F(ActionCableTest, GivesUpAfterSixteenAttempts) {
  std::vector<int> codes;
  auto watched = app.Get<Consumer>().Subscribe(hall);
  auto errors = watched->OnError().Subscribe([&](const ChannelError& error) { codes.push_back(error.code); });
  server->Add({.on = "cable", .times = 17, .answer = 503});
  EnterGame();
  ASSERT_TRUE(loop.RunUntil([this] { return offers == 1; }, 200));
  Pass(100);

  auto attempts = server->Received("cable");
  ASSERT_EQ(attempts.size(), 17u);
  for (size_t i = 1; i < attempts.size(); ++i) {
    EXPECT_NEAR(attempts[i].time - attempts[i - 1].time, 5 * std::log(i + 1), 0.1) << i;
  }
  ASSERT_EQ(codes.size(), 18u);
  EXPECT_EQ(codes.front(), 503);
  EXPECT_EQ(codes.back(), ChannelError::isGivenUp);
  EXPECT_EQ(panels, 1);
  EXPECT_EQ(shown, 1);

  // Only a welcome makes up for it.
  server->Add({.on = "cable", .answer = 503});
  Connect();
  Pass(10);
  EXPECT_EQ(offers, 2);
  Connect();
  Settle();
  EXPECT_EQ(panels, 0);
  Break();
  AwaitLine(20);
  EXPECT_EQ(Push(), "!");
  EXPECT_EQ(offers, 2);
}

TEST_F(ActionCableTest, OpensOneLineAtATime) {
  EnterGame();
  Settle();
  network.isReachable = false;
  Break();
  Pass(60);
  EXPECT_EQ(Count("GET", "cable"), 1u) << "there is no network";
  network.isReachable = true;
  AwaitLine(2);

  Break();
  Connect();  // in place of the attempt that is due
  Pass(10);
  EXPECT_EQ(Count("GET", "cable"), 3u);
  Settle();
  EXPECT_EQ(Push(), "!");

  std::string end;
  auto watched = app.Get<Consumer>().Subscribe(hall);
  auto close = watched->OnClose().Subscribe([&](int code, auto&) { end = std::to_string(code); });
  LeaveGame();
  server->CloseCable();
  Await([&] { return end == "1000"; });
  Pass(60);
  EXPECT_EQ(Count("GET", "cable"), 3u) << "the server means it";
}

TEST_F(ActionCableTest, AsksForALineWhenTheServerHasClosedIt) {
  int returns = 0;
  auto returned = app.Get<ActionCableManager>().OnReturn().Subscribe([&] { ++returns; });
  Connect();
  Run(R"({"type":"subscribe_channel","channel":"Hall"})");
  Settle();
  EnterGame();
  Settle();
  EXPECT_EQ(returns, 1);
  Close();
  AwaitLine(2);
  EXPECT_EQ(panels, 0);
  EXPECT_EQ(Push(), "!!");
  EXPECT_EQ(returns, 2);

  size_t lines = 2;
  for (const char* answer : {R"({"events":[]})", "<html>"}) {  // it doesn't know yet, and names none
    server->Add({.on = "perform", .answer = 200, .body = answer});
    Close();
    AwaitLine(++lines);
    EXPECT_EQ(panels + offers, 0);
  }

  server->Add({.on = "perform", .times = 100, .answer = 200});
  Close();
  ASSERT_TRUE(loop.RunUntil([this] { return offers == 1; }, 30));
}

TEST_F(ActionCableTest, AsksForALineWhereItHasEndedBeforeHeCameIn) {
  struct {
    const char* what;
    std::function<void()> end;
  } cases[] = {{"closed", [this] { server->CloseCable(); }},
               {"given up", [this] {
                  server->Add({.on = "cable", .times = 16, .answer = 503});
                  server->BreakCable();
                  Pass(200);
                }}};
  for (auto& c : cases) {
    SCOPED_TRACE(c.what);
    EnterGame();
    Settle();
    LeaveGame();
    c.end();
    Settle();
    ComeIn();
    ASSERT_TRUE(loop.RunUntil([this] { return !IsReconnecting(); }, 1));
    EXPECT_EQ(Push(), "!");
    LeaveGame();
  }
}

TEST_F(ActionCableTest, HammersNoServerThatEndsEachLineOnceItIsConfirmed) {
  for (auto end : {&server::Server::CloseCable, &server::Server::BreakCable}) {
    EnterGame();
    shown = 0;
    auto isHammering = [&] {
      if (!IsReconnecting()) (*server.*end)(server::nobody);
      return shown == 20;
    };
    EXPECT_FALSE(loop.RunUntil(isHammering, 30));
    EXPECT_GT(shown, 3);
    LeaveGame();
  }
}

TEST_F(ActionCableTest, WhoHasLeftIsAskedNothingMoreWhenTheLineIsClosed) {
  Connect();
  Settle();
  EnterGame();
  Settle();
  int questions = 0;
  auto& session = game->Get<GameSyncService>();
  session.SetAskRetryOrLeave([&]() -> Task<bool> {
    ++questions;
    co_return !co_await session.LeaveAsync();
  });
  server->Add({.on = "perform", .answer = 500});
  server->Add({.on = "perform", .answer = 200});  // his leave; it names no line
  server->Add({.on = "perform", .times = 100, .answer = 500});
  Close();
  Pass(20);
  EXPECT_TRUE(session.Leaving().Current());
  EXPECT_EQ(questions, 1);
  EXPECT_EQ(offers, 0);
}

TEST_F(ActionCableTest, SubscribesAChannelOnce) {
  Connect();
  for (const char* params : {R"({"a":1,"b":"2"})", R"({"a":1,"b":"2"})", R"({"b":"2","a":1})"}) {
    Run(R"({"type":"subscribe_channel","channel":"Hall","params":)" + std::string(params) + "}");
  }
  {
    Logged logged;
    Run(R"({"type":"subscribe_channel","channel":"Hall","params":{"channel":"Room"}})");
    EXPECT_THAT(logged.lines, HasSubstr("The name 'channel' is not allowed to use as a param key."));
  }
  Settle();
  EXPECT_EQ(Count("subscribe", "Hall"), 2u);
  EXPECT_EQ(Push(), "!!");

  Run(R"({"type":"unsubscribe_channel","identifier":{"channel":"Hall","a":1}})");
  Run(R"({"type":"unsubscribe_channel","identifier":{"channel":"Hall","a":1,"b":"2"}})");
  Settle();
  EXPECT_EQ(Push(), "!");
}

TEST_F(ActionCableTest, TakesNoForAnAnswer) {
  Connect();
  Settle();
  EnterGame();
  Settle();
  int orders = 0;
  game->Get<GameSyncService>().SetLosePlace([&] { ++orders; });
  server->Add({.on = "Room", .answer = 403});
  Break();
  AwaitLine(2);
  EXPECT_EQ(panels, 0);
  EXPECT_FALSE(IsReconnecting());
  EXPECT_EQ(orders, 1) << "he can only leave";
  Connect();
  Settle();
  EXPECT_EQ(Count("subscribe", "Room"), 2u);
}

TEST_F(ActionCableTest, LeavesNothingBehind) {
  Connect();
  Settle();
  for (size_t i : {0, 1}) {
    EnterGame();
    Settle();
    Break();
    if (i == 0) {
      LeaveGame();
      EXPECT_FALSE(IsReconnecting());
    } else {
      game.reset();
    }
    EXPECT_EQ(panels, 0);
    AwaitLine(i + 2);
    EXPECT_EQ(server->Push(Json::Array(), "Room"), 0);
  }
}

TEST_F(ActionCableTest, GoesToAnotherRoom) {
  EnterGame();
  Settle();
  EnterGame();  // the same
  EXPECT_FALSE(IsReconnecting());
  Run(R"({"type":"subscribe_game_channel","channel":"Hall"})");
  Settle();
  EXPECT_EQ(server->Push(Json::Array(), "Room"), 0);
  LeaveGame();  // which it has done
  EXPECT_EQ(Push(), "!");

  auto& client = game->Get<ActionCableGameClient>();
  const Json bet = Json::Object({{"side", "tie"}});
  client.Send("bet", bet);
  client.Send("look");
  Settle();
  EXPECT_EQ(server->Received("Hall/bet").at(0).fields, Json::Parse(R"({"side":"tie","action":"bet"})"));
  EXPECT_EQ(server->Received("Hall/look").at(0).fields, Json::Parse(R"({"action":"look"})"));

  Run(R"({"type":"unsubscribe_game_channel","identifier":)" + hall + "}");
  Logged logged;
  client.Send("bet", bet);
  EXPECT_THAT(logged.lines, HasSubstr("Error! No subscription."));
}

TEST_F(ActionCableTest, SyncsUntilItSucceeds) {
  Connect();
  Settle();
  EnterGame();
  Settle();
  int questions = 0;
  bool answer = true;
  game->Get<GameSyncService>().SetAskRetryOrLeave([&] {
    ++questions;
    return answer;
  });
  auto syncs = [this] { return Count("PUT", "perform") - 1; };
  server->Add({.on = "perform", .times = 2, .answer = 500});
  Run(R"({"type":"need_sync"})");
  Pass(2);
  EXPECT_EQ(questions, 2);
  EXPECT_EQ(syncs(), 3u);
  auto calls = server->Received("perform");
  EXPECT_NEAR(calls[2].time - calls[1].time, 0.5, 0.1);

  answer = false;
  server->Add({.on = "perform", .times = 2, .answer = 500});
  Run(R"({"type":"need_sync"})");
  Pass(2);
  EXPECT_EQ(syncs(), 4u) << "the player has left";

  answer = true;
  Run(R"({"type":"need_sync"})");
  ASSERT_TRUE(loop.RunUntil([&] { return questions == 4; }, 1));
  game.reset();
  Pass(2);
  EXPECT_EQ(syncs(), 5u) << "the game is gone";
}

// Once he has read why, and only if nothing else has told him how things stand.
TEST_F(ActionCableTest, WhoIsRefusedASyncIsAskedWhatToDo) {
  Connect();
  Settle();
  EnterGame();
  Settle();
  int questions = 0;
  game->Get<GameSyncService>().SetAskRetryOrLeave([&] {
    ++questions;
    return false;
  });
  Completion<> read;
  app.Get<EventHandleMethodMap>().Register("render_error", [&] {
    ran += "why ";
    return read.GetTask();
  });
  const auto refusal = [](const char* events) {
    return server::Fault{
        .on = "perform", .answer = 422, .body = Json::Object({{"events", Json::Parse(events)}})};
  };
  const server::Fault told = refusal(R"([{"type":"render_error"}])"), untold = refusal("[]"),
                      late = {.on = "perform", .late = 0.5};
  struct {
    const char* what;
    std::vector<server::Fault> syncs;  // that are asked at once
    const char* ran;
    int questions;
  } cases[] = {
      {"with words", {told}, "why ", 1},
      {"each time", {told}, "why ", 1},
      {"without", {untold}, "", 1},
      {"two", {told, told}, "why why ", 1},
      {"the next is answered", {told, late}, "why ", 0},
      {"one before is answered", {late, told}, "why ", 0},
  };
  for (auto& c : cases) {
    SCOPED_TRACE(c.what);
    read = {};
    for (auto& fault : c.syncs) server->Add(fault);
    for (size_t i = 0; i < c.syncs.size(); ++i) Run(R"({"type":"need_sync"})");
    Pass(1);
    EXPECT_EQ(std::exchange(ran, {}), c.ran);
    EXPECT_EQ(questions, c.ran == std::string()) << "he reads";
    read.Set();
    Pass(3);
    EXPECT_EQ(std::exchange(questions, 0), c.questions);
  }

  // While he reads, the game would repeat an earlier one by itself.
  read = {};
  server->Add(late);
  Run(R"({"type":"need_sync"})");
  Pass(0.1);
  Push();
  Pass(0.5);
  for (int i = 0; i < 2; ++i) server->Add(told);
  Run(R"({"type":"need_sync"})");
  Pass(3);
  read.Set();
  Pass(1);
  EXPECT_EQ(questions, 1);
}

// No answer to his leave has come. The server may have let him go all the same, and would tell him nothing
// more.
TEST_F(ActionCableTest, WhoStaysAfterAllSeesHowThingsStand) {
  Connect();
  Settle();
  EnterGame();
  Settle();
  auto& session = game->Get<GameSyncService>();
  Completion<bool> again;
  session.SetAskToLeaveAgain([&](const ServerResponse&) { return again.GetTask(); });
  server->Add({.on = "perform", .answer = 500});
  const size_t before = Count("PUT", "perform");
  session.Leave();
  Pass(2);
  EXPECT_EQ(Count("PUT", "perform"), before + 1) << "he hasn't chosen yet";
  again.Set(false);
  Pass(2);
  ASSERT_EQ(Count("PUT", "perform"), before + 2);
  EXPECT_EQ(server->Received("perform").back().fields["perform"], "sync");
}

// Whatever comes while the answer is on its way may be newer.
TEST_F(ActionCableTest, SyncsAgainUnseenWhenSomethingElseHasComeMeanwhile) {
  EnterGame();
  Settle();
  int shades = 0, errors = 0;
  auto watched = app.Get<SystemStatus>().IsBusy().Subscribe([&](bool isBusy) { shades += isBusy; });
  app.Get<EventQueueHttpClient>().SetDefaultErrorHandler([&](const auto&...) { ++errors; });
  struct {
    const char* what;
    std::function<void()> meanwhile;
    size_t syncs;
  } cases[] = {
      {"nothing", [this] { Pass(0.1); }, 1},
      {"a message", [this] { Push(); }, 2},
      {"another answer",
       [this] {
         game->Get<GameSyncService>().Perform({.name = "sync", .isBusy = false});
         Pass(0.1);
       },
       3},
      {"more and more",
       [this] {
         for (int i = 0; i < 100; ++i) Push();
       },
       6},
      {"a message, and the next sync fails",
       [this] {
         server->Add({.on = "perform", .answer = 500});
         Push();
       },
       3},
      {"a message, and the next sync is refused",
       [this] {
         server->Add({.on = "perform", .answer = 422});
         Push();
       },
       2},
      {"a message, and he leaves",
       [this] {
         Push();
         game->Get<GameSyncService>().Leave();
       },
       2},
  };
  for (auto& c : cases) {
    SCOPED_TRACE(c.what);
    const size_t before = Count("PUT", "perform");
    server->Add({.on = "perform", .times = c.syncs == 6 ? 6 : 1, .late = 0.5});
    Run(R"({"type":"need_sync"})");
    ASSERT_TRUE(loop.RunUntil([&] { return Count("PUT", "perform") > before; }, 1));
    c.meanwhile();
    Pass(3);
    EXPECT_EQ(Count("PUT", "perform") - before, c.syncs);
    EXPECT_EQ(std::exchange(shades, 0), c.what == std::string("a message, and he leaves"));
    EXPECT_EQ(errors, 0);
  }
}

TEST_F(ActionCableTest, LogsNoCredentials) {
  Logged logged;
  Connect();
  Run(R"({"type":"subscribe_channel","channel":"Hall","params":{"token":"secret1"}})");
  Settle();
  server->Push(Json::Parse(R"([{"type":"note","text":"seen","password":"secret2"}])"));
  Pass(0.1);
  EXPECT_EQ(ran, "seen");
  EXPECT_THAT(logged.lines, HasSubstr("subscribe"));
  EXPECT_THAT(logged.lines, Not(HasSubstr("secret")));
  EXPECT_THAT(logged.lines, Not(HasSubstr(core::ToBase64(app.Get<ActionCableManager::Settings>().idPrefix))));
}

}  // namespace
}  // namespace tidewheel::net
