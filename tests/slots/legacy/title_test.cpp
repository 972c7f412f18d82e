/*
 * Plays whole spins through the running game with a legacy title in it. Open writes a scene with
 * the given machines, signs in and enters the game; Spin then starts the reels and plays a spin
 * event, as the server would send it, whose task ends when the show does. The tests watch the
 * machine, the win meter and the error log while time passes. Errors are collected until
 * TakeErrors is called, so some tests empty the log first to see only their own.
 */
#include <fmt/core.h>

#include "slots/framework/game_manager.h"
#include "slots/framework/wins/win_shows.h"
#include "slots/legacy/adapt_legacy_slot_game.h"
#include "slots/legacy/common_view.h"
#include "tests/whole_game.h"

namespace tidewheel::legacy {

// Has its own screen for free spins, and its own show of a boost.
class SampleTitle : public AdaptLegacySlotGame, public slots::IWinBoostRenderer {
 public:
  // Finishes at once, so a boost never holds up the game in these tests.
  Task<> RenderWinBoost(int) override { co_return; }
  int freeSpinsBegun = 0;

 private:
  void Created() override {
    // Counts the event instead of showing a screen; the handler is registered together with the
    // title as its owner.
    _events->Register("freespin_begin", {*this, [this] { ++freeSpinsBegun; }});
  }

  Injected<net::EventHandleMethodMap> _events;

  // The lists after the base are the public, protected and private members. Only _events is
  // described, so reflection doesn't see the counter.
  BOOST_DESCRIBE_CLASS(SampleTitle, (AdaptLegacySlotGame), (), (), (_events))
};

namespace {

// A piece of an object without its braces, to be put into a larger one. All five columns are
// alike, so row 1 is "b" on each reel.
constexpr const char* abcResult =
    R"("result":[["a","b","c"],["a","b","c"],["a","b","c"],["a","b","c"],["a","b","c"]])";

// A game with the usual parts, in the place of the first one.
class TitleTest : public WholeGameTest {
 protected:
  // A machine with the symbols "a" to "c".
  static std::string Machine(std::string_view name, std::string_view more = "") {
    // Doubled braces come out of fmt as single ones. The text in "more" follows the legacy.Slots
    // component directly and so has to begin with a comma.
    return fmt::format(R"({{"template":"slots/machine","name":"{}","legacy.Slots":{{"winStage":"Win"}}{},
        "change":{{"Symbols":{{"children":[{{"template":"slots/symbol","name":"a"}},
        {{"template":"slots/symbol","name":"b"}},{{"template":"slots/symbol","name":"c"}}]}}}}}})",
                       name, more);
  }
  // The types and the scene have to be in place before the game is entered, which is what loads
  // them. The bars are added after onScreen with a comma, so it must hold at least one object and
  // no trailing comma.
  void Open(const std::string& onScreen) {
    addTypes = [](Types& types) { types.Add<SampleTitle>(); };
    WriteContent("games/lucky_harbor/main.scene.json",
                 R"({"children":[{"template":"slots/game","change":{"Screen":{"children":[)" + onScreen +
                     R"(,{"template":"slots/bars"}]}}}]})");
    SignIn();
    Enter("lucky_harbor");
  }
  Slots& MachineOf(const char* name) { return *Find(name)->Get<Slots>(); }
  // Data, if given, begins with a comma, as it follows the result. The start isn't awaited; the
  // returned task is that of the spin event.
  Task<> Spin(const std::string& data = "") {
    Get<slots::ISlotsGame>().StartSpinAsync().Forget();
    return Play(fmt::format(R"({{"type":"spin",{}{}}})", abcResult, data));
  }
};

TEST_F(TitleTest, TheFastButtonHurriesTheReels) {
  Open(Machine("Hidden", R"(,"active":false)") + "," + Machine("Machine"));
  // One tap after each spin goes through three speeds and back to the first. The window is 0.15
  // either side of seconds - 0.1, so 3.65 allows 3.40 to 3.70.
  for (double seconds : {3.65, 2.15, 0.9, 3.65}) {
    double begun = Time::Now();
    Task<> spin = Spin();
    EXPECT_TRUE(Until([&] { return !MachineOf("Machine").Reels().back()->IsSpinning(); }));
    EXPECT_NEAR(Time::Now() - begun, seconds - 0.1, 0.15);
    Await(spin);
    Tap("Bottom/Fast");
  }
}

// The common screens come later than the title does, and it has two machines.
TEST_F(TitleTest, ATitleTakesThePlaceOfWhatIsCommon) {
  // The title names the right machine and the controller the left one. Spins must therefore turn
  // the right one alone, while the scatters of more_freespin glow on the left one.
  Open(Machine("Left") + "," + Machine("Right") +
       R"(,{"name":"Title","legacy.SampleTitle":{"_legacySlots":"Right"},
            "legacy.MachineController":{"slots":"Left"}})");
  auto* title = Find("Title")->Get<SampleTitle>();
  EXPECT_EQ(&Get<slots::IWinBoostRenderer>(), title);
  EXPECT_FALSE(Find("AdaptLegacySlotGame"));

  Task<> spin = Spin();
  EXPECT_TRUE(MachineOf("Right").Reels()[0]->IsSpinning());
  EXPECT_FALSE(MachineOf("Left").Reels()[0]->IsSpinning());
  Await(spin);

  Await(Play(R"({"type":"freespin_begin","times":5})"));
  EXPECT_EQ(title->freeSpinsBegun, 1);

  // Gives the left machine a known column. The scatter [0,1] is reel 0, row 1, which is the "b"
  // here; the object of reel 0 is named Reel1.
  MachineOf("Left").RenderInitial({{"a", "b", "c"}});
  Play(R"({"type":"more_freespin","times":5,"scatters":[[0,1]]})").Forget();
  EXPECT_TRUE(Comes("Left/Reels/Reel1/Strip/b/Look/Glow", 1));
}

// Its objects go before its services do, which would begin the next free spin.
TEST_F(TitleTest, TheSceneMayEndInTheMiddleOfFreeSpins) {
  SignIn();
  Enter("lucky_harbor");
  // A reference into the cache: the result is changed in place before the bet is started. With
  // five free spins left and the spin as its sole event, the next free spin is soon due.
  slots::SpinResult& next = *Get<slots::GameDataSource>().Cache().front();
  next.UpdateGame(Json::Parse(R"({"freespins":5})"));
  next.Data().Set("events", Json::Array({next.FindEvent("spin")}));
  Get<slots::GameManager>().StartBet();
  Pass(1);
  TakeErrors();
  World::Get().Unload(World::Get().ActiveScene());
  // Leaves time for anything still waiting to run into the missing scene and log an error.
  Pass(3);
  EXPECT_THAT(TakeErrors(), testing::IsEmpty());
}

// Comparing the symbol's address shows that the reel wasn't even filled again with the same names.
TEST_F(TitleTest, ALastResultWithoutALayoutLeavesTheReels) {
  Open(Machine("Machine"));
  Await(Spin());
  Symbol* shown = MachineOf("Machine").GetSymbol(2, 1);
  TakeErrors();
  Get<slots::ISlotsGame>().Initialize(slots::SpinResult(Json::Object()));
  EXPECT_EQ(MachineOf("Machine").GetSymbol(2, 1), shown);
  EXPECT_THAT(TakeErrors(), testing::ElementsAre(testing::HasSubstr("no initial_layout")));
}

TEST_F(TitleTest, TheMeterRunsASecondAfterTheSymbolsHaveWon) {
  Open(Machine("Machine"));
  auto& game = Get<slots::GameDataSource>();
  // The meter stands at 1200 and the spin wins 500, so 1700 is where it has to end. The first
  // change seen must already be 1700: it doesn't count up in steps.
  game.SetPendingWin(1700);
  game.SetWin(1200);
  Task<> spin = Spin(R"(,"win":500,"lines":[[[0,1],[1,1],[2,1]]])");
  ASSERT_TRUE(Comes("Machine/Win"));
  EXPECT_EQ(Find("Machine/Win")->GetAllInChildren<Symbol>(true).size(), 3);
  double won = Time::Now();
  ASSERT_TRUE(Until([&] { return game.Win() != 1200; }));
  EXPECT_NEAR(Time::Now() - won, 1, 0.05);
  EXPECT_EQ(game.Win(), 1700);
}

// A machine that shows nothing of them itself plays through the rounds: what is collected, what is won, and
// frames about the cells of that.
TEST_F(TitleTest, TheRoundsOfASpinFollowEachOther) {
  Open(Machine("Machine"));
  auto& game = Get<slots::GameDataSource>();
  game.SetPendingWin(100);
  Slots& machine = MachineOf("Machine");
  std::string seen, last;
  machine.onCollected.Subscribe([&] { seen += "collected; "; }).EndWith(machine);
  TakeErrors();
  // The meter adds each round and then the spin's own win: 0 + 5 = 5, + 7 = 12, + 40 = 52. The
  // pending win of 100 is not reached.
  Task<> spin = Spin(R"(,"win":40,"rounds":[{"win":5,"lines":[[[4,2]]]},
                                            {"win":7,"collect":[[0,0]],"lines":[[[0,1],[1,0]]]}])");
  // Notes the meter and the framed cells as reel_row, but only when they differ from the last
  // look. "collected" comes in between from the subscription above, which puts it after the first
  // round's frames and before the second win.
  EXPECT_TRUE(Until([&] {
    std::string now = std::to_string(game.Win());
    for (const Ref<Reel>& reel : machine.Reels()) {
      std::vector<CellEffect*> cells = reel->GetObject().GetAllInChildren<CellEffect>();
      for (size_t row = 0; row < cells.size(); ++row) {
        if (cells[row]->GetObject().FindChild("Frame")->IsActive())
          now += fmt::format(" {}_{}", reel->Index(), row);
      }
    }
    if (now != std::exchange(last, now)) seen += now + "; ";
    return !spin.IsRunning();
  }));
  EXPECT_EQ(seen, "0; 5; 5 4_2; 5; collected; 12; 12 0_1 1_0; 12; 52; ");
  EXPECT_THAT(TakeErrors(), testing::IsEmpty());
}

}  // namespace
}  // namespace tidewheel::legacy
