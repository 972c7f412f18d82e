/*
 * Serves HTTP, websockets and, if asked, TLS with blocking calls, so the io_context is never run.
 * One thread accepts and starts another for each connection, which reads requests in a loop, notes
 * them in a shared list and either writes the bytes from the request function or gives the line to
 * the socket function and ends with it. The mutex guards the list, the handles and the threads;
 * the count of open connections is atomic. On destruction the sockets are shut down first, which
 * wakes blocked threads, and then the threads are joined.
 */
#include "tests/engine/web/test_server.h"

#include <fmt/core.h>
#include <openssl/pem.h>
#include <openssl/x509v3.h>
#include <unistd.h>

#include <algorithm>
#include <atomic>
#include <boost/asio/ssl.hpp>
#include <boost/beast.hpp>
#include <boost/beast/websocket/ssl.hpp>
#include <chrono>
#include <cstdlib>
#include <thread>

namespace tidewheel {
namespace {

namespace asio = boost::asio;
namespace beast = boost::beast;
using asio::ip::tcp;

// A key and a certificate for "localhost" that nobody has signed.
struct Certificate {
  Certificate() : file("/tmp/tidewheel_test_" + std::to_string(getpid()) + ".pem") {
    EVP_PKEY* key = EVP_EC_gen("P-256");
    X509* certificate = X509_new();
    // Versions count from zero, so 2 means version 3, the one that may carry extensions such as
    // the name below.
    X509_set_version(certificate, 2);
    ASN1_INTEGER_set(X509_get_serialNumber(certificate), 1);
    X509_gmtime_adj(X509_getm_notBefore(certificate), -3600);
    X509_gmtime_adj(X509_getm_notAfter(certificate), 3600);
    X509_set_pubkey(certificate, key);
    X509_NAME* name = X509_get_subject_name(certificate);
    X509_NAME_add_entry_by_txt(name, "CN", MBSTRING_ASC, reinterpret_cast<const unsigned char*>("test"), -1,
                               -1, 0);
    X509_set_issuer_name(certificate, name);
    X509_EXTENSION* names = X509V3_EXT_conf_nid(nullptr, nullptr, NID_subject_alt_name, "DNS:localhost");
    X509_add_ext(certificate, names, -1);
    X509_sign(certificate, key, EVP_sha256());
    FILE* out = std::fopen(file.c_str(), "w");
    PEM_write_PrivateKey(out, key, nullptr, nullptr, 0, nullptr, nullptr);
    PEM_write_X509(out, certificate);
    std::fclose(out);
    X509_EXTENSION_free(names);
    X509_free(certificate);
    EVP_PKEY_free(key);
  }
  ~Certificate() { unlink(file.c_str()); }
  std::string file;
};

template <class Stream>
class BeastPeer : public TestServer::Peer {
 public:
  explicit BeastPeer(Stream& stream) : socket(stream) {}

  // Blocks until a message has come. The error code keeps a lost line from throwing, and closeCode
  // stays 0 unless a close frame arrived.
  std::string Receive() override {
    beast::flat_buffer buffer;
    boost::system::error_code error;
    socket.read(buffer, error);
    if (error == beast::websocket::error::closed) closeCode = socket.reason().code;
    return beast::buffers_to_string(buffer.data());
  }
  void Send(std::string_view text) override { socket.write(asio::buffer(text)); }
  // Writes below the websocket layer, so no frame is put around the bytes and a test can send a
  // broken one.
  void SendRaw(std::string_view bytes) override { asio::write(socket.next_layer(), asio::buffer(bytes)); }
  void Close(int code, std::string_view reason) override {
    socket.close({static_cast<beast::websocket::close_code>(code), {reason.data(), reason.size()}});
  }

  beast::websocket::stream<Stream&> socket;
};

}  // namespace

struct TestServer::Parts {
  Parts(OnRequest onRequest, OnSocket onSocket, bool tls)
      : onRequest(std::move(onRequest)), onSocket(std::move(onSocket)), tls(tls) {}

  OnRequest onRequest;
  OnSocket onSocket;
  bool tls;
  Certificate certificate;
  asio::io_context io;
  asio::ssl::context context{asio::ssl::context::tls_server};
  tcp::acceptor acceptor{io, {asio::ip::address_v4::loopback(), 0}};

  std::atomic<int> open = 0;
  std::mutex mutex;
  std::vector<Request> seen;
  std::vector<int> lines;  // second handles, to cut the connections by
  std::vector<std::thread> threads;
  bool ending = false;

  void Accept() {
    while (true) {
      auto socket = std::make_shared<tcp::socket>(io);
      boost::system::error_code error;
      acceptor.accept(*socket, error);
      // Taken before `ending` is looked at: a connection is either in `lines` when the destructor
      // cuts them, or is dropped here.
      std::lock_guard lock(mutex);
      if (error || ending) return;
      // The duplicate stays valid after the thread has closed its socket, so the destructor can't
      // hit a number that now belongs to something else.
      int line = dup(socket->native_handle());
      lines.push_back(line);
      ++open;
      threads.emplace_back([this, socket, line, number = static_cast<int>(lines.size())] {
        try {
          if (tls) {
            asio::ssl::stream<tcp::socket&> stream(*socket, context);
            stream.handshake(asio::ssl::stream_base::server);
            Serve(stream, number);
          } else {
            Serve(*socket, number);
          }
        } catch (const std::exception&) {  // the client has gone
        }
        --open;
        // The duplicate still holds the connection open, so without this the client would not see
        // it end.
        shutdown(line, SHUT_RDWR);
      });
    }
  }

  template <class Stream>
  void Serve(Stream& stream, int number) {
    // Lives across requests, since a read may already take in bytes of the next one.
    beast::flat_buffer buffer;
    while (true) {
      beast::http::request_parser<beast::http::string_body> parser;
      // Beast stops at 1 MiB by default, less than the 3,000,000 bytes that one test posts.
      parser.body_limit(1 << 30);
      beast::http::read(stream, buffer, parser);
      auto message = parser.get();
      Request request{
          std::string(message.method_string()), std::string(message.target()), message.body(), {}, number};
      for (auto& field : message) {
        std::string name(field.name_string());
        std::transform(name.begin(), name.end(), name.begin(), [](char c) { return std::tolower(c); });
        request.headers[name] = field.value();
      }
      {
        // Noted before the answer goes out, so a client that has its answer finds the request in
        // Seen(). The lock is gone before the test's function runs, for that may block.
        std::lock_guard lock(mutex);
        seen.push_back(request);
      }
      // Without a socket function an upgrade is answered like any other request. When the socket
      // function returns, the line ends without a close frame.
      if (onSocket && beast::websocket::is_upgrade(message)) {
        BeastPeer<Stream> peer(stream);
        peer.socket.accept(message);
        return onSocket(peer, request);
      }
      Answer answer = onRequest(request);
      asio::write(stream, asio::buffer(answer.bytes));
      if (answer.cut) return;
    }
  }
};

TestServer::TestServer(OnRequest onRequest, OnSocket onSocket, bool tls)
    : _parts(new Parts(std::move(onRequest), std::move(onSocket), tls)) {
  _parts->context.use_certificate_chain_file(_parts->certificate.file);
  _parts->context.use_private_key_file(_parts->certificate.file, asio::ssl::context::pem);
  _parts->threads.emplace_back([this] { _parts->Accept(); });
}

TestServer::~TestServer() {
  std::vector<std::thread> threads;
  {
    std::lock_guard lock(_parts->mutex);
    _parts->ending = true;
    shutdown(_parts->acceptor.native_handle(), SHUT_RDWR);
    for (int line : _parts->lines) shutdown(line, SHUT_RDWR);
    // Joined outside the lock, because the accepting thread and the connections take it too. A
    // test's function that still blocks holds up the join.
    threads.swap(_parts->threads);
  }
  for (auto& thread : threads) thread.join();
  for (int line : _parts->lines) close(line);
}

std::string TestServer::Url(std::string_view scheme, std::string_view path, std::string_view host) {
  return fmt::format("{}://{}:{}{}", scheme, host, _parts->acceptor.local_endpoint().port(), path);
}

std::vector<TestServer::Request> TestServer::Seen() {
  std::lock_guard lock(_parts->mutex);
  return _parts->seen;
}

int TestServer::OpenConnections() const { return _parts->open; }

const std::string& TestServer::CertificateFile() const { return _parts->certificate.file; }

TrustedCertificate::TrustedCertificate(const std::string& file) {
  if (const char* before = std::getenv("SSL_CERT_FILE")) _before = before;
  setenv("SSL_CERT_FILE", file.c_str(), 1);
}

TrustedCertificate::~TrustedCertificate() {
  _before.empty() ? unsetenv("SSL_CERT_FILE") : setenv("SSL_CERT_FILE", _before.c_str(), 1);
}

// Returns without a word when the time is up, so callers must look at the condition again.
void RunUntil(Loop& loop, const std::function<bool()>& condition) {
  auto end = std::chrono::steady_clock::now() + std::chrono::seconds(20);
  while (!condition() && std::chrono::steady_clock::now() < end) {
    loop.AwaitPost(0.01);
    loop.Frame(0);
  }
}

// Each line in `headers` brings its own \r\n, for the blank line that ends them follows directly.
TestServer::Answer Reply(int status, std::string_view body, std::string_view headers) {
  return {
      fmt::format("HTTP/1.1 {} Test\r\nContent-Length: {}\r\n{}\r\n{}", status, body.size(), headers, body)};
}

}  // namespace tidewheel
