#include "net/calls/event_queue_http_client.h"

#include <gmock/gmock.h>

#include "net/calls/server_calls.h"
#include "tests/net/fake_web.h"
#include "tests/net/logged.h"

namespace tidewheel::net {
namespace {

using testing::AllOf;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Not;
using testing::SizeIs;

struct FakeAnalytics : IAnalytics {
  void CustomEvent(const std::string& name, const Json& data) override {
    events.push_back(name + data.Write());
  }
  std::vector<std::string> events;
};

const WebResponse timeout = {.failure = WebFailure::Timeout}, cut = {.failure = WebFailure::Network};

class EventQueueHttpClientTest : public testing::Test {
 protected:
  EventQueueHttpClientTest() {
    client->SetUrlBase("https://game");
    client->SetApiVersion(2);
    client->SetDefaultErrorHandler([this](const WebResponse&, bool) { log.push_back("dialog"); });
    map.Register("note", {*runner, [this](const Json& event) { log.push_back(event["text"].Text()); }});
    map.Register("wait", {*runner, [] { return Forever(); }});
    status.IsBusy().Subscribe([this](bool isBusy) { busy = isBusy; }).EndWith(status);
  }
  RunFromServerCallbacks Callbacks() {
    return RunFromServerCallbacks()
        .OnSucceeded([this] { log.push_back("succeeded"); })
        .OnSucceededEventsCompleted([this] { log.push_back("completed"); })
        .OnFailed([this] { log.push_back("failed"); })
        .OnError([this] { log.push_back("error"); });
  }
  std::vector<std::string> Take() { return std::exchange(log, {}); }

  Loop loop;
  std::vector<std::string> log;
  bool busy = false;
  FakeWeb web;
  FakeAnalytics analytics;
  SimulatedNetwork network;
  SystemStatus status{network};
  EventHandleMethodMap map;
  Owned<EventQueueRunner> runner = MakeOwned<EventQueueRunner>(map);
  Owned<EventQueueHttpClient> client = MakeOwned<EventQueueHttpClient>(*runner, status, web, &analytics);
};

TEST_F(EventQueueHttpClientTest, HowRequestsTravel) {
  WebFields fields = {{"name", "a b&c"}, {"_method", "own"}};
  struct {
    RunFromServerRequest request;
    const char *url, *body;
  } cases[] = {
      {{.api = "clubs", .isBusy = true}, "https://game/api/v2/clubs", ""},
      {{.api = "clubs", .parameters = fields, .isBusy = true},
       "https://game/api/v2/clubs?name=a%20b%26c&_method=own",
       ""},
      {{.api = "/clubs", .httpMethod = "POST", .parameters = fields, .isBusy = true},
       "https://game/api/v2//clubs",
       "name=a%20b%26c&_method=own"},
      {{.api = "clubs", .httpMethod = "put", .parameters = fields, .isBusy = true},
       "https://game/api/v2/clubs",
       "name=a%20b%26c&_method=PUT"},
      {{.api = "clubs", .httpMethod = "DELETE", .isBusy = true, .overrideApiVersion = 1},
       "https://game/api/v1/clubs",
       "_method=DELETE"},
  };
  for (auto& c : cases) {
    client->RunFromServerAsync(c.request).Forget();
    const WebRequest& sent = web.sent.back().request;
    EXPECT_EQ(sent.url, c.url);
    EXPECT_EQ(sent.body, c.body);
    EXPECT_EQ(sent.method, c.request.httpMethod == "GET" ? WebMethod::Get : WebMethod::Post);
    EXPECT_EQ(sent.timeout, 90);
  }
  client->SetApiUrlBase("http://own/api");
  client->RunFromServerAsync({.api = "clubs", .isBusy = true}).Forget();
  EXPECT_EQ(web.sent.back().request.url, "http://own/api/clubs");
}

TEST_F(EventQueueHttpClientTest, WhatIsSentAgain) {
  struct {
    std::vector<WebResponse> answers;
    bool isSentOnce;
    size_t sent;
    std::vector<std::string> analytics;
  } cases[] = {
      {{cut, {.status = 502}, {.status = 504}, {.status = 200}}, false, 4, {}},
      {{{.status = 503}},
       false,
       6,
       {R"(game_sessions//enter_503{"https://game/api/v2/game_sessions/12/enter":0})", "503null"}},
      {{{.status = 500}},
       false,
       1,
       {R"(game_sessions//enter_500{"https://game/api/v2/game_sessions/12/enter":0})", "500null"}},
      {{{.status = 404}}, false, 1, {}},
      {{timeout},
       false,
       1,
       {R"(game_sessions//enter_TimeOut_30{"https://game/api/v2/game_sessions/12/enter":0})"}},
      {{cut}, true, 1, {}},  // perhaps the server has acted
  };
  for (auto& c : cases) {
    web.answers = {c.answers.begin(), c.answers.end()};
    web.sent.clear();
    analytics.events.clear();
    Task<bool> call = client->RunFromServerAsync(
        {.api = "game_sessions/12/enter", .isBusy = true, .isSentOnce = c.isSentOnce, .timeoutSeconds = 30});
    loop.Advance(5);
    EXPECT_EQ(call.Status(), TaskStatus::Done);
    EXPECT_EQ(call.Value(), c.answers.back().status == 200);
    ASSERT_THAT(web.sent, SizeIs(c.sent));
    EXPECT_NEAR(web.sent.back().at - web.sent.front().at, 0.5 * (c.sent - 1), 0.1);
    EXPECT_EQ(analytics.events, c.analytics);
  }
}

TEST_F(EventQueueHttpClientTest, SlowRetriesAreFewer) {
  web.answers = {{.status = 503}};
  web.delay = 2;
  client->RunFromServerAsync({.api = "clubs", .isBusy = true}, Callbacks()).Forget();
  loop.Advance(20);
  EXPECT_THAT(web.sent, SizeIs(4));
  EXPECT_THAT(Take(), ElementsAre("dialog", "error"));
}

TEST_F(EventQueueHttpClientTest, WhatBecomesOfAnAnswer) {
  const char* events = R"({"events":[{"type":"note","text":"a"},{"type":"note","text":"b"}]})";
  struct {
    WebResponse answer;
    std::vector<std::string> log;
  } cases[] = {
      {{.status = 200, .body = events}, {"succeeded", "a", "b", "completed"}},
      {{.status = 404, .body = events}, {"a", "b", "failed"}},
      {{.status = 404, .body = R"({"events":[{"type":"wait"}]})"}, {"failed"}},
      {{.status = 500, .body = events}, {"dialog", "error"}},
      {timeout, {"dialog", "error"}},
      // Not what was agreed on
      {{.status = 200}, {"succeeded", "completed"}},
      {{.status = 200, .body = "<html>"}, {"succeeded", "completed"}},
      {{.status = 200, .body = "[1]"}, {"succeeded", "completed"}},
      {{.status = 200, .body = R"({"events":null})"}, {"succeeded", "completed"}},
      {{.status = 200, .body = R"({"events":"none"})"}, {"succeeded", "completed"}},
  };
  for (auto& c : cases) {
    web.answers = {c.answer};
    Task<bool> call = client->RunFromServerAsync({.api = "clubs", .isBusy = true}, Callbacks());
    EXPECT_EQ(call.Status(), TaskStatus::Done) << c.answer.body;
    EXPECT_EQ(Take(), c.log) << c.answer.body;
  }
}

TEST_F(EventQueueHttpClientTest, ASuccessWithoutWhatWasAskedForIsARefusal) {
  const std::pair<const char*, std::vector<std::string>> cases[] = {
      {R"({"events":[{"type":"note","text":"here it is"}]})", {"here it is"}},
      {R"({"events":[{"type":"error"}]})", {"no"}},
      {R"({"events":[]})", {"dialog"}},
      {"", {"dialog"}}};
  map.Register("error", {*runner, [this] { log.push_back("no"); }});
  for (const auto& [body, heard] : cases) {
    web.answers = {{.status = 200, .body = body}};
    const ServerCall call =
        RunFromServer(*client, {.api = "x", .isBusy = true, .tellsOfRefusal = true, .brings = "note"});
    EXPECT_EQ(call.played.Value(), heard.front() == "here it is");
    EXPECT_EQ(Take(), heard) << body;
  }
}

TEST_F(EventQueueHttpClientTest, ARefusedRepeatIsAQuestion) {
  const WebResponse refusal = {.status = 422, .body = R"({"events":[{"type":"note","text":"refused"}]})"},
                    explained = {.status = 422, .body = R"({"events":[{"type":"render_error"}]})"},
                    unsent = {.failure = WebFailure::Network, .isUnsent = true},
                    empty = {.status = 200, .body = R"({"events":[]})"};
  const std::vector<std::string> refused = {"refused", "failed"}, unanswered = {"dialog", "error"},
                                 done = {"succeeded", "completed"};
  map.Register("render_error", {*runner, [this] { log.push_back("full until noon"); }});
  struct {
    std::string method;
    std::vector<WebResponse> answers;
    std::optional<bool> found;
    std::vector<std::string> log;
  } cases[] = {
      {"POST", {cut, refusal}, std::nullopt, unanswered},
      {"POST", {cut, refusal}, true, done},
      {"POST", {cut, refusal}, false, refused},
      {"POST", {{.status = 502}, refusal}, std::nullopt, unanswered},
      {"POST", {cut, empty}, std::nullopt, unanswered},
      {"POST", {cut, empty}, false, done},
      {"POST", {{.status = 503}, explained}, std::nullopt, unanswered},
      {"POST", {{.status = 503}, explained}, true, done},
      {"POST", {timeout}, true, done},
      {"POST", {timeout}, false, unanswered},
      // No earlier try can have counted
      {"POST", {refusal}, true, refused},
      {"POST", {unsent, refusal}, true, refused},
      {"GET", {cut, refusal}, true, refused},
  };
  for (auto& c : cases) {
    web.answers = {c.answers.begin(), c.answers.end()};
    auto ask = [&c]() -> Task<std::optional<bool>> {
      co_await Seconds(1);
      co_return c.found;
    };
    const ServerCall call = RunFromServer(*client, {.api = "clubs", .httpMethod = c.method, .isBusy = true},
                                          Callbacks().OnUnclear(ask));
    loop.Advance(2);
    EXPECT_EQ(Take(), c.log) << c.method << c.answers.size();
    EXPECT_EQ(call.played.Value(), c.log == done);
  }
  for (const WebResponse& again : {refusal, explained}) {
    web.answers = {cut, again};
    const Task<ServerResponse> answer =
        client->GetResponseAsync({.api = "clubs", .httpMethod = "POST", .isBusy = true});
    loop.Advance(1);
    EXPECT_EQ(answer.Value().isError, again.body == refusal.body);
    EXPECT_THAT(Take(), ElementsAre(answer.Value().isError ? "dialog" : "full until noon"));
  }
}

TEST_F(EventQueueHttpClientTest, CallbacksOfItsOwn) {
  web.answers = {{.status = 500}};
  Owned<Scoped> window = MakeOwned<Scoped>();
  auto send = [&] {
    Scope::Enter enter(window->GetScope());
    auto callbacks = RunFromServerCallbacks()
                         .OverrideErrorHandle([this] { log.push_back("own dialog"); })
                         .OnErrorOrFailed([this] { log.push_back("first"); })
                         .OnError([this] { log.push_back("second"); });
    client->RunFromServerAsync({.api = "clubs", .isBusy = true}, callbacks).Forget();
  };
  send();
  EXPECT_THAT(Take(), ElementsAre("own dialog", "first", "second"));
  web.delay = 1;
  send();
  const Owned<Scoped> entrance = MakeOwned<Scoped>();
  {
    Scope::Enter enter(entrance->GetScope());
    RunFromServer(*client, {.api = "clubs", .isBusy = true}, Quietly());
  }
  entrance->EndScope();
  window = {};  // somebody still has to tell the player, if he has asked for it
  loop.Advance(1.1);
  EXPECT_THAT(Take(), ElementsAre("dialog"));
}

// It may ask again and again. Whatever else comes with the words counts each time.
TEST_F(EventQueueHttpClientTest, WhatTheGameAsksByItselfTellsTheSameWordsOnce) {
  map.Register("render_error",
               {*runner, [this](const Json& event) { log.push_back(event["content"].Text()); }});
  const auto refusal = [](const char* words) -> WebResponse {
    return {.status = 403,
            .body = fmt::format(
                R"({{"events":[{{"type":"render_error","content":"{}"}},{{"type":"note","text":"money"}}]}})",
                words)};
  };
  auto ask = [&](const char* words, bool isBusy = false) {
    web.answers = {refusal(words)};
    RunFromServer(*client, {.api = "x", .isBusy = isBusy}, Quietly());
    return Take();
  };
  auto get = [&](const char* words, bool isBusy = false) {
    web.answers = {refusal(words)};
    EXPECT_TRUE(client->GetResponseAsync({.api = "x", .isBusy = isBusy}, false).Value().explanation);
    return Take();
  };
  const auto all = [](const char* words) { return ElementsAre(words, "money"); };
  EXPECT_THAT(ask("closed"), all("closed"));
  EXPECT_THAT(ask("closed"), ElementsAre("money"));
  EXPECT_THAT(get("closed"), ElementsAre("money"));
  EXPECT_THAT(get("until noon"), all("until noon"));
  EXPECT_THAT(ask("until noon"), ElementsAre("money"));
  web.answers = {{.status = 200, .body = refusal("closed").body}};  // some refuse so
  RunFromServer(*client, {.api = "x", .isBusy = false}, Quietly());
  EXPECT_THAT(Take(), ElementsAre("money"));
  EXPECT_THAT(ask("closed", true), all("closed")) << "he has asked for it";
  EXPECT_THAT(get("closed", true), all("closed"));

  web.answers = {refusal("a seat is free")};
  RunFromServer(*client, {.api = "x", .isBusy = false}, Quietly().On("render_error", [] {}));
  EXPECT_THAT(Take(), ElementsAre("money"));
  EXPECT_THAT(ask("a seat is free"), all("a seat is free")) << "nobody has read it yet";
}

TEST_F(EventQueueHttpClientTest, CancelledCallsAreSilent) {
  web.answers = {{.status = 503}};
  Task<bool> call = client->RunFromServerAsync({.api = "clubs", .isBusy = true}, Callbacks());
  const Task<bool> hasRun = RunFromServer(*client, {.api = "clubs", .isBusy = false}).played;
  const auto asked = AskAsync<Json>(*client, {.api = "clubs", .isBusy = false}, "clubs");
  const CancelSource other;
  RunFromServer(*client, {.api = "clubs", .isBusy = false}, Callbacks(), other.Token());
  EXPECT_TRUE(busy);  // waits for the first retry
  other.Cancel();
  client->CancelPendingRequests();
  EXPECT_FALSE(busy);
  EXPECT_EQ(call.Status(), TaskStatus::Cancelled);
  EXPECT_EQ(hasRun.Status(), TaskStatus::Cancelled);
  EXPECT_EQ(asked.Status(), TaskStatus::Cancelled);
  web.answers = {{.status = 200}};
  RunFromServer(*client, {.api = "clubs", .isBusy = true}, Callbacks());
  loop.Advance(5);
  EXPECT_THAT(web.sent, SizeIs(5));
  EXPECT_THAT(Take(), ElementsAre("succeeded", "completed"));
}

struct Server {
  std::string name;
};
BOOST_DESCRIBE_STRUCT(Server, (), (name))

TEST_F(EventQueueHttpClientTest, AnswersThatAreRecords) {
  struct {
    WebResponse answer;
    const char* name;
    std::vector<std::string> log;
  } cases[] = {
      {{.status = 200, .body = R"([{"name":"a"},{"name":"b"}])"}, "ab", {}},
      {{.status = 200}, nullptr, {}},
      {{.status = 404, .body = R"({"events":[{"type":"note","text":"refused"}]})"}, nullptr, {"refused"}},
      {{.status = 500}, nullptr, {"dialog"}},
  };
  for (auto& c : cases) {
    web.answers = {c.answer};
    std::optional<std::vector<Server>> servers =
        GetObjectAsync<std::vector<Server>>(*client, {.api = "session", .isBusy = true}).Value();
    ASSERT_EQ(servers.has_value(), c.name != nullptr);
    if (servers) EXPECT_EQ((*servers)[0].name + (*servers)[1].name, c.name);
    EXPECT_EQ(Take(), c.log);
  }
  web.answers = {{.status = 500}};
  EXPECT_FALSE(GetObjectAsync<Server>(*client, {.api = "session", .isBusy = true}, false).Value());
  EXPECT_THAT(Take(), IsEmpty());
  web.answers = {{.status = 200, .body = "<html>"}};
  EXPECT_EQ(GetObjectAsync<Server>(*client, {.api = "session", .isBusy = true}).Status(), TaskStatus::Failed);
}

TEST_F(EventQueueHttpClientTest, WhatOneEventOfAnAnswerTells) {
  struct {
    WebResponse answer;
    const char* name;
    std::vector<std::string> log;
  } cases[] = {
      {{.status = 200, .body = R"({"events":[{"type":"server","name":"a"},{"type":"note","text":"later"}]})"},
       "a",
       {"known: a", "later"}},
      {{.status = 200, .body = R"({"events":[{"type":"server","name":"a"},{"type":"wait"}]})"},
       "a",
       {"known: a"}},
      {{.status = 200, .body = R"({"events":[{"type":"note","text":"other"}]})"},
       nullptr,
       {"other", "unknown"}},
      {{.status = 200, .body = R"({"events":[{"type":"server","name":[1]}]})"}, nullptr, {"unknown"}},
      {{.status = 404, .body = R"({"events":[{"type":"note","text":"refused"}]})"},
       nullptr,
       {"refused", "unknown"}},
      {{.status = 500}, nullptr, {"dialog", "unknown"}},
  };
  map.Register("server", {*runner, [this] { log.push_back("the app's"); }});
  auto ask = [this]() -> Task<> {
    const std::optional<Server> server =
        co_await AskAsync<Server>(*client, {.api = "x", .isBusy = true}, "server");
    log.push_back(server ? "known: " + server->name : "unknown");
  };
  web.delay = 1;
  for (auto& c : cases) {
    web.answers = {c.answer};
    ask().Forget();
    loop.Advance(1.1);
    EXPECT_EQ(Take(), c.log) << c.answer.body;
  }
}

TEST_F(EventQueueHttpClientTest, ACallIsDoneBeforeItsEventsRunAndWhateverBecomesOfThem) {
  struct {
    WebResponse answer;
    std::vector<std::string> log;
  } cases[] = {
      {{.status = 200, .body = R"({"events":[{"type":"note","text":"a"}]})"}, {"done 1", "a", "played 1"}},
      {{.status = 200, .body = R"({"events":[{"type":"note","text":"a"},{}]})"}, {"done 1", "a", "played 1"}},
      {{.status = 404, .body = R"({"events":[{"type":"note","text":"a"}]})"}, {"a", "done 0", "played 0"}},
      {{.status = 500}, {"dialog", "done 0", "played 0"}},
  };
  auto play = [this]() -> Task<> {
    const ServerCall call = RunFromServer(*client, {.api = "x", .isBusy = true});
    log.push_back(fmt::format("done {:d}", co_await call.done));
    log.push_back(fmt::format("played {:d}", co_await call.played));
  };
  web.delay = 1;
  for (auto& c : cases) {
    web.answers = {c.answer};
    play().Forget();
    loop.Advance(1.1);
    EXPECT_EQ(Take(), c.log) << c.answer.body;
  }
}

TEST_F(EventQueueHttpClientTest, NoCredentialsInTheLog) {
  Logged logged;
  web.answers = {{.status = 200, .body = R"({"events":[{"type":"sign_up","id_token":"S1","name":"Ann"}]})"}};
  client
      ->RunFromServerAsync(
          {.api = "session",
           .httpMethod = "POST",
           .parameters = {{"email", "ann@x"}, {"password", "S2"}, {"info", R"({"access_token":"S3"})"}},
           .isBusy = true})
      .Forget();
  EXPECT_THAT(logged.lines, AllOf(HasSubstr("Ann"), HasSubstr("unhandled event </color>sign_up")));
  for (const char* secret : {"S1", "S2", "S3", "ann@x"}) EXPECT_THAT(logged.lines, Not(HasSubstr(secret)));
}

}  // namespace
}  // namespace tidewheel::net
