/*
 * Checks, against a server in another process, that a restart after a sudden kill gives the same
 * address and results, and that a client can move the server's clock. Both tests make the program
 * before the Loop, so it forks while this process has no loop yet.
 */
#include <gtest/gtest.h>

#include "tests/engine/platform/temporary_folder.h"
#include "tests/server/client.h"
#include "tests/server/program.h"

namespace tidewheel::server {
namespace {

TEST(Program, StandsWhereItWasKilled) {
  TemporaryFolder folder;
  std::string seen[2];
  // Each round ends with the program killed, and the next opens the same folder. Nothing is
  // confirmed in between, so entering again must give the same batch.
  for (std::string& run : seen) {
    Program program(folder.path);
    Loop loop;
    Client client(program.url);
    client.SignIn();
    const Json entered = Client::Decrypt(client.Post("/api/v2/game_sessions/enter", "game_zone_id=121"));
    run = program.url + entered["events"][0].Write() + entered["batch"].Write();
  }
  EXPECT_EQ(seen[0], seen[1]);
}

TEST(Program, TakesTheTimeFromItsClient) {
  TemporaryFolder folder;
  Program program(folder.path);
  Loop loop;
  Client client(program.url);
  client.Post("/script", R"({"pass":0})");
  client.Post("/script", R"({"time":1700000000})");
  client.SignIn();
  Listener listener(client);
  EXPECT_EQ(listener.Next(), R"({"type":"welcome"})");

  client.Post("/script", R"({"pass":7})");
  EXPECT_EQ(listener.pings.size(), 2u);
  for (const char* wait : {"delay", "late"}) {
    client.Post("/script", Json::Object({{"on", "session"}, {wait, 60}}).Write());
    EXPECT_EQ(client.Get("/api/v2/session").status, 200) << "the client's clock stands still meanwhile";
    // This call is noted after the wait, so its time shows what the wait has added.
    client.Get("/now");
  }
  Json calls = Json::Parse(client.Post("/script", R"({"received":""})").body)["received"];
  // From 1,700,000,000 the 7 seconds passed lead to ...007, and the two waits of 60 lead on to
  // ...067 and ...127.
  EXPECT_NEAR(calls[2]["time"].Real(), 1'700'000'007, 0.02);
  EXPECT_NEAR(calls[3]["time"].Real(), 1'700'000'067, 0.04);
  EXPECT_NEAR(calls[5]["time"].Real(), 1'700'000'127, 0.06);
}

}  // namespace
}  // namespace tidewheel::server
