#pragma once

#include "net/events/event_queue_runner.h"
#include "shell/dialogs/dialog_window.h"
#include "tests/shell/game.h"

namespace tidewheel::shell {

// The game in its lobby.
class DialogsTest : public ShellTest {
 protected:
  explicit DialogsTest(std::function<void(Container& game)> install = {}) {
    installMore = std::move(install);
    launcher->Start();
    EXPECT_TRUE(Comes("Lobby"));
    EXPECT_TRUE(Comes([this] { return !world.FindByName("Transition"); }));
  }

  // What the open dialogs say, each as "title|message|cancel|ok" without what it hasn't.
  std::string Dialogs() {
    std::string all;
    std::vector<Scene*> scenes(world.Scenes().begin(), world.Scenes().end());
    scenes.push_back(&world.Lasting());
    for (Scene* scene : scenes) {
      for (Object* root : scene->Roots()) {
        if (!root->Get<DialogWindow>()) continue;
        if (!all.empty()) all += " + ";
        bool isFirst = true;
        for (Text* text : root->GetAllInChildren<Text>()) {
          if (!std::exchange(isFirst, false)) all += '|';
          all += text->GetText();
        }
      }
    }
    return all;
  }

  // As from the server: a list of events, each without its braces.
  Task<> Run(std::initializer_list<const char*> events) {
    std::string list;
    for (const char* event : events) list += fmt::format("{}{{{}}}", list.empty() ? "" : ",", event);
    return Get<net::EventQueueRunner>().RunAsync(Json::Parse("[" + list + "]"));
  }
};

}  // namespace tidewheel::shell
