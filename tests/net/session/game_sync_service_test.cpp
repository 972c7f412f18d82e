#include "net/session/game_sync_service.h"

#include <gmock/gmock.h>

#include <random>
#include <set>

#include "core/data/cipher.h"
#include "engine/task/waits.h"
#include "tests/core/services.h"
#include "tests/net/logged.h"

namespace tidewheel::net {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;

// Leaves each call to the test, which answers when it likes.
struct FakeApi : IGameRemoteApi {
  struct Call {
    std::string text;
    double at;
    Completion<ServerResponse> answer{};
  };
  Task<ServerResponse> Add(std::string text) {
    calls.push_back({std::move(text), Time::Now()});
    return calls.back().answer.GetTask();
  }

  Task<ServerResponse> EnterAsync(std::string, std::string) override { return {}; }
  Task<ServerResponse> ConfirmAsync(std::string id, Json infos,
                                    std::map<std::string, std::string> parameters) override {
    return Add("confirm " + id + " " + infos.Write() + " " + parameters["feature"]);
  }
  Task<ServerResponse> PerformAsync(std::string id, GameAction action) override {
    return Add(action.name + " " + id + " " + ToJson(action.parameters).Write() +
               (action.isSentOnce ? " once" : ""));
  }
  Task<ServerResponse> LeaveAsync(std::string id, std::string pending) override {
    return Add("leave " + id + " " + pending);
  }

  std::vector<Call> calls;
};

class GameSyncServiceTest : public testing::Test,
                            public Scoped,
                            public GameSyncService::IListener,
                            public ICurrentUserBalance {
 protected:
  GameSyncServiceTest() {
    pending.SetServer("https://game");
    events.Register("note", {*this, [this](const Json& event) { log.push_back(event["text"].Text()); }});
    events.Register("wait", {*this, [this] { return waiting.GetTask(); }});
    EnterGame();
  }

  void EnterGame() {
    service = {};
    service = MakeOwned<GameSyncService>(events, *runner, api, limits, pending, *this);
    service->Initialize();
    service->SetListener(*this);
    Play(R"([{"type":"set_game_session_id","id":"s1"}])");
  }

  void OnConfirmSucceeded(const Json&, const Json& infos) override {
    log.push_back("confirmed " + Ids(infos));
  }
  void OnAddBatch(const Json& batch) override { log.push_back("add " + batch.Write()); }
  void OnResetBatch(const Json& batch) override { log.push_back("reset " + batch.Write()); }
  std::map<std::string, std::string> ConfirmParameters() override { return {{"feature", "f"}}; }
  Task<> GainAsync(BalanceData change, Task<>, Booking) override {
    log.push_back("balance " + ToJson(change).Write());
    return {};
  }

  void Play(const char* list) { runner->RunAsync(Json::Parse(list)).Forget(); }
  void Confirm(int id) { service->Confirm(Json::Object({{"id", id}})); }
  static std::string Ids(const Json& infos) {
    std::string ids;
    for (Json info : infos) ids += info["id"].Text();
    return ids;
  }
  std::string Pending() const { return Ids(pending.GetPendingConfirmInfos()); }

  // To the latest call, or one before.
  void Answer(const char* content) { Answer(api.calls.size() - 1, content); }
  void Answer(size_t call, const char* content) {
    api.calls[call].answer.Set(ServerResponse{Json::Parse(content)});
  }
  void Refuse() { api.calls.back().answer.Set(ServerResponse()); }
  void Fail() { api.calls.back().answer.Set(ServerResponse{.isError = true}); }
  std::vector<std::string> Take() { return std::exchange(log, {}); }

  core::Services services;
  std::vector<std::string> log;
  Completion<> waiting;
  EventHandleMethodMap events;
  Owned<EventQueueRunner> runner = MakeOwned<EventQueueRunner>(events);
  Preferences preferences;
  ConfirmInfoDataSource pending{
      events,
      preferences,
      {.key = core::ToBase64(std::string(32, 'k')), .iv = core::ToBase64(std::string(16, 'i'))}};
  FakeApi api;
  SessionLimits limits;
  Owned<GameSyncService> service;
};

TEST_F(GameSyncServiceTest, ConfirmsUntilTheServerHasItAll) {
  int questions = 0;
  service->SetAskRetryOrLeave([&]() -> Task<bool> {
    ++questions;
    co_await Seconds(10);
    co_return true;
  });
  Confirm(1);
  Confirm(2);
  Task<> confirming = service->ConfirmingTask();
  ASSERT_THAT(api.calls, SizeIs(1));
  EXPECT_EQ(api.calls[0].text, R"(confirm s1 [{"id":1}] f)");
  Answer(R"({"events":[{"type":"note","text":"event"}],"batch":[8,9]})");
  EXPECT_THAT(Take(), ElementsAre("confirmed 1", "add [8,9]", "event"));
  EXPECT_EQ(Pending(), "2");

  // Three pauses, the question, and the same once more.
  for (int i = 1; i <= 8; ++i) {
    const double failed = Time::Now(), pause = i % 4 ? 0.5 : 10;
    Fail();
    EXPECT_EQ(questions, i / 4);
    services.loop.Advance(pause + 0.1);
    EXPECT_NEAR(api.calls.back().at - failed, pause, 0.03) << i;
  }
  EXPECT_THAT(api.calls, SizeIs(10));
  EXPECT_TRUE(confirming.IsRunning());
  Answer("{}");
  EXPECT_EQ(confirming.Status(), TaskStatus::Done);
  EXPECT_EQ(Pending(), "");
  EXPECT_FALSE(service->ConfirmFaulted().Current());
}

// The line was there in between: nobody is asked.
TEST_F(GameSyncServiceTest, SingleErrorsDoNotAddUp) {
  service->SetAskRetryOrLeave([]() -> bool { throw std::runtime_error("asked"); });
  Confirm(0);
  for (int i = 1; i < 10; ++i) {
    Fail();
    services.loop.Advance(0.6);
    Confirm(i);
    Answer("{}");
    EXPECT_EQ(Pending(), std::to_string(i));
  }
  EXPECT_FALSE(service->ConfirmFaulted().Current());
}

TEST_F(GameSyncServiceTest, WhatIsNotAcknowledgedStaysAndGoesWithTheNext) {
  limits.confirm_error_retry_count = 0;
  struct {
    std::function<void()> end;
    TaskStatus status;
  } cases[] = {
      {[&] { Refuse(); }, TaskStatus::Cancelled},
      {[&] { Answer("[]"); }, TaskStatus::Failed},
      {[&] { api.calls.back().answer.Fail(std::make_exception_ptr(JsonError("not JSON"))); },
       TaskStatus::Failed},
      {[&] { Fail(); }, TaskStatus::Cancelled},  // nobody to ask the player
      {[&] {
         service->SetAskRetryOrLeave([] { return false; });
         Fail();
       },
       TaskStatus::Cancelled},
  };
  std::string played;
  for (auto& c : cases) {
    played += std::to_string(played.size());
    Confirm(static_cast<int>(played.size()) - 1);
    EXPECT_EQ(Ids(Json::Parse(api.calls.back().text.substr(11, api.calls.back().text.size() - 13))), played);
    c.end();
    EXPECT_EQ(service->ConfirmingTask().Status(), c.status);
    EXPECT_TRUE(service->ConfirmFaulted().Current());
    EXPECT_EQ(Pending(), played);
  }
  EXPECT_THAT(Take(), IsEmpty());
}

TEST_F(GameSyncServiceTest, ALeaveThatFailsChangesNothing) {
  struct {
    const char* name;
    std::function<void()> fail;
  } cases[] = {
      {"refused", [&] { Refuse(); }},
      {"not JSON", [&] { api.calls.back().answer.Fail(std::make_exception_ptr(JsonError("not JSON"))); }},
      {"cancelled", [&] { api.calls.back().answer.Cancel(); }},
  };
  for (auto& c : cases) {
    Confirm(1);
    const size_t confirm = api.calls.size() - 1;
    Task<bool> leaving = service->LeaveAsync(), again = service->LeaveAsync();
    EXPECT_EQ(api.calls.back().text, R"(leave s1 {"session_id":"s1","confirm_infos":[{"id":1}]})");
    EXPECT_THAT(api.calls, SizeIs(confirm + 2));
    Answer(confirm, R"({"batch":[2]})");
    EXPECT_TRUE(service->Leaving().Current());
    EXPECT_THAT(Take(), IsEmpty());

    c.fail();
    EXPECT_FALSE(leaving.Value() || again.Value()) << c.name;
    EXPECT_FALSE(service->Leaving().Current()) << c.name;
    EXPECT_THAT(Take(), ElementsAre("confirmed 1", "add [2]")) << c.name;
    EXPECT_EQ(Pending(), "");
  }
}

// He is asked whether to try again, and leaves another way meanwhile.
TEST_F(GameSyncServiceTest, OfTwoLeavesEachHearsItsAnswer) {
  Completion<bool> again;
  for (const size_t answered : {1, 2}) {
    SCOPED_TRACE(answered);
    EnterGame();
    service->SetAskToLeaveAgain([&](const ServerResponse&) { return again.GetTask(); });
    again = {};
    api.calls.clear();
    const Task<bool> first = service->LeaveAsync();
    Fail();
    const Task<bool> second = service->LeaveAsync();
    again.Set(true);
    ASSERT_THAT(api.calls, SizeIs(3));
    Answer(answered, R"({"events":[{"type":"note","text":"lobby"}]})");
    EXPECT_TRUE((answered == 1 ? second : first).Value());
    EXPECT_THAT(Take(), ElementsAre("lobby"));
  }
}

TEST_F(GameSyncServiceTest, WhatIsPlayedDuringALeaveIsNotForgotten) {
  Play(R"([{"type":"wait"},{"type":"note","text":"lost"}])");
  Confirm(1);
  Task<bool> leaving = service->LeaveAsync();
  Confirm(2);
  Answer(R"({"events":[{"type":"clear_pending_confirm_infos"},{"type":"note","text":"lobby"}]})");
  EXPECT_TRUE(leaving.Value());
  EXPECT_EQ(Pending(), "2");
  waiting.Set();
  Answer(0, R"({"batch":[2]})");  // too late
  EXPECT_THAT(Take(), ElementsAre("lobby"));

  // The scene of the next place doesn't load, and the player tries again.
  leaving = service->LeaveAsync();
  EXPECT_EQ(api.calls.back().text, R"(leave s1 {"session_id":"s1","confirm_infos":[{"id":2}]})");
  Refuse();
  EXPECT_FALSE(leaving.Value());
  EXPECT_TRUE(service->Leaving().Current());

  Logged logged;
  service = {};
  EXPECT_EQ(logged.errors, 0);
  EXPECT_EQ(Pending(), "2");
  EXPECT_THAT(Take(), IsEmpty());
}

// Requests may be heard without an answer, and answers come when the player is in another game.
TEST_F(GameSyncServiceTest, WhatIsPlayedIsKeptUntilTheServerHasHeardOfIt) {
  std::mt19937 random;
  auto isOneIn = [&](unsigned count) { return random() % count == 0; };
  auto tellsOf = [](const std::string& text, int id) {
    return text.find("{\"id\":" + std::to_string(id) + "}") != text.npos;
  };
  std::set<int> unheard;
  auto hear = [&](const std::string& text) {
    std::erase_if(unheard, [&](int id) { return tellsOf(text, id); });
  };
  const char* const clear = R"([{"type":"clear_pending_confirm_infos"}])";

  for (int step = 0; step < 5000; ++step) {
    if (isOneIn(3)) {
      unheard.insert(step);
      Confirm(step);
    } else if (isOneIn(8)) {
      service->Leave();
    } else if (isOneIn(8)) {
      EnterGame();
    } else if (isOneIn(8)) {  // killed, and signed in again
      service = {};
      pending.SetServer("https://game");
      hear(pending.GetPendingInfoJson());
      Play(clear);
      EnterGame();
    } else if (isOneIn(4)) {
      services.loop.Advance(0.6);
    } else if (!api.calls.empty()) {
      auto any = api.calls.begin() + static_cast<ptrdiff_t>(random() % api.calls.size());
      const FakeApi::Call call = *any;
      api.calls.erase(any);
      const bool isHeard = !isOneIn(3);
      if (isHeard) hear(call.text);
      if (isHeard && !isOneIn(3)) {
        const Json events = call.text.starts_with("leave") ? Json::Parse(clear) : Json::Array();
        call.answer.Set(ServerResponse{Json::Object({{"events", events}})});
      } else {
        call.answer.Set(ServerResponse{.isError = isOneIn(2)});
      }
    }
    for (int id : unheard) ASSERT_TRUE(tellsOf(pending.GetPendingInfoJson(), id)) << id << " at " << step;
  }
}

TEST_F(GameSyncServiceTest, ActionsPlayTheirAnswer) {
  Task<bool> action =
      service->PerformAsync({.name = "choose", .parameters = {{"mode", "3"}}, .isBusy = true});
  EXPECT_EQ(api.calls.back().text, R"(choose s1 {"mode":"3"})");
  Answer(R"({"batch":[5],"events":[{"type":"note","text":"event"},{"type":"wait"}]})");
  EXPECT_THAT(Take(), ElementsAre("reset [5]", "event"));
  EXPECT_TRUE(action.IsRunning());
  waiting.Set();
  EXPECT_TRUE(action.Value());
  action = service->PerformAsync({.name = "choose", .isBusy = true});
  Refuse();
  EXPECT_FALSE(action.Value());
}

TEST_F(GameSyncServiceTest, AWinThatIsHeldBack) {
  struct {
    const char* answer;  // none: refused
    std::vector<std::string> log;
  } cases[] = {
      {R"({"account_change":{"bet_type":"gems","amount":50}})",
       {R"(balance {"coin":0,"gem":50,"box":0,"chip":0})", "paid"}},
      {R"({"account_change":{"bet_type":"","amount":50}})", {"paid"}},
      {R"({"account_change":null})", {"paid"}},
      {R"({"account_change":{"bet_type":"pearls","amount":50}})", {}},
      {nullptr, {}},
  };
  for (auto& c : cases) {
    service->CompletePendingWin("w1", true, [this] { log.push_back("paid"); });
    EXPECT_EQ(api.calls.back().text, R"(commit_pending_win s1 {"pending_win_id":"w1"} once)");
    c.answer ? Answer(c.answer) : Refuse();
    EXPECT_EQ(Take(), c.log);
  }
}

// He taps while the game asks for it by itself, or it is shown to him once more.
TEST_F(GameSyncServiceTest, AWinThatIsAskedForAgainCountsOnce) {
  const char *paid = R"({"account_change":{"bet_type":"coin","amount":50}})",
             *nothing = R"({"account_change":{"bet_type":"coin","amount":0}})", *refused = "null";
  for (const auto& [first, second] :
       {std::pair(paid, paid), {paid, nothing}, {paid, refused}, {nothing, paid}, {refused, paid}}) {
    SCOPED_TRACE(std::string(first) + second);
    EnterGame();
    api.calls.clear();
    for (bool isBusy : {false, true}) service->CompletePendingWin("w1", isBusy);
    Answer(0, first);
    Answer(1, second);
    service->CompletePendingWin("w1", true);
    Answer(paid);
    EXPECT_THAT(Take(), ElementsAre(R"(balance {"coin":50,"gem":0,"box":0,"chip":0})"));
  }
}

TEST_F(GameSyncServiceTest, TheServerSendsThePlayerAway) {
  service->SetForceLeave([this](std::string title, std::string content) {
    log.push_back(title + ": " + content);
    return Forever();
  });
  services.Speak("zh-CN");
  Play(R"([{"type":"force_leave_machine","title":{"En":"Closed","Sc":"关闭"},"content":"…"},
           {"type":"note","text":"lost"}])");
  EXPECT_THAT(Take(), ElementsAre("关闭: …"));

  service->SetLosePlace([this] { log.push_back("place lost"); });
  Play(R"([{"type":"force_leave_machine"}])");
  EXPECT_THAT(Take(), ElementsAre("place lost"));
}

}  // namespace
}  // namespace tidewheel::net
