#include <gtest/gtest.h>
#include <sys/prctl.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>

#include "server/server.h"
#include "tests/engine/platform/temporary_folder.h"
#include "tests/server/client.h"

namespace tidewheel::server {
namespace {

// A server in a process of its own, which ends without a warning.
class Program {
 public:
  explicit Program(const std::string& data) {
    int line[2];
    if (pipe(line) != 0) throw std::runtime_error("no pipe");
    _id = fork();
    if (_id == 0) {
      prctl(PR_SET_PDEATHSIG, SIGKILL);
      Loop loop;
      Server server({.data = data, .takesScripts = true});
      if (write(line[1], server.Url().c_str(), server.Url().size()) > 0) server.Run();
    }
    char text[100];
    close(line[1]);
    url.assign(text, static_cast<size_t>(read(line[0], text, sizeof text)));
    close(line[0]);
  }
  ~Program() {
    kill(_id, SIGKILL);
    waitpid(_id, nullptr, 0);
  }
  std::string url;

 private:
  pid_t _id;
};

TEST(Program, StandsWhereItWasKilled) {
  TemporaryFolder folder;
  std::string seen[2];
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
  client.Post("/script", R"({"on":"session","delay":60})");
  EXPECT_EQ(client.Get("/api/v2/session").status, 200) << "the client's clock stands still meanwhile";
  client.Get("/now");
  Json calls = Json::Parse(client.Post("/script", R"({"received":""})").body)["received"];
  EXPECT_NEAR(calls[2]["time"].Real(), 1'700'000'007, 0.02);
  EXPECT_NEAR(calls[3]["time"].Real(), 1'700'000'067, 0.04);
}

}  // namespace
}  // namespace tidewheel::server
