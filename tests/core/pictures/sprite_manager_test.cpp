/*
 * Follows pictures from a place or web address to the Image that shows them, through downloads,
 * retries, the files kept on the device and the placeholder. The web is replaced by a function
 * that fails as often as failures says and then serves a picture in one colour. Tests tell
 * pictures apart by their red: 10 is avatar, 20 another download, 1 the placeholder.
 */
#include "core/pictures/sprite_manager.h"

#include "core/pictures/image_loader.h"
#include "tests/core/stage.h"

namespace tidewheel::core {
namespace {

constexpr const char *avatar = "https://pictures.example/a.png", *other = "https://pictures.example/b.png";

class SpriteManagerTest : public CoreTest {
 protected:
  SpriteManagerTest() {
    Load(Box("Avatar", {0, 0, 100, 100}));
    image = Get<Image>("Avatar");
    web.answer = [this](const WebRequest& request) {
      // Counts down with each request, so failures has to be set anew before the requests that
      // shall fail.
      if (failures-- > 0) return WebResponse{.status = 500};
      return WebResponse{.status = 200, .body = Png(request.url == avatar ? 10 : 20)};
    };
  }
  int Shown() { return RedOf(image->GetSprite()); }
  bool HasMark() { return Find("Avatar").FindChild("placeholder_loading"); }
  // Frames in which the answers and the work of other threads arrive.
  void Wait(double seconds) {
    // The condition never holds, so the loop runs for the whole time.
    loop.RunUntil([] { return false; }, seconds);
  }

  Ref<Image> image;
  int failures = 0;
};

TEST_F(SpriteManagerTest, TriesThreeTimes) {
  failures = 2;
  Utils::SpriteManager().Set(*image, avatar);
  // The placeholder and its mark are still there at 0 and at 1 second; the picture must be there
  // after 2.5.
  for (int i = 0; i < 2; ++i) {
    EXPECT_EQ(Shown(), 1);
    EXPECT_TRUE(HasMark());
    Wait(1);
  }
  Wait(0.5);
  EXPECT_EQ(Shown(), 10);
  EXPECT_FALSE(HasMark());
  EXPECT_EQ(web.asked.size(), 3u);

  // It can't be had: the placeholder stays, and whoever asks later tries again.
  failures = 3;
  // Three failures use up the three tries, so the count of requests goes from 3 to 6. The next Set
  // finds failures at 0 and succeeds.
  Utils::SpriteManager().Set(*image, other);
  Wait(5);
  EXPECT_EQ(Shown(), 1);
  EXPECT_FALSE(HasMark());
  EXPECT_EQ(web.asked.size(), 6u);
  Utils::SpriteManager().Set(*image, other);
  Wait(1);
  EXPECT_EQ(Shown(), 20);
}

TEST_F(SpriteManagerTest, TheLatestWins) {
  failures = 1;  // the first comes much later
  Utils::SpriteManager().Set(*image, avatar);
  Utils::SpriteManager().Set(*image, other);
  Wait(0.5);
  EXPECT_EQ(Shown(), 20);
  EXPECT_FALSE(HasMark());
  // Time enough for the retry of avatar, whose picture must not replace the newer one.
  Wait(3);
  EXPECT_EQ(Shown(), 20);

  failures = 1;
  Utils::SpriteManager().Set(*image, "https://pictures.example/c.png");
  // A sprite shown directly also counts as the latest, so c.png must not replace it when it
  // arrives.
  ImageLoader::Of(*image).Show(catalog.Get<Sprite>("sprite_placeholder"));
  Wait(3);
  EXPECT_EQ(Shown(), 1);

  Utils::SpriteManager().Set(*image, "https://pictures.example/d.png");
  // The download is still under way and finds its image gone.
  Find("Avatar").Destroy();
  Wait(1);
}

TEST_F(SpriteManagerTest, DownloadsOnceForAll) {
  SpriteManager& manager = Utils::SpriteManager();
  EXPECT_TRUE(manager.IsNeedDownload(avatar));
  Task<Sprite> first = manager.GetSpriteAsync(avatar), second = manager.GetSpriteAsync(avatar);
  Wait(1);
  EXPECT_EQ(RedOf(first.Value()), 10);
  EXPECT_EQ(first.Value(), second.Value());
  // Has its value without a frame in between, as first still holds the sprite.
  EXPECT_EQ(manager.GetSpriteAsync(avatar).Value(), first.Value());
  EXPECT_FALSE(manager.IsNeedDownload(avatar));

  // Nobody shows it any more, but it is on the device.
  first = second = {};
  Task<Sprite> later = manager.GetSpriteAsync(avatar);
  Wait(1);
  EXPECT_EQ(RedOf(later.Value()), 10);
  EXPECT_EQ(web.asked.size(), 1u);
}

TEST_F(SpriteManagerTest, ADamagedFileIsDownloadedAgain) {
  SpriteManager& manager = Utils::SpriteManager();
  manager.Download(avatar);
  Wait(1);
  std::string path = *manager.TryGetDownloadedFilePath(avatar);
  // The file exists but can't be read as a picture. It must be fetched once more and replaced by a
  // whole one, not end in the placeholder.
  std::filesystem::resize_file(path, 20);
  manager.Set(*image, avatar);
  Wait(1);
  EXPECT_EQ(Shown(), 10);
  EXPECT_EQ(web.asked.size(), 2u);
  EXPECT_EQ(LoadPicture(path).rgba[0], 10);
}

TEST_F(SpriteManagerTest, KeepsThoseThatWereUsedLast) {
  namespace fs = std::filesystem;
  const Folder cache = folder.Within("cache/pictures");
  auto setAge = [](const std::string& path, int hours) {
    fs::last_write_time(path, fs::file_time_type::clock::now() - std::chrono::hours(hours));
  };
  SpriteManager& manager = Utils::SpriteManager();
  manager.Download(avatar);
  Wait(1);
  setAge(*manager.TryGetDownloadedFilePath(avatar), 9);
  // Together 149,997,000 bytes; without the oldest of the three, 99,998,000 remain.
  for (int hours : {1, 2, 3}) {
    const std::string name = std::to_string(hours);
    cache.Write(name, "");
    fs::resize_file(cache.PathOf(name), 49'999'000);
    // Comes after the resizing, which would itself renew the time of writing.
    setAge(cache.PathOf(name), hours);
  }
  // At 9 hours it would be the first to go. Asking for it must renew its age without a request, so
  // that "3" becomes the oldest and is dropped when other arrives.
  manager.Download(avatar);  // it is there, and used again
  Wait(1);
  manager.Download(other);
  Wait(1);
  EXPECT_EQ(web.asked.size(), 2u);
  EXPECT_FALSE(manager.IsNeedDownload(avatar));
  EXPECT_FALSE(manager.IsNeedDownload(other));
  EXPECT_TRUE(cache.Has("1") && cache.Has("2"));
  EXPECT_FALSE(cache.Has("3"));
}

TEST_F(SpriteManagerTest, OtherPlaces) {
  folder.Write("content/lobby/coin.png", Png(30));
  folder.Write("mine.png", Png(40));
  folder.Write("my 1%20.png", Png(50));
  // A bare name is looked up in the content folder as a .png. A file address is decoded once and
  // its scheme may be in capitals: "my%201%2520.png" means "my 1%20.png". What can't be found
  // shows the placeholder.
  struct {
    std::string place;
    int red;
  } cases[] = {{"lobby/coin", 30},
               {"file://" + folder.PathOf("mine.png"), 40},
               {"FILE:" + folder.PathOf("my%201%2520.png"), 50},
               {"", 1},
               {"lobby/none", 1},
               {"file:///none.png", 1}};
  for (auto& c : cases) {
    Utils::SpriteManager().Set(*image, c.place);
    Wait(0.1);
    EXPECT_EQ(Shown(), c.red) << c.place;
    EXPECT_FALSE(HasMark()) << c.place;
  }
  // Takes a path, not an address, so the "%20" in the name stays as it is.
  Utils::SpriteManager().SetFromFile(*image, folder.PathOf("my 1%20.png"));
  Wait(0.1);
  EXPECT_EQ(Shown(), 50);
  EXPECT_TRUE(web.asked.empty());

  // Capitals in the scheme don't make it a file, and the request goes out without waiting for a
  // frame.
  Utils::SpriteManager().Set(*image, "HTTPS://a.com/b.png");
  EXPECT_EQ(web.asked.size(), 1u);
}

}  // namespace
}  // namespace tidewheel::core
