/*
 * Tests the server from outside, with a client in the same process and on the same loop, and from
 * inside through its scripts and its list of received calls. Most tests begin with Start, which
 * can be called again to see what outlives a restart on the same folder. Others lay files into the
 * folder first, or build a server with options of their own. A status of 0 stands for a call whose
 * answer never came.
 */
#include "server/server.h"

#include <gmock/gmock.h>

#include "tests/engine/platform/temporary_folder.h"
#include "tests/server/client.h"
#include "tests/server/house.h"

namespace tidewheel::server {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

class ServerTest : public testing::Test {
 protected:
  // Ends the server, if there is one, and starts it on the same folder.
  void Start() {
    // The old server must be gone before the new one opens the same folder and asks for the same
    // port.
    server.reset();
    server.emplace(Options{.data = folder.path, .seed = 1, .takesScripts = true});
    // A new client is made and signed in only if there is none or the address has changed, so an
    // ordinary restart also tests that the old sign-in holds.
    if (client && client->url == server->Url()) return;  // its cookie is still good
    client.emplace(server->Url()).SignIn();
  }
  void EndAndForget() {
    // The server ends before its folder is emptied under it. The client goes too, because its
    // sign-in is forgotten with the folder, and Start then makes a new one.
    server.reset();
    client.reset();
    folder.Clear();
  }

  WebResponse Enter() { return client->Post("/api/v2/game_sessions/enter", "game_zone_id=121&user_uuid=a1"); }
  WebResponse Put(const std::string& path, const std::string& fields) {
    // The call goes out as a POST, and the field at its end makes the server take it as a PUT.
    return client->Post("/api/v2/" + path, fields + "&_method=PUT");
  }

  static std::vector<int64_t> Ids(const Json& batch) {
    std::vector<int64_t> ids;
    for (Json result : batch) ids.push_back(result["id"].Integer());
    return ids;
  }
  static std::vector<std::string> Types(const Json& answer) {
    std::vector<std::string> types;
    for (Json event : answer["events"]) types.push_back(event["type"].Text());
    return types;
  }

  // The client is destroyed first, then the server, the loop and last the folder, so each goes
  // before what it uses.
  TemporaryFolder folder;
  Loop loop;
  std::optional<Server> server;
  std::optional<Client> client;
};

TEST_F(ServerTest, ReadsWhatClientsSend) {
  Start();
  server->SetTime(1'700'000'000);
  // The method can be replaced from a body but not from a query, and the last of several values
  // wins, even an empty one. A path without a version is kept whole and gets version 0. In a query
  // "+" is a space and "%2B" a plus, so "a%26b+c%2B" reads as "a&b c+".
  struct {
    const char *method, *target, *body, *call;
  } cases[] = {
      {"GET", "/api/v2/session?locale=zh-CN&device_id=a%26b+c%2B", "",
       R"(["GET","session",2,{"locale":"zh-CN","device_id":"a&b c+"}])"},
      {"POST", "/api/v13//session", "a=&b&_method=&=c",
       R"(["","session",13,{"a":"","b":"","_method":"","":"c"}])"},
      {"POST", "/api/v2/game_sessions/s%201/confirm/", "_method=PUT&_method=DELETE",
       R"(["DELETE","game_sessions/s 1/confirm",2,{"_method":"DELETE"}])"},
      {"GET", "/api/v2/session?_method=PUT", "", R"(["GET","session",2,{"_method":"PUT"}])"},
      {"GET", "/session", "", R"(["GET","/session",0,{}])"},
      {"GET", "/api/session/x", "", R"(["GET","/api/session/x",0,{}])"},
  };
  for (auto& c : cases) {
    std::string(c.method) == "GET" ? client->Get(c.target) : client->Post(c.target, c.body);
    // The newest call is the one just made, as each call is answered before the next is sent.
    Call call = server->Received().back();
    EXPECT_EQ(Json::Array({call.method, call.path, call.version, call.fields}).Write(), c.call);
    EXPECT_EQ(call.time, 1'700'000'000);
  }
}

TEST_F(ServerTest, RefusesWhatIsBroken) {
  Start();
  // This opens session s121, so the cases below that name it fail for what they carry and not for
  // lack of a session. Session s2 was never opened and gives 404.
  Enter();
  struct {
    const char *path, *body;
    int status;
  } cases[] = {
      {"/api/v2/session", "a=%4", 400},
      {"/api/v2/session", "device_id=a%20phone&pending_confirm_infos={", 200},  // or he would never get in
      {"/api/v2/%x0", "", 400},
      {"/api/v2/game_sessions/enter", "", 400},
      {"/api/v2/game_sessions/enter", "game_zone_id=../1", 404},
      {"/api/v2/game_sessions/s2/confirm", "_method=PUT&confirm_infos=[]", 404},
      {"/api/v2/game_sessions/s121/confirm", "_method=PUT&confirm_infos=[", 400},
      {"/api/v2/game_sessions/s121/confirm", "_method=PUT&confirm_infos=[7,{},{\"id\":{}},null]", 200},
      {"/api/v2/game_sessions/s121/perform", "_method=PUT", 400},
      {"/api/v2/game_sessions/s121/perform", "_method=PUT&perform=fly", 404},
      {"/api/v2/transfers", "to_id=42&gems=-9223372036854775808", 422},
      {"/api/v2/transfers", "to_id=42&gems=9223372036854775807", 422},
      {"/script", "{\"anwser\":503}", 400},
      {"/script", "{\"answer\":7}", 400},
  };
  for (auto& c : cases) EXPECT_EQ(client->Post(c.path, c.body).status, c.status) << c.path << ' ' << c.body;
  // These are sent as raw bytes because a proper client would not write them. The second announces
  // a body that never comes, and must be refused by its length alone. The paths with ".." must not
  // lead out to a file.
  struct {
    const char *bytes, *answer;
  } raw[] = {
      {"no request at all\r\n\r\n", "HTTP/1.1 400 Bad Request"},
      {"POST / HTTP/1.1\r\nContent-Length: 99999999\r\n\r\n", "HTTP/1.1 400 Bad Request"},
      {"PUT /api/v2/session HTTP/1.1\r\n\r\n", "HTTP/1.1 405 Method Not Allowed"},
      {"GET /api/v2/../../server.db HTTP/1.1\r\n\r\n", "HTTP/1.1 401 Unauthorized"},
      {"GET /content/../settings.json HTTP/1.1\r\n\r\n", "HTTP/1.1 404 Not Found"},
  };
  for (auto& c : raw) EXPECT_EQ(client->SendRaw(c.bytes), c.answer);
  // The limit on a body lies between these two lengths: the shorter is taken as usual, and the
  // longer gets 413 and not the 400 of a broken request.
  for (auto [length, status] : {std::pair(16'000, 200), {17'000, 413}})
    EXPECT_EQ(client->Post("/api/v2/session", "device_id=" + std::string(length, 'x')).status, status);
}

TEST_F(ServerTest, KnowsTheLastHundredNamesThatItWasCalledBy) {
  Start();
  auto names = [&] { return server->Script(Json::Parse(R"({"shared":"hosts"})"))["shared"]; };
  // The own name is the host and port after the last slash of the address. The path is the part of
  // the cable's address that stays the same whichever host is named.
  const std::string own = client->url.substr(client->url.rfind('/') + 1),
                    path = client->cableUrl.substr(client->cableUrl.find("/cable/"));
  client->Get("/api/v2/session");
  ASSERT_FALSE(names()[own].IsNone());
  // The own name was the newest before this. A hundred others, house0 to house99, fill the list
  // and push it out, so the size stays at 100. The next ordinary call brings it back.
  for (int i = 0; i < 100; ++i)
    client->SendRaw(fmt::format("GET {} HTTP/1.1\r\nHost: house{}\r\n\r\n", path, i));
  EXPECT_EQ(names().Size(), 100u);
  EXPECT_TRUE(names()[own].IsNone());
  client->Get("/api/v2/session");
  EXPECT_FALSE(names()[own].IsNone());
}

TEST_F(ServerTest, SignsIn) {
  Start();
  server->SetTime(1'700'000'000);
  EXPECT_EQ(Json::Parse(client->Get("/api/v2/session").body)["servers"][0]["url"].Text(), server->Url());
  // The time must be the first event, while the order to load the lobby may stand anywhere after
  // it.
  Json events = Json::Parse(client->Post("/api/v2/session", "device_id=a%20phone").body)["events"];
  EXPECT_EQ(events[0].Write(), R"({"type":"sync_server_time","time":1700000000})");
  EXPECT_THAT(events.Write(), testing::HasSubstr(R"({"type":"load_scene","scene":"Lobby"})"));
}

// From the first results to the last confirmation, over restarts, lost answers and a call that fails
// half-way.
TEST_F(ServerTest, KeepsAGameSession) {
  Start();
  const std::string url = server->Url();
  Json entered = Client::Decrypt(Enter());
  EXPECT_THAT(Types(entered), ElementsAre("last_confirmed", "load_scene", "set_game_session_id",
                                          "set_double_win_symbol", "initialize_bet", "connect_cable"));
  EXPECT_EQ(entered["events"][2]["id"].Text(), "s121");
  std::vector<int64_t> ids = Ids(entered["batch"]);
  ASSERT_EQ(ids.size(), 20u);
  ASSERT_TRUE(std::is_sorted(ids.begin(), ids.end()));

  // Confirms the results from one place in the first batch up to but without another. What is
  // added at the end can ask for more results.
  auto confirm = [&](size_t from, size_t to, const std::string& more = "") {
    Json records = Json::Array();
    for (size_t i = from; i < to; ++i) records.Append(Json::Object({{"id", ids[i]}, {"bet", 10000}}));
    return Put("game_sessions/s121/confirm", "confirm_infos=" + records.Write() + more);
  };
  // After this 9 of the 20 results are left. New ones are dealt only when the call says which is
  // the last that the client holds.
  EXPECT_TRUE(Client::Decrypt(confirm(0, 11))["batch"].IsNone()) << "nobody asked for results";
  // The records are good but the last field is not. The call must leave nothing behind, or result
  // 19 would count as confirmed and the numbers below would not fit.
  EXPECT_EQ(confirm(19, 20, "&max_cache_id=x").status, 400);
  // The server does the work and then drops the line, so the client cannot know that results 11
  // and 12 were taken.
  server->Add({.on = "confirm", .cut = Cut::after});
  EXPECT_EQ(confirm(11, 13, "&max_cache_id=" + std::to_string(ids.back())).status, 0);

  // The client repeats the same confirmation to a restarted server. It must not count twice, yet
  // must bring the new results that were lost with the first answer.
  Start();
  EXPECT_EQ(server->Url(), url);
  Json more = Client::Decrypt(confirm(11, 13, "&max_cache_id=" + std::to_string(ids.back())))["batch"];
  ASSERT_EQ(more.Size(), 13u) << "seven are left, and twenty are kept ready";
  EXPECT_GT(Ids(more)[0], ids.back());

  // A confirmation can also arrive with the sign-in. The client is told to clear its own copy, so
  // that it does not send it again.
  const std::string pending =
      Json::Object({{"session_id", "s121"},
                    {"confirm_infos", Json::Array({Json::Object({{"id", ids[13]}, {"bet", 10000}})})}})
          .Write();
  EXPECT_THAT(
      Types(Json::Parse(
          client->Post("/api/v2/session", "device_id=a%20phone&pending_confirm_infos=" + pending).body)),
      testing::Contains("clear_pending_confirm_infos"));
  EXPECT_THAT(
      Types(Json::Parse(Put("game_sessions/s121/perform", "perform=leave&pending_confirm_infos=").body)),
      ElementsAre("load_scene", "sync_balance_values", "sync_level_values", "connect_cable"));
  entered = Client::Decrypt(Enter());
  // Result 13, confirmed during the sign-in, is now the last one, and the batch goes on with 14.
  // Of the 20 kept ready one is used up, and entering alone does not refill them, so 19 remain.
  EXPECT_EQ(entered["events"][0]["data"]["id"].Integer(), ids[13]);
  EXPECT_EQ(Ids(entered["batch"])[0], ids[14]);
  EXPECT_EQ(entered["batch"].Size(), 19u);
}

TEST_F(ServerTest, DoesNoMoreThanItMustWhereTheHouseIsStrict) {
  House house;
  house.Write("strict.json", "true");
  // Built here and not by Start, because it needs the content of the strict house.
  server.emplace(Options{.data = folder.path, .content = house.path, .seed = 1});
  client.emplace(server->Url()).SignIn();
  auto types = [](const WebResponse& answer) { return Types(Json::Parse(answer.body)); };
  EXPECT_THAT(types(client->Get("/api/v2/inventory")), ElementsAre("sync_inventory_data"));

  const auto found = [&] { return client->Post("/api/v2/conversations", "user_ids=[7]").status; };
  // The first call is carried out though its answer is lost, so the repeated one is refused with
  // 422. Signing in, below, must work again after the same loss, or the player would be locked
  // out.
  server->Add({.on = "conversations", .cut = Cut::after});
  EXPECT_EQ(found(), 0);
  EXPECT_EQ(found(), 422);
  const auto signedIn = [&] { return client->Post("/api/v2/session", "device_id=a%20phone").status; };
  server->Add({.on = "session", .cut = Cut::after});
  EXPECT_EQ(signedIn(), 0);
  EXPECT_EQ(signedIn(), 200);

  Listener listener(*client);
  EXPECT_THAT(listener.Next(), HasSubstr("welcome"));
  listener.Subscribe("PlayerChannel");
  EXPECT_THAT(listener.Next(), HasSubstr("confirm_subscription"));
  // The answer itself carries no events, because the conversations come over the cable to the
  // subscribed listener.
  EXPECT_THAT(types(client->Get("/api/v2/conversations")), ElementsAre());
  EXPECT_THAT(listener.Next(), HasSubstr("render_conversations"));  // and nothing before it
}

// As a power cut may leave it: the game must not stay shut for good.
TEST_F(ServerTest, StartsWhenWhatItKeptIsDamaged) {
  Start();
  // The server is ended before the file is read, so that the copy is of a database no longer in
  // use.
  server.reset();
  const std::string whole = *folder.Read("server.db");
  // The first is damaged from its first byte. The second keeps its first 4096 bytes and its full
  // size, so the damage begins only further in.
  for (const std::string& damaged :
       {std::string(5000, 'x'), whole.substr(0, 4096) + std::string(whole.size() - 4096, 'x')}) {
    EndAndForget();
    folder.Write("server.db", damaged);
    Start();
    EXPECT_EQ(Enter().status, 200);
    // The damaged file must be set aside unchanged under another name. Compared as a bool, a
    // mismatch does not print the whole content.
    EXPECT_TRUE(folder.Read("server.db.damaged") == damaged);
  }
}

TEST_F(ServerTest, TakesAnotherPortWhenItsOwnIsTaken) {
  Start();
  const std::string first = server->Url();
  server->Script(Json::Parse(R"({"shared":"line","set":{"first_port":null}})"));  // as it once was
  server.reset();
  TemporaryFolder elsewhere;
  const auto port = static_cast<uint16_t>(std::stoi(first.substr(first.rfind(':') + 1)));
  // Holds the port for the rest of the test, so the server under test cannot get it back.
  const Server other({.data = elsewhere.path, .port = port});
  // The second start shows that the first address is still remembered after a run on another port.
  // The player must keep his id even where a new address makes Start sign in with a new client.
  for (int twice = 0; twice < 2; ++twice) {
    Start();
    EXPECT_NE(server->Url(), first);
    EXPECT_EQ(server->FirstUrl(), first);
    EXPECT_EQ(client->id, 1001);
  }
  // A port that is asked for by number is not exchanged for another: if it is taken, the server
  // does not start.
  EXPECT_THROW(Server({.data = elsewhere.path + "/b", .port = port}), std::system_error);
}

TEST_F(ServerTest, GivesTheFirstDeviceWhatItsLonePlayerHad) {
  // An older state with one player and no devices. The first to sign in must inherit it: result 90
  // is the last confirmed, no results are left over, so the next dealt is 91, and the 77 coins are
  // still there.
  folder.Write("server.json",
               R"({"last_ids":{"result":90},"player":{"balance":{"coin":77}},"sessions":{"s121":{
      "zone":121,"game":"lucky_harbor","currency":"coin","results":[],"booked":[],"bet":0,"pending_win":0,"paid_win":0,
      "last":{"id":90,"initial_layout":[]}}}})");
  Start();
  const Json entered = Client::Decrypt(Enter());
  EXPECT_EQ(entered["events"][0]["data"]["id"], 90);
  EXPECT_EQ(entered["batch"][0]["id"], 91);
  EXPECT_EQ(server->Script(Json::Object({{"kept", "player"}}))["kept"]["balance"]["coin"], 77);
}

TEST_F(ServerTest, DoesWhatAScriptSays) {
  // The answers are the statuses of one call after another, and a null text leaves the body
  // unchecked. The last field tells whether the call took effect in spite of the script. Without a
  // body of its own a scripted answer has an empty list of events. The last script matches no
  // call, since "nter" is only a part of a name.
  struct {
    const char* script;
    std::vector<int> answers;
    const char* text;
    double seconds;
    bool acts;
  } cases[] = {
      {R"({"on":"enter","answer":503,"times":2})", {503, 503}, R"({"events":[]})", 0, false},
      {R"({"on":"game_sessions/enter","answer":200,"body":"no JSON"})", {200}, "no JSON", 0, false},
      {R"({"answer":460,"body":{"events":[{"type":"x"}]}})", {460}, R"({"events":[{"type":"x"}]})", 0, false},
      {R"({"on":"enter","cut":"before"})", {0}, "", 0, false},
      {R"({"on":"enter","cut":"after"})", {0}, "", 0, true},
      {R"({"on":"enter","delay":2.5,"cut":"after"})", {0}, "", 2.5, true},
      {R"({"on":"nter","answer":503})", {200}, nullptr, 0, true},
  };
  for (auto& c : cases) {
    // Each case gets an empty folder and a new server, so no session or script of the case before
    // can decide it.
    EndAndForget();
    Start();
    server->Script(Json::Parse(c.script));
    const double start = Time::Real();
    for (int status : c.answers) {
      WebResponse answer = Enter();
      EXPECT_EQ(answer.status, status) << c.script;
      if (c.text) EXPECT_EQ(answer.body, c.text);
    }
    EXPECT_NEAR(Time::Real() - start, c.seconds, 0.02) << c.script;
    // Syncing finds a session only if one of the calls above really entered, which tells a cut
    // before the work from one after it. It also shows that a script is used up: the one for any
    // call answers 460 once and not again here.
    EXPECT_EQ(Put("game_sessions/s121/perform", "perform=sync").status, c.acts ? 200 : 404) << c.script;
  }
}

// Else time would pass for other clients while they wait.
TEST_F(ServerTest, ForgetsTheDelayWhenItsClientIsGone) {
  Start();
  server->Add({.delay = 1e9});
  CancelSource leave;
  client->web->SendAsync({.url = client->url}, leave.Token()).Forget();
  // Signing in was the first call, so the second is the one now delayed. Leaving before it has
  // arrived would test nothing.
  loop.RunUntil([&] { return server->Received().size() == 2; }, 100);
  leave.Cancel();
  Loop::Hold other;
  // The limit is far below the delay of 1e9, so simply sitting the delay out cannot make this
  // pass.
  EXPECT_TRUE(loop.RunUntil([&] { return loop.IsHeld(); }, 1e5));
}

// Two games with the same zone would be one place to the server.
TEST(Server, RefusesAHouseWhereTwoPlacesHaveOneId) {
  TemporaryFolder house, data;
  house.Write("lobby.json", "[]");
  house.Write("games/a.json",
              R"({"info":{"id":"1","game_levels":[{"game_zone_id":"7"},{"game_zone_id":"1"}]}})");
  house.Write("games/b.json", R"({"info":{"id":1},"rooms":[{"game_zone_id":"7"}],"vip":{"game_zone_id":1}})");
  Loop loop;
  // All clashes are told in one message, not just the first. The ids 1 and "1" count as the same,
  // and zones are compared wherever they stand: in levels, rooms or the vip place. A game and a
  // zone may share a number, as in a.json, which gets no complaint of its own.
  EXPECT_THAT(
      [&] { Server({.data = data.path, .content = house.path}); },
      testing::ThrowsMessage<std::runtime_error>(HasSubstr("games/b.json: the game id 1 is also in a\n"
                                                           "games/b.json: the zone 7 is also in a\n"
                                                           "games/b.json: the zone 1 is also in a")));
}

}  // namespace
}  // namespace tidewheel::server
