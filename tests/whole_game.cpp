/*
 * Runs the whole game inside a test and drives it from there. The constructor sets up a temporary
 * folder with links to the real content and listens for logged errors; Start builds the app with
 * its server on that folder and makes a driver for it. Taps, typing and the passing of time go to
 * the driver as JSON commands, while Until runs frames and is the base of the waiting methods.
 * Folder, server time and errors live in Running, so they outlast one game and serve the next
 * Start.
 */
#include "tests/whole_game.h"

#include <unistd.h>

#include <cmath>
#include <cstdlib>
#include <filesystem>
#include <utility>

#include "account/current_user.h"
#include "app/driver.h"
#include "app/selector.h"
#include "core/time/server_time.h"
#include "core/utils.h"
#include "engine/base/log.h"
#include "engine/stream/subscription.h"
#include "engine/ui/stage.h"
#include "net/events/event_handler_count.h"
#include "server/server.h"
#include "shell/app_info.h"
#include "shell/lobby/entering/game_entrance_manager.h"
#include "tests/engine/platform/temporary_folder.h"

// What a test keeps needn't outlive a power cut, and a disk takes its time to promise that.
extern "C" int fsync(int) {
  while (tidewheel::diskHangs) usleep(1000);
  return 0;
}
// Having the name and C linkage of the library's function, this one takes its place in the test
// program. Unlike fsync it doesn't wait for diskHangs.
extern "C" int fdatasync(int) { return 0; }

namespace tidewheel {
namespace {

namespace fs = std::filesystem;

// A leading brace marks a full selector; "Bar/Share" becomes {"path":"Bar/Share"}.
Json SelectorOf(std::string_view object) {
  return object.starts_with('{') ? Json::Parse(object) : Json::Object({{"path", object}});
}

// The brackets are added here, so callers pass bare events with commas between, or nothing for an
// empty list.
Json ListOf(std::string_view events) { return Json::Parse(fmt::format("[{}]", events)); }

// Makes `folder` a folder of links to what is in `original`.
void LinkAllOf(const fs::path& original, const fs::path& folder) {
  // `original` must be absolute, as a relative link would be resolved from the folder it lies in.
  // Subfolders become single links, not copies.
  fs::create_directories(folder);
  for (const fs::path& part : fs::directory_iterator(original)) {
    fs::create_symlink(part, folder / part.filename());
  }
}

}  // namespace

// Holds what a test keeps between games, and the running game. Members are destroyed from the last
// to the first, so the driver goes before its app, and the app before the folder it writes to.
struct WholeGameTest::Running {
  Json Do(const Json& command) {
    Json answer = driver->Do(command);
    // A failure is noted with the command and its error, and the test goes on with the answer.
    EXPECT_EQ(answer["ok"], Json(true)) << command.Write() << ": " << answer["error"].Text();
    return answer;
  }
  void End() {
    // The clock must be read while the server still exists. Rounding up keeps time from running
    // backwards: after a game that ended at 12.3 the next one begins at 13.
    if (app) time = std::ceil(app->GetServer().Own()->Clock());
    driver = {};
    app.reset();
  }

  TemporaryFolder files;
  Folder content = files.Within("content");
  double time = 1'750'000'000;  // of the server, where no game runs
  std::vector<std::string> errors;
  LogListener listenerBefore;
  std::optional<app::App> app;
  Owned<app::Driver> driver;
};

WholeGameTest::WholeGameTest() : _running(std::make_unique<Running>()) {
  LinkAllOf(fs::absolute("content"), _running->files.PathOf("content"));
  _running->listenerBefore = SetLogListener([this](LogLevel level, auto who, auto text) {
    if (level == LogLevel::Error) _running->errors.push_back(fmt::format("[{}] {}", who, text));
  });
}

WholeGameTest::~WholeGameTest() {
  // The game ends while the listener is still in place, so errors on the way out are caught. The
  // old listener must be back before _running goes, since this one writes into it.
  _running->End();
  SetLogListener(_running->listenerBefore);
}

void WholeGameTest::LetThemGiveAll() {
  // Reads the real content, so a giving.json that the test wrote earlier is replaced, not
  // extended.
  const Json giving = Json::Parse(Folder("content/server").Read("giving.json").value());
  giving.Set("first_money", Json::Object());
  WriteContent("server/giving.json", giving.Write());
}

void WholeGameTest::WriteContent(const std::string& file, std::string_view text) {
  // No link may lie on the way: the file would land in the real content.
  fs::path path = _running->files.PathOf("content");
  // For "server/giving.json" the link "server" becomes a real folder of links, and then the link
  // "giving.json" in it is removed. A file that is new, or was written before, meets no link at
  // its own step.
  for (const fs::path& step : fs::path(file)) {
    path /= step;
    if (!fs::is_symlink(path)) continue;
    // The target has to be read before the link is removed.
    fs::path original = fs::read_symlink(path);
    fs::remove(path);
    if (fs::is_directory(original)) LinkAllOf(original, path);
  }
  _running->content.Write(file, text);
}

void WholeGameTest::Start(const std::string& scene) {
  _running->End();
  app::Options options;
  options.drive = options.fast = true;
  options.data = _running->files.PathOf("data");
  options.width = width;
  options.height = height;
  options.seed = seed;
  options.recording = records;
  options.scene = scene;
  app::App& app = _running->app.emplace(options, _running->content, [this](Container& game) {
    app::InstallAll(game);
    if (installMore) installMore(game);
  });
  // Goes on from where the last game's server stopped, and must come before midnight is worked out
  // from the clock.
  Server().SetTime(_running->time);
  // It has set this by the clock of this machine.
  Server().Act(server::nobody, [](server::Casino& casino) {
    // After takes seconds from now: with the day's end at 1000 and the clock at 900.5 it is given
    // 99.5.
    casino.After(static_cast<double>(casino.DayEnd()) - casino.Clock(), "midnight");
  });
  // The types have to be known before the start opens a scene that may use them.
  if (addTypes) addTypes(app.GetTypes());
  // Otherwise what is new in this version lies over the game.
  Container& platform = app.GetPlatform();
  platform.Get<Preferences>().SetText("__ImportantUpdateAccept_" + platform.Get<shell::AppInfo>().Version,
                                      "true");
  app.Start();
  _running->driver = MakeOwned<app::Driver>(app);
  app.Frame();
}

void WholeGameTest::ForgetAll() {
  // Ends the game first, so nothing of it writes to the folder once that is removed. The server's
  // time and the changed content stay.
  _running->End();
  fs::remove_all(_running->files.PathOf("data"));
}

void WholeGameTest::Kill() {
  const Folder data = AppFolders::Find(_running->files.PathOf("data")).data;
  // Ending the game in good order may write the preferences once more, so their text from before
  // is put back afterwards. Only this file is restored, and it must exist, or value() throws.
  const std::string written = data.Read("preferences.json").value();
  _running->End();
  data.Write("preferences.json", written);
}

void WholeGameTest::SignIn() {
  Start();
  // A failed ASSERT leaves this method, not the test that called it.
  ASSERT_TRUE(Comes("TopBar"));
  ASSERT_TRUE(Goes("Transition"));
  Pass(1);
}

void WholeGameTest::Enter(const std::string& game, size_t level) {
  // Levels count from 0.
  auto info = Get<shell::GameInfoDataSource>().GetLobbyGameInfo(game);
  ASSERT_TRUE(info && level < info->game_levels.size()) << "the lobby has no such level of " << game;
  const Json paid = Json::Object({{"paid_for_unlock", true}});
  Server().Script(Json::Object({{"kept", "paid_games"}, {"set", Json::Object({{game, paid}})}}));
  // His first visit was long ago, so no game is only announced any more.
  Server().Script(Json::Parse(R"({"kept":"house","set":{"opened":0}})"));
  // The reference becomes empty when the lobby is destroyed, which is how the wait below knows
  // that the game has opened.
  Ref<Object> lobby = Find("TopBar");
  Get<shell::GameEntranceManager>().Enter(game, info->game_levels[level]);
  ASSERT_TRUE(Until([&] { return !lobby; })) << game << " doesn't open";
  ASSERT_TRUE(Goes("Transition"));
}

Json WholeGameTest::Do(std::string_view command) { return _running->Do(Json::Parse(command)); }

void WholeGameTest::Tap(std::string_view object) {
  _running->Do(Json::Object({{"do", "tap"}, {"on", SelectorOf(object)}}));
}

void WholeGameTest::TapText(std::string_view text) { Tap(Json::Object({{"text", text}}).Write()); }

// Looks every 0.1 seconds, ten times at most, and taps when the object hasn't moved since the last
// look.
void WholeGameTest::Press(std::string_view object) {
  ASSERT_TRUE(Comes(object));
  auto placeOf = [&] {
    const Object* found = Find(object);
    return found ? Stage::Get().ViewOf(*found).ToScreen(*found) : Rect();
  };
  const Json tap = Json::Object({{"do", "tap"}, {"on", SelectorOf(object)}});
  bool isTapped = false;
  Rect place = placeOf();
  for (int i = 0; i < 10 && !isTapped; ++i) {
    Pass(0.1);
    const Rect before = std::exchange(place, placeOf());
    // Asks the driver directly, because Running::Do would fail the test when an attempt finds the
    // object covered.
    isTapped = place == before && _running->driver->Do(tap)["ok"] == Json(true);
  }
  if (!isTapped) Tap(object);  // some never rest; otherwise it says why
  if (afterPress > 0) Pass(afterPress);
}

void WholeGameTest::Type(std::string_view object, std::string_view text) {
  _running->Do(Json::Object({{"do", "type"}, {"on", SelectorOf(object)}, {"text", text}}));
}

void WholeGameTest::Pass(double seconds) {
  _running->Do(Json::Object({{"do", "advance"}, {"seconds", seconds}}));
}

testing::AssertionResult WholeGameTest::Until(const std::function<bool()>& done, double seconds) {
  // The limit is on the game's clock, not on real time.
  const double limit = Time::Real() + seconds;
  bool isDone = false;
  // Once `done` has been true it isn't called again. It is asked before the limit is, so success
  // in the last frame still counts.
  App().RunUntil([&] { return (isDone = isDone || done()) || Time::Real() >= limit; });
  return isDone ? testing::AssertionSuccess()
                : testing::AssertionFailure() << "not within " << seconds << " s";
}

testing::AssertionResult WholeGameTest::Comes(std::string_view object, double seconds) {
  const app::Selector selector(SelectorOf(object));
  if (Until([&] { return selector.Find() != nullptr; }, seconds)) return testing::AssertionSuccess();
  try {
    // Get throws where Find returned null, and its message says what was missing.
    selector.Get();
    return testing::AssertionSuccess();
  } catch (const std::exception& miss) {
    return testing::AssertionFailure() << miss.what();
  }
}

testing::AssertionResult WholeGameTest::Goes(std::string_view object, double seconds) {
  // An object that was never there counts as gone, so wait for it to come first where that
  // matters.
  const app::Selector selector(SelectorOf(object));
  if (Until([&] { return selector.Find() == nullptr; }, seconds)) return testing::AssertionSuccess();
  return testing::AssertionFailure() << object << " is still there";
}

Object* WholeGameTest::Find(std::string_view object) const {
  return app::Selector(SelectorOf(object)).Find();
}

std::string WholeGameTest::TextOf(std::string_view object) const {
  Object* found = Find(object);
  // An absent object and an empty text give the same answer.
  return found ? app::ShownText(*found) : "";
}

bool WholeGameTest::Shows(std::string_view text) const {
  return app::Selector(Json::Object({{"text", text}})).Find() != nullptr;
}

// Throws when no game runs, that is before Start or after ForgetAll.
app::App& WholeGameTest::App() { return _running->app.value(); }

server::Server& WholeGameTest::Server() { return *App().GetServer().Own(); }

int64_t WholeGameTest::Me() { return Get<account::CurrentUser>().UserId(); }
int64_t WholeGameTest::Coins() { return Get<account::CurrentUserBalance>().Coin().Current(); }
int64_t WholeGameTest::Gems() { return Get<account::CurrentUserBalance>().Gem().Current(); }
int64_t WholeGameTest::Now() { return core::Utils::ServerTime().Now(); }

Json WholeGameTest::ServerKeeps(std::string_view part, const Json& player) {
  // Without a "set" the script changes nothing and only reads.
  return Server().Script(Json::Object({{"kept", part}, {"player", player}}))["kept"];
}

bool WholeGameTest::HasLine() {
  bool has = false;
  Server().Act(Me(), [&](server::Casino& casino) { has = casino.Listens(); });
  return has;
}

void WholeGameTest::BreakLine() {
  Server().BreakCable(Me());
  // The server may notice the break some frames later, so this waits until it has.
  EXPECT_TRUE(Until([this] { return !HasLine(); }));
}

void WholeGameTest::ExpectTheServersBalance() {
  auto kept = FromJson<net::BalanceData>(ServerKeeps()["balance"]);
  auto& balance = Get<account::CurrentUserBalance>();
  for (auto currency :
       {net::CurrencyType::Coin, net::CurrencyType::Gem, net::CurrencyType::Box, net::CurrencyType::Chip}) {
    EXPECT_EQ(balance.Get(currency).Current(), kept.Get(currency));
  }
}

Json WholeGameTest::As(int64_t player, std::string_view call, std::initializer_list<JsonMember> fields) {
  const Json texts = Json::Object();
  // Values are sent as text, whatever type the caller gave.
  for (const JsonMember& each : fields) texts.Set(each.name, each.value.Text());
  return Server().Ask(player, call, texts)["events"];
}

Task<> WholeGameTest::Play(std::string_view events) {
  // The events are handled as frames run, so callers await the task or forget it.
  return Get<net::EventQueueRunner>().RunAsync(ListOf(events));
}

void WholeGameTest::Answer(const std::string& path, std::string_view events, int status) {
  Server().Add({.on = path, .answer = status, .body = Json::Object({{"events", ListOf(events)}})});
}

std::vector<std::string> WholeGameTest::Calls(std::string_view path) {
  std::vector<std::string> calls;
  for (const server::Call& call : Server().Received(path)) {
    calls.push_back(call.method + " " + call.path + " " + call.fields.Write());
  }
  return calls;
}

std::vector<std::string> WholeGameTest::TakeErrors() { return std::exchange(_running->errors, {}); }

std::string WholeGameTest::Counts() {
  return fmt::format("{} objects, {} tasks, {} subscriptions, {} tweens, {} event handlers",
                     World::Get().ObjectCount(), RunningTask::WaitingCount(), Subscription::Count(),
                     Tweens::Get().Count(), net::CountEventHandlers());
}

int Repeats(const char* variable, int shortForm) {
  const char* text = std::getenv(variable);
  // A variable that is set but holds no number makes stoi throw.
  return text ? std::stoi(text) : shortForm;
}

}  // namespace tidewheel
