#include <fcntl.h>
#include <gmock/gmock.h>
#include <sys/prctl.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <deque>
#include <fstream>
#include <iostream>
#include <sstream>

#include "engine/base/random.h"
#include "engine/task/waits.h"
#include "net/install_net.h"
#include "net/session/game_sync_service.h"
#include "server/server.h"
#include "tests/core/services.h"
#include "tests/engine/platform/temporary_folder.h"

namespace tidewheel::net {
namespace {

using testing::ElementsAre;
using testing::MatchesRegex;

// A game in a process of its own, which goes on until it is killed. What it says comes to the test.
class Game : public Scoped, public GameSyncService::IListener, public ICurrentUserBalance {
 public:
  Game(const std::string& url, const std::string& data) : _preferences(MakeOwned<Preferences>(Folder(data))) {
    std::ifstream settings("content/server/settings.json");
    const std::string text(std::istreambuf_iterator<char>(settings), {});
    _app.BindInstance(_network).As<INetwork>();
    _app.BindInstance(*_preferences);
    _app.BindValue(FromJson<CipherKeys>(Json::Parse(text)));
    _app.BindInstance(*this).As<ICurrentUserBalance>();
    _app.Bind<WebClient>().As<IWebClient>();
    InstallNet(_app);
    _app.Bind<GameSyncService>();
    _app.Start();
    _app.Get<EventQueueHttpClient>().SetUrlBase(url);
    _app.Get<EventQueueHttpClient>().SetApiVersion(2);
    Pending().SetServer(url);
    Session().SetListener(*this);
  }

  void Run(const std::string& script) {
    (script == "two" ? PlayTwoAsync() : script == "return" ? ReturnAsync() : PlayOnAsync()).Forget();
    while (true) _loop.RunUntil([] { return false; }, 1000);
  }

 private:
  GameSyncService& Session() { return _app.Get<GameSyncService>(); }
  ConfirmInfoDataSource& Pending() { return _app.Get<ConfirmInfoDataSource>(); }
  static void Say(const std::string& text) { std::cout << "> " << text << std::endl; }

  Task<> PlayTwoAsync() {
    Session().SetAskRetryOrLeave([]() -> bool {
      Say(std::to_string(Time::Now()));
      return pause();
    });
    co_await SignInAsync();
    co_await EnterAsync();
    Play();
    Play();
  }

  Task<> ReturnAsync() {
    Say(Pending().GetPendingInfoJson());
    co_await SignInAsync();
    Say(Pending().GetPendingInfoJson());
    _app.Get<EventHandleMethodMap>().Register(
        "last_confirmed", [](const Json& event) { Say("the last was " + event["data"]["id"].Text()); });
    co_await EnterAsync();
  }

  Task<> PlayOnAsync() {
    Session().SetAskRetryOrLeave([] { return true; });
    co_await SignInAsync();
    co_await EnterAsync();
    while (true) {
      if (_results.empty()) co_await Session().ConfirmingTask();
      Say(std::to_string(Play()));
      co_await Seconds(0.1);
    }
  }

  Task<> SignInAsync() {
    co_await _app.Get<EventQueueHttpClient>().RunFromServerAsync(
        {.api = "session",
         .httpMethod = "POST",
         .parameters = {{"device_id", "a phone"}, {"pending_confirm_infos", Pending().GetPendingInfoJson()}},
         .isBusy = true});
  }

  Task<> EnterAsync() {
    Json answer = (co_await _app.Get<IGameRemoteApi>().EnterAsync("121", "a1")).content;
    co_await _app.Get<EventQueueRunner>().RunAsync(answer["events"]);
    OnAddBatch(answer["batch"]);
  }

  int64_t Play() {
    int64_t id = _results.front();
    _results.pop_front();
    Session().Confirm(Json::Object({{"id", id}, {"bet", 10000}}));
    return id;
  }

  void OnConfirmSucceeded(const Json&, const Json&) override {}
  void OnAddBatch(const Json& batch) override {
    for (Json result : batch) {
      if (result["id"].Integer() > _latest) _results.push_back(_latest = result["id"].Integer());
    }
  }
  void OnResetBatch(const Json&) override {}
  std::map<std::string, std::string> ConfirmParameters() override {
    return {{"max_cache_id", std::to_string(_latest)}};
  }
  Task<> GainAsync(BalanceData, Task<>, Booking) override { return {}; }

  core::Services _services;
  Loop& _loop = _services.loop;
  SimulatedNetwork _network;
  Owned<Preferences> _preferences;
  Container _app;
  std::deque<int64_t> _results;
  int64_t _latest = 0;
};

constexpr const char* variable = "TIDEWHEEL_GAME";  // a script for the game, the server's address, a folder

// That process is this program once more; but where the variable is set, it plays instead of testing.
struct InItsOwnProcess : testing::Environment {
  void SetUp() override {
    const char* given = std::getenv(variable);
    if (!given) return;
    std::string script, url, data;
    std::istringstream(given) >> script >> url >> data;
    Game(url, data).Run(script);
  }
};
[[maybe_unused]] const auto* added = testing::AddGlobalTestEnvironment(new InItsOwnProcess);

class Process {
 public:
  Process(const std::string& script, const std::string& url, const std::string& data) {
    setenv(variable, (script + " " + url + " " + data).c_str(), true);
    int ends[2];
    EXPECT_EQ(pipe2(ends, O_CLOEXEC), 0);
    _id = fork();
    if (_id == 0) {
      prctl(PR_SET_PDEATHSIG, SIGKILL);
      dup2(ends[1], STDOUT_FILENO);
      execl("/proc/self/exe", "net_test", nullptr);
      _exit(1);
    }
    close(ends[1]);
    fcntl(ends[0], F_SETFL, O_NONBLOCK);
    _said = ends[0];
  }
  ~Process() {
    Kill();
    close(_said);
  }

  void Kill() {
    if (_id > 0) kill(_id, SIGKILL);
    if (_id > 0) waitpid(_id, nullptr, 0);
    _id = 0;
  }

  // The next line that it says; until then, the server of this process serves.
  std::string Line() {
    while (true) {
      if (size_t end = _text.find('\n'); end != _text.npos) {
        std::string line = _text.substr(0, end);
        _text.erase(0, end + 1);
        if (line.starts_with("> ")) return line.substr(2);
        continue;
      }
      char bytes[1000];
      ssize_t size = read(_said, bytes, sizeof bytes);
      if (size == 0) return "ended";
      if (size > 0) _text.append(bytes, static_cast<size_t>(size));
      if (size < 0) Serve();
    }
  }
  static void Serve() {
    Loop::Get().AwaitPost(0.002);
    Loop::Get().Frame(0.002);
  }

 private:
  pid_t _id;
  int _said;
  std::string _text;
};

class KilledGameTest : public testing::Test {
 protected:
  Process Start(const std::string& script) { return Process(script, server->Url(), data.path); }

  Loop loop;
  TemporaryFolder house, data;
  Owned<server::Server> server = MakeOwned<server::Server>(server::Options{.data = house.path, .seed = 1});
};

TEST_F(KilledGameTest, BringsBackWhatTheServerHasNotAcknowledged) {
  server->Add({.on = "confirm"});
  server->Add({.on = "confirm", .times = 4, .answer = 500});
  Process first = Start("two");
  EXPECT_NEAR(std::stod(first.Line()), 1.5, 0.2);  // the player is asked
  first.Kill();

  const std::string one = R"({"id":2,"bet":10000})", two = R"({"id":3,"bet":10000})";
  std::vector<std::string> sent;
  for (const server::Call& call : server->Received("confirm")) {
    sent.push_back(call.path + " " + call.fields["confirm_infos"].Text());
  }
  auto confirm = [](const std::string& record) { return "game_sessions/s121/confirm [" + record + "]"; };
  EXPECT_THAT(sent, ElementsAre(confirm(one), confirm(two), confirm(two), confirm(two), confirm(two)));
  const std::string kept = MakeOwned<Preferences>(data)->GetText(server->Url() + "__pending_confirm_infos");
  EXPECT_THAT(kept, MatchesRegex("[A-Za-z0-9+/]+=*"));

  Process second = Start("return");
  EXPECT_EQ(second.Line(), R"({"session_id":"s121","confirm_infos":[)" + two + "]}");
  EXPECT_EQ(second.Line(), "");
  EXPECT_EQ(second.Line(), "the last was 3");
}

// A record that got lost would bring its result back, to be played once more.
TEST_F(KilledGameTest, PlaysEachResultOnceWhateverHappens) {
  int64_t last = 1;
  for (int life = 0; life < 10; ++life) {
    auto some = [] { return static_cast<int>(Random::Int(1, 6)); };
    server->Add({.on = "confirm", .times = some()});
    server->Add({.on = "confirm", .times = some(), .answer = 500});
    server->Add({.on = "confirm", .times = some(), .cut = server::Cut::before});
    server->Add({.on = "confirm", .times = some(), .cut = server::Cut::after});
    Process game = Start("play");
    for (int64_t results = Random::Int(1, 30);; --results) {
      const std::string line = game.Line();
      if (line == "ended") break;
      if (results == 0) game.Kill();
      const int64_t id = std::stoll(line);
      EXPECT_GT(id, last);
      EXPECT_LE(id, last + 2);  // killed before it could tell of the one between
      last = id;
    }
  }
}

}  // namespace
}  // namespace tidewheel::net
