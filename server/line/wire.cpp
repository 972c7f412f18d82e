#include "server/line/wire.h"

#include <boost/asio/awaitable.hpp>
#include <boost/asio/co_spawn.hpp>
#include <boost/asio/detached.hpp>
#include <boost/asio/io_context.hpp>
#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/redirect_error.hpp>
#include <boost/asio/steady_timer.hpp>
#include <boost/asio/use_awaitable.hpp>
#include <boost/beast/core.hpp>
#include <boost/beast/http.hpp>
#include <boost/beast/websocket.hpp>
#include <deque>
#include <fstream>
#include <list>
#include <thread>

#include "engine/base/log.h"

namespace tidewheel::server {
namespace {

namespace asio = boost::asio;
namespace http = boost::beast::http;
namespace websocket = boost::beast::websocket;
using asio::use_awaitable;
using asio::ip::tcp;

// A large body is a film, a picture or a record of play: few at a time.
constexpr size_t largestBody = 16 << 20, usualBody = 1 << 20, largestMessage = 256 << 10;
constexpr size_t mostLargeBodies = 4;
// Of the 1024 files that a program may have open as a rule, most are left to the game.
constexpr size_t mostLines = 200;
constexpr std::chrono::seconds patience(20);
constexpr std::chrono::milliseconds pause(500), shortPause(10);

bool IsBroken(boost::system::error_code error) {
  return error != http::error::end_of_stream &&
         error.category() == http::make_error_code(http::error::bad_method).category();
}

// Whoever opens that page would play here without knowing it. Games name no origin when they post.
bool IsFromWebPage(const http::request<http::string_body>& request) {
  return request.method() == http::verb::post && request.count(http::field::origin) > 0;
}

}  // namespace

class Connection;
class Waiting;

struct WireThread : std::enable_shared_from_this<WireThread> {
  WireThread(uint16_t port, Wire::OnRequest onRequest)
      : acceptor(io, {asio::ip::address_v4::loopback(), port}), onRequest(std::move(onRequest)) {}

  Loop& loop = Loop::Get();
  size_t lines = 0, largeBodies = 0;
  // Lines that wait for their clients, the longest first: for a request, for a large body, and until an
  // answer is taken; who watches a film may take minutes for that. The last are the open websockets.
  std::list<Waiting*> asked, bringing, taking, speaking;
  asio::io_context io{1};
  tcp::acceptor acceptor;
  Wire::OnRequest onRequest;
  std::thread thread;
};

// While it lives, a line waits for its client. The line ends when that takes too long, or when a new one
// needs its place.
class Waiting {
 public:
  Waiting(std::list<Waiting*>& all, Connection& line)
      : _all(all), _place(_all.insert(_all.end(), this)), _line(&line) {}
  Waiting(const Waiting&) = delete;
  ~Waiting() {
    if (_line) _all.erase(_place);
  }
  bool IsLongerThan(std::chrono::seconds time) const {
    return std::chrono::steady_clock::now() - _since > time;
  }
  void End();

 private:
  std::list<Waiting*>& _all;
  std::list<Waiting*>::iterator _place;
  Connection* _line;  // none when it has been ended
  std::chrono::steady_clock::time_point _since = std::chrono::steady_clock::now();
};

// On the thread of the lines: answers one request after the other, or speaks as a websocket.
class Connection : public std::enable_shared_from_this<Connection> {
 public:
  Connection(WireThread& wire, tcp::socket socket)
      : _wire(wire),
        _answered(socket.get_executor(), asio::steady_timer::time_point::max()),
        _socket(std::move(socket)) {}

  asio::awaitable<void> Run(std::shared_ptr<Connection> self) {
    while (co_await Serve()) {
    }
    if (_opened) co_await Speak(*_opened);
  }

  void Answer(int status, std::string bytes,
              const Exchange::Headers& headers = {{"Content-Type", "application/json"}}, FilePart file = {}) {
    _answer.emplace();
    _answer->result(static_cast<unsigned>(status));  // may be one that has no name
    for (const auto& [name, value] : headers) _answer->set(name, value);
    _answer->body() = std::move(bytes);
    _file = std::move(file);
    _answered.cancel();
  }
  void Open(std::weak_ptr<Socket> socket) {
    _opened = std::move(socket);
    _answered.cancel();
  }
  void GoOn() { _answered.cancel(); }  // without an answer
  void End() {
    boost::system::error_code ignored;
    (_stream ? _stream->next_layer() : _socket).close(ignored);
  }

  enum class Sent { Text, Close, Break };
  void Send(Sent what, std::string text = {}) {
    _sent.emplace_back(what, std::move(text));
    if (_sent.size() == 1 && _isOpen) Write();
  }

 private:
  ConnectionHandle Handle() { return {_wire.weak_from_this(), weak_from_this()}; }

  asio::awaitable<boost::system::error_code> Read(http::request_parser<http::string_body>& parser) {
    std::optional<Waiting> client(std::in_place, _wire.asked, *this);
    boost::system::error_code error;
    parser.body_limit(largestBody);
    co_await http::async_read_header(_socket, _buffer, parser, asio::redirect_error(use_awaitable, error));
    if (error) co_return error;
    client.emplace(_wire.asked, *this);  // who was silent before has as long for the body
    std::optional<Waiting> large;
    if (parser.content_length().value_or(0) <= usualBody) {
      parser.body_limit(usualBody);
    } else {
      co_await MakeRoom();
      large.emplace(_wire.bringing, *this);
    }
    co_await http::async_read(_socket, _buffer, parser, asio::redirect_error(use_awaitable, error));
    co_return error;
  }

  // Who is slow to bring a large body makes way for the next.
  asio::awaitable<void> MakeRoom() {
    constexpr std::chrono::seconds usualTime(1);
    while (_socket.is_open() && _wire.largeBodies >= mostLargeBodies) {
      if (!_wire.bringing.empty() && _wire.bringing.front()->IsLongerThan(usualTime))
        _wire.bringing.front()->End();
      co_await asio::steady_timer(_socket.get_executor(), shortPause).async_wait(use_awaitable);
    }
    _large.emplace(_wire.largeBodies);
  }

  // Whether the line is still good for another request.
  asio::awaitable<bool> Serve() {
    http::request_parser<http::string_body> parser;
    const boost::system::error_code error = co_await Read(parser);
    if (IsBroken(error)) {
      Answer(400, R"({"events":[],"error":"not a web request"})");
    } else if (error) {
      co_return false;
    } else if (_request = parser.release(); IsFromWebPage(_request)) {
      Answer(403, R"({"events":[],"error":"no web page plays here"})");
    } else {
      co_await Ask();
    }
    _large.reset();
    if (!_answer) co_return false;

    auto answer = *std::exchange(_answer, {});
    answer.keep_alive(!error && _request.keep_alive());
    if (_request.method() == http::verb::head) answer.body().clear();
    answer.prepare_payload();
    if (_file.size > 0) answer.content_length(_file.size);
    Waiting client(_wire.taking, *this);
    co_await http::async_write(_socket, answer, use_awaitable);
    co_return co_await SendFile(std::exchange(_file, {})) && answer.keep_alive();
  }

  // Whether all of it was there.
  asio::awaitable<bool> SendFile(FilePart part) {
    constexpr size_t largestPiece = 64 << 10;
    if (part.file) part.file->seekg(static_cast<std::streamoff>(part.first));
    for (std::string piece; part.size > 0; part.size -= piece.size()) {
      piece.resize(std::min(part.size, largestPiece));
      if (!part.file->read(piece.data(), std::ssize(piece))) co_return false;
      co_await asio::async_write(_socket, asio::buffer(piece), use_awaitable);
    }
    co_return true;
  }

  // Hands the request over, and waits until it is answered.
  asio::awaitable<void> Ask() {
    auto exchange = std::make_shared<Exchange>(
        Handle(), _request.method_string(), _request[http::field::host], _request.target(),
        _request[http::field::cookie], _request[http::field::range], std::move(_request.body()));
    _socket.async_wait(tcp::socket::wait_read,
                       [self = shared_from_this(), asked = std::weak_ptr(exchange)](auto error) {
                         if (error || self->_socket.available(error) > 0) return;
                         self->_wire.loop.Post([asked] {
                           if (auto exchange = asked.lock()) exchange->gone.Cancel();
                         });
                       });
    _wire.loop.Post([thread = _wire.weak_from_this(), exchange = std::move(exchange)] {
      if (auto open = thread.lock()) open->onRequest(exchange);
    });
    co_await AwaitMain();
    _socket.cancel();
  }

  // Until the main thread has answered.
  asio::awaitable<void> AwaitMain() {
    boost::system::error_code cancelled;
    co_await _answered.async_wait(asio::redirect_error(use_awaitable, cancelled));
  }

  asio::awaitable<void> Speak(std::weak_ptr<Socket> socket) {
    auto tell = [this, socket](auto tell) {
      _wire.loop.Post([socket, tell = std::move(tell)] {
        if (auto open = socket.lock()) tell(*open);
      });
    };
    Waiting place(_wire.speaking, *this);
    try {
      _stream.emplace(std::move(_socket));
      _stream->auto_fragment(false);
      _stream->read_message_max(largestMessage);
      _stream->set_option(websocket::stream_base::timeout{patience, websocket::stream_base::none(), false});
      _stream->control_callback([tell](websocket::frame_type kind, auto) {
        if (kind == websocket::frame_type::pong) tell([](Socket& open) { open.Arrived(); });
      });
      co_await _stream->async_accept(_request, use_awaitable);
      _isOpen = true;
      if (!_sent.empty()) Write();
      while (true) {
        boost::beast::flat_buffer message;
        co_await _stream->async_read(message, use_awaitable);
        tell([text = boost::beast::buffers_to_string(message.data())](Socket& open) { open.received(text); });
        // Who speaks faster than he is heard has to wait.
        _wire.loop.Post([line = Handle()] { line.Tell([](Connection& open) { open.GoOn(); }); });
        co_await AwaitMain();
      }
    } catch (const boost::system::system_error&) {  // the line has ended
    }
    _stream->next_layer().close();
    tell([](Socket& open) {
      open._hold.reset();
      open.ended();
    });
  }

  void Write() { asio::co_spawn(_stream->get_executor(), WriteAll(shared_from_this()), asio::detached); }
  // A failure here ends the reading too, which tells.
  asio::awaitable<void> WriteAll(std::shared_ptr<Connection> self) {
    for (; !_sent.empty(); _sent.pop_front()) {
      auto& [what, text] = _sent.front();
      if (what == Sent::Text) {
        co_await _stream->async_write(asio::buffer(text), use_awaitable);
        co_await _stream->async_ping({}, use_awaitable);  // answered by who has read the text
      } else if (what == Sent::Close) {
        Waiting client(_wire.asked, *this);
        _stream->control_callback();  // with one, reading and closing may wait for each other forever
        co_await _stream->async_close(websocket::close_code::normal, use_awaitable);
      } else {
        constexpr std::string_view half = "\x81\x7e\x10\x01{\"identifier\":";
        co_await asio::async_write(_stream->next_layer(), asio::buffer(half), use_awaitable);
        _stream->next_layer().shutdown(tcp::socket::shutdown_send);
      }
    }
  }

  // Counts this line among some, as long as it lives.
  struct Counted {
    explicit Counted(size_t& count) : count(count) { ++count; }
    Counted(const Counted&) = delete;
    ~Counted() { --count; }
    size_t& count;
  };

  WireThread& _wire;
  asio::steady_timer _answered;
  tcp::socket _socket;
  boost::beast::flat_buffer _buffer;
  http::request<http::string_body> _request;
  std::optional<http::response<http::string_body>> _answer;
  FilePart _file;  // of the answer
  std::optional<std::weak_ptr<Socket>> _opened;
  Counted _line{_wire.lines};
  std::optional<Counted> _large;

  std::optional<websocket::stream<tcp::socket>> _stream;
  std::deque<std::pair<Sent, std::string>> _sent;
  bool _isOpen = false;
};

void Waiting::End() {
  _all.erase(_place);
  std::exchange(_line, nullptr)->End();
}

namespace {

asio::awaitable<void> Accept(WireThread& wire) {
  while (true) {
    boost::system::error_code error;
    tcp::socket socket = co_await wire.acceptor.async_accept(asio::redirect_error(use_awaitable, error));
    if (error) {  // as a rule it has too many files open, which others may close
      LogError("Server", "can't take a connection: {}", error.message());
      co_await asio::steady_timer(wire.io, pause).async_wait(use_awaitable);
      continue;
    }
    if (wire.lines >= mostLines) {
      auto& waiting = !wire.asked.empty() ? wire.asked : !wire.taking.empty() ? wire.taking : wire.speaking;
      if (waiting.empty()) continue;
      waiting.front()->End();
    }
    socket.set_option(tcp::no_delay(true), error);
    auto connection = std::make_shared<Connection>(wire, std::move(socket));
    asio::co_spawn(wire.io, connection->Run(connection), asio::detached);
  }
}

asio::awaitable<void> EndSilentLines(WireThread& wire) {
  while (true) {
    co_await asio::steady_timer(wire.io, pause).async_wait(use_awaitable);
    while (!wire.asked.empty() && wire.asked.front()->IsLongerThan(patience)) wire.asked.front()->End();
  }
}

}  // namespace

void ConnectionHandle::Tell(std::function<void(Connection&)> tell) const {
  auto thread = _thread.lock();
  if (!thread) return;
  asio::post(thread->io, [connection = _connection, tell = std::move(tell)] {
    if (auto open = connection.lock()) tell(*open);
  });
}

void Socket::Send(std::string text, std::function<void()> arrived) {
  constexpr size_t mostUnderWay = 1000;
  if (_underWay.size() == mostUnderWay) return End();
  if (_underWay.empty()) _hold.emplace();
  _underWay.push_back(std::move(arrived));
  _connection.Tell([text = std::move(text)](Connection& open) { open.Send(Connection::Sent::Text, text); });
}

void Socket::Arrived() {
  if (_underWay.empty()) return;
  const auto arrived = std::move(_underWay.front());
  _underWay.pop_front();
  if (_underWay.empty()) _hold.reset();
  if (arrived) arrived();
}

void Socket::End() {
  _isEnding = true;
  _connection.Tell([](Connection& open) { open.End(); });
}

void Socket::Close() {
  _isEnding = true;
  _connection.Tell([](Connection& open) { open.Send(Connection::Sent::Close); });
}

void Socket::Break() {
  _isEnding = true;
  _connection.Tell([](Connection& open) { open.Send(Connection::Sent::Break); });
}

Exchange::~Exchange() {
  if (!_isAnswered) _connection.Tell([](Connection& open) { open.GoOn(); });
}

void Exchange::Answer(int status, std::string bytes, Headers headers, FilePart file) {
  _isAnswered = true;
  _connection.Tell([=, bytes = std::move(bytes)](Connection& open) mutable {
    open.Answer(status, std::move(bytes), headers, file);
  });
}

std::shared_ptr<Socket> Exchange::OpenSocket() {
  _isAnswered = true;
  auto socket = std::make_shared<Socket>(_connection);
  _connection.Tell([opened = std::weak_ptr(socket)](Connection& open) { open.Open(opened); });
  return socket;
}

Wire::Wire(uint16_t port, OnRequest onRequest) {
  try {
    _thread = std::make_shared<WireThread>(port, std::move(onRequest));
  } catch (const boost::system::system_error& failure) {  // which is no std::system_error
    throw std::system_error(failure.code(), "port " + std::to_string(port));
  }
  asio::co_spawn(_thread->io, Accept(*_thread), asio::detached);
  asio::co_spawn(_thread->io, EndSilentLines(*_thread), asio::detached);
  _thread->thread = std::thread([&io = _thread->io] { io.run(); });
}

Wire::~Wire() {
  _thread->io.stop();
  _thread->thread.join();
}

uint16_t Wire::Port() const { return _thread->acceptor.local_endpoint().port(); }

}  // namespace tidewheel::server
