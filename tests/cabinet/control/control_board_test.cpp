/*
 * Checks the control board's interface, mostly with a simulated board that a scene holds. Work
 * sends the board a change, such as a key or an unplugging, and the events that follow are written
 * down as text in the order they come. ToldWithin lets time pass and takes those lines, so a test
 * compares whole sequences and notices an event too many. Both need StartWithBoard before them,
 * which makes the board and the subscriptions.
 */
#include <fmt/core.h>

#include "cabinet/control/key_debounce.h"
#include "cabinet/control/simulated_control_board.h"
#include "tests/whole_game.h"

namespace tidewheel::cabinet {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

class ControlBoardTest : public WholeGameTest {
 protected:
  IPelkControlIO& StartWithBoard() {
    WriteContent("board.scene.json", R"({"children":[{"name":"Board","cabinet.SimulatedControlBoard":{}}]})");
    Start("board");
    EXPECT_TRUE(Comes("Board"));
    Pass(0.1);
    IPelkControlIO& board = *IPelkControlIOSinglton::Get();
    Note(board.EvtInsertCoin, "{} coins at {}");
    Note(board.EvtOutCoinReflect, "paid {}");
    Note(board.EvtLackCoin, "lacks {}");
    Note(board.EvtClosed, "closed");
    // Kept apart from Note because the key is cast to its number before it is written down.
    board.EvtKey
        .Subscribe([this](int at, PelkCtrlIO_Key key, bool down) {
          _told.push_back(fmt::format("key {} {} {}", at, static_cast<int>(key), down));
        })
        .EndWith(_all);
    return board;
  }
  void Work(std::string_view to) { Do(fmt::format(R"({{"do":"phone","set":"control_board","to":{}}})", to)); }
  std::vector<std::string> ToldWithin(double seconds) {
    Pass(seconds);
    return std::exchange(_told, {});
  }

 private:
  template <class... Args>
  void Note(Event<Args...>& event, const char* form) {
    event.Subscribe([=, this](Args... args) { _told.push_back(fmt::format(fmt::runtime(form), args...)); })
        .EndWith(_all);
  }
  std::vector<std::string> _told;
  // Declared after _told and so destroyed before it, as the subscriptions write to _told.
  Subscriptions _all;
};

TEST_F(ControlBoardTest, PaysWhatItHasAndForgetsTheRest) {
  IPelkControlIO& board = StartWithBoard();
  Work(R"({"at":3,"coins":2,"hopper":2})");
  // Three are asked for and the hopper has two, so two are paid and the lack is told once.
  board.OutCoin(3, 3);
  EXPECT_THAT(ToldWithin(1), ElementsAre("2 coins at 3", "paid 3", "paid 3", "lacks 3"));

  Work(R"({"at":3,"hopper":9,"press":"B"})");
  // Neither this payment nor the one asked for while unplugged is made up for later: the hopper
  // holds 9, yet nothing is paid once the board is back.
  board.OutCoin(1, 3);
  Work(R"({"plugged":false})");
  board.OutCoin(1, 3);
  Work(R"({"plugged":true})");
  EXPECT_THAT(ToldWithin(1), ElementsAre("key 3 5 true", "key 3 5 false", "closed"));

  for (int at : {3, 13}) Work(fmt::format(R"({{"at":{},"press":"B"}})", at));
  Work(R"({"at":1,"connected":false})");
  EXPECT_THAT(ToldWithin(1), ElementsAre("key 3 5 true", "key 13 5 true", "key 13 5 false"));
}

TEST_F(ControlBoardTest, TheDebouncePlugInReportsOnlyKeysThatStay) {
  StartWithBoard();
  Find("Board")->Add<PelkUsbHid_Plugin_ClearShakeDel>();
  Work(R"({"at":0,"press":"A"})");
  Pass(0.01);
  Work(R"({"at":0,"release":"A"})");
  EXPECT_THAT(ToldWithin(1), IsEmpty());

  // A press released at once and then repeated gives one line, not two. The same key at 1 is
  // followed separately.
  Work(R"({"at":0,"press":"F","release":"F"})");
  Work(R"({"at":0,"press":"F"})");
  Work(R"({"at":1,"press":"F"})");
  EXPECT_THAT(ToldWithin(1), ElementsAre("key 0 9 true", "key 1 9 true"));
}

TEST_F(ControlBoardTest, IsFoundOnceItIsThereAndTheRealOneStaysClosed) {
  Start("demo/main");
  Pass(0.1);
  EXPECT_FALSE(IPelkControlIOSinglton::Get());
  // No time passes between Add and Get, so the board has to be found at once.
  World::Get().Make("Board").Add<PelkUsbHid_HardScan>();
  ASSERT_TRUE(IPelkControlIOSinglton::Get());
  EXPECT_FALSE(IPelkControlIOSinglton::Get()->Open());
}

}  // namespace
}  // namespace tidewheel::cabinet
