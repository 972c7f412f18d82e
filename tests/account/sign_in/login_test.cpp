/*
 * Drives the sign-in from the launcher's start to the lobby, or to the message that stands in its
 * place. A test queues answers, starts the launcher and then waits for objects or texts to come.
 * The list of servers and the login share the path "session" and take its answers in the order
 * they were added, so PassServers has to come first where the next answer is meant for the login.
 * Once the queue is used up the server answers by itself, and a retry can then reach the lobby.
 */
#include <set>
#include <sstream>

#include "account/sign_in/login_settings.h"
#include "core/text/localize_manager.h"
#include "core/time/server_time.h"
#include "engine/content/check.h"
#include "engine/platform/hash.h"
#include "engine/task/waits.h"
#include "server/base/casino.h"
#include "tests/account/sign_in/game.h"
#include "tests/engine/web/test_server.h"

namespace tidewheel::account {
namespace {

using testing::ElementsAre;

// The server that was chosen last comes by itself; it sends the player on, and has content for him.
TEST_F(SignInTest, LeadsToTheFirstScene) {
  TemporaryFolder offered;
  for (const char* name : {"a", "b", "c"}) {
    offered.Write(name + std::string(".scene.json"),
                  fmt::format(R"({{"children": [{{"name": "{}"}}]}})", name));
  }
  std::ostringstream out;
  ASSERT_EQ(CheckContent(offered.path, types, true, out), 0) << out.str();
  TestServer files([&](const TestServer::Request& request) {
    if (request.target.starts_with("/a.")) return Reply(500);  // it goes on without that
    auto bytes = offered.Read(request.target.substr(1));
    return bytes ? Reply(200, *bytes) : Reply(404);
  });
  std::string url = server->Url(), other = "http://localhost" + url.substr(url.rfind(':'));
  // Harbour is the recommended one, so this also shows that the last choice goes before a
  // recommendation.
  preferences.SetText("__last_server_name", "Lagoon");
  AnswerServers(
      R"([{"name":"Harbour","url":"http://127.0.0.1:1","recommended":true},{"name":"Lagoon","url":")" + url +
      "\"}]");
  AnswerSession(R"({"events":[{"type":"render_force_redirect","http":")" + other + "\"}]}");
  AnswerSession(R"({"events":[
      {"type":"sync_resources_data","data":{"Lobby":"lobby/lobby","Avatars":"shell/avatars"}},
      {"type":"set_bundle_url","url":")" +
                files.Url("http", "") + R"("},
      {"type":"download_specific_resources","name":["a","b","c"]},
      {"type":"render_scene_lobby","nodes":[],"games":[]},{"type":"load_scene","scene":"Lobby"}]})");

  launcher->Start();
  ASSERT_TRUE(Comes("SelectServer"));
  // The text reads 3, 2 and 1, a second apart, with no tap in between.
  for (int left = 3; left > 0; --left) {
    EXPECT_EQ(TextOf("AutoSelect"), fmt::format("Lagoon opens in {} s", left));
    loop.Advance(1);
  }
  std::vector<std::string> updates;
  // The condition is checked again and again while the loop runs, so it also serves to note each
  // new status in order. Empty texts and those of loading are left out, which makes the first one
  // kept that of the download.
  EXPECT_TRUE(Comes([&] {
    std::string now = TextOf("Status");
    if (!now.empty() && !now.starts_with("Loading") && (updates.empty() || updates.back() != now))
      updates.push_back(now);
    return IsInLobby();
  }));
  EXPECT_EQ(updates.front(), "Updating 1/3");
  // The scene a is not asked about, as its file was answered with 500.
  EXPECT_EQ(Get<Catalog>().MissingBytes("b") + Get<Catalog>().MissingBytes("c"), 0);
  EXPECT_EQ(Get<net::EventQueueHttpClient>().GetUrlBase(), other);
  // The list, the login that was redirected, and the login at the other address. Both names lead
  // to one server, so it has counted all three.
  EXPECT_EQ(server->Received("session").size(), 3u);
  Json sent = Sent();
  // From the fixture's 1.2.3: the 2 and the 3 take two digits each.
  EXPECT_EQ(sent["version"].Text(), "10203");
  EXPECT_EQ(sent["type"].Text(), "device");
  // Write gives JSON, so this is an empty text with its quotes, not an absent field.
  EXPECT_EQ(sent["pending_confirm_infos"].Write(), "\"\"");
  EXPECT_EQ(sent["git_commit_hash"].Text(), "abc");
  for (const char* fact : {"device_id", "device_os", "device_ram", "device_model", "device_cpu"}) {
    EXPECT_NE(sent[fact].Text(), "") << fact;
  }
}

// Whatever comes in place of the first scene, a tap anywhere tries again.
TEST_F(SignInTest, CanAlwaysBeTriedAgain) {
  const server::Fault pass{.on = "session"};
  auto answer = [](int status, const char* body) {
    return server::Fault{.on = "session", .answer = status, .body = Json::Parse(body)};
  };
  // A single fault meets the list of servers; with pass ahead of it, the fault meets the login.
  // The same 500 gives the same message in both places, while a 422 without events counts as an
  // unknown error.
  struct {
    std::vector<server::Fault> faults;
    const char* message;
  } cases[] = {
      {{answer(500, "{}")}, "network_error_retry"},
      {{answer(200, R"("[1")")}, "network_error_retry"},
      {{pass, answer(500, "{}")}, "network_error_retry"},
      {{pass, answer(422, "{}")}, "unknown_error"},
      {{pass, answer(200, R"({"events":[]})")}, "unknown_error"},
      {{pass, answer(200, R"({"events":[{}]})")}, "unknown_error"},
      {{pass, answer(200, R"({"events":[{"type":"render_server_msg","content":[]}]})")}, "unknown_error"},
      {{pass, answer(200, R"({"events":[{"type":"render_server_msg","content":"Closed"}]})")}, "Closed"},
  };
  for (auto& c : cases) {
    SCOPED_TRACE(&c - cases);
    for (auto& fault : c.faults) server->Add(fault);
    launcher->Start();
    ASSERT_TRUE(Comes([&] { return TextOf("Status") == core::Localized(c.message); }));
    // This tap comes right as the message appears and must not count as a retry. If it did, the
    // lobby could be there 0.6 s later; the next tap is the one that leads on.
    TapScreen();  // the one that has led here
    loop.Advance(0.6);
    EXPECT_FALSE(IsInLobby());
    TapScreen();
    EXPECT_TRUE(Comes([&] { return IsInLobby(); }));
  }
}

// What the player taps in a window above the screen is meant for that.
TEST_F(SignInTest, ADialogIsAnsweredBeforeAllElse) {
  PassServers();
  AnswerSession(R"({"events":[{"type":"error","msg":"locked"}]})", 422);
  launcher->Start();
  ASSERT_TRUE(Comes("DialogWindow"));
  loop.Advance(1);
  TapScreen();
  loop.Advance(1);
  Tap("Ok");
  loop.Advance(1);
  // The list and the one login: neither the tap beside the dialog nor its Ok has started another
  // try. With the dialog gone, the same tap does.
  EXPECT_EQ(server->Received("session").size(), 2u);
  TapScreen();
  EXPECT_TRUE(Comes([&] { return IsInLobby(); }));
}

// The next start tries it again.
TEST_F(SignInTest, WhoseAccountIsRefusedCanPlayAsAGuestThisTime) {
  Remember("Email", "account_password", "secret");
  // Cancel signs in again with what is kept, Ok as a guest. The refusal is queued once a round, so
  // the second login goes through either way.
  for (const char* answer : {"Cancel", "Ok"}) {
    PassServers();
    AnswerSession(R"({"events":[{"type":"error","msg":"wrong_password"}]})", 403);
    launcher->Start();
    ASSERT_TRUE(Comes("DialogWindow"));
    EXPECT_TRUE(Shows(core::Localized("wrong_password") + "\n\n" + core::Localized("sign_in_as_guest")));
    EXPECT_EQ(Sent()["type"].Text(), "email");
    loop.Advance(1);
    Tap(answer);
    ASSERT_TRUE(Comes([&] { return IsInLobby(); }));
    EXPECT_EQ(Sent()["type"].Text(), answer == std::string("Ok") ? "device" : "email");
  }
  // The round before ended with Ok, as a guest. That the type is email again shows that the
  // guest's login has not replaced the one kept.
  launcher->Start();
  ASSERT_TRUE(Comes([&] { return IsInLobby(); }));
  EXPECT_EQ(Sent()["type"].Text(), "email");
}

// The keyring may be locked: without a word, he would get another account, or his address another password.
TEST_F(SignInTest, WhoseSignInCantBeReadIsAsked) {
  // For each way to sign in: the type as kept, the name its secret is kept under, and the field of
  // the login that carries it.
  for (auto [type, secret, field] : {std::tuple("Email", "account_password", "password"),
                                     {"Facebook", "fb_token", "access_token"},
                                     {"Apple", "apple_id_token", "id_token"},
                                     {"WeChat", "wechat_code", "code"}}) {
    Remember(type, secret, "");
    launcher->Start();
    ASSERT_TRUE(Comes("DialogWindow")) << type;
    EXPECT_TRUE(Shows(core::Localized("sign_in_locked") + "\n\n" + core::Localized("sign_in_as_guest")));
    // The latest call is still the one for the list, so no login goes out before the player has
    // answered.
    EXPECT_EQ(server->Received("session").back().method, "GET");
    loop.Advance(1);
    // This has to come before the tap: Cancel reads the secret again, and the login below must
    // carry the new one.
    Remember(type, secret, "secret");  // he has unlocked it
    Tap("Cancel");
    ASSERT_TRUE(Comes([&] { return IsInLobby(); }));
    EXPECT_EQ(Sent()[field].Text(), "secret");
  }
}

TEST_F(SignInTest, ServersDontSendThePlayerInCircles) {
  PassServers();
  // Each login is sent back to the very server it came from, far more often than the client may
  // follow.
  server->Add({.on = "session",
               .times = 100,
               .answer = 200,
               .body = Json::Parse(R"({"events":[{"type":"render_force_redirect","http":")" + server->Url() +
                                   "\"}]}")});
  launcher->Start();
  EXPECT_TRUE(Comes([&] { return TextOf("Status") == core::Localized("unknown_error"); }));
  // Well below the 100 answers queued, so it is the client that gave up, not the queue that ran
  // out.
  EXPECT_LT(server->Received("session").size(), 20u);
}

// Whatever is asked for takes 12 seconds.
class SlowLine : public IWebClient, public Scoped {
 public:
  explicit SlowLine(IWebClient& web) : _web(web) {}
  Task<WebResponse> SendAsync(WebRequest request, CancelToken token) override {
    // A request with a limit of 10 fails after 10 seconds without being sent on. One with a limit
    // of 20, or with 0 for none, waits the 12 seconds and then goes to the real client.
    const bool isLate = request.timeout > 0 && request.timeout < 12;
    co_await Seconds(isLate ? request.timeout : 12);
    if (isLate) co_return {.failure = WebFailure::Timeout};
    co_return co_await _web.SendAsync(std::move(request), std::move(token));
  }

 private:
  IWebClient& _web;
};

TEST_F(SignInTest, ASlowLineLeadsToTheFirstSceneToo) {
  // Wraps the client in use and takes its place before the start. It holds a reference, so the
  // wrapped one has to outlive it.
  SlowLine slow(*web);
  platform.BindInstance(slow).As<IWebClient>();
  launcher->Start();
  std::set<std::string> said;
  // The comma notes the status on every check, then asks for the lobby. A message of failure that
  // stood there for a moment would thus be found below.
  EXPECT_TRUE(loop.RunUntil([&] { return said.insert(TextOf("Status")), IsInLobby(); }, 60));
  EXPECT_THAT(said, testing::Each(
                        testing::AnyOf("", testing::StartsWith("Loading"), testing::StartsWith("Updating"))));
}

// The time that it names is as old as the answer.
TEST_F(SignInTest, ASlowAnswerDoesNotKeepTheClockBehind) {
  platform.Get<WebSocket>().HoldUntilRead();
  PassServers();
  server->Add({.on = "session", .late = 8});
  launcher->Start();
  ASSERT_TRUE(loop.RunUntil([&] { return IsInLobby(); }, 60));
  auto isOnTime = [&] {
    int64_t now = 0;
    server->Act(server::nobody, [&](server::Casino& casino) { now = casino.Now(); });
    return now - core::Utils::ServerTime().Now() <= 1;
  };
  // Shows that the late answer did set the clock back by more than a second. Without this, the
  // next check would pass even if there had been nothing to catch up on.
  EXPECT_FALSE(isOnTime());
  EXPECT_TRUE(loop.RunUntil(isOnTime, 10));
}

TEST_F(SignInTest, SignsInOnceTheServerIsBack) {
  // Takes the server away before the start, so that even the list has nobody to answer it.
  server = {};
  launcher->Start();
  ASSERT_TRUE(Comes([&] { return TextOf("Status") == "No connection. Tap anywhere to try again."; }));
  loop.Advance(60);
  server = MakeOwned<server::Server>(
      server::Options{.data = folder.PathOf("server"), .content = folder.PathOf("house"), .seed = 1});
  TapScreen();
  EXPECT_TRUE(Comes([&] { return IsInLobby(); }));
}

TEST_F(SignInTest, ThePlayerChoosesTheServer) {
  const std::string url = server->Url();
  // All the servers share one address and differ in name and state, so the texts and the name kept
  // at the end tell which was chosen.
  auto info = [&](const char* name, const char* more) {
    return fmt::format(R"({{"name":"{}","url":"{}"{}}})", name, url, more);
  };
  const char *closed = R"(,"in_maintenance":true,"recommended":true)",
             *recommended = R"(,"recommended":true)";
  auto tapPlay = [&] {
    Tap("Play");
    loop.Advance(0.1);
  };

  // Nothing to choose: the list is fetched again.
  preferences.SetText("__last_server_name", "Reef");
  // Three lists for three fetches: an empty one, one with all under maintenance, and one with a
  // choice. The first comes with the start, the others with a tap on Play.
  AnswerServers("[]");
  AnswerServers("[" + info("Reef", closed) + "," + info("Cove", closed) + "]");
  AnswerServers("[" + info("Reef", "") + "," + info("Cove", recommended) + "," + info("Bay", closed) + "]");
  launcher->Start();
  ASSERT_TRUE(Comes("SelectServer"));
  EXPECT_EQ(TextOf("AutoSelect"), "");
  tapPlay();
  ASSERT_TRUE(Comes([&] { return Shows("Cove(under maintenance)"); }));
  EXPECT_EQ(TextOf("AutoSelect"), "") << "the last one is under maintenance";
  tapPlay();
  ASSERT_TRUE(Comes([&] { return Shows("Cove"); }));
  loop.Advance(0.1);
  // Reef, the last one chosen, is open in this list, so the countdown runs for it although Cove is
  // recommended.
  EXPECT_NE(TextOf("AutoSelect"), "");

  // A touch stops the countdown. Without a server, nothing happens.
  TapText("Reef");
  EXPECT_EQ(TextOf("AutoSelect"), "");
  // Longer than the countdown of 3 seconds, which would have led on by now.
  loop.Advance(5);
  tapPlay();
  EXPECT_TRUE(world.FindByName("SelectServer"));
  TapText("Bay(under maintenance)");
  tapPlay();
  EXPECT_TRUE(world.FindByName("SelectServer"));
  TapText("Cove");
  tapPlay();
  EXPECT_TRUE(Comes([&] { return IsInLobby(); }));
  EXPECT_EQ(preferences.GetText("__last_server_name"), "Cove");

  // A single one is chosen at once, whatever it says of itself.
  AnswerServers("[" + info("Reef", closed) + "]");
  launcher->Start();
  EXPECT_TRUE(Comes([&] { return IsInLobby(); }));
}

TEST_F(SignInTest, ANewPlayerChoosesAnAvatar) {
  // Queued twice because the retry after the failed sign-up begins again with the list and a
  // login, and that must ask for an avatar once more.
  for (int attempt = 0; attempt < 2; ++attempt) {
    PassServers();
    AnswerSession(R"({"events":[{"type":"sync_resources_data","data":{"Avatars":"shell/avatars"}},
      {"type":"render_sign_up"}]})");
  }
  // Meets the first sign-up; the second one is answered by the server itself.
  server->Add({.on = "users", .answer = 500});
  launcher->Start();
  ASSERT_TRUE(Comes("AvatarChooserWindow"));
  Tap("3");
  EXPECT_EQ(TextOf("Status"), core::Localized("new_user_sign_up"));
  ASSERT_TRUE(Comes([&] { return TextOf("Status") == core::Localized("network_error_retry"); }));
  loop.Advance(0.6);
  TapScreen();
  ASSERT_TRUE(Comes("AvatarChooserWindow"));
  Tap("12");
  EXPECT_TRUE(Comes([&] { return IsInLobby(); }));
  EXPECT_EQ(Sent("users")["avatar"].Text(), "12");
  // Unlike a login, a sign-up does not say how he signs in.
  EXPECT_EQ(Sent("users")["type"].Kind(), JsonKind::Absent);
}

TEST_F(SignInTest, TheAnswerToASignUpMaySayWhatALoginsMay) {
  // The address of a locked account goes on a line of its own below the message. The redirect
  // leads to a port where nobody answers, hence the network error.
  struct {
    std::string event, shown;
  } cases[] = {
      {R"({"type":"render_server_msg","content":"Closed"})", "Closed"},
      {R"({"type":"render_blacklist_user","content":"Locked.","email":"a@b.c"})", "Locked.\na@b.c"},
      {R"({"type":"render_force_redirect","http":"http://127.0.0.1:1"})",
       core::Localized("network_error_retry")},
  };
  for (auto& c : cases) {
    PassServers();
    AnswerSession(R"({"events":[{"type":"sync_resources_data","data":{"Avatars":"shell/avatars"}},
        {"type":"render_sign_up"}]})");
    server->Add({.on = "users", .answer = 200, .body = Json::Parse("{\"events\":[" + c.event + "]}")});
    launcher->Start();
    ASSERT_TRUE(Comes("AvatarChooserWindow"));
    Tap("3");
    EXPECT_TRUE(Comes([&] { return TextOf("Status") == c.shown; })) << c.event;
  }
  // The server that he was sent to is dead: the list comes anew.
  loop.Advance(0.6);
  TapScreen();
  EXPECT_TRUE(Comes([&] { return IsInLobby(); }));
}

TEST_F(SignInTest, WhoIsLockedOutCanWriteALetter) {
  PassServers();
  AnswerSession(R"({"events":[{"type":"render_blacklist_user","content":"Locked.","email":"a@b.c"}]})", 403);
  launcher->Start();
  ASSERT_TRUE(Comes([&] { return TextOf("Status") == "Locked.\na@b.c"; }));
  loop.Advance(1);
  Tap("Status");
  const std::string id = Sent()["device_id"].Text();
  // The letter names the hash of the device's id, not the id that the login sent. Spaces and the
  // colon are percent-encoded, as a mailto address needs.
  EXPECT_THAT(urls.opened,
              ElementsAre("mailto:a@b.c?subject=blacklist%20user&body=device%20ID%3A" + HashOf(id)));
  // Neither the tap on the text nor the time after it may start another try.
  loop.Advance(10);
  EXPECT_EQ(TextOf("Status"), "Locked.\na@b.c");
}

TEST_F(SignInTest, TheServerMaySendThePlayerToAnotherScene) {
  platform.BindValue(LoginSettings{.checkLoadOtherScene = true, .otherSceneName = "demo/look"});
  for (bool enable : {false, true}) {
    // The doubled braces are fmt's way to write one; the single pair takes true or false, which is
    // JSON as it stands. When it is false, the event after it has its turn and shows Hello.
    AnswerSession(fmt::format(
        R"({{"events":[{{"type":"load_other_scene","enable":{}}},{{"type":"render_server_msg","content":"Hello"}}]}})",
        enable));
    launcher->Start();
    loop.Frame(0.01);
    // The title must not flash up while it is still open which scene comes.
    EXPECT_FALSE(world.FindByName("Title"));
    EXPECT_TRUE(Comes([&] { return enable ? Scenes() == "demo/look " : TextOf("Status") == "Hello"; }));
    EXPECT_EQ(Sent()["check_load_other_scene"].Text(), "true");
  }
}

}  // namespace
}  // namespace tidewheel::account
