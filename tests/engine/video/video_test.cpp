/*
 * Records the screen into a film, plays it back and looks at the colours that appear, so recorder
 * and player check each other. The fixture keeps the file in a temporary folder and collects the
 * player's events; Pass and End let the loop run, and Seen sums up the screen in two letters. A
 * second fixture adds a speaker that counts samples instead of playing them. The last tests give
 * the reader and the player films that are extreme, broken or not films at all.
 */
#include "engine/platform/folder.h"
#include "engine/ui/graphics/image.h"
#include "engine/video/screen_recorder.h"
#include "engine/video/video_player.h"
#include "tests/engine/controls/controls.h"
#include "tests/engine/platform/temporary_folder.h"
#include "tests/engine/video/strange_films.h"

namespace tidewheel {
namespace {

using enum VideoEvent;
using testing::ElementsAre;

// "r", "g" or "b" for the colour that prevails at a place, in parts of the picture from its upper left
// corner;
// "." for black.
char ColourAt(const Pixels& picture, float x, float y) {
  // Both parts have to be below 1, or this reads past the picture.
  const size_t row = static_cast<size_t>(y * picture.height), column = static_cast<size_t>(x * picture.width);
  const uint8_t* pixel = &picture.rgba[(row * picture.width + column) * 4];
  // Alpha is left out, as it would win over any colour.
  const uint8_t* most = std::max_element(pixel, pixel + 3);
  // Films don't keep colours exactly, so a dark pixel counts as black even if it isn't quite.
  return *most < 100 ? '.' : "rgb"[most - pixel];
}

class VideoTest : public ControlsTest {
 protected:
  VideoTest() {
    // The scene names a video player, so its type must be known before loading.
    AddVideoTypes(types);
    Load(Box("Above", {0, 90, 320, 90}) + "," +
         Box("Below", {0, 0, 320, 90}, R"(,"Image":{"color":"#0000ff"})") + "," +
         Box("Player", {0, 0, 320, 180}, R"(,"VideoPlayer":{})"));
    player = Get<VideoPlayer>("Player");
    player->Events()
        .Subscribe([this](VideoEvent event) {
          // Stalls are left out, so that the tests can compare whole lists of events.
          if (event != Stalled && event != Unstalled) events.push_back(event);
        })
        .EndWith(all);
  }

  void Pass(double seconds) {
    // The condition never holds, so this lasts the full time.
    loop.RunUntil([] { return false; }, seconds);
  }
  TaskStatus End(const Task<>& task) {
    // A task that hangs is given up after 10 seconds, and its status then fails the test.
    loop.RunUntil([&] { return !task.IsRunning(); }, 10);
    return task.Status();
  }
  // Two seconds: the upper half is red, then green. A second of blue between them falls into a pause.
  void Record(FilmFormat format = {.width = 160, .height = 88}) {
    auto recorder = MakeOwned<ScreenRecorder>(film.place, format);
    for (Color colour : {Color{1, 0, 0, 1}, Color{0, 0, 1, 1}, Color{0, 1, 0, 1}}) {
      Get<Image>("Above").SetColor(colour);
      // Only the blue second is paused, so of three seconds two get into the film. The lower half
      // is blue all the time.
      recorder->SetPaused(colour.b == 1);
      Pass(1);
    }
    // If this fails it leaves only Record, and the test goes on.
    ASSERT_EQ(End(recorder->FinishAsync()), TaskStatus::Done);
    // From here on just the film can give the screen a colour.
    Find("Above").SetActive(false);
    Find("Below").SetActive(false);
  }
  // The upper and the lower half of the screen.
  std::string Seen() {
    const Pixels screen = PictureOfScreen(64, 36);
    return {ColourAt(screen, 0.5f, 0.25f), ColourAt(screen, 0.5f, 0.75f)};
  }

  TemporaryFolder folder;
  const FilmSource film{.place = folder.PathOf("film.mp4")};
  Ref<VideoPlayer> player;
  std::vector<VideoEvent> events;
  // Declared after the list of events, so the subscription ends before the list is gone.
  Subscriptions all;
};

TEST_F(VideoTest, WhatWasOnTheScreenPlaysAgainWithoutThePause) {
  Record();
  player->Open(film);
  // Red turns to green after one second; the looks at 0.9 and 1.2 lie on both sides of that.
  Pass(0.9);
  EXPECT_NEAR(player->Duration(), 2, 0.06);
  EXPECT_EQ(Seen(), "rb");
  Pass(0.3);
  EXPECT_EQ(Seen(), "gb");
  EXPECT_THAT(events, ElementsAre(FirstFrameReady));
  Pass(1);
  EXPECT_THAT(events, ElementsAre(FirstFrameReady, FinishedPlaying));

  player->Play();
  Pass(0.5);
  EXPECT_EQ(Seen(), "rb") << "from its beginning";
}

TEST_F(VideoTest, APausedFilmShowsWhatIsSoughtAndStaysThere) {
  Record();
  player->Open(film);
  Pass(0.2);
  // Hiding the player pauses the film, and showing it again doesn't resume it.
  player->GetObject().SetActive(false);
  player->GetObject().SetActive(true);
  // 5.0 lies behind the end and stops at the duration, with the last picture on show. Getting
  // there by seeking doesn't count as having finished.
  for (auto [time, seen] : {std::pair{1.1, "gb"}, {0.9, "rb"}, {5.0, "gb"}, {0.0, "rb"}}) {
    player->Seek(time);
    Pass(1);
    EXPECT_EQ(Seen(), seen) << time;
    EXPECT_EQ(player->Position(), std::min(time, player->Duration()));
  }
  EXPECT_THAT(events, ElementsAre(FirstFrameReady));
}

// Its rounds follow each other without a gap, so after many it is where the clock says.
TEST_F(VideoTest, AFilmOfItsOwnPlaysRoundAfterRoundWhileItIsShown) {
  Record();
  player->GetObject().SetActive(false);
  player->SetRepeats(true);
  player->SetFilm({film.place});
  Pass(1);
  EXPECT_EQ(player->Duration(), 0) << "hidden, it isn't even opened";
  for (int visit = 0; visit < 2; ++visit) {
    player->GetObject().SetActive(true);
    // Opening takes a while, so the clock of this visit starts with the first picture.
    loop.RunUntil([&] { return player->Picture() != nullptr; }, 1);
    const double length = player->Duration();
    EXPECT_LT(player->Position(), 0.1) << "from its beginning";
    // The times add up. For a length of 2 the looks come at 0.5, 2.5, 3.5 and 22.5, which are 0.5,
    // 0.5, 1.5 and 0.5 within a round. A small gap in each round would have grown by the last one.
    for (auto [after, seen] :
         {std::pair{0.5, "rb"}, {length, "rb"}, {length / 2, "gb"}, {9.5 * length, "rb"}}) {
      Pass(after);
      EXPECT_EQ(Seen(), seen) << after;
    }
    EXPECT_TRUE(player->IsPlaying());
    player->GetObject().SetActive(false);
    EXPECT_EQ(player->Duration(), 0);
    EXPECT_FALSE(player->Picture());
  }
}

TEST_F(VideoTest, AScreenOfAnotherShapeIsFittedIntoTheFilm) {
  Record({.width = 88, .height = 160});
  player->Open(film);
  Pass(0.5);
  std::string column;
  // A wide screen of 16 to 9 is 49.5 high in a film 88 wide, so it fills the film's height of 160
  // from about 0.35 to 0.65, with black above and below.
  for (float y : {0.1f, 0.45f, 0.55f, 0.9f}) column += ColourAt(*player->Picture(), 0.5f, y);
  EXPECT_EQ(column, ".rb.");
  // The whole tall film is fitted, so the quarter heights fall on its black bars. Cropping fills
  // the width and leaves just the strip with the picture.
  EXPECT_EQ(Seen(), "..");
  player->SetScale(VideoScale::Crop);
  EXPECT_EQ(Seen(), "rb");
}

TEST_F(VideoTest, OnlyAFinishedFilmLeavesAFile) {
  auto recorder = MakeOwned<ScreenRecorder>(film.place, FilmFormat{.width = 160, .height = 88});
  Pass(1);
  EXPECT_TRUE(folder.Has("film.mp4"));
  // Dropping the recorder before it has finished removes the file.
  recorder = {};
  EXPECT_FALSE(folder.Has("film.mp4"));

  // The folder "no" doesn't exist. The failure shows when finishing, not when the recorder is
  // made.
  recorder = MakeOwned<ScreenRecorder>(folder.PathOf("no/film.mp4"), FilmFormat{.width = 160, .height = 88});
  Pass(0.2);
  EXPECT_EQ(End(recorder->FinishAsync()), TaskStatus::Failed);
}

// Counts what a film hands it.
struct ListeningSpeaker : SilentSpeaker {
  struct Heard {
    double seconds = 0;
    int loudest = 0;
    bool runs = false;
  };
  struct Listening : SpeakerStream {
    explicit Listening(Heard& heard) : heard(heard) {}
    void Add(std::span<const int16_t> samples) override {
      // Samples of two channels take turns, so two make one moment.
      heard.seconds += static_cast<double>(samples.size()) / 2 / rate;
      heard.loudest = std::max<int>(heard.loudest, std::ranges::max(samples));
    }
    // Counting starts anew here, which happens on a seek, so the tests can measure from there.
    void Clear() override { heard = {}; }
    void SetRunning(bool runs) override { heard.runs = runs; }
    // Belongs to the speaker, so what was heard can still be read when the stream is gone.
    Heard& heard;
  };
  std::unique_ptr<SpeakerStream> OpenStream() override { return std::make_unique<Listening>(heard); }
  Heard heard;
};

class HeardVideoTest : public VideoTest {
 protected:
  HeardVideoTest() {
    services.BindInstance(audio);
    // The base class has made the player already, so it gets the audio afterwards.
    world.Inject(player->GetObject(), &services);
  }

  ListeningSpeaker speaker;
  Preferences preferences;
  AudioManager audio{speaker, preferences};
  Container services;
};

TEST_F(HeardVideoTest, TheSoundKeepsUpWithThePicturesAndFollowsTheSwitch) {
  player->Open({.place = "tests/engine/video/tone.mp4"});  // ten seconds of one note
  for (int i = 0; i < 30; ++i) {
    Pass(0.1);
    // Sound has to be handed over before its time comes.
    ASSERT_GT(speaker.heard.seconds, player->Position());
  }
  EXPECT_TRUE(speaker.heard.runs);
  EXPECT_GT(speaker.heard.loudest, 1000);
  player->Pause();
  EXPECT_FALSE(speaker.heard.runs);

  audio.SetIsMixerMuted(true);
  player->Seek(7);
  player->Play();
  Pass(4);
  // From 7 to the end at 10 there are 3 seconds. Muted sound is still handed over, as zeros, so
  // the count goes on.
  EXPECT_NEAR(speaker.heard.seconds, 3, 0.1);
  EXPECT_EQ(speaker.heard.loudest, 0);
  EXPECT_THAT(events, ElementsAre(FirstFrameReady, FinishedPlaying));
  // The speaker and the audio belong to this fixture and are gone before the world of its base, so
  // the player must let go of them here.
  player->Close();
}

// However little there is to see, no more of a film is read than is about to play.
TEST_F(HeardVideoTest, AFilmWithFewPicturesIsReadAsItPlays) {
  WriteLongSound(film.place, 5, 600);
  player->Open(film);
  Pass(1);
  for (double from : {0, 500}) {
    player->Seek(from);
    Pass(10);
    EXPECT_EQ(Seen(), "rr");
    EXPECT_GT(player->Position(), from + 9);
    EXPECT_GT(speaker.heard.seconds, 10);
    // Ten seconds were played, so at most some 15 more may have been read ahead, out of 600.
    EXPECT_LT(speaker.heard.seconds, 25);
  }
  EXPECT_THAT(events, ElementsAre(FirstFrameReady));
  player->Close();
}

TEST_F(VideoTest, ASmallFilmDoesNotUnpackToMinutesOfSoundAtOnce) {
  WriteLongSound(film.place, 5, 1, true);
  FilmReader reader;
  reader.Open(film);
  const FilmPiece piece = reader.Read(5);
  EXPECT_EQ(piece.pictures.size(), 5u);
  // A packet of 37 bytes unpacks to 140,000 samples, so the size of the file says little about
  // what a piece may hold.
  EXPECT_LT(piece.sound.size(), 1'000'000u);
}

TEST_F(VideoTest, WhatIsNoFilmOrNamesAnotherFileIsAnError) {
  Record();
  WriteLongSound(folder.PathOf("long.mp4"), 5, 3700);
  WriteLongSound(folder.PathOf("dark.mp4"), 1, 600);
  folder.Write("cut.mp4", folder.Read("film.mp4")->substr(0, 300));
  // A text that refers to the good film beside it; it must not be followed.
  folder.Write("list.mp4", "ffconcat version 1.0\nfile film.mp4\n");
  // The web sources with the film's own path name a film that plays from disk, so they fail for
  // their kind alone.
  const FilmSource sources[] = {
      {.place = folder.PathOf("none.mp4")},
      {.place = folder.PathOf("cut.mp4")},
      {.place = folder.PathOf("list.mp4")},
      {.place = folder.PathOf("long.mp4")},
      {.place = folder.PathOf("dark.mp4")},
      {FilmSource::Kind::Web, "file:" + film.place},
      {FilmSource::Kind::Web, "concat:" + film.place},
      {FilmSource::Kind::Web, film.place},
      {FilmSource::Kind::Web, "http://127.0.0.1:1/film.mp4"},
  };
  for (const FilmSource& source : sources) {
    // Each source has to give exactly one error of its own, even right after another failed.
    events.clear();
    player->Open(source);
    Pass(0.5);
    EXPECT_THAT(events, ElementsAre(Error)) << source.place;
    EXPECT_FALSE(player->IsPlaying());
  }
}

}  // namespace
}  // namespace tidewheel
