#pragma once

#include <string>
#include <vector>

#include "engine/json/json.h"
#include "engine/web/web_client.h"
#include "engine/web/web_socket.h"

namespace tidewheel::server {

// A bare line to a server, for the caller to close; -1 when there is none.
int OpenLine(const std::string& url);

// A client as the game is one, on the virtual clock.
class Client {
 public:
  explicit Client(std::string url) : url(std::move(url)) {}

  // From then on it has the cookie, `id` and `cableUrl`. Tries until there is an answer.
  void SignIn(const std::string& device = "a phone");

  // These run the loop until the answer is there. A status of 0 is none.
  WebResponse Get(const std::string& path) { return Send({.url = url + path}); }
  WebResponse Post(const std::string& path, const std::string& body) {
    return Send({.url = url + path, .method = WebMethod::Post, .body = body});
  }
  // Sends these bytes, whatever they are, and gives the first line that comes.
  std::string SendRaw(const std::string& bytes);

  // What is in an answer for those who have the key.
  static Json Decrypt(const WebResponse& answer);

  const std::string url;
  int64_t id = 0;
  std::string cableUrl;
  Owned<WebClient> web = MakeOwned<WebClient>();

 private:
  WebResponse Send(WebRequest request);
};

// A client on the websocket.
class Listener {
 public:
  explicit Listener(const Client& client);

  void Subscribe(const std::string& channel);
  // The next text that is no ping, or how the line ended. No game time passes before it is there.
  std::string Next();
  // Whether a text with this comes within so many real seconds: for a server that is a program of its own.
  bool Hears(std::string_view what, double seconds = 20);

  std::vector<int64_t> pings;  // the times that they told
  Owned<WebSocket> socket = MakeOwned<WebSocket>();

 private:
  std::vector<std::string> _texts;
};

}  // namespace tidewheel::server
