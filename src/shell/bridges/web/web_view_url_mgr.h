#pragma once

#include "engine/task/scope.h"
#include "net/calls/event_queue_http_client.h"
#include "net/current_user.h"

namespace tidewheel::shell {

// The addresses of the game server's web pages: in the player's language, and about him.
class CommonWebViewUrlMgr : public Scoped {
 public:
  CommonWebViewUrlMgr(const net::ICurrentUser& currentUser, const net::EventQueueHttpClient& httpClient)
      : _currentUser(currentUser), _httpClient(httpClient) {}

  // These throw std::invalid_argument when the page has no name.
  std::string GetWebUrl(const std::string& path) const;
  std::string GetWebUrl(const std::string& page, const std::string& kind) const;

 private:
  const net::ICurrentUser& _currentUser;
  const net::EventQueueHttpClient& _httpClient;
};

// The game that the player has entered, by the name that its web pages have.
struct EnteredGame {
  std::string name;
};

// Bound in the container of a game.
class WebViewUrlMgr : public CommonWebViewUrlMgr {
 public:
  WebViewUrlMgr(const net::ICurrentUser& currentUser, const net::EventQueueHttpClient& httpClient,
                const EnteredGame& currentGame)
      : CommonWebViewUrlMgr(currentUser, httpClient), _currentGame(currentGame) {}

  std::string GetGamePayTableUrl() const { return GetWebUrl(_currentGame.name, "tutorials"); }
  std::string GetGameChartUrl() const { return GetWebUrl(_currentGame.name, "trends"); }

 private:
  EnteredGame _currentGame;
};

}  // namespace tidewheel::shell
