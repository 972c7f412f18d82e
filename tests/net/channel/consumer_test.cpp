/*
 * Checks that the handshake sends an Origin made from the address: wss turns into https and ws
 * into http, while host and port stay.
 */
#include "net/channel/consumer.h"

#include <gmock/gmock.h>

#include "tests/core/services.h"

namespace tidewheel::net {
namespace {

TEST(Consumer, SaysWhereItsHandshakeComesFrom) {
  struct Socket : IWebSocket {
    void Open(std::string, WebFields sent, Handlers) override { headers = sent; }
    void Send(std::string) override {}
    void Close(int) override {}
    void Drop() override {}
    WebFields headers;
  } socket;
  core::Services services;
  SimulatedNetwork network;
  auto consumer = MakeOwned<Consumer>(socket, network);
  // User, password, path and query must fall away, also where a slash stands in the query or no
  // path comes before it.
  for (auto [url, origin] :
       {std::pair("wss://ann:pw@game.example:8443/cable?a=b/c", "https://game.example:8443"),
        {"ws://127.0.0.1?id=1", "http://127.0.0.1"}}) {
    consumer->Connect(url, 30);
    EXPECT_EQ(socket.headers, (WebFields{{"Origin", origin}}));
  }
}

}  // namespace
}  // namespace tidewheel::net
