#pragma once

#include <fmt/core.h>

#include <fstream>
#include <regex>
#include <sstream>

#include "account/current_user.h"
#include "engine/ui/graphics/text.h"
#include "slots/reel_set/single_slots.h"
#include "slots/titles/dragon_playhouse/states.h"
#include "tests/slots/titles/common/title.h"

namespace tidewheel::dragon_playhouse {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

// The title as it is, at a bet of 1,000; only its main reels stop 0.2 s apart.
class PlayhouseTest : public legacy::SampleTitleTest {
 protected:
  // With these deals first, commas between: names, or what Result gives.
  void Visit(const std::string& deals) {
    const std::string file = "games/dragon_playhouse/main/state.template.json";
    const std::string main = (std::ostringstream() << std::ifstream("content/" + file).rdbuf()).str();
    WriteContent(file, std::regex_replace(main, std::regex(R"("stoppingInterval": [.\d]+)"),
                                          R"("stoppingInterval": 0.2)"));
    SignIn();
    Deal("dragon_playhouse", deals);
    Enter("dragon_playhouse");
    Pass(1);
    coinsBefore = Coins();
  }
  void ComeAgain() {
    SignIn();
    Enter("dragon_playhouse");
    Pass(0.1);
  }

  // Played in a state: the members of its spin, and the events after its score. The last of a bet has none
  // left.
  static std::string Result(const std::string& state, const std::string& spin, int left = 0, int64_t win = 0,
                            const std::string& more = "") {
    return fmt::format(R"({{"win":{},"bet_standard":1000,"game":{{"state":"{}","freespins":{}}},
                            "events":[{{"type":"spin",{}}},{{"type":"score"}}{}{}]}})",
                       win, state, left, spin, more, left ? "" : R"(,{"type":"bet_finish"})");
  }
  static std::string SwitchTo(const std::string& state, const std::string& layout) {
    return fmt::format(R"(,{{"type":"switch_state","state":"{}","layout":{}}})", state, layout);
  }
  // A bet that leads into a state, has this spin there, and comes back.
  static std::string Act(const std::string& state, const std::string& layout, const std::string& spin,
                         int64_t win = 0) {
    return Result("main", R"("result":)" + Grid(), 1, 0, SwitchTo(state, layout)) + "," +
           Result(state, spin, 0, win, SwitchTo("main", Grid()));
  }
  static std::string Times(int count, const std::string& item) {
    std::string list = "[" + item;
    while (--count > 0) list += "," + item;
    return list + "]";
  }
  static std::string Columns(int rows) { return Times(5, Times(rows, R"("C1")")); }
  static std::string Grid() { return Times(3, Columns(5)); }

  void ExpectWon(int64_t coins) {
    EXPECT_EQ(Coins() - coinsBefore, coins);
    ExpectServerAgrees();
  }
  void ExpectServerAgrees() {
    Pass(2);
    EXPECT_EQ(ServerKeeps()["balance"]["coin"].Integer(), Coins());
  }

  std::string State() {
    auto* state = World::Get().ActiveScene().FindFirst<GameStateRendererManager>()->CurrentStateRenderer();
    return state ? state->Name() : "";
  }
  slots::SingleSlots& Set() { return *World::Get().ActiveScene().FindFirst<slots::SingleSlots>(); }
  slots::Reel& ReelAt(int index) { return *Set().Reels().at(index); }

  // When each reel was told to stop, in seconds after the next result in this state has begun: from when it
  // came to rest, less the way that it had to go. `look` runs in each frame until then.
  std::vector<double> StopTimes(const std::string& state, const std::function<void(double)>& look = {}) {
    slots::GameDataSource& game = Get<slots::GameDataSource>();
    EXPECT_TRUE(Until([&] {
      return State() == state && game.SpinResult().Game()["state"] == state && Set().IsSpinning();
    }));
    const double began = Time::Now();
    std::vector<double> times(Set().Reels().size());
    EXPECT_TRUE(Until([&] {
      if (look) look(Time::Now() - began);
      for (const Ref<slots::Reel>& reel : Set().Reels()) {
        if (reel->IsSpinning())
          times[reel->Index()] = Time::Now() - began - (reel->BirthRow() + 0.5) * reel->StepTime() - 0.4;
      }
      return !Set().IsSpinning();
    }));
    return times;
  }

  // A label of sprites as it reads, with these glyphs.
  std::string Spelled(std::string_view label, std::string_view glyphs) {
    const std::string tags = TextIn(label);
    const std::regex number(R"(\d+)");
    std::string text;
    for (std::sregex_iterator each(tags.begin(), tags.end(), number), end; each != end; ++each) {
      text += glyphs.at(std::stoi(each->str()));
    }
    return text;
  }
  std::string TextIn(std::string_view label) {
    return Find(label) ? Find(label)->Get<Text>()->GetText() : "";
  }

  int64_t coinsBefore = 0;
};

}  // namespace tidewheel::dragon_playhouse
