/*
 * Tests QR codes from encoding and decoding up to the scan window and the gallery. The window
 * tests collect each result in one string, while settings for the camera and the gallery decide
 * what the window gets to see.
 */
#include "shell/bridges/qr/qr_code.h"

#include "core/sound/vibrate_manager.h"
#include "engine/draw/pictures.h"
#include "shell/bridges/qr/scan_qr_code_window.h"
#include "shell/bridges/simulated/simulated_camera.h"
#include "shell/resources/game_object_factory.h"
#include "tests/shell/bridges/bridges.h"

namespace tidewheel::shell {
namespace {

// Covers plain ASCII, UTF-8 of several bytes per character, and a long text. 5000 bytes are more
// than the largest QR code holds, so encoding throws; a plain grey picture is no error and gives
// nullopt.
TEST(QrCode, ReadsWhatItWrites) {
  for (const std::string& text :
       {std::string("GIFT-2024"), std::string("兑换码 🎁"), std::string(2000, 'x')}) {
    EXPECT_EQ(DecodeQrCode(EncodeQrCode(text, 4)), text);
  }
  EXPECT_THROW(EncodeQrCode(std::string(5000, 'x')), std::length_error);
  EXPECT_EQ(DecodeQrCode({64, 64, std::vector<uint8_t>(4 * 64 * 64, 200)}), std::nullopt);
}

class ScanTest : public BridgesTest {
 protected:
  void Open() {
    auto window = Await(Get<GameObjectFactory>().CreateTaskAsync<ScanQRCodeWindow>());
    // Each result is added with a space after it, so "GIFT-1 " also proves that it came only once.
    // The subscription ends with the window.
    window->OnScanResult()
        .Subscribe([this](const std::string& text) { found += text + " "; })
        .EndWith(*window);
    loop.Advance(1);
  }
  void ReadWhatIsTold() {
    // A failed ASSERT leaves this helper only, and the test goes on.
    ASSERT_TRUE(Comes("DialogWindow"));
    Tap("Ok");
  }
  SimulatedCamera& camera = platform.Get<SimulatedCamera>();
  int& vibrations = platform.Get<core::SimulatedVibrator>().times;
  std::string found;
};

TEST_F(ScanTest, FindsTheCodeThatTheCameraSees) {
  Open();
  EXPECT_TRUE(camera.IsOn());
  SetPhone("camera", R"({"code": "GIFT-1"})");
  // The window closes by itself on a find, and the camera must go off with it.
  EXPECT_TRUE(Comes([&] { return !world.FindByName("QrReader"); }));
  EXPECT_EQ(found, "GIFT-1 ");
  EXPECT_EQ(vibrations, 1);
  EXPECT_FALSE(camera.IsOn());
}

TEST_F(ScanTest, FindsACodeInAPicture) {
  // Set before Open, so the window starts without a camera and says so; the album has to work all
  // the same.
  SetPhone("camera", R"({"isAllowed": false})");
  Open();
  ReadWhatIsTold();
  folder.Write("damaged.png", "no picture");
  SavePicture(folder.PathOf("none.png"), {8, 8, std::vector<uint8_t>(256, 9)});
  SavePicture(folder.PathOf("code.png"), EncodeQrCode("GIFT-2"));
  // An empty path and a missing file pass in silence, while a file that is no picture and a
  // picture without a code are told to the player.
  for (auto [picture, isTold] :
       {std::pair("", false), {"missing.png", false}, {"damaged.png", true}, {"none.png", true}}) {
    // Writing the path as Json adds the quotes and escapes that SetPhone needs to parse it.
    SetPhone("gallery", Json(*picture ? folder.PathOf(picture) : "").Write().c_str());
    Tap("Album");
    SCOPED_TRACE(picture);
    if (isTold) {
      ReadWhatIsTold();
    } else {
      loop.Advance(1);
      EXPECT_FALSE(world.FindByName("DialogWindow"));
    }
  }
  SetPhone("gallery", Json(folder.PathOf("code.png")).Write().c_str());
  Tap("Album");
  EXPECT_TRUE(Comes([&] { return !world.FindByName("QrReader"); }));
  EXPECT_EQ(found, "GIFT-2 ");
}

TEST_F(ScanTest, TheTorchGoesOnAndOff) {
  Open();
  // The last round leaves the torch on, so that closing the window has to put it out.
  for (bool isOn : {true, false, true}) {
    Tap("Torch");
    EXPECT_EQ(camera.IsTorchOn(), isOn);
  }
  Tap("Close");
  EXPECT_FALSE(camera.IsTorchOn());
}

TEST_F(BridgesTest, CodesAreKeptInTheGallery) {
  auto& gallery = platform.Get<IGallery>();
  EXPECT_TRUE(gallery.SaveImageToGallery(EncodeQrCode("GIFT-3")));
  Folder pictures = folder.Within("pictures");
  ASSERT_EQ(pictures.List().size(), 1);
  EXPECT_EQ(DecodeQrCode(LoadPicture(pictures.PathOf(pictures.List()[0]))), "GIFT-3");
  pictures.Clear();
  folder.Remove("pictures");
  // A file now has the folder's name, so saving cannot work and must return false, not throw.
  folder.Write("pictures", "a file in its place");
  EXPECT_FALSE(gallery.SaveImageToGallery(EncodeQrCode("GIFT-3")));
}

}  // namespace
}  // namespace tidewheel::shell
