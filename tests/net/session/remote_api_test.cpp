#include <gtest/gtest.h>

#include <cstring>

#include "core/data/cipher.h"
#include "net/calls/user_api.h"
#include "net/session/game_remote_api.h"
#include "net/session/game_remote_api_other.h"
#include "tests/net/fake_web.h"

namespace tidewheel::net {
namespace {

// The calls for game sessions, offers and players, as the server gets and answers them.
class RemoteApiTest : public testing::Test {
 protected:
  RemoteApiTest() {
    client->SetUrlBase("https://game");
    client->SetApiVersion(2);
    client->SetDefaultErrorHandler([this](const WebResponse&, bool) { ++dialogs; });
    events.Register("why", {*runner, [this] { ++refusals; }});
    status.IsBusy().Subscribe([this](bool is) { isBusy = is; }).EndWith(status);
  }

  Loop loop;
  FakeWeb web;
  SimulatedNetwork network;
  SystemStatus status{network};
  EventHandleMethodMap events;
  Owned<EventQueueRunner> runner = MakeOwned<EventQueueRunner>(events);
  Owned<EventQueueHttpClient> client = MakeOwned<EventQueueHttpClient>(*runner, status, web, nullptr);
  const CipherKeys keys = {.eDataKey = "TidewheelSample0123456789ABCDEFG"};
  Decryptor decryptor{keys};
  SessionLimits limits;
  GameRemoteApi game{*client, decryptor, limits};
  GameRemoteApiOther offers{*client, decryptor, {9}};
  UserApi users{*client};
  int dialogs = 0, refusals = 0;
  bool isBusy = false;
};

TEST_F(RemoteApiTest, HowEachCallIsSent) {
  const CostInfo cost = {.id = 3, .cost = {{"gem", 10}}};
  const std::string costText = R"({"id":3,"cost":{"gem":10}})";
  const Json records = Json::Array({Json::Object({{"id", 1}})});
  struct {
    std::function<void()> call;
    const char* api;
    WebFields fields;
    const char* how;  // the time-out, and whether it is busy, sent once, or quiet about errors
  } cases[] = {
      {[&] { game.EnterAsync("z1", "u1").Forget(); },
       "POST v2/game_sessions/enter",
       {{"game_zone_id", "z1"}, {"user_uuid", "u1"}},
       "90 busy"},
      {[&] {
         game.ConfirmAsync("s1", records, {{"feature", "f"}, {"confirm_infos", "old"}}).Forget();
       },
       "POST v2/game_sessions/s1/confirm",
       {{"confirm_infos", R"([{"id":1}])"}, {"feature", "f"}, {"_method", "PUT"}},
       "30 quiet"},
      {[&] {
         game.PerformAsync("s1", {.name = "move", .parameters = {{"x", "1"}}, .isBusy = false}).Forget();
       },
       "POST v2/game_sessions/s1/perform",
       {{"perform", "move"}, {"x", "1"}, {"_method", "PUT"}},
       "90 quiet"},
      {[&] { game.PerformAsync("s1", {.name = "pay", .isBusy = true, .isSentOnce = true}).Forget(); },
       "POST v2/game_sessions/s1/perform",
       {{"perform", "pay"}, {"_method", "PUT"}},
       "90 busy once"},
      {[&] { game.LeaveAsync("s1", "").Forget(); },
       "POST v2/game_sessions/s1/perform",
       {{"pending_confirm_infos", ""}, {"perform", "leave"}, {"_method", "PUT"}},
       "90 busy quiet"},
      {[&] { game.LeaveAsync("../../x?a=", "").Forget(); },
       "POST v2/game_sessions/..%2F..%2Fx%3Fa%3D/perform",
       {{"pending_confirm_infos", ""}, {"perform", "leave"}, {"_method", "PUT"}},
       "90 busy quiet"},
      {[&] { offers.GetDoubleWinGemCost(5, 70).Forget(); },
       "GET v2/double_win",
       {{"bet", "5"}, {"win", "70"}},
       "90 quiet"},
      {[&] { offers.DoubleWinAsync(cost).Forget(); },
       "POST v2/double_win",
       {{"chosen_cost", costText}},
       "90 busy once"},
      {[&] { offers.GetReFreeGemCost(5).Forget(); }, "GET v9/re_free", {{"bet", "5"}}, "90 quiet"},
      {[&] { offers.ReFreeAsync("s1", cost).Forget(); },
       "POST v9/re_free",
       {{"id", "s1"}, {"chosen_cost", costText}},
       "90 busy once"},
      {[&] { offers.GetReSpinGemCost(5).Forget(); }, "GET v9/re_spin", {{"bet", "5"}}, "90 quiet"},
      {[&] { offers.ReSpinAsync("s1", cost).Forget(); },
       "POST v9/re_spin",
       {{"id", "s1"}, {"chosen_cost", costText}},
       "90 busy once"},
      {[&] {
         users.GetBriefInfosAsync({"a1", "b2"}).Forget();
       },
       "GET v2/users/brief_info",
       {{"uuids", "[a1,b2]"}},
       "90 quiet"},
      {[&] { users.GetBriefInfosAsync({}).Forget(); },
       "GET v2/users/brief_info",
       {{"uuids", "[]"}},
       "90 quiet"},
  };
  web.answers = {{.failure = WebFailure::Network}};
  web.delay = 0.01;
  for (auto& c : cases) {
    web.sent.clear();
    dialogs = 0;
    c.call();
    std::string how = std::to_string(static_cast<int>(web.sent[0].request.timeout));
    if (isBusy) how += " busy";
    loop.Advance(4);
    if (web.sent.size() == 1) how += " once";
    if (!dialogs) how += " quiet";
    EXPECT_EQ(how, c.how) << c.api;

    const WebRequest& request = web.sent[0].request;
    std::string expected = std::string("https://game/api/") + std::strchr(c.api, 'v');
    const bool isGet = request.method == WebMethod::Get;
    EXPECT_EQ(request.url, isGet ? expected + "?" + WriteFields(c.fields) : expected);
    EXPECT_EQ(request.body, isGet ? "" : WriteFields(c.fields));
    EXPECT_EQ(isGet, c.api[0] == 'G');
  }
}

TEST_F(RemoteApiTest, WhatComesOfAnAnswer) {
  const std::string iv = "0123456789abcdef";
  const std::string hidden =
      core::ToBase64(iv) + "$" + core::ToBase64(core::Encrypt(R"({"batch":[7]})", keys.eDataKey, iv));
  struct {
    WebResponse answer;
    const char* content;
    bool isError;
    int refusals;
  } cases[] = {
      {{.status = 200, .body = R"({"events":[],"_data":")" + hidden + R"("})"},
       R"({"events":[],"batch":[7]})",
       false,
       0},
      {{.status = 200}, "null", false, 0},
      {{.status = 404, .body = R"({"events":[{"type":"why"}]})"}, "null", false, 5},
      {{.status = 500}, "null", true, 0},
      {{.failure = WebFailure::Timeout}, "null", true, 0},
  };
  for (auto& c : cases) {
    web.answers = {c.answer};
    refusals = 0;
    EXPECT_EQ(game.EnterAsync("z1", "u1").Value().content.Write(), c.content);
    EXPECT_EQ(game.PerformAsync("s1", {.name = "sync", .isBusy = true}).Value().content.Write(), c.content);
    EXPECT_EQ(offers.ReFreeAsync("s1", {}).Value().Write(), c.content);
    EXPECT_EQ(offers.ReSpinAsync("s1", {}).Value().Write(), c.content);
    ServerResponse confirmed = game.ConfirmAsync("s1", Json::Array(), {}).Value();
    EXPECT_EQ(confirmed.content.Write(), c.content);
    EXPECT_EQ(confirmed.isError, c.isError);
    EXPECT_EQ(refusals, c.refusals);
  }
  web.answers = {{.status = 200, .body = R"({"_data":"damaged"})"}};
  EXPECT_EQ(game.ConfirmAsync("s1", Json::Array(), {}).Status(), TaskStatus::Failed);
}

TEST_F(RemoteApiTest, PricesOfOffers) {
  events.Register("wait", {*runner, [] { return Forever(); }});
  const auto text = [](const IGameRemoteApiOther::Prices& prices) {
    return prices ? ToJson(*prices).Write() : "none";
  };
  const char* const price = R"([{"id":1,"cost":{"gem":10}}])";
  struct {
    WebResponse answer;
    const char* doubleWin;
    const char* reFree = nullptr;  // the same
  } cases[] = {
      {{.status = 200,
        .body =
            R"({"events":[{"type":"set_double_win_cost","cost":[{"id":1,"cost":{"gem":"10"}}]},{"type":"wait"}]})"},
       price,
       ""},
      {{.status = 200, .body = price}, "[]", price},
      {{.status = 200, .body = R"({"events":[]})"}, "[]"},
      {{.status = 404, .body = R"({"events":[{"type":"wait"}]})"}, "[]"},
      {{.status = 500}, "none"},
  };
  for (auto& c : cases) {
    web.answers = {c.answer};
    EXPECT_EQ(text(offers.GetDoubleWinGemCost(5, 70).Value()), c.doubleWin) << c.answer.body;
    const std::string reFree = c.reFree ? c.reFree : c.doubleWin;
    if (!reFree.empty()) EXPECT_EQ(text(offers.GetReFreeGemCost(5).Value()), reFree) << c.answer.body;
  }
  web.delay = 1;
  web.answers = {{.status = 404, .body = R"({"events":[{"type":"set_double_win_cost"}]})"}};
  auto prices = offers.GetDoubleWinGemCost(5, 70);
  loop.Advance(1.1);
  EXPECT_EQ(text(prices.Value()), "[]") << "a refusal that names them all the same";
  prices = offers.GetDoubleWinGemCost(5, 70);
  client->CancelPendingRequests();
  EXPECT_EQ(prices.Status(), TaskStatus::Cancelled);
}

}  // namespace
}  // namespace tidewheel::net
