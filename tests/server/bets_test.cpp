#include <gmock/gmock.h>

#include <filesystem>
#include <optional>

#include "server/server.h"
#include "tests/engine/platform/temporary_folder.h"
#include "tests/server/paper_player.h"

namespace tidewheel::server {
namespace {

// The content of the small server, with a rich player, who is offered much.
void WriteContent(const TemporaryFolder& folder) {
  std::filesystem::copy("content/server", folder.path, std::filesystem::copy_options::recursive);
  auto change = [&](const std::string& file, auto edit) {
    Json content = Json::Parse(folder.Read(file).value());
    edit(content);
    folder.Write(file, content.Write());
  };
  change("player.json", [](const Json& player) {
    player.Set("balance", Json::Object({{"coin", 1'000'000'000}, {"gem", 1'000'000}}));
  });
  change("games/lucky_harbor.json", [](const Json& game) {
    game["machine"].Set("free_spins", Json::Array({0, 0, 3, 8, 12, 20}));
    game["machine"].Set("offers", Json::Object({{"double_win", 0.3}, {"re_spin", 0.2}, {"re_free", 0.7}}));
  });
}

// One call in five is lost, before or after the server has acted, and the game is killed at any moment.
TEST(Bets, LoseAndDoubleNoCoin) {
  std::map<std::string, int> seen;
  for (uint64_t seed : {1, 2, 3}) {
    SCOPED_TRACE(seed);
    TemporaryFolder data, content;
    WriteContent(content);
    Loop loop;
    Server server({.data = data.path, .content = content.path, .lose = 5, .seed = seed});
    PaperPlayer player(server.Url(), "121", seed);
    for (int lives = 0; lives < 40; ++lives) {
      player.isMortal = lives < 39;
      try {
        player.Start();
        for (int i = 0; i < 20; ++i) player.PlayBet();
        player.Compare();
      } catch (const PaperPlayer::Killed&) {
      }
    }
    for (auto [what, times] : player.seen) seen[what] += times;
  }
  for (const char* what : {"play sold without an answer", "given up", "re_free", "re_spin", "draw won",
                           "draw lost", "free spin", "comparison"})
    EXPECT_GT(seen[what], 0) << what;
  for (auto [w, t] : seen) printf("%s %d\n", w.c_str(), t);
}

}  // namespace
}  // namespace tidewheel::server
