#include "engine/web/web_stream.h"

#include <boost/asio/connect.hpp>
#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/ssl/context.hpp>
#include <boost/asio/ssl/host_name_verification.hpp>
#include <boost/asio/ssl/stream.hpp>
#include <boost/asio/steady_timer.hpp>
#include <boost/asio/use_awaitable.hpp>

namespace tidewheel {

namespace asio = boost::asio;
using asio::use_awaitable;

struct WebStream::Parts {
  Parts(asio::io_context& io, bool tls) : isTls(tls), resolver(io), timer(io), stream(io, context) {}

  bool isTls;
  asio::ssl::context context{asio::ssl::context::tls_client};
  asio::ip::tcp::resolver resolver;
  asio::steady_timer timer;
  asio::ssl::stream<asio::ip::tcp::socket> stream;
  bool isConnected = false, isClosed = false, isLate = false;

  void Close() {
    isClosed = true;
    timer.cancel();
    resolver.cancel();
    boost::system::error_code ignored;
    stream.next_layer().close(ignored);
  }
};

WebStream::WebStream(asio::io_context& io, bool tls) : _io(io), _parts(std::make_shared<Parts>(io, tls)) {}
WebStream::~WebStream() = default;

asio::awaitable<void> WebStream::ConnectAsync(std::string host, std::string port,
                                              std::chrono::seconds limit) {
  Parts& parts = *_parts;
  parts.timer.expires_after(limit);
  parts.timer.async_wait([weak = std::weak_ptr(_parts)](boost::system::error_code error) {
    auto late = weak.lock();
    if (error || !late || late->isConnected) return;
    late->isLate = true;
    late->Close();
  });
  try {
    auto places = co_await parts.resolver.async_resolve(host, port, use_awaitable);
    if (parts.isClosed) throw boost::system::system_error(asio::error::operation_aborted);
    co_await asio::async_connect(parts.stream.next_layer(), places, use_awaitable);
    parts.stream.next_layer().set_option(asio::ip::tcp::no_delay(true));
    if (parts.isTls) {
      parts.context.set_default_verify_paths();
      parts.stream.set_verify_mode(asio::ssl::verify_peer);
      parts.stream.set_verify_callback(asio::ssl::host_name_verification(host));
      SSL_set_tlsext_host_name(parts.stream.native_handle(), host.c_str());
      co_await parts.stream.async_handshake(asio::ssl::stream_base::client, use_awaitable);
    }
  } catch (const boost::system::system_error&) {
    if (parts.isLate) throw boost::system::system_error(asio::error::timed_out);
    throw;
  }
  parts.isConnected = true;
  parts.timer.cancel();
}

void WebStream::Close() { _parts->Close(); }

void WebStream::Read(asio::mutable_buffer buffer, Moved moved) {
  if (_parts->isTls) {
    _parts->stream.async_read_some(buffer, std::move(moved));
  } else {
    _parts->stream.next_layer().async_read_some(buffer, std::move(moved));
  }
}

void WebStream::Write(asio::const_buffer buffer, Moved moved) {
  if (_parts->isTls) {
    _parts->stream.async_write_some(buffer, std::move(moved));
  } else {
    _parts->stream.next_layer().async_write_some(buffer, std::move(moved));
  }
}

}  // namespace tidewheel
