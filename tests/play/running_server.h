#pragma once

#include <fcntl.h>
#include <sys/prctl.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <filesystem>
#include <string>
#include <vector>

#include "engine/json/json.h"
#include "engine/task/loop.h"
#include "engine/web/web_client.h"
#include "tests/engine/platform/temporary_folder.h"

namespace tidewheel::play {

// The sample server as a program of its own, which stays when the game is killed. Whenever it starts, it is
// noon there: at midnight the daily wheel would lie over the lobby.
class RunningServer {
 public:
  static constexpr int64_t noon = 1'749'988'800;

  // Offers what is in this folder.
  explicit RunningServer(const std::string& content, std::vector<std::string> options = {})
      : _options(std::move(options)) {
    const std::string program =
        std::filesystem::read_symlink("/proc/self/exe").parent_path() / "tidewheel_server";
    _options.insert(_options.begin(), {program, "--data", _files.path, "--content", content, "--time",
                                       std::to_string(noon), "--scripts", "on"});
    if (const char* lag = std::getenv("LAG")) _options.insert(_options.end(), {"--lag", lag});
    Start();
  }
  ~RunningServer() { Kill(); }

  // It comes back with what it has kept, and at the same address.
  void Kill() const {
    kill(_id, SIGKILL);
    waitpid(_id, nullptr, 0);
  }
  void Start() {
    url.clear();
    std::vector<char*> arguments;
    for (std::string& option : _options) arguments.push_back(option.data());
    arguments.push_back(nullptr);
    int line[2];
    if (pipe2(line, O_CLOEXEC) != 0) throw std::runtime_error("no pipe");
    _id = fork();
    if (_id == 0) {
      prctl(PR_SET_PDEATHSIG, SIGKILL);
      dup2(line[1], STDOUT_FILENO);
      execv(arguments[0], arguments.data());
      _exit(1);
    }
    close(line[1]);
    for (char each; read(line[0], &each, 1) == 1 && each != '\n';) url += each;
    close(line[0]);
  }

  // What it has written down of a player, by default of who has signed in last: "player", "totals".
  Json Kept(const std::string& part, const Json& player = {}) const {
    return Do(Json::Object({{"kept", part}, {"player", player}}).Write())["kept"];
  }

  // Tells it what to do: see server::Server::Script.
  Json Do(const std::string& command) const {
    Loop loop;
    auto web = MakeOwned<WebClient>();
    auto answer = web->SendAsync({.url = url + "/script", .method = WebMethod::Post, .body = command});
    loop.RunUntil([&] { return !answer.IsRunning(); }, 10);
    return answer.Value().IsSuccess() ? Json::Parse(answer.Value().body) : Json();
  }

  std::string url;

 private:
  const TemporaryFolder _files;
  std::vector<std::string> _options;
  pid_t _id;
};

}  // namespace tidewheel::play
