/*
 * Checks how the cabinet reaches its hardware: parsing HID report descriptors, finding and
 * watching device nodes, coin frames over USB and raw bytes over serial lines. Kernel objects play
 * the hardware: a folder tree, a socket pair and the pseudo-terminal of FarEnd. What arrives there
 * needs both real time and frames of the loop to reach the components, so Happens alternates short
 * sleeps with frames until a condition holds. Callbacks are subscribed before anything is sent, as
 * they note what comes from then on.
 */
#include <sys/socket.h>

#include <numeric>

#include "cabinet/io/coin_board.h"
#include "cabinet/io/device_watch.h"
#include "cabinet/io/touch_frame.h"
#include "cabinet/io/usb_hid.h"
#include "tests/cabinet/io/lines.h"
#include "tests/engine/platform/temporary_folder.h"
#include "tests/whole_game.h"

namespace tidewheel::cabinet {
namespace {

using namespace std::chrono_literals;

// Devices take real time.
class DevicesTest : public testing::Test {
 protected:
  // Gives up after 2500 rounds of 2 ms, at least five seconds. The condition is asked once more at
  // the end, so asking must not change anything.
  bool Happens(const std::function<bool()>& done) {
    for (int i = 0; i < 2500 && !done(); ++i) {
      std::this_thread::sleep_for(2ms);
      loop.Frame(0.002);
    }
    return done();
  }

  Loop loop;
  Container app;
  World world{loop, app};
  // The comma runs AddScene before Make.
  Object& device = (world.AddScene("Scene"), world.Make("Device"));
  // Declared last and so destroyed first, while the world and its devices still stand.
  Subscriptions all;
};

TEST(HidDevices, ReportDescriptorsTellTheLength) {
  auto read = [](const char* descriptor) {
    HidReports reports = ReadHidReports(Hex(descriptor));
    return std::pair<int, bool>(reports.outputLength, reports.areNumbered);
  };
  // The output item has 0x20 fields of 8 bits, 32 bytes; one more for the report's number makes
  // 33. The 64 input bytes do not count.
  EXPECT_EQ(read("06 00 FF 09 01 A1 01 75 08 95 40 81 02 95 20 91 02 C0"), std::pair(33, false));
  // Pop brings back the size and count from before the push: 3 bits and then 16 are 19 bits,
  // rounded up to 3 bytes, plus one.
  EXPECT_EQ(read("75 08 95 02 A4 75 01 95 03 91 02 B4 91 02"), std::pair(4, false));
  // The longer of two numbered reports decides: 0x0100 bytes plus one. FE opens a long item, whose
  // data byte 91 must be skipped and not taken for an output item.
  EXPECT_EQ(read("85 01 75 08 96 00 01 91 02 FE 01 00 91 85 02 95 04 91 02"), std::pair(257, true));
  EXPECT_ANY_THROW(read("75 08 95 40 81 02"));
  // The last item announces two bytes of data and has one.
  EXPECT_ANY_THROW(read("75 08 95 40 91 02 96 00"));
}

TEST_F(DevicesTest, TheKernelsDevicesAreFoundByTheirIdsAndWatched) {
  TemporaryFolder root;
  root.Write("dev/null", "");
  auto& hook = device.Add<WndMsgHook>();
  // Switched off while the folder changes, so that the watch begins in the test's own folder.
  hook.SetOn(false);
  hook.folder = root.PathOf("dev");
  hook.SetOn(true);
  int arrived = 0, removed = 0;
  WndMsgHook::Evt_DeviceArrived.Subscribe([&] { ++arrived; }).EndWith(all);
  WndMsgHook::Evt_DeviceRemoved.Subscribe([&] { ++removed; }).EndWith(all);

  root.Write("sys/class/hidraw/hidraw0/device/uevent", "HID_ID=0003:00001234:00000001\n");
  root.Write("sys/class/hidraw/hidraw1/device/uevent", "DRIVER=x\nHID_ID=0003:00001234:0000ABCD\n");
  root.Write("sys/class/hidraw/hidraw1/device/report_descriptor", "\x75\x08\x95\x40\x91\x02");
  root.Write("dev/hidraw1", "");
  EXPECT_TRUE(Happens([&] { return arrived > 0; }));
  KernelHidDevices devices(root.path);
  // The two nodes have the products 1 and 0xABCD; no match gives an empty path.
  EXPECT_EQ(devices.FindDevicePath(0x1234, 2), "");
  EXPECT_EQ(devices.OpenDevice(devices.FindDevicePath(0x1234, 0xABCD)).reports.outputLength, 65);
  root.Remove("dev/null");
  root.Remove("dev/hidraw1");
  EXPECT_TRUE(Happens([&] { return removed == 1; }));
}

// The only device: its reports begin with their number.
class NumberedDevice : public Component, public IHidDevices {
 public:
  std::string FindDevicePath(int, int) override { return "numbered"; }
  HidDevice OpenDevice(const std::string& path) override {
    // Packets keep their bounds, so each send below arrives as one report, as from a real device.
    int ends[2];
    EXPECT_EQ(socketpair(AF_UNIX, SOCK_SEQPACKET | SOCK_NONBLOCK | SOCK_CLOEXEC, 0, ends), 0);
    _far = {ends[0], path};
    return {{ends[1], path}, {.outputLength = 65, .areNumbered = true}};
  }
  void Write(const Bytes& report) const { send(_far.Number(), report.data(), report.size(), 0); }

 private:
  Descriptor _far;

  BOOST_DESCRIBE_CLASS(NumberedDevice, (Component), (), (), ())
};

TEST_F(DevicesTest, AFrameOverTwoReportsIsWholeWithoutTheirNumbers) {
  auto& board = device.Add<NumberedDevice>();
  device.Add<PelkUsbHid>();
  std::vector<int> coins;
  device.Add<ArcadeIO_Vosk>()
      .HandlerInsertCoin.Subscribe([&](uint32_t, int seat) { coins.push_back(seat); })
      .EndWith(all);
  // Write needs the end that OpenDevice stores, so a frame runs before the first report.
  loop.Frame(0.01);
  for (const char* report : {"01 FB 00 11 00", "01 01 03 11 00"}) board.Write(Hex(report));
  EXPECT_TRUE(Happens([&] { return coins == std::vector{3}; }));
}

TEST(SerialNames, LeadToDevices) {
  EXPECT_EQ(SerialDevicePath("COM4"), "/dev/ttyS3");
  EXPECT_EQ(SerialDevicePath("./line"), "./line");
  for (auto* wrong : {"COM0", "COM", "COM1x", "LPT1"}) EXPECT_ANY_THROW(SerialDevicePath(wrong)) << wrong;
}

TEST_F(DevicesTest, ASerialLinePassesEveryByteAndClosesWhenItIsHungUp) {
  FarEnd far;
  auto& serial = device.Add<PelkSerial>();
  Bytes every(256), got;
  // All 256 values, since a terminal left in its usual mode would change or swallow control bytes.
  std::iota(every.begin(), every.end(), 0);
  serial.HandleSetupPackage = [](auto read) { return std::vector<Bytes>{Bytes(read.begin(), read.end())}; };
  serial.HandleRecivePackage
      .Subscribe([&](const Bytes& more) { got.insert(got.end(), more.begin(), more.end()); })
      .EndWith(all);
  serial.Send({1, 2, 3});  // dropped
  ASSERT_TRUE(serial.Open());
  // The port is held by the first component; a second may not share it.
  EXPECT_FALSE(world.Make("Second").Add<PelkSerial>().Open());
  serial.Send(every);
  EXPECT_EQ(far.Read(256), every);
  far.Write(every);
  EXPECT_TRUE(Happens([&] { return got == every; }));
  far.HangUp();
  EXPECT_TRUE(Happens([&] { return !serial.IsOpen(); }));
}

TEST_F(DevicesTest, TheTouchFrameIsKeptAwakeAndReadAgainAfterALostByte) {
  FarEnd far;
  auto& serial = device.Add<PelkSerial>();
  std::vector<Vector2> touches;
  device.Add<ArcadeIO_InfraedRayTalm>()
      .HandleTouchScreen.Subscribe([&](float x, float y) {
                          touches.push_back({x, y});
                        })
      .EndWith(all);
  auto began = std::chrono::steady_clock::now();
  loop.Frame(1);
  // No frame runs while Read waits, so the beats must come without the loop. Five of them within
  // 0.54 to 1 second give the mean checked below.
  EXPECT_EQ(far.Read(5), Bytes(5, 0x90));
  std::chrono::duration<double> beat = (std::chrono::steady_clock::now() - began) / 5;
  RecordProperty("beat", std::to_string(beat.count()));
  EXPECT_GE(beat, 108ms);
  EXPECT_LT(beat, 200ms);

  // A finger that rests, with an error mark in its second report; then one in the corner, and a broken
  // report.
  far.Write(Hex("00 01 00 AA 08 00 20  00 F5 01 00 AA 08 00 20  00 01 00 80 00 00 00  00 01 00 AA 08 00"));
  // The resting finger counts once although it is reported twice, so the second touch is the
  // corner.
  ASSERT_TRUE(Happens([&] { return touches.size() >= 2; }));
  std::this_thread::sleep_for(100ms);  // without a frame
  // The broken report lacks its seventh byte. A reader that merely counted would take the first
  // byte of this one for it and miss the third touch.
  far.Write(Hex("00 01 00 AA 08 00 20"));
  ASSERT_TRUE(Happens([&] { return touches.size() >= 3; }));
  Vector2 middle{21 / 41.f, 1 - 12 / 23.f};
  EXPECT_EQ(touches, (std::vector<Vector2>{middle, {0, 1}, middle}));

  serial.Close();
  ASSERT_TRUE(serial.Open());
  EXPECT_EQ(far.Read(4), Bytes(4, 0x90));
}

}  // namespace
}  // namespace tidewheel::cabinet
