/*
 * Tests the coin board's driver against a simulated board in the service scene, down to the bytes.
 * Going out, a call on the driver becomes a report that Heard gives back. Coming in, bytes put in
 * with Write become events, which Note turns into text for Told to collect. Told also lets the
 * time pass that both ways need, so it goes before a look at Heard.
 */
#include "cabinet/io/coin_board.h"

#include <fmt/core.h>

#include <random>

#include "cabinet/io/device_watch.h"
#include "cabinet/io/simulated_coin_board.h"
#include "tests/cabinet/io/lines.h"
#include "tests/whole_game.h"

namespace tidewheel::cabinet {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using Driver = ArcadeIO_Vosk;

class CoinBoardTest : public WholeGameTest {
 protected:
  void SetUp() override {
    Start("cabinet/service");
    ASSERT_TRUE(Comes("Log"));
    board = Find("CoinBoard")->Get<SimulatedCoinBoard>();
    driver = Find("CoinBoard")->Get<Driver>();
    Note(driver->HandlerInsertCoin, "coin {} {}");
    Note(driver->HandlerOutCoinReflect, "paid {} {}");
    Note(driver->HandlerOutTicketReflect, "ticket {} {}");
    Note(driver->HandlerLackCoin, "lacks {} {}");
    Note(driver->HandlerLackTicket, "lacks tickets {} {}");
    Note(driver->HandlerKey, "key {} {} {}");
    Note(driver->HandlerBackGroundKeyEvent, "operator {} {}");
    Note(driver->HandlerStateCheck, "state {} {}");
  }
  std::vector<std::string> Told(double seconds = 0.05) {
    Pass(seconds);
    return std::exchange(_told, {});
  }

  Ref<SimulatedCoinBoard> board;
  Ref<Driver> driver;

 private:
  template <class... Args>
  void Note(Event<Args...>& event, const char* form) {
    event
        .Subscribe([=, this](Args... args) {
          // With each argument cast to int, enums and bools read as numbers: B pressed at seat 1
          // is "key 1 5 1".
          _told.push_back(fmt::format(fmt::runtime(form), static_cast<int>(args)...));
        })
        .EndWith(_all);
  }
  std::vector<std::string> _told;
  Subscriptions _all;
};

TEST_F(CoinBoardTest, CommandsGoOutInOrderEachInAReport) {
  driver->OutCoin(3, 2);
  // 256 is one more than a byte holds and would go out as 0, so no frame for it is expected below.
  driver->OutCoin(1, 256);  // not for seat 0
  driver->OutTicket(0x01020304, 0);
  driver->ResponCoin(1);
  driver->ResponTicket(2);
  driver->FlashButtomLight(5);
  driver->GetObject().Get<PelkUsbHid>()->Send(Bytes(65, 1));  // too long
  driver->CheckState();
  driver->RequestDataBack(8, 100, true);
  driver->SetButtomLight(2, 1, Driver::ButtomLightMode::Flash);
  driver->SetScenicLight(Driver::ScenicLightMode::TraceA);
  driver->SetRealTimeOutBounty(true);
  driver->ClearLackBountyData();
  EXPECT_THAT(Told(), ElementsAre("state 1 1"));
  std::deque<Bytes> expected;
  // A report has 65 bytes: a leading 00, the frame, and the zeros that resize adds. In the frame
  // of OutCoin(3, 2) the seat 02 stands before the count 03 00 00 00, lowest byte first.
  for (std::string frame :
       {"FA 00 11 00 05 02 03 00 00 00 11", "FA 00 21 00 05 00 04 03 02 01 21", "FA 00 31 00 01 01 31",
        "FA 00 41 00 01 02 41", "FA 00 51 00 01 05 51", "FA 00 71 00 00 71", "FA 00 72 00 03 08 64 01 72",
        "FA AA 04 21 CF D0", "FA CC 03 00 CF D0", "FA BB 00 01 BC BD", "FA CD 00 00 CD CE"})
    expected.emplace_back(Hex("00 " + frame)).resize(65);
  EXPECT_EQ(board->Heard(), expected);
  EXPECT_EQ(TakeErrors().size(), 1);
}

TEST_F(CoinBoardTest, OnlySoundFramesBecomeEvents) {
  std::string zeros;
  for (int i = 0; i < 255; ++i) zeros += "00 ";
  // The cases share one stream, so their order counts: "FB 00 61 00" tells nothing by itself, and
  // the next case completes it to "ticket 1 0". The longest frame let through has 256 bytes of
  // data, 02 and the 255 zeros, announced as 01 00.
  struct {
    std::string bytes;
    std::vector<std::string> told;
  } cases[] = {
      {"07 FB 00 11 00 01 03 11 FB 0F 51 00 01 05 5E", {"coin 1 3", "paid 1 5"}},
      {"FB 00 61 00", {}},
      {"01 00 61", {"ticket 1 0"}},
      {"FB 00 32 00 05 01 0A 00 00 00 32 FB 00 42 00 05 02 00 01 00 00 42",
       {"lacks 10 1", "lacks tickets 256 2"}},
      {"FB 00 21 00 03 05 0F 01 21 FB 00 C3 00 02 04 00 C3", {"key 5 15 1", "operator 4 0"}},
      {"FB 00 11 01 00 02 " + zeros + "11", {"coin 1 2"}},
      {"FB 00 11 01 01 FB 00 11 00 01 04 11", {"coin 1 4"}},             // too long
      {"FB 00 11 00 01 03 12", {}},                                      // its check
      {"FB 00 99 00 00 99 FB 00 32 00 01 01 32 FB 00 11 00 00 11", {}},  // unknown, and too short
      {"FB 00 11 00 01 06 11 FB 00 21 00 03 00 10 01 21 FB 00 C3 00 02 10 01 C3", {}},  // no such seat or key
  };
  for (auto& c : cases) {
    board->Write(Hex(c.bytes));
    EXPECT_EQ(Told(), c.told) << c.bytes;
  }
  EXPECT_TRUE(driver->GetKeyState(5, Driver::Key::L));
}

TEST_F(CoinBoardTest, NothingOutlastsAnUnplugging) {
  board->Handle({.at = 1, .press = Driver::Key::B});
  // The start of a frame that announces 0x20, or 32, bytes of data. If it outlasted the
  // unplugging, the whole frame written later would be swallowed as its data and "coin 1 3"
  // wouldn't come.
  board->Write(Hex("FB 00 11 00 20"));
  board->Handle({.plugged = false});
  driver->OutCoin(3, 2);
  EXPECT_THAT(Told(), ElementsAre("key 1 5 1"));
  board->Handle({.plugged = true});
  board->Write(Hex("FB 00 11 00 01 03 11"));
  EXPECT_THAT(Told(1), ElementsAre("coin 1 3"));
  EXPECT_THAT(board->Heard(), IsEmpty());
  EXPECT_FALSE(driver->GetKeyState(1, Driver::Key::B));
}

TEST_F(CoinBoardTest, ClosedByHandItWaitsForItsOwnPlug) {
  auto& transport = *driver->GetObject().Get<PelkUsbHid>();
  WndMsgHook::Evt_DeviceRemoved.Send();
  EXPECT_TRUE(transport.IsOpen());
  driver->Close();
  // After Close, news of some device isn't enough to open the transport again; the board itself
  // has to be unplugged and plugged in.
  WndMsgHook::Evt_DeviceArrived.Send();
  EXPECT_FALSE(transport.IsOpen());
  board->Handle({.plugged = false});
  board->Handle({.plugged = true});
  EXPECT_TRUE(transport.IsOpen());
}

TEST_F(CoinBoardTest, FindsItsWayAfterAMegabyteOfNoise) {
  Bytes noise(1 << 20);
  std::ranges::generate(noise, std::mt19937(1));
  board->Write(noise);
  // The noise may end inside a frame. The longest has 5 bytes before its data, 256 of data and 1
  // for the check, 262 in all, so 320 zeros finish whatever is open.
  board->Write(Bytes(5 * 64));
  // Drops the events that the noise may have made by chance, so the last check sees the coin
  // alone.
  Told();
  board->Handle({.at = 3, .coins = 1});
  EXPECT_THAT(Told(), ElementsAre("coin 1 3"));
}

}  // namespace
}  // namespace tidewheel::cabinet
