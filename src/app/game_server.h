#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>

#include "engine/json/json.h"
#include "engine/platform/folder.h"
#include "engine/task/task.h"

namespace tidewheel {

class WebClient;
namespace server {
class Server;
}

namespace app {

// The server that the game plays on: the sample server, inside the program, or another one. A cabinet has
// none.
class GameServer : public Scoped {
 public:
  // Without an address, opens the sample server, which begins with what is in `content` and keeps its players
  // in `data`.
  GameServer(std::string url, const Folder& content, const Folder& data, std::optional<uint64_t> seed);
  GameServer() = default;
  ~GameServer() override;

  // Tries again, if the sample server had no room on the disk.
  void Open();

  // Empty while it isn't open.
  const std::string& Url() const { return _url; }
  // What the device keeps for it goes by this, whatever port the sample server has got today.
  const std::string& Name() const;

  // None when the game plays elsewhere.
  server::Server* Own() { return _own.get(); }

  // What the sample server is told to do from outside of the game (see server::Server::Script).
  Json Script(const Json& command);

  // For the virtual clock: a sample server with a program of its own can't see it, and is told how much time
  // has passed, each second; more often where its answers take time, which then passes here as well. Throws a
  // std::runtime_error when that server keeps real time.
  void TellTime(WebClient& web);

 private:
  Task<> TellTimeAsync(WebClient& web);
  Task<> PassAsync(WebClient& web, double seconds);

  std::string _url;
  std::function<std::unique_ptr<server::Server>()> _start;
  std::unique_ptr<server::Server> _own;
};

}  // namespace app
}  // namespace tidewheel
