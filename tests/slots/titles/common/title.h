#pragma once

#include <fmt/core.h>

#include <set>

#include "engine/controls/button.h"
#include "server/server.h"
#include "slots/framework/spins/auto_spin_manager.h"
#include "slots/legacy/machine/slots.h"
#include "tests/whole_game.h"

namespace tidewheel::legacy {

// A title of the content, played at twice the standard bet of 10,000.
class SampleTitleTest : public WholeGameTest {
 protected:
  // `first` are the deals that the visit begins with, or their names, with commas between.
  void Visit(const std::string& game, std::string_view first = "") {
    SignIn();
    Deal(game, first);
    Enter(game);
    Pass(1);
    Game().SetOriginBet(20'000);
  }
  void Deal(const std::string& game, std::string_view first) {
    Do(fmt::format(R"({{"do":"server","on":"results","game":"{}","first":[{}]}})", game, first));
  }
  // What the kit shows without a game: a page of its gallery.
  void OpenGallery(const std::string& page) {
    Start("slots/kit/gallery");
    Pass(0.2);
    while (!Find("Gallery/" + page)) {
      Tap("Tour/Previous");
      Pass(0.5);
    }
  }
  // A bet of these events.
  static std::string BetOf(std::string_view events, int win = 0) {
    return fmt::format(R"({{"win":{},"bet_standard":10000,"events":[{},{{"type":"bet_finish"}}]}})", win,
                       events);
  }
  slots::GameDataSource& Game() { return Get<slots::GameDataSource>(); }
  Slots& Machine() { return *Find("Machine")->Get<Slots>(); }
  void Bet() { ASSERT_TRUE(Get<slots::GameManager>().StartBet()); }
  bool IsBetting() { return Game().IsBetting().Current(); }
  testing::AssertionResult BetEnds() {
    return Until([&] { return !IsBetting(); }, 400);
  }
  bool CanSpin() {
    bool can = false;
    Subscription now =
        Get<slots::ISlotsGame>().CanSpinObservable().Subscribe([&](bool value) { can = value; });
    return can;
  }
  template <class F>
  double SecondsOf(F wait) {
    const double began = Time::Now();
    EXPECT_TRUE(wait());
    return Time::Now() - began;
  }

  // What can be pressed now and couldn't when the game had just been entered: a bonus or a choice offers it.
  void NoteButtonsAtRest() {
    _atRest.clear();
    for (Button* each : Find("Bars")->GetAllInChildren<Button>(true)) _atRest.insert(each);
    for (Button* each : Find("Screen")->GetAllInChildren<Button>()) _atRest.insert(each);
  }
  std::vector<Button*> OfferedButtons() {
    std::vector<Button*> offered;
    for (Object* root : World::Get().ActiveScene().Roots()) {
      for (Button* each : root->GetAllInChildren<Button>()) {
        if (each->IsRunning() && each->IsInteractable() && !_atRest.contains(each)) offered.push_back(each);
      }
    }
    return offered;
  }
  void PressAnOffer(size_t turn) {
    const std::vector<Button*> offered = OfferedButtons();
    if (!offered.empty()) offered[turn % offered.size()]->Clicked().Raise();
  }

  // When each reel lands, from the first.
  std::vector<double> Landings() {
    std::vector<double> times;
    std::vector<Subscription> watched;
    for (const Ref<Reel>& each : Machine().Reels())
      watched.push_back(each->OnRenderFinalMove.Subscribe([&] { times.push_back(Time::Now()); }));
    EXPECT_TRUE(Until([&] { return times.size() == watched.size(); }));
    for (size_t i = times.size(); i-- > 0;) times[i] -= times[0];
    return times;
  }
  // The names that begin so which each strip draws while the reels turn, with "|" between the reels.
  std::string Drawn(std::string_view start) {
    Slots& machine = Machine();
    std::vector<std::set<std::string>> seen(machine.Reels().size());
    machine.StartSpin();
    Pass(1);
    for (int look = 0; look < 200; ++look, Pass(0.1)) {
      for (const Ref<Reel>& reel : machine.Reels()) {
        for (Symbol* each : reel->GetSymbols(0, 2)) {
          if (each->Name().starts_with(start)) seen[reel->Index()].insert(each->Name());
        }
      }
    }
    std::string text;
    for (const auto& names : seen) {
      for (const std::string& each : names) text += each;
      text += &names == &seen.back() ? "" : "|";
    }
    return text;
  }

 private:
  std::set<Button*> _atRest;
};

}  // namespace tidewheel::legacy
