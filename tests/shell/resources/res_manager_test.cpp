/*
 * Checks how scenes and pictures are fetched from a content server: what still has to be
 * downloaded, how progress and failures reach the player, and what arrives later when the server
 * was away. The tests steer the server through isDown, which makes it fail, and letGo, which
 * releases the content named "held". Clearing remote makes the loader forget what is on offer, so
 * that Initialize has to learn it again. One test takes the address from the sample server's
 * sign-in events instead.
 */
#include "core/data/json_fields.h"
#include "engine/base/log.h"
#include "tests/shell/offered_content.h"

namespace tidewheel::shell {
namespace {

TEST_F(OfferedContent, ScenesAreDownloadedInTheBackground) {
  EXPECT_TRUE(loader.ContainsScene("title"));
  EXPECT_FALSE(loader.ContainsScene("red"));
  // The result is the number of bytes still to be fetched, not a flag. It is 0 when nothing is
  // left, so results can be added up.
  EXPECT_EQ(loader.IsNeedDownload("title"), offered.Size("title.scene.json"));

  std::string seen;
  auto watch = loader.ObserveDownloadProgress("title").Subscribe([&](const SceneDownload& download) {
    // The download is true while it runs. Otherwise the bytes left tell "needed" from "done".
    seen += download ? "running " : loader.IsNeedDownload("title") ? "needed " : "done ";
  });
  isDown = true;
  loader.Download("title");
  loader.Download("title");  // refused
  EXPECT_EQ(seen, "needed running ");
  // A failed download falls back to "needed", so it can be started again, and a dialog says why.
  EXPECT_TRUE(Comes([&] { return seen == "needed running needed "; }));
  std::string said;
  for (Text* text : Find("DialogWindow").GetAllInChildren<Text>()) said += text->GetText() + "|";
  EXPECT_THAT(said, testing::HasSubstr("The server doesn't have this game right now."));
  isDown = false;
  loader.Download("title");
  EXPECT_TRUE(Comes([&] { return seen == "needed running needed running done "; }));
}

// The server may have put newer files in their place since the game was started.
TEST_F(OfferedContent, AGameIsDownloadedAsItIsByNow) {
  offered.Write("title.scene.json", R"({"children": [{"name": "Newer"}]})");
  std::ostringstream out;
  // Stops here with the findings of CheckContent if the newly written scene isn't valid content.
  ASSERT_EQ(CheckContent(offered.path, types, true, out), 0) << out.str();
  EXPECT_EQ(Await(resources.DownloadDependenciesAsync("title", [](float) {})), ContentProblem::None);
  EXPECT_EQ(loader.IsNeedDownload("title"), 0);
}

TEST_F(OfferedContent, WithoutItsContentASceneEndsInARestart) {
  isDown = true;
  // Kept instead of awaited at once, since it is going to fail and the windows on the way are
  // looked at first.
  Task<> load = loader.LoadAsync("title");
  ASSERT_TRUE(Comes("Transition"));
  ASSERT_TRUE(Comes("DialogWindow"));
  EXPECT_EQ(Describe(load.Failure()), "scene \"title\" can't be downloaded");
  // The failed load has not taken away the scene that was there.
  EXPECT_EQ(Scenes(), "start ");
  EXPECT_TRUE(Comes([&] { return !world.FindByName("Transition"); }));
  Tap("Ok");
  EXPECT_TRUE(Comes("Lobby"));
}

// Whoever shows downloads to the player.
struct Listener : ResManager::IDownloadListener, Scoped {
  void OnStartDownload(size_t index, size_t count) override { seen += fmt::format("{}/{} ", index, count); }
  void OnProgress(float part) override { shown = part; }
  void OnDownloadCompleted() override { seen += fmt::format("at {} ", shown); }
  std::string seen;
  float shown = 0;
};

TEST_F(OfferedContent, SeveralAreDownloadedInOrder) {
  const std::vector<std::string> names{"title", "Lobby", "nothing", "other"};
  isDown = true;
  Listener listener;
  Task<> all = resources.DownloadDependenciesAsync(names, listener);
  Await(all);
  // Of the four names, two need a download, so the count is 2 and the indices are 0 and 1. A
  // failed download is completed as well, with the progress it had reached, and the next one still
  // gets its turn.
  EXPECT_EQ(listener.seen, "0/2 at 0.1 1/2 at 0.1 ");
  EXPECT_TRUE(resources.IsLeftOut("title") && resources.IsLeftOut("other"));

  isDown = false;
  listener.seen.clear();
  const double begun = Time::Now();
  all = resources.DownloadDependenciesAsync(names, listener);
  Await(all);
  EXPECT_LT(Time::Now() - begun, 0.3);  // small ones aren't drawn out
  // Progress ends at 0.9999 and not at 1, even when all has come.
  EXPECT_EQ(listener.seen, "0/2 at 0.9999 1/2 at 0.9999 ");
  EXPECT_EQ(loader.IsNeedDownload("title") + loader.IsNeedDownload("other"), 0);
  EXPECT_FALSE(resources.IsLeftOut("title"));

  // A player who leaves meanwhile.
  auto gone = std::make_unique<Listener>();
  // "held" can't finish before letGo, so the listener is destroyed in the middle of the download.
  // The task must still end, without calling the listener again.
  all = resources.DownloadDependenciesAsync({"held", "red"}, *gone);
  gone.reset();
  letGo.set_value();
  Await(all);
}

// As the sample server has it.
TEST_F(ShellTest, AGameComesFromTheServer) {
  launcher->Start();
  ASSERT_TRUE(Comes("Lobby"));
  auto& resources = Get<ResManager>();
  const WebRequest signIn = FormPost(server->Url() + "/api/v1/session", {{"device_id", "a phone"}});
  // The test signs in by itself to read the events, one of which holds the address that Initialize
  // needs.
  Json events = Json::Parse(Await(web->SendAsync(signIn)).body)["events"];
  Await(resources.Initialize(core::FindEvent(events, "set_bundle_url")["url"].Text()));
  EXPECT_TRUE(resources.ContainsScene("dragon_boat"));
  EXPECT_GT(resources.IsNeedDownload("dragon_boat"), 0);

  Json first = core::FindEvent(events, "download_specific_resources")["name"];
  Listener listener;
  // Brings what the lobby shows of the game, its title and its entrance picture. The game's main
  // part is fetched in a separate step below.
  Await(resources.DownloadDependenciesAsync(core::ToStringList(first), listener));
  EXPECT_EQ(catalog->GetData("games/dragon_boat/game")["title"]["En"], Json("Dragon Boat"));
  EXPECT_TRUE(catalog->Get<Sprite>("games/dragon_boat/entrance"));
  EXPECT_EQ(Await(resources.DownloadDependenciesAsync("games/dragon_boat/main", [](float) {})),
            ContentProblem::None);
  EXPECT_TRUE(catalog->Get<Sprite>("games/dragon_boat/river"));
}

TEST_F(OfferedContent, OneLostAnswerCostsNoGames) {
  remote->Clear();
  isDown = true;
  Task<> begun = resources.Initialize(files.Url("http", ""));
  // Initialize is still trying after this time, so it can finish as soon as the server is back.
  loop.Advance(0.2);
  EXPECT_FALSE(loader.ContainsScene("title"));
  isDown = false;
  Await(begun);
  EXPECT_TRUE(loader.ContainsScene("title"));
  // A server that stays away keeps nobody out.
  remote->Clear();
  isDown = true;
  // Must come to an end although no answer ever arrives, or the start would hang here.
  Await(resources.Initialize(files.Url("http", "")));
}

TEST_F(OfferedContent, WhatCouldNotBeHadComesLater) {
  remote->Clear();
  isDown = true;
  Await(resources.Initialize(files.Url("http", "")));
  Listener listener;
  Await(resources.DownloadDependenciesAsync({"title", "other"}, listener));
  bool isLate = false;
  // Nobody asks again in this test: the missing content is fetched in the background, and CameLate
  // tells when it is there.
  const Subscription late = resources.CameLate().Subscribe([&] { isLate = true; });
  loop.Advance(5);
  EXPECT_FALSE(isLate || loader.ContainsScene("title"));
  isDown = false;
  EXPECT_TRUE(Comes([&] { return isLate; }));
  EXPECT_TRUE(loader.ContainsScene("title"));
  EXPECT_EQ(loader.IsNeedDownload("title") + loader.IsNeedDownload("other"), 0);
}

// What came before a new game shows meanwhile.
TEST_F(OfferedContent, ANewGameComesAlsoWhenItsServerWasDownForAMoment) {
  offered.Write("newer.scene.json", R"({"children": [{"name": "Newer"}]})");
  std::ostringstream out;
  ASSERT_EQ(CheckContent(offered.path, types, true, out), 0) << out.str();
  bool isLate = false;
  const Subscription late = resources.CameLate().Subscribe([&] { isLate = true; });
  isDown = true;
  Task<> begun = resources.Initialize(files.Url("http", ""));
  Await(begun);
  // Here remote was not cleared, so the games known before stay while "newer" is still missing.
  EXPECT_TRUE(loader.ContainsScene("title"));
  EXPECT_FALSE(isLate || loader.ContainsScene("newer"));
  isDown = false;
  EXPECT_TRUE(Comes([&] { return isLate; }));
  EXPECT_TRUE(loader.ContainsScene("newer"));
}

// Whatever the server says of its names.
TEST_F(OfferedContent, TheGameKnowsItsOwnGames) {
  Await(Get<net::EventQueueRunner>().RunAsync(
      Json::Parse(R"([{"type":"sync_resources_data","data":{"Lobby":"lobby/lobby"}}])")));
  EXPECT_TRUE(loader.ContainsScene("lucky_harbor"));
}

TEST_F(OfferedContent, ProgressLooksSmooth) {
  loop.Frame(0);
  float shown = 0;
  Task<ContentProblem> download =
      resources.DownloadDependenciesAsync("held", [&](float part) { shown = part; });
  // While nothing arrives, progress creeps by 0.05 in each frame of 0.1 seconds and stops at 0.1.
  // The third frame therefore adds nothing.
  for (float part : {0.05f, 0.1f, 0.1f}) {
    loop.Frame(0.1);
    EXPECT_NEAR(shown, part, 1e-5);  // 2 MB
  }
  letGo.set_value();
  EXPECT_TRUE(Comes([&] { return shown > 0.1f; }));
  double begun = Time::Now();
  EXPECT_EQ(Await(download), ContentProblem::None);
  // The rest is drawn out though all has arrived: from about 0.1 to 0.9999 in 0.45 seconds is a
  // rate of about 2 per second.
  EXPECT_NEAR(Time::Now() - begun, 0.45, 0.04);
  EXPECT_FLOAT_EQ(shown, 0.9999f);
}

TEST_F(OfferedContent, TheLatestPictureWins) {
  auto& image = world.Make("Image").Add<Image>();
  auto key = [&](const char* key) { return catalog->Get<Sprite>(key); };
  Property<std::string> keys{"held"};
  // Each case starts with the image waiting for "held" and then asks for another picture, which
  // must win. In the last one the watched key itself changes.
  struct {
    std::function<void()> show;
    Sprite shown;
  } cases[] = {
      {[&] { resources.SetSprite(image, "emoji:🍒"); }, key("emoji:🍒")},
      {[&] { resources.SetAvatar(image, "1"); }, key("emoji:🦊")},
      {[&] { resources.SetAvatar(image, "nobody"); }, key("shell/sailor")},
      {[&] { resources.SetAvatar(image, " "); }, key("shell/sailor")},
      {[&] { resources.SetAvatarPlaceholder(image); }, key("shell/sailor")},
      {[&] { resources.SetNationalFlag(image, "jp"); }, key("emoji:🇯🇵")},
      {[&] { keys.Set("emoji:🐟"); }, key("emoji:🐟")},
  };
  for (auto& c : cases) {
    image.SetSprite({});
    keys.Set("held");
    resources.SetSprite(image, keys.Values());
    c.show();
    // The pointer difference is the index of the case, printed when it fails.
    EXPECT_TRUE(Comes([&] { return image.GetSprite().texture == c.shown.texture; })) << &c - cases;
  }
  resources.SetNationalFlag(image, "T1");
  EXPECT_FALSE(image.GetSprite());
  // Neither an unknown key nor an empty one may keep the task waiting forever.
  Await(resources.SetSpriteAsync(image, "nothing"));
  Await(resources.SetSpriteAsync(image, ""));
  resources.SetSprite(image, keys.Values());
  letGo.set_value();
  EXPECT_TRUE(Comes([&] { return !resources.IsNeedDownload("held"); }));
  // "held" is there by now. This second gives the earlier requests for it time to overwrite the
  // picture, which they must not do.
  loop.Advance(1);
  EXPECT_EQ(image.GetSprite().texture, cases[6].shown.texture);
  keys.Set("red");  // must be downloaded
  EXPECT_TRUE(Comes([&] { return image.GetSprite().texture != cases[6].shown.texture; }));
  EXPECT_EQ(image.GetSprite(), key("red"));
}

TEST_F(OfferedContent, APictureIsAskedForUntilItComes) {
  auto& image = world.Make("Image").Add<Image>();
  isDown = true;
  Task<> shown = resources.SetSpriteAsync(image, "red");
  loop.Advance(2);
  // With the server down the task neither fails nor ends. It finishes by itself once the server
  // answers.
  EXPECT_TRUE(shown.IsRunning());
  isDown = false;
  Await(shown);
  EXPECT_EQ(image.GetSprite(), catalog->Get<Sprite>("red"));
}

}  // namespace
}  // namespace tidewheel::shell
