#pragma once

#include "engine/json/json.h"
#include "tests/engine/platform/temporary_folder.h"

namespace tidewheel::server {

// The content of the small server, to be changed.
struct House : TemporaryFolder {
  House() { std::filesystem::copy("content/server", path, std::filesystem::copy_options::recursive); }

  // Change("player.json", [](const Json& player) { … });
  template <class Edit>
  void Change(const std::string& file, const Edit& edit) {
    const Json content = Json::Parse(Read(file).value());
    edit(content);
    Write(file, content.Write());
  }

  // In the lobby, where nobody has to look for it.
  void ShowFirst(const std::string& game) {
    Change("games/" + game + ".json", [](const Json& content) {
      content.Set("order", -1);
      content["node"].Set("parent", "loop_scroll_container");
    });
  }
};

}  // namespace tidewheel::server
