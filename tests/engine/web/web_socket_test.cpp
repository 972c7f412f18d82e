/*
 * Tests the websocket client against the server of this folder. The handlers write each event into
 * one list of strings, and the tests run frames until the list has a given length and then compare
 * it, which checks the order as well as the content. The server's side of a talk runs on the
 * connection's thread and leaves what it learnt in variables that outlive the server.
 */
#include "engine/web/web_socket.h"

#include <fmt/core.h>
#include <gmock/gmock.h>

#include <cstdlib>

#include "tests/engine/web/test_server.h"

namespace tidewheel {
namespace {

using testing::ElementsAre;

class WebSocketTest : public testing::Test {
 protected:
  // Writes down what happens.
  IWebSocket::Handlers Log() {
    // Only the first 20 bytes of a message are kept, so that a long one does not flood the report
    // of a failed test.
    return {.opened = [this] { log.push_back("opened"); },
            .message = [this](std::string text) { log.push_back(text.substr(0, 20)); },
            .closed =
                [this](int code, const std::string& reason) {
                  log.push_back(fmt::format("closed {} {}", code, reason));
                },
            .failed =
                [this](const WebSocketFailure& failure) {
                  log.push_back(fmt::format("failed {} {}", failure.status, failure.statusText));
                  error = failure.error;
                }};
  }
  void Await(const std::function<bool()>& condition) { RunUntil(loop, condition); }
  void AwaitLog(size_t size) {
    // Waits for at least this many and then insists on exactly as many, so one event too many
    // fails as well.
    Await([&] { return log.size() >= size; });
    ASSERT_EQ(log.size(), size);
  }

  static TestServer::Answer Refuse(const TestServer::Request&) { return Reply(403); }

  Loop loop;
  std::vector<std::string> log;
  std::string error;
  // Declared last, so that it goes first: its handlers write to the members above.
  Owned<WebSocket> socket = MakeOwned<WebSocket>();
};

TEST_F(WebSocketTest, TalksInOrderAndSaysGoodbye) {
  std::atomic<int> closeCode = 0;
  std::string heard;
  TestServer server(Refuse, [&](TestServer::Peer& peer, const TestServer::Request& request) {
    // Echoes until the line ends, except for "last", which shows up in `heard` alone.
    for (std::string text; !(text = peer.Receive()).empty(); heard += text) {
      if (text != "last") peer.Send(text);
    }
    closeCode = peer.closeCode;
  });
  socket->Open(server.Url("ws", "/cable?name=a b#part", "ann:pw@127.0.0.1"),
               {{"Origin", "https://tide.example"}}, Log());
  EXPECT_TRUE(loop.IsHeld());
  // Must be dropped, as must "too late" below: neither may turn up in `heard`. "last" was sent
  // before Close() and still has to arrive.
  socket->Send("too early");
  AwaitLog(1);
  EXPECT_FALSE(loop.IsHeld());
  for (const char* text : {"1", "2", "3"}) socket->Send(text);
  AwaitLog(4);
  socket->Send("last");
  socket->Close(4001);
  socket->Send("too late");
  EXPECT_TRUE(loop.IsHeld());
  AwaitLog(5);
  EXPECT_THAT(log, ElementsAre("opened", "1", "2", "3", "closed 4001 "));
  socket->Close();
  EXPECT_FALSE(loop.IsHeld());

  // The connection's thread has finished with `heard` once the count is 0, so it can be read
  // without a lock.
  Await([&] { return server.OpenConnections() == 0; });
  EXPECT_EQ(closeCode, 4001);
  EXPECT_EQ(heard, "123last");
  EXPECT_EQ(server.Seen()[0].target, "/cable?name=a%20b");
  EXPECT_EQ(server.Seen()[0].headers["origin"], "https://tide.example");
}

TEST_F(WebSocketTest, TellsHowTheOtherSideEndsIt) {
  struct {
    const char* path;
    std::function<void(TestServer::Peer&)> end;
    const char* log;
  } cases[] = {
      {"/close", [](auto& peer) { peer.Close(1001, "restart"); }, "closed 1001 restart"},
      {"/cut", [](auto& peer) {}, "failed 0 "},
      {"/cut-in-frame", [](auto& peer) { peer.SendRaw("\x81\x7e\x01"); }, "failed 0 "},
      {"/garbage",
       [](auto& peer) {
         peer.SendRaw("so this is no frame at all");
         // Keeps the line open, so the client has to fail because of the bytes and not because the
         // line was cut.
         peer.Receive();
       },
       "failed 0 "},
      {"/not-text",
       [](auto& peer) {
         peer.SendRaw("\x81\x02\xff\xff");
         peer.Receive();
       },
       "failed 0 "},
      {"/10-MB",
       [](auto& peer) {
         peer.Send(std::string(10 << 20, 'x'));
         peer.Receive();
       },
       "failed 0 "},
  };
  TestServer server(Refuse, [&](TestServer::Peer& peer, const TestServer::Request& request) {
    peer.Send("hello");
    for (auto& c : cases) {
      if (c.path == request.target) c.end(peer);
    }
  });
  for (auto& c : cases) {
    log.clear();
    socket->Open(server.Url("ws", c.path), {}, Log());
    AwaitLog(3);
    EXPECT_THAT(log, ElementsAre("opened", "hello", c.log)) << c.path;
    EXPECT_FALSE(loop.IsHeld());
  }
}

TEST_F(WebSocketTest, FailsWhereNoneCanBeOpened) {
  TestServer server(Refuse);
  // The server has no socket function, so the upgrade gets the 403 like a plain request.
  socket->Open(server.Url("ws"), {}, Log());
  AwaitLog(1);
  EXPECT_EQ(log.back(), "failed 403 Test");
  socket->Open("ws://127.0.0.1:1/cable", {}, Log());
  AwaitLog(2);
  EXPECT_EQ(log.back(), "failed 0 ");
  EXPECT_NE(error, "");
  // A scheme that is not a websocket's is reported by Open() itself, not through the handlers.
  EXPECT_THROW(socket->Open("ftp://tide.example", {}, Log()), std::invalid_argument);
}

TEST_F(WebSocketTest, OneThatWasDroppedIsSilent) {
  std::atomic<int> left = 0;
  TestServer server(Refuse, [&](TestServer::Peer& peer, const TestServer::Request&) {
    peer.Send("hello");
    peer.Receive();
    if (peer.closeCode == 1000) ++left;
  });
  socket->Open(server.Url("ws"), {}, {.opened = [&] { log.push_back("dropped"), socket->Drop(); }});
  AwaitLog(1);
  socket->Open(server.Url("ws"), {}, Log());
  // Replaces the one just begun, whose handlers must stay silent: one "opened" and one "hello"
  // follow, not two.
  socket->Open(server.Url("ws"), {}, Log());
  AwaitLog(3);
  EXPECT_THAT(log, ElementsAre("dropped", "opened", "hello"));
  Await([&] { return left > 0; });
  EXPECT_GT(left, 0) << "it went without a goodbye";
}

TEST_F(WebSocketTest, ChecksCertificates) {
  TestServer server(
      Refuse, [](TestServer::Peer& peer, const TestServer::Request&) { peer.Send("safe"); }, true);
  socket->Open(server.Url("wss", "/", "localhost"), {}, Log());
  AwaitLog(1);
  EXPECT_EQ(log.back(), "failed 0 ");

  TrustedCertificate trust(server.CertificateFile());
  socket->Open(server.Url("wss", "/", "localhost"), {}, Log());
  // The failure from before, "opened", "safe" and the failure when the server leaves without a
  // goodbye make 4.
  AwaitLog(4);
  EXPECT_EQ(log[2], "safe");
  socket->Open(server.Url("wss", "/", "127.0.0.1"), {}, Log());
  AwaitLog(5);
  EXPECT_EQ(log.back(), "failed 0 ") << "it is another host's";
}

}  // namespace
}  // namespace tidewheel
