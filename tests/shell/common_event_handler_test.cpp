/*
 * Plays lists of events through the game's event runner, as if a server had sent them, and checks
 * what the player then meets: dialogs, scenes, windows, opened addresses and quits. Run starts a
 * list as a task, Dialogs reads the texts that are open, Tap presses a button and the loop moves
 * the virtual clock. An event that waits for the player holds back the rest of its list, so
 * several tests end a list with an error event, whose dialog shows that the list has gone on.
 */
#include "shell/common_event_handler.h"

#include <sstream>

#include "engine/content/check.h"
#include "net/calls/server_calls.h"
#include "tests/engine/web/test_server.h"
#include "tests/shell/dialogs.h"

namespace tidewheel::shell {
namespace {

using CommonEventsTest = DialogsTest;

TEST_F(CommonEventsTest, NothingHappensBeforeTheMessageIsRead) {
  Task<> events = Run({R"("type":"render_dialog","title":"Hello","content":{"En":"A new table","Sc":"新桌"})",
                       R"("type":"load_scene","scene":"demo/look")"});
  EXPECT_EQ(Dialogs(), "Hello|A new table|OK");
  // The dialog must not close by itself: after five seconds the second event still waits and the
  // lobby is still active.
  loop.Advance(5);
  EXPECT_EQ(world.ActiveScene().Name(), "shell/lobby");
  Tap("Ok");
  EXPECT_TRUE(Comes("Transition"));
  Await(events);
  EXPECT_EQ(world.ActiveScene().Name(), "demo/look");
  EXPECT_TRUE(Comes([&] { return !world.FindByName("Transition"); }));
}

TEST_F(CommonEventsTest, TellsWhenARequestHasNoAnswer) {
  // Each of the six refusals is used up by one try of the same call. A count of six shows that the
  // client tried again five times and then gave up.
  server->Add({.on = "games/vip_hall", .times = 6, .answer = 503});
  auto& client = Get<net::EventQueueHttpClient>();
  EXPECT_FALSE(Await(net::RunFromServer(client, {.api = "games/vip_hall", .isBusy = true}).played));
  EXPECT_EQ(server->Received("games/vip_hall").size(), 6);
  EXPECT_THAT(Dialogs(), testing::StartsWith("Server error 503|Please try again later."));
  Tap("Ok");
  client.SetUrlBase("http://127.0.0.1:1");
  // Dialogs puts " + " between two dialogs and the pattern allows no plus sign, so the second
  // failure must not leave a second dialog beside the first.
  for (int i = 0; i < 2; ++i) {
    EXPECT_FALSE(Await(
        net::RunFromServer(client, {.api = "games/vip_hall", .isBusy = true, .isSentOnce = true}).played));
    EXPECT_THAT(Dialogs(), testing::MatchesRegex("No connection\\|[^+]*"));
  }
  // That is no word about what he has paid.
  client.SetUrlBase(server->Url());
  server->Add({.on = "games/unlock", .cut = server::Cut::before});
  EXPECT_FALSE(
      Await(net::RunFromServer(
                client, {.api = "games/unlock", .httpMethod = "POST", .isBusy = true, .isSentOnce = true})
                .played));
  loop.Advance(4);  // he may be told meanwhile what he has
  EXPECT_THAT(Dialogs(), testing::HasSubstr(" + No answer|We can't tell"));
}

TEST_F(CommonEventsTest, EachAnswersAsItShould) {
  // An error's message is looked up as the name of a text: "locked" shows as "Game locked". This
  // one has no text and is shown as it stands, which makes it easy to recognize as the next event.
  constexpr const char* next = R"("type":"error","msg":"no_such_term")";
  struct {
    const char *event, *shown, *pressed;
    bool goesOn;
    size_t opened;
  } cases[] = {
      {R"("type":"render_redirect","title":"T","content":"C","label":"Go","url":"https://a.b")",
       "T|C|Cancel|Go", "Ok", true, 1},
      {R"("type":"render_redirect","content":"C","label":"Go","url":"https://a.b")", "C|Cancel|Go", "Cancel",
       true, 0},
      {R"("type":"render_redirect","content":"C","label":"Go","url":"https://a.b","force":true)", "C|Go",
       "Ok", false, 2},
      {R"("type":"force_quit_or_reboot","content":"C","is_quit":true)", "C|OK", "Ok", false, 0},
      {R"("type":"error","msg":"locked")", "Game locked|OK", "Ok", true, 0},
      {R"("type":"render_error","title":"T")", "T|OK", "Ok", true, 0},
  };
  // Where the list goes on, one press brings the dialog of the next event. Where it does not, the
  // same dialog stays and takes a second press, so the forced redirect opens its address twice.
  for (auto& c : cases) {
    urls.opened.clear();
    Task<> events = Run({c.event, next});
    EXPECT_EQ(Dialogs(), c.shown);
    loop.Frame(0.01);
    Tap(c.pressed);
    if (!c.goesOn) Tap(c.pressed);
    EXPECT_EQ(Dialogs(), c.goesOn ? "no_such_term|OK" : c.shown) << c.event;
    // This builds a list of as many copies of the address as expected: two for the forced
    // redirect, none where Cancel was pressed.
    EXPECT_EQ(urls.opened, std::vector<std::string>(c.opened, "https://a.b"));
    while (Object* dialog = world.FindByName("DialogWindow")) dialog->DestroyNow();
  }
  // Both presses on the one case with "is_quit" count. The quit of the test game only adds to this
  // number, so the game runs on between them.
  EXPECT_EQ(quits, 2);
}

TEST_F(CommonEventsTest, NoSceneTakesAwayWhatThePlayerMustDo) {
  // Neither list is awaited, so the dialog opens while the scene change is still under way and has
  // to outlast it.
  Run({R"("type":"load_scene","scene":"demo/look")"}).Forget();
  Run({R"("type":"force_quit_or_reboot","content":"Restart!")"}).Forget();
  EXPECT_TRUE(Comes([&] { return world.ActiveScene().Name() == "demo/look"; }));
  EXPECT_TRUE(Comes([&] { return !world.FindByName("Transition"); }));
  EXPECT_EQ(Dialogs(), "Restart!|OK");
  // Without "is_quit" the button restarts the game: the lobby comes back and the dialog is gone.
  Tap("Ok");
  EXPECT_TRUE(Comes("Lobby"));
  EXPECT_EQ(Dialogs(), "");
}

TEST_F(CommonEventsTest, WaitsUntilAWindowIsClosed) {
  // The first window does not exist. It must neither hold up the list nor show a dialog, or the
  // second window would not come.
  Task<> events =
      Run({R"("type":"render_window","window":"nothing")",
           R"("type":"render_window","window":"widgets/window")", R"("type":"error","msg":"then")"});
  ASSERT_TRUE(Comes("Window"));
  loop.Advance(5);
  EXPECT_EQ(Dialogs(), "");
  Tap("Close");
  EXPECT_EQ(Dialogs(), "then|OK");
}

TEST_F(CommonEventsTest, QueuedEventsWaitForThoseThatRun) {
  Task<> running = Run({R"("type":"error","msg":"first")"});
  // The list that queues is done at once, although its queued event has yet to run. Awaiting it
  // here would fail if it waited for the open "first" dialog.
  Await(Run({R"("type":"queue_events","events":[{"type":"error","msg":"last"}])"}));
  EXPECT_EQ(Dialogs(), "first|OK");
  loop.Frame(0.01);
  Tap("Ok");
  EXPECT_EQ(Dialogs(), "last|OK");
}

TEST_F(CommonEventsTest, RestartsForNewContentOnly) {
  TemporaryFolder offered;
  auto offer = [&](const char* name) {
    offered.Write(name, R"({"children": []})");
    std::ostringstream out;
    EXPECT_EQ(CheckContent(offered.path, types, true, out), 0) << out.str();
  };
  // The folder is read anew at each request, so a later offer is seen without another server. The
  // target "/new.scene.json" loses its slash to become the name in the folder.
  TestServer files([&](const TestServer::Request& request) {
    auto bytes = offered.Read(request.target.substr(1));
    return bytes ? Reply(200, *bytes) : Reply(404);
  });
  constexpr const char *restart = R"("type":"try_update_res","reboot":true,"content":"New games!")",
                       *silent = R"("type":"try_update_res")";
  offer("old.scene.json");
  // This takes in the first offer, so the event after it finds nothing new and must end without
  // asking.
  Await(Get<ResManager>().Initialize(files.Url("http", "")));
  Await(Run({restart}));
  EXPECT_EQ(Dialogs(), "");

  offer("new.scene.json");
  // Without "reboot" the list ends without a tap, and the new scene is known by then.
  Await(Run({silent}));
  EXPECT_TRUE(Get<ISceneLoader>().ContainsScene("new"));

  offer("newer.scene.json");
  Run({restart}).Forget();
  EXPECT_TRUE(Comes([&] { return Dialogs() == "New games!|OK"; }));
  loop.Frame(0.01);
  Tap("Ok");
  EXPECT_TRUE(Comes([&] { return Scenes() == "start "; }));
}

}  // namespace
}  // namespace tidewheel::shell
