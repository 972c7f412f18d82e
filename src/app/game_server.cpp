#include "app/game_server.h"

#include <stdexcept>

#include "engine/base/log.h"
#include "engine/task/waits.h"
#include "engine/web/web_client.h"
#include "server/server.h"

namespace tidewheel::app {

GameServer::GameServer(std::string url, const Folder& content, const Folder& data,
                       std::optional<uint64_t> seed)
    : _url(std::move(url)) {
  if (!_url.empty()) return;
  server::Options options{.data = data.PathOf("server"), .content = content.PathOf("server")};
  if (seed) options.seed = *seed;
  _own = std::make_unique<server::Server>(options);
  _url = _own->Url();
}

GameServer::~GameServer() = default;

const std::string& GameServer::Name() const { return _own ? _own->FirstUrl() : _url; }

Json GameServer::Script(const Json& command) {
  if (!_own) throw std::runtime_error("the game plays on " + _url + ", not on a server of its own");
  return _own->Script(command);
}

void GameServer::TellTime(IWebClient& web) {
  if (!_own) TellTimeAsync(web).Forget();
}

Task<> GameServer::TellTimeAsync(IWebClient& web) {
  for (;;) {
    co_await RealSeconds(1);
    WebResponse answer = co_await web.SendAsync(
        {.url = _url + "/script", .method = WebMethod::Post, .body = R"({"pass":1})", .timeout = 10});
    if (answer.IsSuccess()) continue;
    LogWarning("GameServer", "{} doesn't take the time from the game: {}", _url,
               answer.error.empty() ? std::to_string(answer.status) : answer.error);
    co_return;
  }
}

}  // namespace tidewheel::app
