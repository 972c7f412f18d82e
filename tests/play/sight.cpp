#include "tests/play/sight.h"

#include <algorithm>
#include <functional>
#include <iterator>
#include <regex>

namespace tidewheel::play {
namespace {

// What he taps, one after the other. "Tab#2" is the third that has this name, "x" closes the front window.
// What isn't there is skipped.
const std::vector<std::vector<std::string>> ways = {
    {"TopBar/Avatar", "x"},
    {"Entrances/VipHall", "Tournament", "x", "x"},
    {"Broadcasts/Entrance", "UserTab", "SystemTab", "x"},
    {"club/Clubs", "Panel/Home", "Tabs/Tab#0", "Tabs/Tab#1", "Life/Missions", "x", "Tabs/Tab#2", "Tabs/Tab#3",
     "Tabs/Tab#4", "x"},
    {"tasks/Tasks", "x"},
    {"bank/Bank", "x"},
    {"replays/Replays", "Tab#1", "x"},
    {"inventory/Inventory", "x"},
    {"store/Store", "Tab#1", "Tab#2", "Tab#3", "Vip/Info", "x", "x"},
    {"friends/Friends", "FriendTab", "x"},
};

constexpr size_t mostLines = 6;  // of a window that differs
constexpr int pageOfMessages = 20;

// By its text, or by its number among those with this path.
bool TapOn(app::Game& game, const std::string& path, const Json& chosen) {
  const Json on =
      Json::Object({{"path", path}, {chosen.Kind() == JsonKind::Text ? "text" : "index", chosen}});
  return game.Do(Json::Object({{"do", "tap"}, {"on", on}}).Write())["ok"] == true;
}

void Pause(app::Game& game) { game.Do(R"({"do":"advance","seconds":0.5})"); }

bool HasAnyOf(std::string_view path, std::initializer_list<std::string_view> parts) {
  return std::ranges::any_of(parts, [=](std::string_view part) { return path.find(part) != path.npos; });
}

// Not what passes by itself or is shown once, what is up to the phone, what he has typed and not sent, or
// money: that is compared with the server's, and he gets some on his way home. Nor a badge with more messages
// than he is first told of a talk.
bool IsMeant(const std::string& path, const std::string& text) {
  static const std::regex timeLeft(R"(\d(:\d\d|[dhm]\d))");
  const bool isCutOff = path.ends_with("/Unread/Count") && std::atoi(text.c_str()) >= pageOfMessages;
  return !text.empty() && !isCutOff && !path.ends_with("Time") && !path.ends_with("Left") &&
         !std::regex_search(text, timeLeft) &&
         !HasAnyOf(path, {"/Coins/", "/Gems/", "/Purse/", "Assets/", "/Remaining", "/Activity", "/Season",
                          "/Until", "/Placeholder", "/Post/Field", "Content/Local/", "/SendDialog/",
                          "/TaskReward/", "/WatchAd", "Notifications/Stack/"});
}

std::multiset<std::string> Texts(app::Game& game,
                                 const std::function<bool(const std::string& path)>& isMeant) {
  std::multiset<std::string> texts;
  int64_t top = 0;  // of the list: a row that is kept above it isn't seen
  for (Json object : game.Do(R"({"do":"tree"})")["objects"]) {
    const std::string path = object["path"].Text(), text = object["text"].Text();
    const int64_t y = object["rect"][1].Integer();
    if (path.ends_with("/List")) top = y;
    if (y < top && HasAnyOf(path, {"/List/Content/"})) continue;
    if (IsMeant(path, text) && isMeant(path)) texts.insert(path + ": " + text);
  }
  return texts;
}

// Only this start of the game knows a message that was lost on its way or refused. So he sends it again, and
// waits for what is said to it. False if he is refused again.
bool SendsAgain(app::Game& game) {
  for (int tries = 0; tries < 5 && TapOn(game, "Bubble/Resend", 0); ++tries) {
    game.Do(R"({"do":"advance","seconds":3})");
    if (TapOn(game, "DialogWindow/Panel/Buttons/Ok", 0)) return false;
  }
  return true;
}

// By their names, those of the same name together: their order is another after a new start.
void SeeChats(app::Game& game, Sight& sight) {
  if (!Take(game, "chat/Chat")) return;
  for (int row = 0;; ++row) {
    Pause(game);
    if (!TapOn(game, "Chats/Content/Row", row)) break;
    Pause(game);
    if (!SendsAgain(game)) continue;
    const std::string chat =
        "chat " +
        game.Do(R"({"do":"tree","under":{"path":"ChatPage/Main/Title"}})")["objects"][0]["text"].Text();
    sight[chat].merge(Texts(game, [](auto& path) { return HasAnyOf(path, {"ChatPage/Main"}); }));
    if (!Take(game, "Main/Manage")) continue;
    Pause(game);
    sight[chat].merge(Texts(game, [](auto& path) { return HasAnyOf(path, {"ChatManageWindow"}); }));
    Take(game, "x");
  }
  Take(game, "x");
}

}  // namespace

bool Take(app::Game& game, const std::string& step) {
  if (step == "x") {
    for (int front : {3, 2, 1, 0}) {
      if (TapOn(game, "Close", front)) return true;
    }
    return false;
  }
  const size_t mark = step.find_first_of("#=");
  const std::string path = step.substr(0, mark), which = mark == step.npos ? "0" : step.substr(mark + 1);
  const Json chosen = mark != step.npos && step[mark] == '=' ? Json(which) : Json(std::stoi(which));
  return TapOn(game, path, chosen) || (TapOn(game, "BottomBar/More", 0) && TapOn(game, path, chosen));
}

Sight SeeLobby(app::Game& game) {
  return {{"lobby", Texts(game, [](const std::string& path) {
             return HasAnyOf(path, {"Lobby/TopBar/", "Lobby/BottomBar/"});
           })}};
}

Sight SeeAll(app::Game& game) {
  Sight sight;
  for (const auto& way : ways) {
    std::string place;
    for (const std::string& step : way) {
      if (!Take(game, step)) continue;
      Pause(game);
      if (step == "x") continue;
      if (TapOn(game, "Failed/Retry", 0)) Pause(game);  // a call was lost or refused
      // That a film is uploaded, he is told only here.
      if (step == "replays/Replays" && TapOn(game, "Buttons/Ok", 0)) Pause(game);
      SendsAgain(game);
      place += (place.empty() ? "" : " ") + step;
      if (step == "Broadcasts/Entrance") continue;  // it opens at the tab that he has left
      sight[place] = Texts(game, [](auto& path) {
        return !HasAnyOf(path, {"Lobby/", "/Unread/", "/ChatPage/"});
      });
    }
  }
  SeeChats(game, sight);
  return sight;
}

std::string Difference(const Sight& before, const Sight& after) {
  std::string lines;
  auto add = [&lines](const Sight& some, const Sight& others, const char* sign) {
    for (const auto& [place, texts] : some) {
      const auto other = others.find(place);
      if (other == others.end()) continue;
      std::vector<std::string> more;
      std::ranges::set_difference(texts, other->second, std::back_inserter(more));
      if (more.size() > mostLines) more.resize(mostLines);
      for (const std::string& text : more) lines += "\n  " + place + sign + text;
    }
  };
  add(before, after, " - ");
  add(after, before, " + ");
  return lines;
}

}  // namespace tidewheel::play
