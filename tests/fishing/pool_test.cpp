#include "tests/fishing/sea.h"

namespace tidewheel::fishing {

namespace {

using FishingPool = SeaTest;

TEST_F(FishingPool, KeepsElevenHandsOutTheLatestAndShrinks) {
  Dive();
  const Object& prefab = *Kind("sprat").Prefab_GoAniSwim;
  std::vector<Ref<Object>> copies;
  for (int i = 0; i < 12; ++i) copies.push_back(Pool_GameObj::GetObj(prefab, nullptr));
  auto left = [&] { return std::ranges::count_if(copies, [](auto& copy) { return !!copy; }); };
  for (auto& copy : copies) EXPECT_TRUE(Pool_GameObj::RecycleGO(*copy));
  EXPECT_FALSE(Pool_GameObj::RecycleGO(*copies[0])) << "it would be handed out twice";
  Pass(0.1);
  EXPECT_EQ(left(), 11);

  copies[10]->DestroyNow();
  EXPECT_EQ(copies[9], &Pool_GameObj::GetObj(prefab, nullptr));
  EXPECT_TRUE(copies[9]->IsActiveInTree());
  Pass(4);
  EXPECT_EQ(left(), 6);
  Pass(6);
  EXPECT_EQ(left(), 1);
}

}  // namespace

}  // namespace tidewheel::fishing
