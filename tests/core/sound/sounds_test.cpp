/*
 * Plays sounds by code, events, taps, clips, timers and scene banks, and reads from the simulated
 * speaker what would be heard; vibration is checked in the same way. Calls go through the managers
 * of Utils, which share the fixture's speaker, vibrator and preferences. A second manager on the
 * same preferences stands for the next run of the app, as the switches are kept there.
 */
#include "core/sound/sound_components.h"
#include "tests/core/stage.h"

namespace tidewheel::core {
namespace {

class SoundsTest : public CoreTest {
 protected:
  SoundsTest() {
    for (const char* name : {"button_clicked", "win"}) audio.AddGroup({.name = name, .files = {""}});
    audio.AddGroup({.name = "music", .files = {""}, .loops = true, .isMusic = true});
    audio.AddEvent("bgm_fade_out", {{SoundAction::Kind::Fade, "", 0, 0.5}});
    audio.AddEvent("bgm_fade_in", {{SoundAction::Kind::Fade, "", 1, 0.5}});
  }
  // The sounds that can be heard now.
  std::string Heard() {
    std::string heard;
    // The speaker keeps a record of whatever was played, also of what has ended. A sound at volume
    // 0 may still be running but counts as silent, which is how faded music drops out.
    for (size_t i = 0; i < speaker.played.size(); ++i) {
      if (speaker.IsPlaying(static_cast<int>(i)) && speaker.played[i].volume > 0)
        heard += speaker.played[i].sound + ' ';
    }
    return heard;
  }
};

TEST_F(SoundsTest, EverySoundObeysTheSwitch) {
  Load(Box(
      "Buy", {0, 0, 100, 100},
      R"(,"Image":{},"Button":{},"core.TapWithSound":{"sound":"win"},"core.PlayAudioBindingToAnimationClip":{})"));
  auto& clip = Get<PlayAudioBindingToAnimationClip>("Buy");
  AudioManager& manager = Utils::AudioManager();
  // Each row is another way to a sound, and none may get past the switch. The last two also show
  // that unmuting restores the sound and that a stopped one isn't heard twice.
  struct {
    const char* what;
    std::function<void()> play;
    const char* heard;
  } cases[] = {
      {"code", [&] { manager.PlaySound("win"); }, "win "},
      {"an event", [&] { manager.FireCustomEvent("win"); }, "win "},
      {"a tap", [&] { Tap("Buy"); }, "win "},
      {"a tap on something else", [] { TapWithSound::Execute(); }, "button_clicked "},
      {"a clip", [&] { clip.PlaySound("win"); }, "win "},
      {"a clip that unmutes", [&] { clip.MuteEverthing(), clip.PlaySound("win"), clip.UnmuteEverthing(); },
       "win "},
      {"a clip that stops", [&] { clip.PlaySound("win"), clip.StopSound("win"), clip.PlaySound("win"); },
       "win "},
  };
  for (auto& c : cases) {
    // Off comes second, so the loop leaves the switch off, and the new manager below has to find
    // it that way in the preferences.
    for (bool enabled : {true, false}) {
      manager.SetIsEnabled(enabled);
      c.play();
      EXPECT_EQ(Heard(), enabled ? c.heard : "") << c.what;
      // Lets the sound run out, or it would be heard in the next round too.
      loop.Advance(1.1);
    }
  }

  // The switch is the player's, from run to run.
  EXPECT_FALSE(AudioManager(speaker, preferences).IsEnabled());
  manager.SetIsEnabled(true);
  EXPECT_TRUE(AudioManager(speaker, preferences).IsEnabled());
}

// Switched off in a window that fades the music out, and on again after it has gone.
TEST_F(SoundsTest, TheMusicComesBack) {
  AudioManager& manager = Utils::AudioManager();
  manager.PlaySound("music");
  Load(Box("Window", {0, 0, 100, 100}, R"(,"core.AudioEventTrigger":{})"));
  loop.Advance(1);
  EXPECT_EQ(Heard(), "");
  manager.SetIsEnabled(false);
  // The window goes while the sound is off. Its fade back in must still take effect, unheard,
  // because switching on is all that happens before the music is expected again.
  Find("Window").DestroyNow();
  loop.Advance(1);
  EXPECT_EQ(Heard(), "");
  manager.SetIsEnabled(true);
  EXPECT_EQ(Heard(), "music ");
}

TEST_F(SoundsTest, RandomSounds) {
  Load(Box("Bird", {0, 0, 100, 100},
           R"(,"core.RandomAudioEventTrigger":{"min":2,"max":2,"eventName":"win"})"));
  // With min and max both 2 the random wait is exact: sounds come at 2, 4 and 6 s, so there are
  // none at 1.9 s and three at 6.2 s.
  loop.Advance(1.9);
  EXPECT_EQ(speaker.played.size(), 0u);
  loop.Advance(4.3);
  EXPECT_EQ(speaker.played.size(), 3u);
  Find("Bird").DestroyNow();
  loop.Advance(4);
  EXPECT_EQ(speaker.played.size(), 3u);
}

TEST_F(SoundsTest, ScenesBringTheirSounds) {
  folder.Write("content/sounds/roar.wav", "RIFF");
  // Both scenes define the same group and the same event, with volumes 0.5 and 0.1, so the later
  // one covers the earlier until it is unloaded.
  for (auto [scene, volume] : {std::pair("lions", "0.5"), {"cubs", "0.1"}}) {
    folder.Write(fmt::format("content/{}.scene.json", scene),
                 fmt::format(R"({{"children":[{{"core.SoundBank":{{
        "groups":{{"roar":{{"files":["sounds/roar"],"volume":{}}}}},
        "events":{{"lion_wins":[{{"kind":"Play","group":"roar","volume":0.5}},{{"kind":"Fade","volume":0}}]}}}}}}]}})",
                             volume));
  }
  Ref<Scene> lions = catalog.LoadSceneAsync("lions").Value(), cubs = catalog.LoadSceneAsync("cubs").Value();
  AudioManager& manager = Utils::AudioManager();
  manager.PlaySound("music");
  manager.PlaySound("roar");
  EXPECT_EQ(speaker.played.back().volume, 0.1f) << "the latest scene's";

  // What one scene takes away is still there for the other.
  world.Unload(*cubs);
  // The roar stops with the scene that brought it, while the music, which belongs to no scene,
  // plays on.
  EXPECT_EQ(Heard(), "music ");
  manager.FireCustomEvent("lion_wins");
  loop.Advance(0.1);
  EXPECT_EQ(Heard(), "roar ");
  // The lions' group is back in force: its 0.5 times the 0.5 of the event. The same event has
  // faded the music to 0, so only the roar is heard.
  EXPECT_EQ(speaker.played.back().volume, 0.25f);

  world.Unload(*lions);
  EXPECT_EQ(Heard(), "");
}

TEST_F(SoundsTest, Vibration) {
  VibrateManager& manager = Utils::VibrateManager();
  manager.Vibrate();
  EXPECT_EQ(vibrator.times, 1);
  manager.SetIsEnabled(false);
  manager.Vibrate();
  EXPECT_EQ(vibrator.times, 1);
  EXPECT_FALSE(VibrateManager(preferences, vibrator).IsEnabled());
}

}  // namespace
}  // namespace tidewheel::core
