#pragma once

#include <functional>
#include <map>
#include <memory>
#include <mutex>
#include <string>
#include <string_view>
#include <vector>

#include "engine/task/loop.h"

namespace tidewheel {

// A small web server on a loopback port, for the tests of this folder. Each connection has a thread, on which
// the test's functions run.
class TestServer {
 public:
  struct Request {
    std::string method, target, body;
    std::map<std::string, std::string> headers;  // names in small letters
    int connection;                              // 1 for the first that came
  };
  // What goes over the line as it stands, and whether the line is cut after it.
  struct Answer {
    std::string bytes;
    bool cut = false;
  };
  using OnRequest = std::function<Answer(const Request&)>;

  // The server's end of a websocket.
  class Peer {
   public:
    virtual ~Peer() = default;
    virtual std::string Receive() = 0;  // empty once the line has ended
    virtual void Send(std::string_view text) = 0;
    virtual void SendRaw(std::string_view bytes) = 0;
    virtual void Close(int code, std::string_view reason) = 0;
    int closeCode = 0;  // what the client closed it with
  };
  using OnSocket = std::function<void(Peer&, const Request&)>;

  TestServer(OnRequest onRequest, OnSocket onSocket = {}, bool tls = false);
  ~TestServer();

  std::string Url(std::string_view scheme, std::string_view path = "/", std::string_view host = "127.0.0.1");
  std::vector<Request> Seen();
  int OpenConnections() const;
  // Its certificate, for "localhost".
  const std::string& CertificateFile() const;

 private:
  struct Parts;
  std::unique_ptr<Parts> _parts;
};

// While it lives, this file's certificates are trusted, and no others.
class TrustedCertificate {
 public:
  explicit TrustedCertificate(const std::string& file);
  ~TrustedCertificate();

 private:
  std::string _before;
};

// Runs frames on which the clock stands still, for 20 seconds at most.
void RunUntil(Loop& loop, const std::function<bool()>& condition);

// A whole answer with this status and body.
TestServer::Answer Reply(int status, std::string_view body = "", std::string_view headers = "");

}  // namespace tidewheel
