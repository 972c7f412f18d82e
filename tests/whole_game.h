#pragma once

#include <gmock/gmock.h>

#include <atomic>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/json/json.h"
#include "engine/object/world.h"
#include "engine/task/task.h"

namespace tidewheel {

class Types;
namespace app {
class App;
}
namespace server {
class Server;
}

// While it is so, files that are written wait for it.
inline std::atomic<bool> diskHangs = false;

// The whole game as the app starts it: all types and services, the content, and the sample server, on the
// virtual clock. A test plays it as the driver does, and may reach for any service. The server's clock begins
// at the same moment in every run, for much of what the house's players do follows from it.
//
//   TEST_F(WholeGameTest, …) {
//     SignIn();
//     Tap("BottomBar/Store");
//     ASSERT_TRUE(Comes("StoreWindow"));
//     EXPECT_EQ(Get<account::CurrentUserBalance>().Coin().Current(), 1000);
//   }
//
// Objects are named by the end of their path, or by a selector of the driver: R"({"text":"OK"})".
class WholeGameTest : public testing::Test {
 protected:
  WholeGameTest();
  ~WholeGameTest() override;

  // To be set before the start.
  int width = 1280, height = 720;
  uint64_t seed = 1;
  double afterPress = 0;  // seconds
  bool records = false;   // big wins: each frame of their films is drawn, and a window holds up the bet
  std::function<void(Types& types)> addTypes;        // components of the test's own
  std::function<void(Container& game)> installMore;  // after all others, so what it binds wins
  // A file of the content for this test only, new or in place of one: "server/games/lucky_harbor.json".
  void WriteContent(const std::string& file, std::string_view text);
  // Players may then give away what the house has given them to begin with.
  void LetThemGiveAll();

  // Opens this scene. A game that runs ends first; what it and its server have kept stays.
  void Start(const std::string& scene = "shell/login");
  // Ends the game; the next start finds a new phone and a new server.
  void ForgetAll();
  // Ends the game as a phone does: what it hasn't written by now is lost.
  void Kill();
  // Starts, and comes to rest in the lobby.
  void SignIn();
  // From the lobby into a level of a game, by default its first, until the transition has gone. The game is
  // open to him, whatever its place in the lobby asks for.
  void Enter(const std::string& game, size_t level = 0);

  // A command of the driver. One that fails fails the test.
  Json Do(std::string_view command);
  void Tap(std::string_view object);
  void TapText(std::string_view text);
  // A tap as soon as the object has come, rests, and isn't covered; then time for what comes of it.
  void Press(std::string_view object);
  void Type(std::string_view object, std::string_view text);
  // Seconds of the game; the server's answers come meanwhile.
  void Pass(double seconds);

  // Run frames until it is so, for so many seconds of the game at most.
  testing::AssertionResult Until(const std::function<bool()>& done, double seconds = 60);
  testing::AssertionResult Comes(std::string_view object, double seconds = 60);
  testing::AssertionResult Goes(std::string_view object, double seconds = 60);
  template <class T>
  T Await(const Task<T>& task) {
    EXPECT_TRUE(Until([&] { return !task.IsRunning(); }));
    if constexpr (!std::is_void_v<T>) return task.Value();
  }

  // Of what is shown; none, or empty, when it isn't.
  Object* Find(std::string_view object) const;
  std::string TextOf(std::string_view object) const;
  bool Shows(std::string_view text) const;

  // A service of the active scene, or of the game.
  template <class T>
  T& Get() {
    return World::Get().ActiveScene().GetContainer().Get<T>();
  }
  app::App& App();
  server::Server& Server();

  // As the game has them: the player's id and money, and the server's time.
  int64_t Me();
  int64_t Coins();
  int64_t Gems();
  static int64_t Now();
  // A part of what the server keeps of a player; without one, of who has signed in last.
  Json ServerKeeps(std::string_view part = "player", const Json& player = {});
  // Whether the server can speak to him. A line that breaks is opened anew after a while.
  bool HasLine();
  void BreakLine();
  // What he sees of his money is what the server has.
  void ExpectTheServersBalance();
  // The events of the server's answer to a call of another player's: As(7, "POST transfers", {{"to_id",
  // Me()}, …}).
  Json As(int64_t player, std::string_view call, std::initializer_list<JsonMember> fields = {});

  // As from the server: events with commas between. Ends with the list.
  Task<> Play(std::string_view events);
  // The server answers the next call on this path with these events, in place of what it would do.
  void Answer(const std::string& path, std::string_view events, int status = 200);
  // What it was asked on a path that ends so, oldest first: "PUT tasks/collect {"task_ids":"[12]"}".
  std::vector<std::string> Calls(std::string_view path);

  // The error lines since the last call, each with its class in brackets. They don't fail a test by
  // themselves.
  std::vector<std::string> TakeErrors();
  // What there is of what could be left behind.
  std::string Counts();

 private:
  struct Running;
  std::unique_ptr<Running> _running;
};

// How often a long run repeats: what this variable of the environment says, or the short form.
int Repeats(const char* variable, int shortForm);

}  // namespace tidewheel
