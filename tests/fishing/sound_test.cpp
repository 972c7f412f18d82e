/*
 * Runs the sea with a silent speaker and checks the background music and its volume. One test
 * reads back which looping sounds were started, when and how loud. The other raises key events by
 * hand.
 */
#include "app/app.h"
#include "engine/platform/speaker.h"
#include "fishing/effects/volume_viewer.h"
#include "fishing/game/sound_manager.h"
#include "tests/fishing/sea.h"

namespace tidewheel::fishing {

namespace {

using FishingSound = SeaTest;

TEST_F(FishingSound, EachTrackPlaysToItsEndBeforeAnyRepeats) {
  Dive();
  Pass(64);
  Game().SoundMgr->SetVol(true, 0);
  std::vector<SilentSpeaker::Played> music;
  std::ranges::copy_if(dynamic_cast<SilentSpeaker&>(App().GetSpeaker()).played, std::back_inserter(music),
                       &SilentSpeaker::Played::loops);
  // Whichever track comes first, the second begins after 30 or 34.29 seconds, and a third could
  // not begin before 64.29.
  ASSERT_EQ(music.size(), 2);
  EXPECT_NE(music[0].sound, music[1].sound);
  EXPECT_NEAR(music[1].begun - music[0].begun, music[0].sound == "sounds/deep" ? 30 : 34.29, 0.05);
  EXPECT_TRUE(music[0].isStopped);
  EXPECT_EQ(music[1].volume, 0);
}

TEST_F(FishingSound, AHeldKeyStepsTheVolumeWhileItsBarShows) {
  Dive();
  Game().SoundMgr->SetVol(0.5f);
  Game().EvtInputKey.Raise(0, YorInputKey::BS_Right, true);
  Pass(1.2);
  Game().EvtInputKey.Raise(0, YorInputKey::BS_Right, false);
  Pass(1);
  // The gain of 0.1875 is three sixteenths.
  EXPECT_EQ(Game().BSSetting().Dat_BGMVolum.Val(), 0.6875f);
  EXPECT_EQ(First<UI_VolumeBar>().GetObject().GetAllInChildren<Graphic>().size(), 1 + 11);
  Pass(1);
  EXPECT_THAT(All<UI_VolumeBar>(), testing::IsEmpty());
}

}  // namespace

}  // namespace tidewheel::fishing
