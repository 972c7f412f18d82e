/*
 * Drives the service pages as a technician would: types into fields, taps buttons and reads the
 * result from the page's log. Simulated boards answer in place of hardware, and a FarEnd plays the
 * touch frame. Open starts the program and goes to one page; Log lets a second pass before it
 * reads, so each call also moves the simulation on.
 */
#include <thread>

#include "cabinet/control/simulated_control_board.h"
#include "cabinet/io/simulated_coin_board.h"
#include "tests/cabinet/io/lines.h"
#include "tests/whole_game.h"

namespace tidewheel::cabinet {
namespace {

using testing::EndsWith;
using testing::StartsWith;

class ServiceTest : public WholeGameTest {
 protected:
  void Open(std::string_view page) {
    Start("cabinet/service");
    ASSERT_TRUE(Comes("Log"));
    TapText(page);
    Pass(0.1);
  }
  std::string Log() {
    Pass(1);
    return TextOf("Log/Text");
  }
};

TEST_F(ServiceTest, TheCoinBoardPaysWhatItsHopperHolds) {
  Open("Coin board");
  Do(R"({"do":"phone","set":"coin_board","to":{"at":2,"hopper":2,"pace":0.6}})");
  Type("Seat", "2");
  Type("Coins", "3\n");
  Type("Coins", "-1");
  TapText("Pay out coins");
  // At a pace of 0.6 seconds one coin has fallen after the first second. After the next, the
  // second has fallen at 1.2 and the empty hopper has reported the third as lacking at 1.8.
  EXPECT_THAT(Log(), EndsWith("itself.\nCoin paid, seat:2 count:1\n"));
  EXPECT_THAT(Log(), EndsWith("itself.\nCoin paid, seat:2 count:1\nCoin paid, seat:2 count:1\n"
                              "Out of coins, seat:2 lacking:1\n"));
  // The -1 was not taken, so the field kept the 3 that was paid out.
  EXPECT_EQ(TextOf("Coins"), "3");
  Bytes order = Hex("00 FA 00 11 00 05 02 03 00 00 00 11");
  // Filled up with zeros to a whole report. The board must have heard this one order and no other.
  order.resize(65);
  EXPECT_THAT(Find("CoinBoard")->Get<SimulatedCoinBoard>()->Heard(), testing::ElementsAre(order));
}

TEST_F(ServiceTest, OnlyARealCoinBoardIsCommandedOnceItsIdsAreKnown) {
  Open("Coin board");
  EXPECT_TRUE(Shows("A simulated board: no real coin falls"));
  auto& usb = *Find("CoinBoard")->Get<PelkUsbHid>();
  usb.Close();
  // With an id that fits no device, the simulated board may not step in: its notice goes and no
  // order reaches it.
  usb.VID = 0xfffe;
  TapText("Open");
  TapText("Pay out coins");
  EXPECT_THAT(Log(), EndsWith("Not opened.\n"));
  EXPECT_FALSE(Shows("A simulated board: no real coin falls"));
  EXPECT_THAT(Find("CoinBoard")->Get<SimulatedCoinBoard>()->Heard(), testing::IsEmpty());
}

TEST_F(ServiceTest, TheControlBoardKeepsWhatIsWrittenOverARestart) {
  Open("Control board");
  Type("Address", "100");
  Type("Data", "258");
  TapText("Write");
  // The write itself is not logged, as "Show results" has not been tapped.
  EXPECT_EQ(Log(), "Opened.\n");
  // Starts the program anew, so the 258 has to come back from what the board kept: 2 1 0 0, lowest
  // byte first.
  Open("Control board");
  Type("Address", "100");
  TapText("Show results");
  TapText("Read");
  EXPECT_THAT(Log(), EndsWith("address:100 length:4 result:1 data:2 1 0 0 \n"));

  auto& board = *Find("ControlBoard")->Get<SimulatedControlBoard>();
  // 29 is the last seat with a lamp; 30 and -1 must light nothing.
  for (int seat : {29, 30, -1}) {
    Type("Seat", std::to_string(seat));
    TapText("Lamp: switch on");
    EXPECT_EQ(board.IsLit(seat, 0), seat == 29);
  }
}

TEST_F(ServiceTest, TheLogShowsItsLastTwentyLinesAndScrolls) {
  Open("Board log");
  TapText("Clear the log");
  for (int at = 0; at < 25; ++at) {
    // Asked before the next line is added: at 20 there are twenty lines, which still fit, and at
    // 21 the bar is needed.
    EXPECT_EQ(Find("ScrollBar") != nullptr, at > 20);
    Find("ControlBoard")->Get<SimulatedControlBoard>()->Handle({.at = at, .coins = 1});
    Pass(0.02);
  }
  EXPECT_THAT(Log(), testing::AllOf(StartsWith("Coin in, seat:5\n"), EndsWith("seat:24\n")));
  Do(R"({"do":"drag","on":{"path":"ScrollBar/Track/Mark"},"to":[640,0]})");
  EXPECT_THAT(Log(), testing::AllOf(StartsWith("Coin in, seat:0\n"), EndsWith("seat:19\n")));
  TapText("Clear the log");
  EXPECT_EQ(Log(), "");
  EXPECT_FALSE(Find("ScrollBar"));
}

TEST_F(ServiceTest, ATouchIsLabelledWithItsRaysForHalfASecond) {
  FarEnd far;
  Open("Touch frame");
  far.Write(Hex("00 01 00 AA 08 00 20"));
  for (int i = 0; i < 500 && !Find("TouchCursor"); ++i) {  // the line takes real time
    std::this_thread::sleep_for(std::chrono::milliseconds(10));
    Pass(0.01);
  }
  Pass(0.4);
  EXPECT_EQ(TextOf("TouchCursor/Rays"), "(21,11)");
  // Present after 0.4 seconds and gone by 0.55.
  EXPECT_TRUE(Goes("TouchCursor", 0.15));
}

}  // namespace
}  // namespace tidewheel::cabinet
