/*
 * Makes the client's talk with a server look synchronous: a request starts as a task and the
 * current loop runs until it is done, so that a server in the same loop can answer meanwhile.
 * Signing in fills in the id and the cable's address, which a listener reads when it is made. The
 * listener's socket callbacks put texts in a queue, and its readers take them out in order.
 */
#include "tests/server/client.h"

#include <netinet/in.h>
#include <openssl/evp.h>
#include <sys/socket.h>
#include <unistd.h>

#include <algorithm>
#include <chrono>

#include "engine/task/worker.h"
#include "server/base/cipher.h"

namespace tidewheel::server {
namespace {

// Needs padded text, its length a multiple of four. The decoder writes three bytes for every four
// characters and counts padding as zeros, so a byte is cut off for each '=': "QQ==" gives 3 bytes,
// of which 1 stays.
std::string FromBase64(const std::string& text) {
  std::string bytes(text.size() / 4 * 3, '\0');
  EVP_DecodeBlock(reinterpret_cast<unsigned char*>(bytes.data()),
                  reinterpret_cast<const unsigned char*>(text.data()), static_cast<int>(text.size()));
  bytes.resize(bytes.size() - static_cast<size_t>(std::count(text.begin(), text.end(), '=')));
  return bytes;
}

template <class T>
T Await(Task<T> task) {
  Loop::Get().RunUntil([&] { return !task.IsRunning(); }, 1000);
  return task.Value();
}

}  // namespace

// Only the port is read from the url, the digits after its last colon. The line goes to the
// loopback address whatever host is named.
int OpenLine(const std::string& url) {
  const int port = std::stoi(url.substr(url.rfind(':') + 1)), line = socket(AF_INET, SOCK_STREAM, 0);
  sockaddr_in address{.sin_family = AF_INET, .sin_port = htons(static_cast<uint16_t>(port))};
  address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
  if (connect(line, reinterpret_cast<sockaddr*>(&address), sizeof address) == 0) return line;
  close(line);
  return -1;
}

WebResponse Client::Send(WebRequest request) {
  request.hasCookies = true;
  return Await(web->SendAsync(std::move(request)));
}

void Client::SignIn(const std::string& device) {
  WebResponse answer;
  while (!answer.status) answer = Post("/api/v2/session", "device_id=" + device);
  // Other events are passed over, and a value that no event brings stays as it was.
  for (Json event : Json::Parse(answer.body)["events"]) {
    if (event["type"] == "sync_self_profile") id = event["id"].Integer();
    if (event["type"] == "connect_cable") cableUrl = event["cable_url"].Text();
  }
}

// These socket calls block, so they run on a worker while the loop goes on and can serve the other
// end.
std::string Client::SendRaw(const std::string& bytes) {
  return Await(OnWorker([url = url, bytes] {
    char answer[1000];
    const int line = OpenLine(url);
    // Without the flag, a peer that has already closed would raise SIGPIPE and end the whole
    // program.
    send(line, bytes.data(), bytes.size(), MSG_NOSIGNAL);
    // One read of at most 1000 bytes. A failure gives -1, which becomes an empty text.
    const std::string text(answer, static_cast<size_t>(std::max(0l, recv(line, answer, sizeof answer, 0))));
    close(line);
    return text.substr(0, text.find('\r'));
  }));
}

// The data is two base64 parts with a '$' between them: the initialization vector, then the
// ciphertext.
Json Client::Decrypt(const WebResponse& answer) {
  const std::string data = Json::Parse(answer.body)["_data"].Text();
  const std::string start = FromBase64(data.substr(0, data.find('$')));
  const std::string hidden = FromBase64(data.substr(data.find('$') + 1));
  // One block of 16 more than the ciphertext, as the cipher may write that much beyond its input.
  std::string plain(hidden.size() + 16, '\0');
  auto bytes = [](const std::string& text) { return reinterpret_cast<const unsigned char*>(text.data()); };
  auto out = reinterpret_cast<unsigned char*>(plain.data());
  int size = 0, rest = 0;
  EVP_CIPHER_CTX* cipher = EVP_CIPHER_CTX_new();
  EVP_DecryptInit_ex(cipher, EVP_aes_256_cbc(), nullptr, bytes("TidewheelSample0123456789ABCDEFG"),
                     bytes(start));
  EVP_DecryptUpdate(cipher, out, &size, bytes(hidden), static_cast<int>(hidden.size()));
  EVP_DecryptFinal_ex(cipher, out + size, &rest);
  EVP_CIPHER_CTX_free(cipher);
  return Json::Parse(plain.substr(0, static_cast<size_t>(size + rest)));
}

// The callbacks keep `this`, so a listener has to stay where it was made while its socket is open.
Listener::Listener(const Client& client) {
  const std::string sign = Base64("5A4D504C45TIDEWHEEL0123456789ABCDEFX" + std::to_string(client.id));
  socket->Open(client.cableUrl + "?id=" + sign, {},
               {.opened = [] {},
                .message =
                    [this](const std::string& text) {
                      if (text.starts_with(R"({"type":"ping")")) {
                        pings.push_back(Json::Parse(text)["message"].Integer());
                      } else {
                        _texts.push_back(text);
                      }
                    },
                .closed = [this](int code, auto&) { _texts.push_back("closed " + std::to_string(code)); },
                .failed =
                    [this](const WebSocketFailure& failure) {
                      _texts.push_back("failed " + std::to_string(failure.status));
                    }});
}

// The identifier is JSON written as text inside JSON, so it is written twice and its quotes arrive
// escaped.
void Listener::Subscribe(const std::string& channel) {
  const std::string identifier = Json::Object({{"channel", channel}}).Write();
  socket->Send(Json::Object({{"command", "subscribe"}, {"identifier", identifier}}).Write());
}

bool Listener::Hears(std::string_view what, double seconds) {
  using Clock = std::chrono::steady_clock;
  const auto end = Clock::now() + std::chrono::duration<double>(seconds);
  do {
    Loop::Get().AwaitPost(0.01);
    Loop::Get().Frame(0);
    // The whole queue is taken out, so what is looked at here, and what came along with a match,
    // is gone for Next.
    for (const std::string& text : std::exchange(_texts, {})) {
      if (text.find(what) != text.npos) return true;
    }
  } while (Clock::now() < end);
  return false;
}

std::string Listener::Next() {
  Loop::Hold hold;
  if (!Loop::Get().RunUntil([this] { return !_texts.empty(); }, 0.1)) return "nothing";
  std::string next = _texts.front();
  _texts.erase(_texts.begin());
  return next;
}

}  // namespace tidewheel::server
