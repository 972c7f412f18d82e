/*
 * Follows a signed-in player who films wins, uploads them, watches or deletes them and buys room
 * for more, against a server that runs inside the test. The usual path is SignIn, then Record for
 * a local replay, then an upload by taps or straight through VideoUploadHelper, and last a look at
 * what both sides hold. Faults are set with Server().Add or Answer and have to stand before the
 * request that should meet them. Several tests keep a task running on purpose, because the order
 * in which two answers arrive is what they check.
 */
#include "account/current_user.h"
#include "account/people/user_profile_window_factory.h"
#include "engine/draw/pictures.h"
#include "server/base/casino.h"
#include "shell/lobby/games/played_game.h"
#include "tests/engine/draw/strange_pictures.h"
#include "tests/engine/video/strange_films.h"
#include "tests/spoiled_answers.h"
#include "tests/video/recording/replays.h"
#include "video/library/uploaded_replay_list.h"
#include "video/rank_manager.h"

namespace tidewheel::video {
namespace {

using testing::AllOf;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

class LibraryTest : public ReplaysTest {
 protected:
  // A failed ASSERT_TRUE leaves this helper but not the test that called it, which goes on with
  // its next line.
  void OpenLibrary() {
    Tap(R"({"component":"video.VideoReplayEntrance"})");
    ASSERT_TRUE(Comes("VideoReplayWindow"));
    Pass(1);
  }
  // Both windows must have closed three seconds after the tap, so a test that wants to see the
  // outcome looks at the screen afterwards or opens the library again.
  void UploadFromLibrary() {
    OpenLibrary();
    Tap("LocalRow/Preview");
    Pass(1);
    Tap("Action/Upload");
    Pass(3);
    EXPECT_FALSE(Find("VideoReplayWindow") || Find("PreviewWindow"));
  }
  // Waits for the outcome. Tests that need two uploads under way at once call SendAsync themselves
  // and await the task later.
  UploadResult Upload(const LocalReplay& replay) { return Await(Get<VideoUploadHelper>().SendAsync(replay)); }
  size_t Uploaded() { return Get<VideoUploadedManager>().Replays().Current().size(); }
  Json ServersBalance() { return ServerKeeps()["balance"]; }
  // Reads the storage directly by key, past the client's own lists, so it shows what really
  // arrived there.
  WebResponse Fetch(const std::string& key, WebFields headers = {}) {
    return Await(
        Get<IWebClient>().SendAsync({.url = Server().Url() + "/storage/replays/" + key, .headers = headers}));
  }
};

TEST_F(LibraryTest, ABigWinIsFilmedUploadedAndWatchedFromTheProfile) {
  SignIn();
  // A win of 25 at a standard bet of 1 gives the ratio 25.00, and with the bet of 10,000 the win
  // of 250,000 that is checked further down.
  Server().Script(Json::Parse(R"({"on":"results","game":"lucky_harbor","first":[{"win":25,"bet_standard":1,
      "game":{"freespins":0}, "events":[{"type":"spin","win":25,"lines":[],"result":[["bell","seven","gull"],
      ["shell","seven","pearl"],["gull","seven","bell"],["pearl","seven","shell"],["bell","seven","anchor"]]},
      {"type":"score"}, {"type":"bet_finish"}]}]})"));
  // The first two questions for the rank get an empty body, so it takes a third to learn it. Hence
  // the three calls expected below.
  Server().Add({.on = "estimated_ranking", .times = 2, .answer = 200, .body = ""});
  Enter("lucky_harbor");
  Pass(1);
  Tap("SpinControls/Spin");
  auto& recordings = Get<VideoRecordingManager>();
  ASSERT_TRUE(Until([&] { return recordings.IsRecording(); }));
  const double began = Time::Real();
  ASSERT_TRUE(Until([&] { return !recordings.IsRecording(); }));
  const double seconds = Time::Real() - began;

  ASSERT_TRUE(Until([&] { return IsPlaying(); }));
  EXPECT_NEAR(Player().Duration(), seconds, 0.1);
  EXPECT_EQ(std::pair(Player().Picture()->width, Player().Picture()->height), std::pair(852, 480));
  EXPECT_EQ(TextOf("Facts/Ratio"), "×25.00");
  Pass(3);
  EXPECT_FALSE(Find("SpinControls/Spin")) << "the bet isn't over";
  EXPECT_EQ(Calls("estimated_ranking").size(), 3);
  EXPECT_THAT(TextOf("Content/Tip"), HasSubstr("you are No. 3 "));

  // Has to be read before the upload, which empties the local list.
  const std::string guid = Get<VideoLocalManager>().Replays().Current().at(0)->guid;
  Tap("Action/Upload");
  ASSERT_TRUE(Until([&] { return Uploaded() == 1; }));
  EXPECT_THAT(Calls("videos"), ElementsAre(AllOf(HasSubstr(R"("ratio":"25.00","win":"250000")"),
                                                 HasSubstr(R"("bet":"10000")"), HasSubstr(guid))));
  const Pixels thumbnail = DecodePicture(Fetch(guid + "/thumbnail.jpg").body);
  EXPECT_EQ(std::pair(thumbnail.width, thumbnail.height), std::pair(320, 180));
  // An MP4 file starts with a four-byte size followed by the type "ftyp", so bytes 4 to 7 prove
  // both the format and that ranges are served.
  EXPECT_EQ(Fetch(guid + "/video.mp4", {{"Range", "bytes=4-7"}}).body, "ftyp");
  EXPECT_EQ(Kept(), "");
  EXPECT_THAT(Files(), IsEmpty());
  EXPECT_EQ(Await(Get<RankManager>().GetRanks("lucky_harbor").GetAsync())->at(0).personal.win, 250'000);

  Pass(6);
  EXPECT_TRUE(Find("SpinControls/Spin"));
  OpenLibrary();
  EXPECT_TRUE(Shows("Your replay has been uploaded."));
  Confirm();
  EXPECT_TRUE(Shows("Uploaded (1/3)"));
  Tap("VideoReplayWindow/Panel/Close");

  Get<account::UserProfileWindowFactory>().Create(Get<account::CurrentUserInfo>().Id());
  Pass(1);
  Do(R"({"do":"drag","on":{"path":"Player/Amounts"},"to":[640,0]})");
  Pass(1);
  Tap("Finder/Field");
  Tap("ReplayCard/Thumbnail");
  EXPECT_TRUE(Until([&] { return IsPlaying(); }, 2));
  EXPECT_THAT(TakeErrors(), IsEmpty());
}

TEST_F(LibraryTest, ACutLineLosesNothingAndEntersNothingTwice) {
  SignIn();
  const LocalReplay replay = Record(15);
  // The line breaks while the film is being sent, and an abort would be refused as well. The
  // replay must stay in the local list, and nothing may be entered under "videos".
  Server().Add({.on = "video.mp4/part", .cut = server::Cut::before});
  Server().Add({.on = "abort", .answer = 403});
  UploadFromLibrary();
  EXPECT_TRUE(Shows("The replay could not be uploaded. Please try again."));
  EXPECT_EQ(Kept(), "15 ");
  EXPECT_THAT(Calls("videos"), IsEmpty());
  Confirm();

  auto& ranks = Get<RankManager>().GetRanks("lucky_harbor");
  // The id is negative as long as the win is known to the player's device alone. Once the server
  // has entered the replay, the last check finds it at zero or above.
  EXPECT_LT(Await(ranks.GetAsync())->at(0).personal.id, 0);
  // Here the server has done its work and just the answer is lost. Two calls name the guid, yet
  // one entry must come of them.
  Server().Add({.on = "videos", .cut = server::Cut::after});
  UploadFromLibrary();
  ASSERT_TRUE(Until([&] { return Uploaded() == 1; }));
  OpenLibrary();
  EXPECT_TRUE(Shows("Your replay has been uploaded."));
  EXPECT_THAT(Calls("videos"),
              ElementsAre(HasSubstr("GET"), HasSubstr(replay->guid), HasSubstr(replay->guid)));
  EXPECT_EQ(Uploaded(), 1);
  EXPECT_THAT(Files(), IsEmpty());
  EXPECT_GE(Await(ranks.GetAsync())->at(0).personal.id, 0);
}

TEST_F(LibraryTest, AListAndAnUploadThatOvertakeEachOtherShowEachReplayOnce) {
  SignIn();
  auto& library = Get<VideoUploadedManager>();
  // The answer to the entry is held back, so the renewed list can already contain the replay when
  // the upload reports it. Adding it from both sides would show it twice.
  Server().Add({.on = "videos", .late = 1});
  const Task<UploadResult> upload = Get<VideoUploadHelper>().SendAsync(Record(15));
  ASSERT_TRUE(Until([this] { return Calls("videos").size() == 1; }));
  Await(library.RenewAsync());
  Await(upload);
  EXPECT_EQ(Uploaded(), 1);

  // Now the list is the slow one: asked for before the second upload, it arrives after it. Taking
  // it as it stands could drop the replay that was just added, so two must be shown in the end.
  Server().Add({.on = std::to_string(Me()), .late = 5});
  const Task<bool> list = library.RenewAsync();
  Upload(Record(16));
  Await(list);
  EXPECT_TRUE(Until([this] { return Uploaded() == 2; }, 5));
}

TEST_F(LibraryTest, TheServerEntersNoReplayWhoseFactsAreMadeUp) {
  SignIn();
  const LocalReplay replay = Record(15);
  // A copy of the facts themselves, since replay points to a shared object that each lie changes
  // and the loop then sets back.
  const LocalVideoReplay honest = *replay;
  const std::function<void()> lies[] = {[&] { replay->ratio = 99'999; }, [&] { replay->game = "../nowhere"; },
                                        [&] { replay->date = std::string(1000, 'x'); }};
  for (const auto& lie : lies) {
    lie();
    EXPECT_EQ(Upload(replay), UploadResult::Error);
    *replay = honest;
  }
  // At a bet of 10,000 the win becomes 150,049, which is 15.0049 times the bet and still 15.00 in
  // the two decimals that are sent.
  replay->win += 49;  // which its ratio rounds away
  EXPECT_EQ(Upload(replay), UploadResult::Success);
}

TEST_F(LibraryTest, AFilmThatHeLooksAtStays) {
  SignIn();
  for (const char* way : {"LocalRow/Preview", "LocalRow/Facts/Thumbnail"}) {
    // Replays outlive a new sign-in, so those of the previous round have to go first. The loop
    // runs over a copy because Delete changes the list.
    for (const LocalReplay& each : std::vector(Get<VideoLocalManager>().Replays().Current()))
      Get<VideoLocalManager>().Delete(each);
    Record(30);
    Record(12);
    OpenLibrary();
    Tap(way);
    Pass(1);
    // Filmed while one of the other two is still open in the preview; none of the three may be
    // missing afterwards.
    Record(11);
    EXPECT_EQ(Kept(), "11 12 30 ") << way;
    SignIn();
  }
}

TEST_F(LibraryTest, WhoUploadsOneTooManyLearnsThatThereIsNoRoom) {
  SignIn();
  Server().Act(Me(), [](server::Casino& casino) { casino.Kept("video_storage").Set("origin_storage", 1); });
  const LocalReplay slow = Record(15), quick = Record(16);
  // Both uploads start while the single slot is free. The delay lets the quick one take it, so the
  // slow one is refused at its end and not at its start.
  Server().Add({.on = slow->guid + "/video.mp4/part", .delay = 5});
  const Task<UploadResult> first = Get<VideoUploadHelper>().SendAsync(slow);
  EXPECT_EQ(Upload(quick), UploadResult::Success);
  EXPECT_EQ(Await(first), UploadResult::UploadNoEnoughStorageFailed);
}

TEST_F(LibraryTest, AFilmThatTheServerHasLostIsNoLongerListedOnceHeDeletesIt) {
  SignIn();
  Upload(Record(15));
  auto& library = Get<VideoUploadedManager>();
  const UploadedVideoReplay replay = library.Replays().Current().at(0);
  const std::string path = fmt::format("videos/{}", replay.id);
  // A refusal with 422 must leave the replay in the list, also after five more seconds, whereas
  // the 404 further down counts as deleted.
  Answer(path, "", 422);
  library.Delete(replay);
  ASSERT_TRUE(Until([&] { return Shows(core::Localized("refused")); }, 5));
  Pass(5);
  EXPECT_EQ(Uploaded(), 1);
  // Removes it on the server behind the client's back, so that a list fetched later cannot bring
  // it back.
  Server().Ask(Me(), "DELETE " + path);
  Answer(path, "", 404);
  library.Delete(replay);
  EXPECT_TRUE(Until([this] { return Uploaded() == 0; }, 5));
}

// All players would get to see them.
TEST_F(LibraryTest, TheServerTakesOnlySuchFilesAsTheGameMakes) {
  SignIn();
  const LocalReplay replay = Record(15);
  // The folder is the root of the disk, which is why the leading slash is cut from the absolute
  // paths below.
  const Folder files("/");
  const std::string film = replay->VideoPath.substr(1), picture = replay->ThumbnailPath.substr(1);
  const std::string honestFilm = *files.Read(film), honestPicture = *files.Read(picture);
  WriteLongSound("/" + film, 1, 600);
  const std::string dark = *files.Read(film);
  std::string endless = honestFilm;
  // In a version 0 "mvhd" box the duration starts 20 bytes after the start of the type: four each
  // for type, version and flags, creation, modification and time scale. Changing its highest byte
  // makes the film claim an enormous length.
  endless.replace(endless.find("mvhd") + 20, 1, "\x7F");
  struct {
    std::string file, bytes;
  } cases[] = {{film, dark},
               {film, endless},
               {film, honestFilm.substr(0, 500)},
               {film, "no film"},
               {picture, WideJpeg(4000, 3000)},
               {picture, WideJpeg(320, 180, 1000)},
               {picture, WidePng(320, 180)},
               {picture, honestPicture + std::string(500'000, 'x')}};
  // Both good files are put back before one is spoiled, so a refusal can be traced to that one
  // file. The loop variable must stay a reference, or the index printed on failure would be
  // meaningless.
  for (const auto& each : cases) {
    files.Write(film, honestFilm);
    files.Write(picture, honestPicture);
    files.Write(each.file, each.bytes);
    EXPECT_EQ(Upload(replay), UploadResult::UploadFileFailed) << &each - cases;
  }
  // The last case spoiled the picture and left the film good, so one file is enough to restore.
  // Eight refusals must not keep the replay from being accepted now.
  files.Write(picture, honestPicture);
  EXPECT_EQ(Upload(replay), UploadResult::Success);
}

TEST_F(LibraryTest, AFilmFromTheVipHallSaysWhatWasWon) {
  SignIn();
  struct {
    const char *game, *level, *currency;
  } cases[] = {{"derby", "1", ""}, {"derby", "9", "gem"}, {"gem_chest", "9", "chip"}};
  for (const auto& each : cases) {
    const LocalReplay replay = Record(15);
    replay->game = each.game;
    replay->subLevelId = each.level;
    ASSERT_EQ(Upload(replay), UploadResult::Success);
    const auto uploaded = Get<VideoUploadedManager>().Replays().Current();
    // The highest id belongs to the latest upload, whatever the order of the list. The three cases
    // fill the three slots a player starts with, so a fourth would need more room.
    const shell::PlayedGame game(std::ranges::max_element(uploaded, {}, &UploadedVideoReplay::id)->game);
    EXPECT_EQ(game.name, each.game);
    EXPECT_EQ(game.currency, each.currency);
  }
}

TEST_F(LibraryTest, ASuperWinTakesTheScreenOnlyOfWhoIsInTheLobby) {
  SignIn();
  Json heard;
  Get<net::EventHandleMethodMap>().Register("display_short_video",
                                            [&](const Json& event) { heard = event["videos"][0]; });
  for (bool isInLobby : {true, false}) {
    if (!isInLobby) Enter("lucky_harbor");
    // Without this the wait below would end at once on the event of the round before.
    heard = {};
    EXPECT_EQ(Upload(Record(5000)), UploadResult::Success);
    ASSERT_TRUE(Until([&] { return !heard.IsNone(); }, 5));
    EXPECT_EQ(heard["full_screen_win"], Json(isInLobby));
  }
}

TEST_F(LibraryTest, TheEndOfOneUploadLeavesTheOthersProgress) {
  SignIn();
  const LocalReplay slow = Record(15), quick = Record(16);
  const std::string film = slow->VideoPath.substr(1);
  // The first four bytes are the box size, 0x03C00000 or 62,914,560, which is 60 << 20 and
  // includes this header of eight bytes. Players skip a "free" box, so the film stays valid. The
  // length is given because the text contains zero bytes.
  const std::string room("\3\xC0\0\0free", 8);  // as large as ten minutes of film
  Folder("/").Write(film, *Folder("/").Read(film) + room + std::string((60 << 20) - room.size(), 'x'));
  auto& uploads = Get<VideoUploadHelper>();
  std::vector<int> seen;
  Subscription watching = uploads.ObserveUploadPercent(slow).Subscribe(
      [&](UploadPercent percent) { seen.push_back(percent.value_or(100)); });
  // Holds the slow upload at its beginning, so that the quick one starts and ends meanwhile. The
  // slow one must still show 10% after that.
  Server().Add({.on = slow->guid + "/video.mp4/begin", .delay = 5});
  const Task<UploadResult> first = uploads.SendAsync(slow);
  EXPECT_EQ(Upload(slow), UploadResult::Error);
  EXPECT_EQ(Upload(quick), UploadResult::Success);
  EXPECT_EQ(TextOf("Progress/Percent"), "10%");
  EXPECT_EQ(Await(first), UploadResult::Success);
  EXPECT_FALSE(Find("Progress/Percent"));
  // The first value is left out because no percent counts as 100 here, and that may be reported
  // before the upload starts.
  EXPECT_TRUE(std::is_sorted(seen.begin() + 1, seen.end()));
  EXPECT_TRUE(std::ranges::any_of(seen, [](int percent) { return percent > 10 && percent < 99; }));
  // The film is longer than its 62,914,560 bytes of padding, so a range from there still has
  // something to deliver.
  EXPECT_EQ(Fetch(slow->guid + "/video.mp4", {{"Range", "bytes=62914560-"}}).status, 206);

  const server::PlayerId other = Server().Admit("another device");
  EXPECT_THROW(Server().Ask(other, "POST /storage/replays/" + slow->guid + "/video.mp4/begin"),
               server::Refusal);
}

TEST_F(LibraryTest, ASlotIsBoughtAndSpedUpAndRefusalsCostNothing) {
  SignIn();
  Server().Act(Get<account::CurrentUserInfo>().Id(),
               [](server::Casino& casino) { casino.Kept("player")["balance"].Set("gem", 80); });
  // The gems were changed on the server, and signing in again brings them to the client.
  SignIn();
  for (double ratio : {11, 12, 13}) Upload(Record(ratio));
  EXPECT_EQ(Upload(Record(14)), UploadResult::UploadNoEnoughStorageFailed);
  OpenLibrary();
  Tap("LocalRow/Preview");
  Pass(1);
  EXPECT_FALSE(Find("Action/Upload"));
  // The lack of gems is announced twice, and the test gives a single Cancel before it goes on.
  Answer("purchase_storage", R"({"type":"render_not_enough_gems"}, {"type":"render_not_enough_gems"})");
  Tap("Full/Buy");
  Pass(1);
  EXPECT_EQ(Gems(), 80);
  Tap("Cancel");
  Pass(1);
  Tap("PreviewWindow/Panel/Close");

  TapText("Uploaded (3/3)");
  Tap("Uploaded/Buy");
  ASSERT_TRUE(Comes("UploadedRow/Expansion"));
  EXPECT_EQ(Gems(), 30);
  // A second may pass before the text is read. An hour and a half counts as two started hours,
  // hence the cost of 20 below.
  EXPECT_THAT(TextOf("Expansion/Left"), testing::AnyOf("01:30:00", "01:29:59"));
  EXPECT_EQ(TextOf("SpeedUp/Cost"), "20");
  Tap("Facts/Delete");
  Confirm();
  EXPECT_TRUE(Shows("Uploaded (2/3)"));

  // This request never takes effect, so the 30 gems must remain and the slot must still be
  // expanding for the second attempt.
  Server().Add({.on = "speedup_storage", .cut = server::Cut::before});
  Tap("Expansion/SpeedUp");
  Confirm();
  EXPECT_EQ(Gems(), 30);
  Tap("Expansion/SpeedUp");
  ASSERT_TRUE(Goes("UploadedRow/Expansion"));
  EXPECT_TRUE(Shows("Uploaded (2/4)"));
  // Nothing is expanding any more, so this must send no request: the two calls counted are the
  // lost one and the one that succeeded.
  Get<VideoUploadedManager>().SpeedUpExpanding();
  Pass(1);
  EXPECT_EQ(Calls("speedup_storage").size(), 2);
  EXPECT_EQ(Gems(), 10);
  EXPECT_EQ(ServersBalance()["gem"], Json(10));
}

TEST_F(LibraryTest, ThePriceIsTakenOnceAlsoWhereTheAnswerTellsTheBalance) {
  SignIn();
  // The answer already states the balance after the purchase. Taking the price off as well would
  // show less than 50.
  Answer("purchase_storage", R"({"type":"sync_balance","gem":50})");
  Get<VideoUploadedManager>().BuyStorage();
  Pass(1);
  EXPECT_EQ(Gems(), 50);
}

TEST_F(LibraryTest, WhatWasPaidForShowsThoughAnAnswerIsLostOrLate) {
  SignIn();
  auto& library = Get<VideoUploadedManager>();
  bool isExpanding = false;
  const Subscription watching = library.IsExpanding().Subscribe([&](bool is) { isExpanding = is; });
  // The inventory is asked for before the purchase and answered late, so its older state must not
  // hide the slot that has begun to expand.
  Server().Add({.on = "inventory", .late = 2});
  const Task<> before = Get<account::InventoryDataSource>().SyncItems();
  library.BuyStorage();
  Await(before);
  EXPECT_TRUE(Until([&] { return isExpanding; }, 5));
  // The server has finished the slot but the client never hears so, and has to find out by itself.
  Server().Add({.on = "speedup_storage", .cut = server::Cut::after});
  library.SpeedUpExpanding();
  EXPECT_TRUE(Until([&] { return !isExpanding; }, 5));
}

TEST_F(LibraryTest, TheQuotaFollowsTheClock) {
  Start();
  const VideoStorageData quota{.origin_storage = 3,
                               .extra_storage = {{"vip", 2}, {"subscription", 0}},
                               .expand_until = 10'000,
                               .speed_cost_per_hour = 10};
  struct {
    // Started hours are charged: 3601 seconds cost 20, 3600 cost 10. The slots are 3 + 2 + 0 = 5,
    // and the sixth counts from the moment nothing is left.
    int64_t left, cost, slots;
  } cases[] = {{3601, 20, 5}, {3600, 10, 5}, {1, 10, 5}, {0, 0, 6}, {-8000, 0, 6}};
  for (auto& c : cases) {
    EXPECT_EQ(quota.SpeedUpCost(10'000 - c.left), c.cost) << c.left;
    EXPECT_EQ(quota.CalcStorage(10'000 - c.left), c.slots) << c.left;
  }
  // At time 0 the new slot is still expanding and so not counted, and the subscription with its 0
  // slots is not mentioned.
  EXPECT_EQ(StorageText(quota, 0), "Space(5) = Basic(3) + VIP(2)");
}

TEST_F(SpoiledAnswersTest, OfBuyingASlotForReplays) {
  WriteContent("server/video_storage.json", R"({"buy_storage_cost":1, "origin_storage":3, "extra_storage":{},
                                                "expand_until":0, "speed_cost_per_hour":10})");
  Try({.path = "purchase_storage",
       .act =
           [this] {
             // Ends any expansion left by an earlier purchase, so that a slot can be bought again,
             // before the client is told the price and the quota.
             Server().Script(Json::Parse(R"({"kept":"video_storage","set":{"expand_until":0}})"));
             Await(Play(R"({"type":"sync_video_storage","buy_storage_cost":1,"origin_storage":3})"));
             Tap(R"({"component":"video.VideoReplayEntrance"})");
             Pass(1);
             TapText("Uploaded (0/3)");
             Tap("Uploaded/Buy");
           },
       .needsSignIn = true});
}

}  // namespace

}  // namespace tidewheel::video
