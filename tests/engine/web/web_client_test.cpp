/*
 * Tests the web client against the small server of this folder and looks at both ends: the
 * response that came back and the requests the server noted. The helpers start a task and run
 * frames until it is over, while the server's functions run on threads of their own. What such a
 * function captures is declared before the server, whose destructor joins those threads. The
 * download tests begin with a file of old content, to see when it is replaced and when it stays.
 */
#include "engine/web/web_client.h"

#include <gmock/gmock.h>

#include <atomic>
#include <filesystem>
#include <fstream>
#include <sstream>

#include "engine/task/loop.h"
#include "tests/engine/platform/temporary_folder.h"
#include "tests/engine/web/test_server.h"

namespace tidewheel {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using testing::Pair;
using testing::SizeIs;

class WebClientTest : public testing::Test {
 protected:
  WebResponse Send(WebRequest request) {
    Task<WebResponse> task = client->SendAsync(std::move(request));
    Await([&] { return !task.IsRunning(); });
    return task.Value();
  }
  WebResponse Get(std::string url) { return Send({.url = std::move(url)}); }

  // RunUntil() gives up silently, hence the second look. A failed assertion leaves this helper
  // only; its caller goes on.
  void Await(const std::function<bool()>& condition) {
    RunUntil(loop, condition);
    ASSERT_TRUE(condition());
  }

  // Declared before the client, so that it outlives it.
  Loop loop;
  Owned<WebClient> client = MakeOwned<WebClient>();
};

TEST_F(WebClientTest, KeepsCookiesForTheirOwnServerAndWhoAsksForThem) {
  auto answer = [](const TestServer::Request& request) {
    return Reply(200, "", request.target == "/in" ? "Set-Cookie: key=7; Path=/\r\n" : "");
  };
  TestServer server(answer), other(answer);  // on another port
  TestServer leading([&](auto&) {
    return Reply(307, "", "Location: " + server.Url("http", "/led") + "\r\nSet-Cookie: key=1; Path=/\r\n");
  });
  auto sent = [&](const char* host, bool hasCookies = true) {
    Send({.url = server.Url("http", "/other", host), .hasCookies = hasCookies});
    return server.Seen().back().headers["cookie"];
  };
  // Asked without hasCookies, so the cookie in this answer must not be kept, as the next line
  // checks.
  Get(server.Url("http", "/in"));
  EXPECT_EQ(sent("127.0.0.1"), "");
  Send({.url = server.Url("http", "/in"), .hasCookies = true});
  EXPECT_EQ(sent("127.0.0.1"), "key=7");
  EXPECT_EQ(sent("127.0.0.1", false), "");
  EXPECT_EQ(sent("localhost"), "");
  Send({.url = other.Url("http"), .hasCookies = true});
  EXPECT_EQ(other.Seen().back().headers["cookie"], "");
  // The redirecting server sets key=1 for itself. Its first request comes without a cookie and its
  // second with key=1, while the server it leads to gets its own key=7 both times: "/led" and
  // "key=7" read together.
  for (int twice = 0; twice < 2; ++twice) {
    Send({.url = leading.Url("http"), .hasCookies = true});
    EXPECT_EQ(leading.Seen().back().headers["cookie"], twice ? "key=1" : "");
    EXPECT_EQ(server.Seen().back().target + server.Seen().back().headers["cookie"], "/ledkey=7");
  }
  client = MakeOwned<WebClient>();
  EXPECT_EQ(sent("127.0.0.1"), "");
}

TEST_F(WebClientTest, SendsWhatItIsGivenAndGivesWhatComes) {
  TestServer server([](const TestServer::Request&) { return Reply(404, "none", "X-Reason: gone \r\n"); });

  // The space, & and = in the value must be escaped, or the server would read other fields: "a
  // b&c=" becomes "a%20b%26c%3D". The _method field goes along as it is, and the request stays a
  // POST.
  WebRequest form = FormPost(server.Url("http", "/api//v2/wins?of=1"),
                             {{"name", "a b&c=\xE8\xB5\xA2"}, {"_method", "PUT"}});
  form.headers.emplace_back("X-Client", "tide");
  WebResponse answer = Send(form);
  EXPECT_EQ(answer.failure, WebFailure::None);
  EXPECT_EQ(answer.status, 404);
  EXPECT_EQ(answer.body, "none");
  EXPECT_EQ(answer.Header("x-REASON"), "gone");

  // The answer names a Content-Length of 4 here too, but after HEAD the client must report no
  // body.
  answer = Send({.url = server.Url("http", "/\xE8\xB5\xA2 1.png"), .method = WebMethod::Head});
  EXPECT_EQ(answer.status, 404);
  EXPECT_EQ(answer.body, "");

  auto seen = server.Seen();
  ASSERT_THAT(seen, SizeIs(2));
  EXPECT_EQ(seen[0].method, "POST");
  EXPECT_EQ(seen[0].target, "/api//v2/wins?of=1");
  EXPECT_EQ(seen[0].body, "name=a%20b%26c%3D%E8%B5%A2&_method=PUT");
  EXPECT_EQ(seen[0].headers["content-type"], "application/x-www-form-urlencoded");
  EXPECT_EQ(seen[0].headers["x-client"], "tide");
  EXPECT_EQ(seen[1].method, "HEAD");
  EXPECT_EQ(seen[1].target, "/%E8%B5%A2%201.png");
  EXPECT_EQ(seen[1].connection, 1) << "the connection was not kept";
}

TEST_F(WebClientTest, LargePostDoesNotWaitForLeave) {
  TestServer server(
      [](const TestServer::Request& request) { return Reply(200, std::to_string(request.body.size())); });
  WebRequest post = {
      .url = server.Url("http"), .method = WebMethod::Post, .body = std::string(3'000'000, 'x')};
  EXPECT_EQ(Send(post).body, "3000000");
  // With an Expect header a client waits for a go-ahead before it sends the body, and this server
  // gives none.
  EXPECT_FALSE(server.Seen()[0].headers.contains("expect"));
}

// The server has acted on what it read before the line was cut.
TEST_F(WebClientTest, PostIsNotRepeatedWhenKeptConnectionIsCut) {
  for (std::string body : {"amount=100", ""}) {
    TestServer server([](const TestServer::Request& request) {
      return request.method == "GET" ? Reply(200) : TestServer::Answer{"", true};
    });
    // Leaves a kept connection for the POST, the case in which HTTP clients like to try again when
    // the line ends without an answer. The two requests noted are this GET and one POST; a third
    // would be a second payment.
    EXPECT_EQ(Get(server.Url("http")).status, 200);
    WebResponse answer = Send({.url = server.Url("http", "/pay"), .method = WebMethod::Post, .body = body});
    EXPECT_EQ(answer.failure, WebFailure::Network);
    EXPECT_THAT(server.Seen(), SizeIs(2)) << "body: " << body;
  }
}

TEST_F(WebClientTest, FollowsRedirects) {
  TestServer server([](const TestServer::Request& request) {
    if (request.target == "/end") return Reply(200, request.method + " " + request.body);
    if (request.target == "/out") return Reply(302, "", "Location: file:///etc/hostname\r\n");
    // "/301" is answered with status 301, and so on. X-Old comes with these answers and not with
    // "/end", so finding it later would mean that the headers of two answers were mixed.
    return Reply(std::stoi(request.target.substr(1)), "", "Location: /end\r\nX-Old: 1\r\n");
  });
  EXPECT_EQ(Get(server.Url("http", "/301")).body, "GET ");
  // 307 keeps method and body, while 303 below turns the POST into a GET without a body.
  WebResponse sentOn = Send({.url = server.Url("http", "/307"), .method = WebMethod::Post, .body = "a=1"});
  EXPECT_EQ(sentOn.body, "POST a=1");
  EXPECT_EQ(sentOn.Header("X-Old"), "");
  EXPECT_EQ(Send({.url = server.Url("http", "/303"), .method = WebMethod::Post, .body = "a=1"}).body, "GET ");

  // A redirect must not lead from the web to a local file, and a request must not begin with one
  // either.
  EXPECT_EQ(Get(server.Url("http", "/out")).failure, WebFailure::Network);
  EXPECT_EQ(Get("file:///etc/hostname").failure, WebFailure::Network);
}

TEST_F(WebClientTest, TellsTimeoutFromOtherFailures) {
  std::atomic<bool> done = false;
  TestServer server([&](const TestServer::Request&) {
    done.wait(false);
    return Reply(200);
  });
  WebResponse late = Send({.url = server.Url("http"), .timeout = 0.05});
  EXPECT_EQ(late.failure, WebFailure::Timeout);
  EXPECT_EQ(late.status, 0);
  // The server's destructor joins the thread that waits for this, so it must be let go before the
  // test ends.
  done = true;
  done.notify_all();

  WebResponse refused = Get("http://127.0.0.1:1/");
  EXPECT_EQ(refused.failure, WebFailure::Network);
  EXPECT_NE(refused.error, "");
}

TEST_F(WebClientTest, ClockStandsStillUntilTheAnswer) {
  TestServer server([](const TestServer::Request&) { return Reply(200); });
  Task<WebResponse> task = client->SendAsync({.url = server.Url("http")});
  EXPECT_TRUE(loop.IsHeld());
  Await([&] { return !task.IsRunning(); });
  EXPECT_FALSE(loop.IsHeld());
}

TEST_F(WebClientTest, CancellingAbortsTheTransfer) {
  // Four of the promised 100 bytes come and the line stays open, so neither transfer can end by
  // itself.
  TestServer server([](const TestServer::Request&) {
    return TestServer::Answer{"HTTP/1.1 200 OK\r\nContent-Length: 100\r\n\r\nhalf"};
  });
  CancelSource source;
  Task<WebResponse> byToken = client->SendAsync({.url = server.Url("http")}, source.Token());
  Task<WebResponse> byTask = client->SendAsync({.url = server.Url("http")});
  Await([&] { return server.Seen().size() == 2; });
  source.Cancel();
  byTask.Cancel();
  EXPECT_EQ(byToken.Status(), TaskStatus::Cancelled);
  EXPECT_EQ(byTask.Status(), TaskStatus::Cancelled);
  EXPECT_FALSE(loop.IsHeld());
  // The server sees its connections end, so the transfers were really aborted and not just
  // forgotten.
  Await([&] { return server.OpenConnections() == 0; });
  EXPECT_EQ(client->SendAsync({.url = server.Url("http")}, source.Token()).Status(), TaskStatus::Cancelled);
}

TEST_F(WebClientTest, ChecksCertificates) {
  TestServer server([](const TestServer::Request&) { return Reply(200, "safe"); }, {}, true);
  EXPECT_EQ(Get(server.Url("https", "/", "localhost")).failure, WebFailure::Network);

  // Set after the client has already made a request, so the same client must take notice of the
  // change.
  TrustedCertificate trust(server.CertificateFile());
  EXPECT_EQ(Get(server.Url("https", "/", "localhost")).body, "safe");
  EXPECT_EQ(Get(server.Url("https", "/", "127.0.0.1")).failure, WebFailure::Network)
      << "it is another host's";
}

class DownloadTest : public WebClientTest {
 protected:
  DownloadTest() { std::ofstream(path) << "old"; }

  std::string Content() {
    std::ostringstream text;
    text << std::ifstream(path).rdbuf();
    return text.str();
  }
  // Counts what lies in the folder, so that partial files left behind show up.
  size_t FileCount() {
    return std::distance(std::filesystem::directory_iterator(folder.path),
                         std::filesystem::directory_iterator());
  }

  TemporaryFolder folder;
  std::string path = folder.PathOf("film.mp4");
};

TEST_F(DownloadTest, FileIsThereWhenItIsWhole) {
  std::string film(5'000'000, 'f');
  TestServer server([&](const TestServer::Request&) { return Reply(200, film); });
  int64_t last = 0, total = 0;
  WebResponse answer =
      Send({.url = server.Url("http"), .file = path, .progress = [&](int64_t received, int64_t of) {
              // Strictly more each time, so no call may repeat a count or begin at 0.
              EXPECT_GT(received, last);
              last = received;
              total = of;
            }});
  EXPECT_EQ(answer.status, 200);
  EXPECT_EQ(answer.body, "");
  EXPECT_EQ(total, 5'000'000);
  EXPECT_EQ(Content(), film);
}

TEST_F(DownloadTest, WhatIsNotWholeChangesNothing) {
  TestServer server([](const TestServer::Request& request) {
    if (request.target == "/gone") return Reply(404, "no such film");
    return TestServer::Answer{"HTTP/1.1 200 OK\r\nContent-Length: 100\r\n\r\nhalf", request.target == "/cut"};
  });
  // The limit of 3 does not apply to the text of an error: all 12 bytes come back in the body, and
  // the file is left alone.
  WebResponse gone = Send({.url = server.Url("http", "/gone"), .file = path, .largest = 3});
  EXPECT_EQ(gone.status, 404);
  EXPECT_EQ(gone.body, "no such film");
  EXPECT_EQ(Send({.url = server.Url("http", "/cut"), .file = path}).failure, WebFailure::Network);
  // The limit holds with a file and without one; both the 100 bytes announced and the 4 sent are
  // above it.
  for (const std::string& file : {path, std::string()}) {
    EXPECT_EQ(Send({.url = server.Url("http"), .file = file, .largest = 3}).error,
              "the answer is longer than 3 bytes");
  }

  bool begun = false;
  Task<WebResponse> aborted = client->SendAsync({.url = server.Url("http", "/abort"),
                                                 .file = path,
                                                 .progress = [&](int64_t, int64_t) { begun = true; }});
  Await([&] { return begun; });
  aborted.Cancel();
  // Ends the client before the folder is looked at, so that what it does on its way out counts
  // too.
  client = {};

  EXPECT_EQ(Content(), "old");
  EXPECT_EQ(FileCount(), 1u);
}

TEST_F(DownloadTest, FailsWhereNothingCanBeWritten) {
  TestServer server([](const TestServer::Request&) { return Reply(200, "film"); });
  // This target lies beneath a plain file, and the next is a folder. Both fail, but only one of
  // the two requests may reach the server.
  EXPECT_EQ(Send({.url = server.Url("http"), .file = path + "/within/a/file"}).failure, WebFailure::File);
  EXPECT_EQ(Send({.url = server.Url("http"), .file = folder.path}).failure, WebFailure::File);
  EXPECT_THAT(server.Seen(), SizeIs(1)) << "asked for what it could not keep";
}

}  // namespace
}  // namespace tidewheel
