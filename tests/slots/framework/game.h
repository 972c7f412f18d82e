/*
 * Lets a slot game run in tests against fakes of its server, shop, reels, listener and views. The
 * fixture binds these into a container that lives as long as the test, and Enter puts a scene on
 * top for each visit, so settings, confirmations and log entries carry over between visits. Reels
 * and listener write into one shared log, whose order tells how a bet went. A test sets the fields
 * of the fakes, enters, moves time on through services.loop and compares the log. What matters at
 * entry, such as a break in Initialize, has to be set before Enter.
 */
#pragma once

#include <gmock/gmock.h>

#include "core/data/cipher.h"
#include "engine/task/waits.h"
#include "engine/tween/tweens.h"
#include "engine/web/network.h"
#include "net/install_net.h"
#include "shell/lobby/games/game_info.h"
#include "slots/framework/game_manager.h"
#include "slots/framework/install_slots.h"
#include "tests/core/services.h"
#include "tests/net/logged.h"

namespace tidewheel::slots {

// The server's side of a game session: takes all that is played, unless told otherwise.
struct FakeSession : net::IGameRemoteApi, Scoped {
  Task<net::ServerResponse> EnterAsync(std::string, std::string) override { return {}; }
  Task<net::ServerResponse> ConfirmAsync(std::string, Json infos,
                                         std::map<std::string, std::string> parameters) override {
    // An entry is the infos as JSON, a space and max_cache_id, such as [{"id":5,"bet":10000}] 7.
    // It is noted before the wait, so a request counts as soon as it is made.
    confirmed.push_back(infos.Write() + " " + parameters["max_cache_id"]);
    co_await Seconds(0.05);
    // The answer is read after the wait and taken out: a test may still set it while the request
    // is under way, and later confirmations get an empty object until a new answer is set.
    co_return net::ServerResponse{Json::Parse(std::exchange(answer, "{}"))};
  }
  Task<net::ServerResponse> PerformAsync(std::string, net::GameAction) override { return {}; }
  Task<net::ServerResponse> LeaveAsync(std::string, std::string) override {
    co_await Seconds(0.05);
    // With the default text null, leaving fails as an error; other JSON makes it succeed with that
    // content.
    co_return {.content = Json::Parse(left), .isError = left == "null"};
  }

  std::vector<std::string> confirmed;
  std::string left = "null";  // what it says when he leaves; none: nothing
  std::string answer = "{}";
};

// Sells at these prices; none: it gives no answer.
struct FakeOffers : net::IGameRemoteApiOther, Scoped {
  Task<Prices> GetDoubleWinGemCost(int64_t, int64_t win) override {
    return Price("double_win " + std::to_string(win));
  }
  Task<std::optional<net::DoubleWinResultData>> DoubleWinAsync(net::CostInfo) override {
    // At zero nothing is suspended, so a purchase can be done when the call returns and the test
    // needs no Advance.
    if (takes > 0) co_await Seconds(takes);
    if (fails) throw std::runtime_error("the answer can't be read");
    co_return doubleWin;
  }
  Task<Prices> GetReFreeGemCost(int64_t) override { return Price("re_free"); }
  Task<Json> ReFreeAsync(std::string, net::CostInfo) override { co_return Json::Parse(bought); }
  Task<Prices> GetReSpinGemCost(int64_t) override { return Price("re_spin"); }
  Task<Json> ReSpinAsync(std::string, net::CostInfo) override {
    if (takes > 0) co_await Seconds(takes);
    co_return Json::Parse(bought);
  }
  Task<Prices> Price(std::string what) {
    // Noted even when prices is none, which is how tests count the repeated questions.
    asked.push_back(std::move(what));
    co_return prices;
  }

  Prices prices = std::vector<net::CostInfo>{{.id = 1, .cost = {{"gem", 10}}}};
  std::optional<net::DoubleWinResultData> doubleWin;
  std::string bought = "{}";
  double takes = 0;  // seconds, to sell
  bool fails = false;
  std::vector<std::string> asked;
};

// Has one of the steps of a game fail, the n-th time that it comes.
struct Breaks {
  void Pass(std::string_view now) {
    // Only calls of the named step count: with times = 2 the first brings it to 1, the second to 0
    // and throws, and later ones go below zero and pass. An empty step matches none of the names
    // passed here, so by default nothing breaks.
    if (now == step && --times == 0) throw std::runtime_error(step + " is broken");
  }
  std::string step;
  int times = 1;
};

// Reels that turn at once, and take half a second to show a result.
struct FakeReels : ISlotsGame, Scoped {
  explicit FakeReels(std::vector<std::string>& log) : log(log) {}
  void SetFastMode(FastMode mode) override { fastMode = mode; }
  Stream<bool> CanSpinObservable() const override { return canSpin.Values(); }
  bool WaitsForResult() const override { return waitsForResult; }
  void Initialize(const SpinResult& last) override {
    // Breaks before it writes, so a failed step leaves no entry; the same holds for
    // StartSpinAsync.
    breaks.Pass("Initialize");
    log.push_back("shows " + std::to_string(last.Id()));
  }
  Task<> StartSpinAsync() override {
    breaks.Pass("StartSpinAsync");
    log.push_back("spins");
    if (startSeconds > 0) co_await Seconds(startSeconds);
  }
  RenderTaskRef RenderSpinAsync(const Json&) override {
    // This is a plain function and no coroutine, so its failure is thrown at the call itself.
    breaks.Pass("RenderSpinAsync");
    return render_task::Delay(0.5);
  }

  // Belongs to the fixture, which declares it before the reels and the listener so that it
  // outlives them.
  std::vector<std::string>& log;
  Property<bool> canSpin{true};
  bool waitsForResult = false;
  double startSeconds = 0;
  Breaks breaks;
  FastMode fastMode = 0;
};

struct FakeListener : IGameListener, Scoped {
  explicit FakeListener(std::vector<std::string>& log) : log(log) {}
  bool CanStartBet() override { return canStart; }
  void OnStartBet() override { log.push_back("pays"); }
  void OnStartBetFailed() override { log.push_back("refused"); }
  void OnBetNotPlayed() override { log.push_back("is paid back"); }
  void OnSpinStart() override { breaks.Pass("OnSpinStart"); }
  void OnStartRunSpinResultEvents() override { breaks.Pass("OnStartRunSpinResultEvents"); }
  Task<> OnBetFirstSpinStopped() override {
    // Written before the step can break, here and in OnBetFinish, so that a broken step still
    // shows in the log.
    log.push_back("stands");
    breaks.Pass("OnBetFirstSpinStopped");
    co_return;
  }
  void OnBonusOrFreeSelected() override {}
  Task<> OnBetFinish() override {
    log.push_back("finish");
    breaks.Pass("OnBetFinish");
    // Taken out before it is called, so it serves one finish and may itself set another for the
    // next.
    if (onFinish) std::exchange(onFinish, {})();
    co_return;
  }
  Task<> OnNoCacheWhenSpin() override {
    log.push_back("nothing to play");
    co_return;
  }

  std::vector<std::string>& log;
  bool canStart = true;
  std::function<void()> onFinish;
  Breaks breaks;
};

// Shows nothing. At the beginning of free spins, it does this.
struct FakeCommonView : ICommonView, Scoped {
  Task<> RenderFreeSpinBegin(Json) override {
    // Stays set, unlike onFinish of the listener, and so runs at each beginning.
    if (onFreeSpinBegin) onFreeSpinBegin();
    co_return;
  }
  Task<> RenderMoreFreeSpin(Json) override { co_return; }
  Task<> RenderFreeSpinEnd(Json) override { co_return; }
  Task<> RenderBonusGame(Json) override { co_return; }

  std::function<void()> onFreeSpinBegin;
};

// A slot game as its scene has it, with reels, a server and a player of paper.
class SlotsTest : public testing::Test, public net::ICurrentUserBalance, public Scoped {
 protected:
  SlotsTest() {
    pending.SetServer("https://game");
    app.BindInstance(events);
    app.BindInstance(*runner);
    app.BindInstance(network).As<INetwork>();
    app.BindInstance(preferences);
    app.BindInstance(pending);
    app.BindInstance(api).As<net::IGameRemoteApi>();
    app.BindInstance(offers).As<net::IGameRemoteApiOther>();
    app.BindInstance(*this).As<net::ICurrentUserBalance>();
    app.BindInstance(reels).As<ISlotsGame>();
    app.BindInstance(listener).As<IGameListener>();
    app.BindInstance(common).As<ICommonView>();
    app.Bind<net::SystemStatus>();
    app.BindValue(shell::GameInfo{.name = "sample"});
  }

  // The player comes in: the game stands as the last result has left it, and these are to be played.
  void Enter(const char* last, const char* batch, int64_t pendingWin = 0, int64_t resumeBet = 0) {
    // The old scene goes only when the new container has been made, but before anything is bound
    // in the new one.
    scene = std::make_unique<Container>(&app);
    scene->BindValue(shell::InitializeGameData{
        .event = Json::Object(
            {{"data", Json::Parse(last)}, {"pending_win", pendingWin}, {"force_bet_amount", resumeBet}}),
        .Batch = Json::Parse(batch)});
    scene->Bind<net::GameSyncService>();
    InstallSlots(*scene);
    InstallSpinFlow(*scene);
    scene->Start();
    // Gives time to what begins at entry, such as showing the last result; tests count their own
    // time from here.
    services.loop.Advance(0.1);
  }
  template <class T>
  T& Get() {
    return scene->Get<T>();
  }
  void Play(const char* list) { runner->RunAsync(Json::Parse(list)).Forget(); }
  std::string Log() {
    std::string all;
    // Taking the entries out empties the log, so the next call tells just what came since.
    for (const std::string& each : std::exchange(log, {})) all += (all.empty() ? "" : ", ") + each;
    return all;
  }

  Task<> GainAsync(net::BalanceData, Task<>, net::Booking) override { return {}; }

  // The order of these members matters: tweens, runner, pending, reels and listener are built from
  // ones above them, and at the end scene goes before app, and app before the members bound in it.
  core::Services services;
  Tweens tweens{services.loop};
  std::vector<std::string> log;
  net::EventHandleMethodMap events;
  Owned<net::EventQueueRunner> runner = MakeOwned<net::EventQueueRunner>(events);
  SimulatedNetwork network;
  Preferences preferences;
  net::ConfirmInfoDataSource pending{
      events,
      preferences,
      {.key = core::ToBase64(std::string(32, 'k')), .iv = core::ToBase64(std::string(16, 'i'))}};
  FakeSession api;
  FakeOffers offers;
  FakeReels reels{log};
  FakeListener listener{log};
  FakeCommonView common;
  Container app;
  std::unique_ptr<Container> scene;
};

}  // namespace tidewheel::slots
