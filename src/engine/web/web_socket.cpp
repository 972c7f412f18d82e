#include "engine/web/web_socket.h"

#include <boost/asio/awaitable.hpp>
#include <boost/asio/co_spawn.hpp>
#include <boost/asio/detached.hpp>
#include <boost/asio/executor_work_guard.hpp>
#include <boost/asio/io_context.hpp>
#include <boost/asio/use_awaitable.hpp>
#include <boost/beast/core.hpp>
#include <boost/beast/websocket.hpp>
#include <chrono>
#include <deque>
#include <stdexcept>
#include <thread>

#include "engine/base/address.h"
#include "engine/web/web_stream.h"

namespace tidewheel {
namespace {

namespace asio = boost::asio;
namespace beast = boost::beast;
namespace websocket = beast::websocket;
using asio::use_awaitable;

constexpr size_t largestMessage = 8 << 20;
constexpr std::chrono::seconds longestOpening{30}, longestClosing{5};

struct Address {
  explicit Address(std::string_view url) : tls(url.starts_with("wss://")) {
    if (!tls && !url.starts_with("ws://")) throw std::invalid_argument("not the address of a websocket");
    url = url.substr(0, url.find('#'));
    const std::string_view place = HostOf(url);
    authority = place;
    target = url.substr(static_cast<size_t>(place.end() - url.begin()));
    if (!target.starts_with('/')) target.insert(0, "/");

    size_t colon = authority.find(':', authority.starts_with('[') ? authority.find(']') : 0);
    host = authority.substr(0, colon);
    if (host.starts_with('[')) host = host.substr(1, host.size() - 2);
    port = colon == std::string::npos ? (tls ? "443" : "80") : authority.substr(colon + 1);
  }

  bool tls;
  std::string authority, host, port, target;
};

}  // namespace

// How Beast ends the line under a websocket, after its goodbye or a failure.
template <class Handler>
void async_teardown(beast::role_type, WebStream& stream, Handler&& handler) {
  stream.Close();
  asio::post(stream.get_executor(), [handler = std::forward<Handler>(handler)]() mutable {
    std::move(handler)(boost::system::error_code());
  });
}
void beast_close_socket(WebStream& stream) { stream.Close(); }

struct WebSocket::Thread {
  ~Thread() {
    io.stop();
    thread.join();
  }
  asio::io_context io{1};
  asio::executor_work_guard<asio::io_context::executor_type> work{io.get_executor()};
  std::thread thread{[this] { io.run(); }};
};

// The thread's side of a connection.
class WebSocket::Connection : public std::enable_shared_from_this<Connection> {
 public:
  Connection(asio::io_context& io, Address address, WebFields headers,
             const std::shared_ptr<Session>& session)
      : _loop(Loop::Get()), _session(session), _socket(io, address.tls), _address(std::move(address)) {
    _socket.read_message_max(largestMessage);
    _socket.set_option(websocket::stream_base::decorator([headers](websocket::request_type& request) {
      for (auto& [name, value] : headers) request.set(name, value);
    }));
    _socket.control_callback([this](websocket::frame_type kind, auto) {
      if (kind != websocket::frame_type::pong) return;
      Tell([](Session& session) {
        if (!session.unread.empty()) session.unread.pop_front();
      });
    });
  }

  asio::awaitable<void> Run(std::shared_ptr<Connection> self) {
    websocket::response_type response;
    try {
      co_await _socket.next_layer().ConnectAsync(_address.host, _address.port, longestOpening);
      SetTimeout(longestOpening);
      co_await _socket.async_handshake(response, _address.authority, _address.target, use_awaitable);
      _open = true;
      Tell([](Session& session) {
        session.hold.reset();
        session.handlers.opened();
      });
      for (beast::flat_buffer buffer;; buffer.clear()) {
        co_await _socket.async_read(buffer, use_awaitable);
        Tell([text = beast::buffers_to_string(buffer.data())](Session& session) mutable {
          session.handlers.message(std::move(text));
        });
      }
    } catch (const boost::system::system_error& failure) {
      End(failure.code(), response);
    }
  }

  void Send(std::string text, bool withPing) {
    if (!_open || _close) return;
    _texts.push_back({std::move(text), withPing});
    Write();
  }

  void Close(int code) {
    if (_close) return;
    _close.emplace(static_cast<uint16_t>(code));
    if (_open) {
      Write();
    } else {
      _socket.next_layer().Close();
    }
  }

 private:
  struct Text {
    std::string text;
    bool withPing;
  };

  void SetTimeout(std::chrono::seconds seconds) {
    _socket.set_option(websocket::stream_base::timeout{seconds, websocket::stream_base::none(), false});
  }

  void Write() {
    if (!std::exchange(_writing, true)) {
      asio::co_spawn(_socket.get_executor(), WriteAll(shared_from_this()), asio::detached);
    }
  }
  // A failure here ends the reading too, which tells.
  asio::awaitable<void> WriteAll(std::shared_ptr<Connection> self) {
    for (; !_texts.empty(); _texts.pop_front()) {
      co_await _socket.async_write(asio::buffer(_texts.front().text), use_awaitable);
      if (_texts.front().withPing) co_await _socket.async_ping({}, use_awaitable);
    }
    _writing = false;
    if (!_close) co_return;
    SetTimeout(longestClosing);
    _socket.control_callback();  // with one, reading and closing may wait for each other forever
    co_await _socket.async_close(*_close, use_awaitable);
  }

  void End(boost::system::error_code error, const websocket::response_type& response) {
    if (error == websocket::error::closed || _close) {
      websocket::close_reason reason = error == websocket::error::closed ? _socket.reason() : *_close;
      int code = reason.code ? reason.code : websocket::close_code::no_status;
      return TellEnd([code, text = std::string(reason.reason.c_str())](Handlers& handlers) {
        handlers.closed(code, text);
      });
    }
    WebSocketFailure failure{.error = error.message()};
    if (error == websocket::error::upgrade_declined) {
      failure.status = static_cast<int>(response.result_int());
      failure.statusText = response.reason();
    }
    TellEnd([failure](Handlers& handlers) { handlers.failed(failure); });
  }

  template <class F>
  void Tell(F tell) {
    _loop.Post([session = _session, tell = std::move(tell)]() mutable {
      if (auto kept = session.lock()) tell(*kept);
    });
  }
  template <class F>
  void TellEnd(F tell) {
    Tell([tell = std::move(tell)](Session& session) {
      session.isOver = true;
      session.unread.clear();
      session.hold.reset();
      tell(session.handlers);
    });
  }

  Loop& _loop;
  std::weak_ptr<Session> _session;
  websocket::stream<WebStream> _socket;
  Address _address;
  std::deque<Text> _texts;
  std::optional<websocket::close_reason> _close;
  bool _open = false, _writing = false;
};

WebSocket::WebSocket() : _thread(std::make_unique<Thread>()) {}

WebSocket::~WebSocket() { _thread->io.stop(); }

void WebSocket::Open(std::string url, WebFields headers, Handlers handlers) {
  Drop();
  Address address(EncodeUrl(url));
  _session.reset(new Session{.handlers = std::move(handlers)});
  _connection = std::make_shared<Connection>(_thread->io, std::move(address), std::move(headers), _session);
  asio::co_spawn(_thread->io, _connection->Run(_connection), asio::detached);
}

void WebSocket::Send(std::string text) {
  if (!_connection) return;
  // One that opens or closes is held anyway, and takes no text.
  const bool holds = _holdsUntilRead && !_session->hold && !_session->isOver;
  if (holds) _session->unread.emplace_back();
  asio::post(_thread->io, [connection = _connection, text = std::move(text), holds]() mutable {
    connection->Send(std::move(text), holds);
  });
}

void WebSocket::Close(int code) {
  if (!_connection) return;
  if (_session && !_session->isOver) _session->hold.emplace();
  asio::post(_thread->io, [connection = _connection, code] { connection->Close(code); });
}

void WebSocket::Drop() {
  _session = nullptr;
  Close();
  _connection = nullptr;
}

}  // namespace tidewheel
