/*
 * Plays real sounds through SDL_mixer with a driver that needs no sound card. Sounds are made
 * ready and voices end outside the loop, in real time, so the tests wait for posts and run frames
 * until a voice is over or some seconds have passed. The samples are built in memory by Wave or
 * read from a file. Failures have to end a voice too, since a caller may wait for that.
 */
#include "engine/platform/sdl_speaker.h"

#include <SDL.h>
#include <SDL_mixer.h>
#include <gtest/gtest.h>

#include <cstdlib>
#include <cstring>

#include "engine/base/log.h"
#include "engine/platform/folder.h"

namespace tidewheel {
namespace {

// 8,000 samples a second, one byte each.
std::string Wave(double seconds) {
  uint32_t size = static_cast<uint32_t>(seconds * 8000);
  // Dots stand for zero bytes, which would end the literal early. The header has 44 bytes: the
  // size at 4 counts all that follows its own field, 44 - 8 = 36 and the samples, and the one at
  // 40 the samples alone. For 0.05 seconds these are 436 and 400.
  std::string bytes = "RIFF....WAVEfmt \x10...\x01.\x01.\x40\x1f..\x40\x1f..\x01.\x08.data....";
  for (char& c : bytes) {
    if (c == '.') c = 0;
  }
  uint32_t whole = size + 36;
  std::memcpy(bytes.data() + 4, &whole, 4);
  std::memcpy(bytes.data() + 40, &size, 4);
  return bytes + std::string(size, '\x80');
}

class SdlSpeakerTest : public testing::Test {
 protected:
  SdlSpeakerTest() {
    // SDL reads the variable when audio is started, so it must be set before the speaker is made.
    setenv("SDL_AUDIODRIVER", "dummy", 1);
    speaker = std::make_unique<SdlSpeaker>();
  }
  bool Ends(int voice) {
    // Waits up to 500 * 0.01 = 5 seconds. The frame has no length; it only lets the loop handle
    // what was posted.
    for (int i = 0; i < 500 && speaker->IsPlaying(voice); ++i) {
      loop.AwaitPost(0.01);
      loop.Frame(0);
    }
    return !speaker->IsPlaying(voice);
  }

  Loop loop;
  std::unique_ptr<SdlSpeaker> speaker;
};

TEST_F(SdlSpeakerTest, PlaysWhatItTook) {
  auto sound = speaker->Take("short", Wave(0.05));
  int once = speaker->Play(sound, 1, false), forever = speaker->Play(sound, 0.5, true);
  EXPECT_TRUE(speaker->IsPlaying(once)) << "it starts when it is ready";
  EXPECT_TRUE(Ends(once));
  EXPECT_TRUE(speaker->IsPlaying(forever));
  int again = speaker->Play(sound, 1, false);  // on the channel that is free again
  // The number of a voice that is over must not reach the newer voice on its channel.
  speaker->Stop(once);
  EXPECT_TRUE(speaker->IsPlaying(again));
  speaker->Stop(forever);
  EXPECT_FALSE(speaker->IsPlaying(forever));
}

TEST_F(SdlSpeakerTest, DiesAwayWhenNobodyNeedsItAnyMore) {
  auto sound = speaker->Take("music", Wave(1));
  int music = speaker->Play(sound, 1, true);
  while (Mix_Playing(-1) == 0) loop.AwaitPost(0.01), loop.Frame(0);
  speaker->Stop(music, 0.2f);
  // The mixer still reads these samples while it fades, so the speaker has to keep them beyond
  // their last user. For callers the voice counts as ended at once.
  sound = nullptr;
  EXPECT_FALSE(speaker->IsPlaying(music));
  EXPECT_EQ(Mix_Playing(-1), 1);
  for (int i = 0; i < 500 && Mix_Playing(-1); ++i) loop.AwaitPost(0.01);
  EXPECT_EQ(Mix_Playing(-1), 0);
}

TEST_F(SdlSpeakerTest, MachineWithoutSoundCard) {
  // The old speaker goes first and audio is shut down, so that the next one starts SDL's audio
  // anew and meets the unknown driver.
  speaker = nullptr;
  SDL_QuitSubSystem(SDL_INIT_AUDIO);
  setenv("SDL_AUDIODRIVER", "no such driver", 1);
  speaker = std::make_unique<SdlSpeaker>();
  EXPECT_TRUE(Ends(speaker->Play(speaker->Take("short", Wave(0.05)), 1, false)));
}

TEST_F(SdlSpeakerTest, PlaysOgg) {
  // The path is relative, so the test has to be run from the top of the source tree.
  auto tone = speaker->Take("tone", Folder("tests/engine/platform").Read("tone.ogg").value());
  int lines = 0;
  auto before = SetLogListener([&](auto...) { ++lines; });
  EXPECT_TRUE(Ends(speaker->Play(tone, 1, false)));
  SetLogListener(before);
  EXPECT_EQ(lines, 0);
}

TEST_F(SdlSpeakerTest, DamagedSoundIsOneLogLineAndSilent) {
  int lines = 0;
  auto before = SetLogListener([&](auto...) { ++lines; });
  // The last one breaks off inside its header of 44 bytes. All are played as loops and twice, yet
  // each voice ends and the fault is logged once per sound.
  for (std::string bytes : {std::string("no sound"), std::string(), Wave(1).substr(0, 30)}) {
    lines = 0;
    auto sound = speaker->Take("damaged", bytes);
    EXPECT_TRUE(Ends(speaker->Play(sound, 1, true)));
    EXPECT_TRUE(Ends(speaker->Play(sound, 1, true)));
    EXPECT_EQ(lines, 1);
  }
  SetLogListener(before);
}

}  // namespace
}  // namespace tidewheel
