#include "tests/fishing/sea.h"

namespace tidewheel::fishing {

namespace {

using FishingSettings = SeaTest;

TEST_F(FishingSettings, WideNumbersSurviveAsDigitsAndDamagedOnesFail) {
  Dive();
  PersistentData<int64_t> wide("Wide");
  EXPECT_EQ(wide.Val(), 0);
  EXPECT_FALSE(PersistentStore().Has("Fishingv1_Wide"));
  wide.SetVal(-9'000'000'000'000'000'001);
  EXPECT_EQ(PersistentStore().GetText("Fishingv1_Wide"), "-9000000000000000001");
  EXPECT_EQ(PersistentData<int64_t>("Wide").Val(), -9'000'000'000'000'000'001);
  EXPECT_THROW(PersistentData<uint32_t>("Wide").Val(), std::runtime_error);
  PersistentStore().SetText("Fishingv1_Wide", "12x");
  EXPECT_THROW(wide.Val(), std::runtime_error);
}

TEST_F(FishingSettings, OnlyTheFirstRunStoresTheDefaults) {
  Dive();
  EXPECT_EQ(Game().BSSetting().Dat_PlayersGunScore[19].Val(), 10);
  EXPECT_EQ(Game().BSSetting().Dat_GainAdjustIdx.Val(), 21);
  Game().BSSetting().ScoreMin.SetVal(2000);
  Game().IsMainProcessPause = true;

  Dive();
  EXPECT_EQ(Game().BSSetting().ScoreMin.Val(), 2000);
  EXPECT_EQ(Game().BSSetting().GetScoreMin(), 1000);
  EXPECT_FALSE(Game().IsMainProcessPause);
  EXPECT_FALSE(GameMain::IsEditorShutdown());
}

TEST_F(FishingSettings, AChoiceThatIsNoneTakesItsDefault) {
  Dive();
  for (const char* choice :
       {"GameDifficult_", "ArenaType_", "OutBountyType_", "GunLayoutType_", "LaguageUsing"})
    PersistentData<int>(choice).SetVal(77);
  Dive();
  const BackStageSetting& kept = Game().BSSetting();
  EXPECT_EQ(std::tuple(kept.GameDifficult_.Val(), kept.ArenaType_.Val(), kept.GunLayoutType_.Val()),
            std::tuple(GameDifficult::Easy, ArenaType::Small, GunLayoutType::L1));
  EXPECT_EQ(Game().GetState(), GameMain::State::Normal);
}

TEST(GunLayout, SaysSeatsScreensAndBoards) {
  using enum GunLayoutType;
  const std::pair<GunLayoutType, std::tuple<int, int, bool, bool>> cases[] = {
      {L1, {1, 1, false, true}},     {W10, {10, 1, false, true}},     {S_L6S, {6, 2, false, false}},
      {S_W8D, {8, 2, false, true}},  {S_W20S, {20, 2, false, false}}, {L_L2S, {2, 2, true, false}},
      {L_W10D, {10, 2, true, true}}, {L_W16S, {16, 2, true, false}}};
  for (auto& [type, expected] : cases) {
    const GunLayout layout = GunLayout::Of(type);
    EXPECT_EQ(std::tuple(layout.seats, layout.screens, layout.isScreenNet, layout.isSingleControlBoard),
              expected);
  }
}

}  // namespace

}  // namespace tidewheel::fishing
