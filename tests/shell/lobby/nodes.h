#pragma once

#include <fmt/core.h>

#include <string>
#include <vector>

namespace tidewheel::shell {

// A node of the lobby: the tile of a game in the list that scrolls, unless a test says otherwise.
struct TestNode {
  std::string name, type = "game_entrance", parent = "loop_scroll_container";
};

// That list and these nodes, as the first member of "render_scene_lobby".
inline std::string ListWith(const std::vector<TestNode>& nodes) {
  std::string all = R"("nodes":[{"name":"loop_scroll_container","type":"default","parent":"root"})";
  for (const auto& [name, type, parent] : nodes) {
    all += fmt::format(R"(,{{"name":"{}","type":"{}","parent":"{}"}})", name, type, parent);
  }
  return all + "],";
}

}  // namespace tidewheel::shell
