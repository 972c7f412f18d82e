/*
 * Runs the game as a child process and plays it over pipes, then checks its answers, the pictures
 * and logs it leaves, and its exit status. Do takes the next line that comes back as the answer to
 * its command, so one left unread would be mistaken for the answer to the following command. The
 * last two tests send nothing, as the program is to end by itself there.
 */
#include "tests/app/game.h"

#include <gmock/gmock.h>

#include "engine/draw/pictures.h"
#include "tests/engine/web/test_server.h"

namespace tidewheel::app {
namespace {

// Each test plays the program itself, as somebody's script would.

TEST(Game, IsRefusedAFolderThatAnotherOneHas) {
  for (const std::vector<std::string>& options :
       {std::vector<std::string>{"--cabinet", "--scene", "cabinet/main"},
        {"--server", "http://localhost:1"}}) {
    Game first(options);
    EXPECT_EQ(first.Do(R"({"do":"stats"})")["ok"], Json(true));
    // The refusal has to be seen while the first game still runs. A refused game may give no
    // answer, which reads as an empty Json and so counts as not ok.
    for (const bool isAlone : {false, true}) {
      std::vector<std::string> same = options;
      same.insert(same.end(), {"--data", first.files.path});
      Game second(same, first.files.PathOf("log"));
      EXPECT_EQ(second.Do(R"({"do":"stats"})")["ok"] == Json(true), isAlone);
      if (isAlone) continue;
      // SIGKILL leaves no time to tidy up, so the second round also shows that a killed game does
      // not keep others out. End waits until the process is gone, while the folder stays with
      // first.
      first.Signal(SIGKILL);
      first.End();
    }
    // The log is opened for appending, so the refusal is still there after the second round has
    // opened the same file.
    EXPECT_THAT(*first.files.Read("log"), testing::HasSubstr("Tidewheel is running already."));
  }
}

TEST(Game, IsPlayedByCommands) {
  Game game({"--clock", "fast", "--size", "640x360", "--seed", "7"});
  auto expect = [&](const std::string& command) {
    Json answer = game.Do(command);
    EXPECT_EQ(answer["ok"], Json(true)) << command << '\n' << answer;
    return answer;
  };
  auto shot = [&](const std::string& name) {
    std::string file = game.files.PathOf(name);
    expect(R"({"do":"shot","file":")" + file + "\"}");
    return LoadPicture(file);
  };

  expect(R"({"do":"tap","on":{"text":"Guest book"}})");
  expect(R"({"do":"type","on":{"component":"InputField"},"text":"Ann"})");
  // Typing adds to what the field holds: "Ann" and "a <b>" make "Anna <b>", and the brackets have
  // to come out as plain text.
  expect(R"({"do":"type","on":{"text":"Ann"},"text":"a <b>\n"})");
  expect(R"({"do":"wait","for":{"path":"GuestBook/Greeting","text":"Welcome, Anna <b>!"}})");
  Json guests = expect(R"({"do":"tree","under":{"path":"GuestBook/Guests/All"}})")["objects"];
  EXPECT_EQ(guests[1]["text"], Json("Anna <b>")) << guests;
  Pixels open = shot("open.png");
  EXPECT_EQ(open.width, 640);
  EXPECT_EQ(open.height, 360);

  expect(R"({"do":"tap","on":{"text":"Close"}})");
  expect(R"({"do":"wait","for":{"path":"GuestBook"},"gone":true,"seconds":1})");
  EXPECT_NE(shot("closed.png").rgba, open.rgba);
  expect(R"({"do":"advance","seconds":100})");
  Json stats = expect(R"({"do":"stats"})");
  // At 60 frames a second the hundred seconds make 6000 frames, and the steps before them take the
  // count above that.
  EXPECT_GT(stats["frames"].Integer(), 6000);
  for (const char* each : {"update_ms", "draw_ms", "memory_mb"}) EXPECT_GT(stats[each].Real(), 0) << each;
  EXPECT_GT(stats["objects"].Integer(), 25);
  EXPECT_EQ(stats["tweens"], Json(0));

  expect(R"({"do":"server","on":"session","answer":503})");
  expect(R"({"do":"quit"})");
  EXPECT_EQ(game.End(), 0);
}

TEST(Game, AnswersWhateverItIsTold) {
  Game game({"--clock", "fast"});
  struct {
    // A string of its own because one command is built here: 20 << 20 is 20971520 characters, more
    // than the 16 MB its error speaks of. One game takes all the cases, so each bad line must get
    // exactly one answer.
    std::string command;
    const char* error;
  } cases[] = {
      {"{", "line 1"},
      {std::string(20 << 20, 'x'), "16 MB"},
      {"[]", "\"do\" is missing"},
      {R"({"do":"dance"})", "no \"dance\", but advance"},
      {R"({"do":"tap"})", "object to look for"},
      {R"({"do":"tap","on":{"name":"x"}})", "not by name"},
      {R"({"do":"tap","on":{"text":"Guest"}})", "there is Canvas/Welcome"},
      {R"({"do":"tap","on":{"component":"Button","index":1}})", "Canvas/Open \"Guest book\""},
      {R"({"do":"tap","on":{"text":"Guest book"},"hold":"long"})", "\"hold\" needs numbers"},
      {R"({"do":"drag","on":{"text":"Guest book"},"to":[1]})", "[x, y]"},
      {R"({"do":"type","on":{"text":"Guest book"},"text":"x"})", "Canvas/Open takes no text"},
      {R"({"do":"wait","for":{"path":"Canvas"},"gone":true,"seconds":1})", "Canvas is still there"},
      {R"({"do":"shot","file":"/nowhere/a.png"})", "/nowhere/a.png"},
      {R"({"do":"phone","set":"app","to":"gone"})", "\"paused\" or \"resumed\""},
      {R"({"do":"phone","set":"ad","to":{"end":"Skipped"}})", "no \"end\" in {\"available\""},
      {R"({"do":"phone","set":"gallery","to":{"allowed":false}})", "no \"allowed\" in {\"isAllowed\""},
  };
  for (auto& c : cases) {
    Json answer = game.Do(c.command);
    EXPECT_EQ(answer["ok"], Json(false)) << c.error;
    EXPECT_THAT(answer["error"].Text(), testing::HasSubstr(c.error));
  }
  EXPECT_EQ(game.Do(R"({"do":"advance"})")["ok"], Json(true));
}

TEST(Game, EndsInOrder) {
  struct {
    const char* clock;
    // Reading an answer after SIGTERM waits for the program's output, so that End does not close
    // its input first and end it that way. In the last case the program answers into a pipe
    // without a reader; death by SIGPIPE would make End give -1.
    void (*end)(Game&);
  } cases[] = {
      {"fast", [](Game&) {}},
      {"fast", [](Game& game) { game.Signal(SIGTERM), game.Answer(); }},
      {"real", [](Game& game) { game.Signal(SIGTERM), game.Answer(); }},
      {"real", [](Game& game) { game.StopReading(), game.Send(R"({"do":"advance"})"); }},
  };
  for (auto& c : cases) {
    Game game({"--clock", c.clock});
    EXPECT_EQ(game.Do(R"({"do":"advance","seconds":0.1})")["ok"], Json(true));
    c.end(game);
    EXPECT_EQ(game.End(), 0) << &c - cases;
  }
}

// Neither the server inside the program nor the player's id can be kept there.
TEST(Game, SaysWhenThereIsNoRoomOnTheDisk) {
  // No folder can be made under /proc, so writing fails here as it would on a full disk.
  Game game({"--data", "/proc/nowhere", "--scene", "shell/login"});
  const std::string told =
      R"({"path":"Status","text":"This device is out of space. Free some up, then tap anywhere to try again."})";
  EXPECT_EQ(game.Do(R"({"do":"wait","for":)" + told + "}")["ok"], Json(true));
}

TEST(Game, SaysThatAServerKeepsRealTime) {
  TestServer server([](const TestServer::Request&) { return Reply(403); });
  TemporaryFolder folder;
  Game game({"--clock", "fast", "--server", server.Url("http", "")}, folder.PathOf("log"));
  // Nothing was sent, so this waits until the program closes its output, and the end of the pipe
  // reads as an empty Json.
  EXPECT_TRUE(game.Answer().IsNone());
  EXPECT_EQ(game.End(), 1);
  EXPECT_THAT(folder.Read("log").value(), testing::HasSubstr("keeps real time"));
}

TEST(Game, SaysWhereItCantKeepAnything) {
  const TemporaryFolder files;
  // A plain file where a parent folder is needed makes creating file/mine fail with "Not a
  // directory".
  files.Write("file", "");
  const std::string folder = files.PathOf("file/mine"), log = files.PathOf("log");
  EXPECT_EQ(Game({"--data", folder}, log).End(), 1);
  EXPECT_THAT(files.Read("log").value(),
              testing::AllOf(testing::HasSubstr(folder), testing::HasSubstr("Not a directory")));
}

}  // namespace
}  // namespace tidewheel::app
