#pragma once

#include <fmt/core.h>

#include "engine/platform/folder.h"
#include "server/server.h"
#include "shell/resources/game_object_factory.h"
#include "tests/spoiled_answers.h"

namespace tidewheel {

// The table of spoiled answers, for the calls that have no row beside the tests of their feature. Its player
// is a regular, to whom every door is open.
class AnswersTest : public SpoiledAnswersTest {
 protected:
  static constexpr int64_t me = 1001, felix = 7, frog = 8, octavia = 9;

  AnswersTest() {
    Change("server/player.json", [](const Json& player) {
      player.Set("balance", Json::Parse(R"({"coin": 900000000, "gem": 100000, "box": 20, "chip": 50000})"));
      player["level"].Set("level", 20);
      player["vip"].Set("vip_level", 4);
    });
  }
  void Change(const std::string& file, const std::function<void(const Json&)>& change) {
    const Json content = Json::Parse(Folder("content").Read(file).value());
    change(content);
    WriteContent(file, content.Write());
  }

  // One after the other. A name that ends with "!" is a text.
  void Press(std::initializer_list<std::string_view> objects) {
    for (std::string_view each : objects) {
      SpoiledAnswersTest::Press(each.ends_with('!')
                                    ? Json::Object({{"text", each.substr(0, each.size() - 1)}}).Write()
                                    : std::string(each));
    }
  }
  void Show(const std::string& window) {
    Await(Get<shell::GameObjectFactory>().CreateTaskAsync(window, net::SystemStatus::Type::None));
    Pass(0.6);
  }
  // A call that isn't spoiled; gives its first event. The player's own are played.
  Json As(int64_t player, const std::string& call, std::string_view fields = "{}") {
    const Json events = Server().Ask(player, call, Json::Parse(fields))["events"];
    if (const std::string list = events.Write(); player == me) Play(list.substr(1, list.size() - 2)).Forget();
    Pass(0.1);
    return events[size_t{0}];
  }
};

}  // namespace tidewheel
