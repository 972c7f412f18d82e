/*
 * Plays groups of sounds and tables of actions through a speaker that only records, and compares
 * what can be heard after each step. Volumes, fades and mutes all end up in the recorded voices,
 * which Heard turns into short texts in the order they were started. Time passes only when a test
 * advances the loop, so a fade can be looked at halfway. The preferences outlive a manager, which
 * lets a second one start with what the first has stored.
 */
#include "engine/platform/audio_manager.h"

#include <fmt/core.h>
#include <gmock/gmock.h>

#include "engine/base/log.h"

namespace tidewheel {
namespace {

using testing::ElementsAre;
using Kind = SoundAction::Kind;

class AudioManagerTest : public testing::Test {
 protected:
  AudioManagerTest() {
    audio->AddGroup({.name = "click", .files = {"a"}, .volume = 0.5});
    lobby = audio->AddGroup({.name = "lobby", .files = {"b"}, .loops = true, .isMusic = true});
    audio->AddGroup({.name = "room", .files = {"c"}, .loops = true, .isMusic = true});
  }
  // What is heard now, as "lobby 1".
  std::vector<std::string> Heard() {
    std::vector<std::string> heard;
    for (size_t i = 0; i < speaker.played.size(); ++i) {
      auto& one = speaker.played[i];
      // A voice's number is its index in the list of played sounds. Voices that are over or at
      // volume 0 are left out, so a muted loop is missing here although it goes on.
      if (speaker.IsPlaying(static_cast<int>(i)) && one.volume > 0) {
        heard.push_back(fmt::format("{} {:.2g}", one.sound, one.volume));
      }
    }
    return heard;
  }

  Loop loop;
  SilentSpeaker speaker;
  Preferences preferences;
  // Declared after the loop, the speaker and the preferences, so it is destroyed before them.
  Owned<AudioManager> audio = MakeOwned<AudioManager>(speaker, preferences);
  int lobby;  // the number of its group
};

TEST_F(AudioManagerTest, PlaysAndStopsGroups) {
  audio->PlaySound("click");
  // The volume of the call is multiplied by that of the group: 0.5 * 0.5 = 0.25.
  audio->PlaySound("click", 0.5);
  audio->PlaySound("lobby");
  EXPECT_THAT(Heard(), ElementsAre("click 0.5", "click 0.25", "lobby 1"));
  audio->StopPlay("click");
  EXPECT_THAT(Heard(), ElementsAre("lobby 1"));
  audio->Remove(lobby);
  EXPECT_THAT(Heard(), ElementsAre());
  EXPECT_GT(speaker.played.back().end, 0.5) << "it isn't cut off";
}

TEST_F(AudioManagerTest, TheLastOfANameCounts) {
  audio->AddEvent("win", {{Kind::Play, "click"}});
  // The new group hides the older one of its name without replacing it. Each addition has its own
  // number, and removing by that number uncovers the older one, so the last event finds the first
  // table and the click at 0.5 again.
  int click = audio->AddGroup({.name = "click", .files = {"d"}, .volume = 0.2});
  int win = audio->AddEvent("win", {{Kind::Play, "room"}});
  audio->PlaySound("click");
  audio->FireCustomEvent("win");
  EXPECT_THAT(Heard(), ElementsAre("click 0.2", "room 1"));
  audio->StopPlay("room");
  // Those that were there before are back.
  audio->Remove(click);
  audio->Remove(win);
  audio->FireCustomEvent("win");
  EXPECT_THAT(Heard(), ElementsAre("click 0.5"));
}

TEST_F(AudioManagerTest, WhatLoopsIsHeardOnce) {
  audio->PlaySound("lobby");
  // A loop that is already playing gets no second voice; it takes the volume of the latest call,
  // here 0.5 instead of 1.
  audio->PlaySound("lobby", 0.5);
  EXPECT_THAT(Heard(), ElementsAre("lobby 0.5"));
}

TEST_F(AudioManagerTest, MusicWaitsForItsFile) {
  int song = audio->AddGroup({.name = "song", .loops = true, .isMusic = true});
  int dance = audio->AddGroup({.name = "dance", .loops = true, .isMusic = true});
  int win = audio->AddGroup({.name = "win"});
  // None of the three has a file yet, so these calls can only be remembered. Once the files
  // arrive, the song starts at the 0.5 asked for then, the dance has been stopped meanwhile, and
  // the win doesn't loop and is dropped.
  for (const char* name : {"song", "dance", "win"}) audio->PlaySound(name, 0.5);
  audio->StopPlay("dance");
  for (int group : {song, dance, win}) audio->AddSound(group, "e");
  EXPECT_THAT(Heard(), ElementsAre("song 0.5")) << "what should have been over by now is not played late";
  audio->Remove(song);
  audio->AddSound(song, "f");  // the scene has gone meanwhile
  EXPECT_THAT(Heard(), ElementsAre());
}

TEST_F(AudioManagerTest, EventsDoWhatTheirTableSays) {
  // A fade that names no group works on the music as a whole. Half a second into a fade of one
  // second from 1 to 0 gives 0.5, and music started later, like the room, begins at the faded
  // level, while the click keeps its own.
  audio->AddEvent("bgm_fade_out", {{.kind = Kind::Fade, .volume = 0, .seconds = 1}});
  audio->AddEvent("bgm_fade_in", {{.kind = Kind::Fade, .volume = 1, .seconds = 1}});
  audio->AddEvent("enter", {{Kind::Stop, "lobby"}, {Kind::Play, "room"}, {Kind::Play, "click"}});
  audio->FireCustomEvent("lobby");  // no table: the group of that name
  audio->FireCustomEvent("bgm_fade_out");
  loop.Advance(0.5);
  EXPECT_THAT(Heard(), ElementsAre("lobby 0.5"));
  loop.Advance(1);
  EXPECT_THAT(Heard(), ElementsAre());
  audio->FireCustomEvent("enter");
  EXPECT_THAT(Heard(), ElementsAre("click 0.5")) << "music is still faded out";
  audio->FireCustomEvent("bgm_fade_in");
  loop.Advance(1.1);
  EXPECT_THAT(Heard(), ElementsAre("room 1"));
}

TEST_F(AudioManagerTest, MutingGoesOnUnheard) {
  audio->PlaySound("lobby");
  audio->MuteGroup("lobby");
  audio->PlaySound("room");
  EXPECT_THAT(Heard(), ElementsAre("room 1"));
  audio->MuteEverything();
  audio->UnmuteGroup("lobby");
  EXPECT_THAT(Heard(), ElementsAre());
  // Lifting the mute of everything also lifts those of single groups, so the room is heard again
  // though it was muted by name just before.
  audio->MuteGroup("room");
  audio->UnmuteEverything();
  EXPECT_THAT(Heard(), ElementsAre("lobby 1", "room 1"));
}

TEST_F(AudioManagerTest, SwitchesHoldFromRunToRun) {
  audio->PlaySound("lobby");
  audio->PlaySound("click");
  audio->SetIsMusicMuted(true);
  EXPECT_THAT(Heard(), ElementsAre("click 0.5"));
  audio->SetIsMixerMuted(true);
  // The player's switches are apart from the mutes of the game, so this doesn't turn the sound on
  // again.
  audio->UnmuteEverything();
  EXPECT_THAT(Heard(), ElementsAre());

  // The groups go with the old manager and must be added anew; only the switches come back, by way
  // of the preferences.
  audio = MakeOwned<AudioManager>(speaker, preferences);
  EXPECT_TRUE(audio->IsMusicMuted());
  EXPECT_TRUE(audio->IsMixerMuted());
  audio->AddGroup({.name = "click", .files = {"a"}});
  audio->AddGroup({.name = "reels", .files = {"b"}, .loops = true});
  audio->PlaySound("click");
  audio->PlaySound("reels");
  EXPECT_THAT(Heard(), ElementsAre());
  // Music is still switched off, but the reels are not marked as music. A loop started in silence
  // comes up now, while a single sound is not made up for.
  audio->SetIsMixerMuted(false);
  EXPECT_THAT(Heard(), ElementsAre("reels 1")) << "the click is over";
  audio->PlaySound("click");
  EXPECT_THAT(Heard(), ElementsAre("reels 1", "click 1"));
}

TEST_F(AudioManagerTest, MissingSoundIsOneLogLine) {
  int lines = 0;
  // The listener holds a reference to the local counter, so the former one is put back before the
  // counter goes. Six calls with the same missing name, by two different methods, make a single
  // line.
  auto before = SetLogListener([&](auto...) { ++lines; });
  for (int i = 0; i < 3; ++i) {
    audio->PlaySound("nothing");
    audio->FireCustomEvent("nothing");
    audio->PlaySound("");
  }
  SetLogListener(before);
  EXPECT_EQ(lines, 1);
}

}  // namespace
}  // namespace tidewheel
