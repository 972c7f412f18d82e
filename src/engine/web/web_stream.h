#pragma once

#include <boost/asio/awaitable.hpp>
#include <boost/asio/buffer.hpp>
#include <boost/asio/io_context.hpp>
#include <chrono>
#include <functional>
#include <memory>
#include <string>

namespace tidewheel {

// A TCP line, with TLS over it or without. All its operations have one kind of handler, so that the protocol
// above, which is slow to compile, is compiled only once. For one thread.
class WebStream {
 public:
  using Moved = std::function<void(boost::system::error_code, size_t)>;
  using executor_type = boost::asio::io_context::executor_type;

  WebStream(boost::asio::io_context& io, bool tls);
  ~WebStream();
  executor_type get_executor() const { return _io.get_executor(); }

  // Checks certificate and host name. Throws boost::system::system_error.
  boost::asio::awaitable<void> ConnectAsync(std::string host, std::string port, std::chrono::seconds limit);
  // Ends whatever is under way.
  void Close();

  template <class Buffers, class Handler>
  void async_read_some(const Buffers& buffers, Handler&& handler) {
    Read(First<boost::asio::mutable_buffer>(buffers), Keep(std::forward<Handler>(handler)));
  }
  template <class Buffers, class Handler>
  void async_write_some(const Buffers& buffers, Handler&& handler) {
    Write(First<boost::asio::const_buffer>(buffers), Keep(std::forward<Handler>(handler)));
  }

 private:
  struct Parts;

  template <class Buffer, class Buffers>
  static Buffer First(const Buffers& buffers) {
    auto end = boost::asio::buffer_sequence_end(buffers);
    for (auto place = boost::asio::buffer_sequence_begin(buffers); place != end; ++place) {
      if (Buffer buffer(*place); buffer.size() > 0) return buffer;
    }
    return {};
  }
  template <class Handler>
  static Moved Keep(Handler&& handler) {
    auto kept = std::make_shared<std::decay_t<Handler>>(std::forward<Handler>(handler));
    return [kept](boost::system::error_code error, size_t size) { std::move (*kept)(error, size); };
  }
  void Read(boost::asio::mutable_buffer buffer, Moved moved);
  void Write(boost::asio::const_buffer buffer, Moved moved);

  boost::asio::io_context& _io;
  std::shared_ptr<Parts> _parts;
};

}  // namespace tidewheel
