#include <fmt/format.h>
#include <gmock/gmock.h>

#include <chrono>

#include "server/baccarat/rules.h"
#include "server/base/database.h"
#include "tests/server/client.h"
#include "tests/server/house.h"
#include "tests/server/paper_player.h"
#include "tests/server/program.h"
#include "tests/server/stranger.h"

// Who can reach the server can send it anything. The others play on, whatever that is.
namespace tidewheel::server {
namespace {

using testing::HasSubstr;

// Somebody at the baccarat table, who knows what he should have.
struct TablePlayer {
  TablePlayer(const std::string& url, const std::string& device) : client(url) {
    client.SignIn(device);
    const WebResponse entered = client.Post("/api/v2/game_sessions/enter", "game_zone_id=1701");
    EXPECT_EQ(entered.status, 200) << entered.body;
    line.emplace(client);
    EXPECT_TRUE(line->Hears("welcome"));
    Say("subscribe", "{}");
    EXPECT_TRUE(line->Hears("confirm_subscription"));
  }

  Json Do(const std::string& script) { return Json::Parse(client.Post("/script", script).body); }
  void Say(const std::string& command, const std::string& data) const {
    const std::string channel = R"({"channel":"RoomChannel","room":1701})";
    line->socket->Send(Json::Object({{"command", command}, {"identifier", channel}, {"data", data}}).Write());
  }
  int64_t Chips() {
    return Do(fmt::format(R"({{"kept":"player","player":{}}})", client.id))["kept"]["balance"]["chip"]
        .Integer();
  }
  Json Table() { return Do(R"({"shared":"baccarat/1701"})")["shared"]; }
  bool Comes(const std::function<bool(const Json& table)>& moment) {
    for (int halfSeconds = 0; halfSeconds < 200; ++halfSeconds) {
      if (moment(Table())) return true;
      Do(R"({"pass":0.5})");
    }
    return false;
  }
  bool ComesTo(const char* status) {
    return Comes([status](const Json& table) { return table["status"] == status; });
  }

  void Bet(const std::string& side, int stake) {
    ASSERT_TRUE(ComesTo("betting"));
    const int64_t before = Chips();
    Say("message", fmt::format(R"({{"action":"bet","bet_side":"{}","bet":{}}})", side, stake));
    ASSERT_TRUE(Comes([&](const Json&) { return Chips() == before - stake; }));
  }
  void PlayRound() {
    ASSERT_TRUE(ComesTo("betting"));
    const int64_t before = Chips();
    Bet("player", 100);
    ASSERT_TRUE(ComesTo("settling"));
    const Json road = Table()["road"];
    EXPECT_EQ(Chips(), before - 100 + Payout(FromJson<int>(road[road.Size() - 1]), "player", 100));
  }

  Client client;
  std::optional<Listener> line;
};

class StrangersTest : public testing::Test {
 protected:
  StrangersTest() { Start(); }
  void Start() {
    player.reset();
    clients.clear();
    loop.reset();
    server.reset();
    server.emplace(folder.path);  // which has a loop of its own
    loop.emplace();
    player.emplace(server->url, "a friend");
  }
  Client& Come(const std::string& device = "stranger") {
    clients.emplace_back(server->url).SignIn(device);
    return clients.back();
  }

  TemporaryFolder folder;
  std::optional<Program> server;
  std::optional<Loop> loop;
  std::optional<TablePlayer> player;
  std::deque<Client> clients;
};

TEST_F(StrangersTest, HoldUpNobodyByWhatTheySend) {
  Client& stranger = Come();
  stranger.Post("/api/v2/game_sessions/enter", "game_zone_id=121");
  std::string manyFields;
  for (int i = 0; i < 1000; ++i) manyFields += fmt::format("{}&", i);
  const std::string control = Repeated("%01", 100), records = "[" + Repeated("7,", 2000) + "7]",
                    nested = Repeated("[", 490) + Repeated("]", 490);
  struct {
    const char* path;
    std::string body;
    int status;
  } cases[] = {
      {"/api/v2/session", "device_id=x&password=" + Repeated(control, 200), 413},
      {"/api/v2/session", "device_id=x&locale=" + control, 422},
      {"/api/v2/session", "device_id=x&email=" + control + control + control, 422},
      {"/api/v2/users/1002", "_method=PUT&locale=" + control, 422},
      {"/api/v2/session", manyFields, 413},
      {"/api/v2/session", "device_id=stranger&pending_confirm_infos={\"confirm_infos\":" + records + "}",
       200},
      {"/api/v2/session", "device_id=stranger&pending_confirm_infos=" + nested, 200},
      {"/api/v2/game_sessions/s121/confirm", "_method=PUT&confirm_infos=" + records, 413},
  };
  for (auto& c : cases)
    EXPECT_EQ(stranger.Post(c.path, c.body).status, c.status) << c.path << ' ' << c.body.substr(0, 50);
  player->PlayRound();
  Start();
  player->PlayRound();
}

TEST_F(StrangersTest, CanNeitherHoldNorSpoilTheCardsThatTheySqueeze) {
  TablePlayer stranger(server->url, "stranger");
  const std::string nested = Repeated("[", 490) + Repeated("]", 490), frame = "[0,0,0,0,0,0,0,1,0]";
  const std::pair<std::string, std::string> cases[] = {
      {nested, "[" + frame + "]"},
      {"0", "[[0,0,0,0,0,0,0,1," + nested + "]]"},
      {"2", "[" + frame + "]"},
      {"1", "[" + Repeated(frame + ",", 2000) + frame + "]"}};
  for (const auto& [index, frames] : cases) {
    SCOPED_TRACE(index.substr(0, 5) + frames.substr(0, 25));
    stranger.Bet("banker", 5000);
    const Json his = stranger.client.id;
    ASSERT_TRUE(player->Comes([&](const Json& table) { return table["squeeze"]["user_id"] == his; }));
    stranger.Say("message", R"({"action":"squeeze","card_index":)" + index + R"(,"data":)" + frames + "}");
    ASSERT_TRUE(player->ComesTo("settling"));
    player->PlayRound();
  }
  EXPECT_EQ(player->client.Post("/api/v2/game_sessions/enter", "game_zone_id=1701").status, 200);
  EXPECT_FALSE(player->line->Hears("[[[", 0.5));
}

TEST_F(StrangersTest, WriteNothingThatCutsALine) {
  player->line->Subscribe("PlayerChannel");
  EXPECT_TRUE(player->line->Hears("PlayerChannel"));
  EXPECT_EQ(Come().Post("/api/v2/notifications", "content=%FF%C3(").status, 200);
  EXPECT_TRUE(player->line->Hears(R"("content":"??(")"));
}

// The game itself needs files, too.
TEST_F(StrangersTest, OpenOnlySoManyLines) {
  std::vector<int> lines;
  for (int i = 0; i < 800; ++i) {
    lines.push_back(OpenLine(server->url));
    ASSERT_GE(lines.back(), 0);
  }
  player->PlayRound();
  EXPECT_LT(server->process->OpenFiles(), 300);
  for (int line : lines) close(line);
}

TEST_F(StrangersTest, LeaveNoMoreFilesThanTheyMay) {
  Client& stranger = Come();
  const std::string part(1'000'000, 'x');
  for (int i = 0; i < 20; ++i) {
    const std::string key = fmt::format("/storage/replays/6f7c2f6e-0000-4000-8000-{:012}/video.mp4", i / 2);
    const WebResponse number = stranger.Post(key + "/begin?", "");
    EXPECT_EQ(stranger.Post(key + "/part?part=1&upload=" + number.body, part).status, 200);
  }
  const Folder files(folder.PathOf("files"));
  EXPECT_EQ(files.Size(), 4 * std::ssize(part))
      << "he has three slots, and learns by one more that there are none";
  player->Do(fmt::format(R"({{"time":{}}})", std::time(nullptr) + 3700));
  player->Do(R"({"pass":1})");
  EXPECT_EQ(files.Size(), 0);
}

TEST_F(StrangersTest, HaveDamagedRecordsByThemselves) {
  const int64_t damaged = [this] {
    TablePlayer stranger(server->url, "damaged");
    stranger.Bet("banker", 500);
    return stranger.client.id;
  }();
  server.reset();
  Database(folder.PathOf("server.db"))
      .Run("UPDATE parts SET value = '{' WHERE owner = ? AND name = 'player'", {damaged});
  Start();
  player->PlayRound();
  const WebResponse answer = Client(server->url).Post("/api/v2/session", "device_id=damaged");
  EXPECT_EQ(answer.status, 500);
  EXPECT_THAT(Json::Parse(answer.body)["error"].Text(),
              HasSubstr(fmt::format("{}: the record \"player\" of player {} is damaged",
                                    folder.PathOf("server.db"), damaged)));
}

// ATTACK=1800 for half an hour. It prints what the server needs, each minute.
TEST(Strangers, AttackWhileAThirdPlaysOn) {
  const char* given = std::getenv("ATTACK");
  const std::chrono::seconds duration(given ? std::atoi(given) : 10);
  House house;
  house.Change("player.json", [](const Json& player) {
    for (const char* each : {"coin", "gem"}) player["balance"].Set(each, 1'000'000'000);
  });
  house.Change("giving.json", [](const Json& giving) {  // or presents would change what he should have
    giving.Set("first_money", Json::Object({{"coin", INT64_MAX / 2}, {"gem", INT64_MAX / 2}}));
  });
  TemporaryFolder data;
  const Program server(data.path, house.path);
  std::deque<Apart> strangers;
  for (uint64_t seed : {1, 2}) {
    strangers.emplace_back([&server, seed] {
      Loop own;
      while (Client(server.url).Post("/script", R"({"shared":"uuids/a1"})").body.find("player") ==
             std::string::npos) {
      }
      for (Stranger stranger(server.url, seed);;) stranger.Act();
    });
  }

  Loop loop;
  PaperPlayer player(server.url, "121", 1);
  player.isMortal = false;
  player.Start();
  TablePlayer atTable(server.url, "a friend");
  using Clock = std::chrono::steady_clock;
  const auto start = Clock::now();
  std::chrono::duration<double> longest{};
  for (int minute = 0; Clock::now() - start < duration && !testing::Test::HasFailure();) {
    const auto before = Clock::now();
    player.PlayBet();
    longest = std::max<std::chrono::duration<double>>(longest, Clock::now() - before);
    if (Clock::now() - start < std::chrono::minutes(minute)) continue;
    ++minute;
    atTable.PlayRound();
    player.Compare();
    std::cout << minute << ". minute: " << atTable.Do(R"({"losses":true})")["calls"] << " calls, "
              << server.process->Megabytes() << " MB, " << (Folder(data.path).Size() >> 10)
              << " KB of files, " << server.process->OpenFiles() << " open; the longest bet took "
              << longest.count() << " s" << std::endl;
    longest = {};
  }
  player.Compare();
  for (const Apart& stranger : strangers) EXPECT_TRUE(stranger.IsRunning());
}

}  // namespace
}  // namespace tidewheel::server
