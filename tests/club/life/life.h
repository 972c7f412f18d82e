#pragma once

#include "core/time/server_time.h"
#include "core/utils.h"
#include "tests/club/window/club.h"

namespace tidewheel::club {

// The player is a plain member of Felix's club.
class ClubLifeTest : public ClubTest {
 protected:
  void SetUp() override {
    // Whatever the time, it holds two territories, and the Night Owls one: by these films.
    const Json videos = Json::Parse(Folder("content/server").Read("videos.json").value());
    videos["invented"].Set("share_of_players", 0);
    const std::pair<int64_t, const char*> films[] = {{felix, "lucky_harbor"}, {212, "derby"}, {204, "zava"}};
    for (size_t i = 0; auto [player, game] : films) {
      const Json film = videos["house"][i++];
      film.Set("user_id", player);
      film.Set("game", game);
      film.Set("ratio", 150);
    }
    WriteContent("server/videos.json", videos.Write());
    SignIn();
    JoinFelix();
    Pass(0.5);
  }

  void Tell(const std::string& events) {
    Await(Play(events));
    Pass(0.5);
  }
  void OpenCard(const std::string& name) {
    OpenWindow();
    PressTab("Club life");
    Press("Life/" + name);
  }

  RecyclingList& ListAt(std::string_view path) { return *Find(path)->Get<RecyclingList>(); }
  // Of each row in view, what this part says; "-" where it is hidden.
  std::vector<std::string> Column(std::string_view path, const std::string& part) {
    std::vector<std::string> texts;
    RecyclingList& list = ListAt(path);
    for (int i = std::max(list.FirstShown(), 0); i <= list.LastShown(); ++i) {
      Object* shown = list.CellAt(i)->FindChild(part);
      texts.push_back(shown->IsActiveInTree() ? shown->GetAllInChildren<Text>().front()->GetText() : "-");
    }
    return texts;
  }

  static std::string Reward(int id, const char* type, int64_t time, int64_t deadline, int coins = 700) {
    return fmt::format(
        R"({{"id":{},"type":"{}","time":{},"deadline":{},"coin":{},"status":0,"messages":{{"en":"r{}"}}}})",
        id, type, time, deadline, coins, id);
  }
};

}  // namespace tidewheel::club
