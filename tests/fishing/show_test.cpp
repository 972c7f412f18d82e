#include "engine/ui/graphics/image.h"
#include "fishing/effects/coin_stacks.h"
#include "fishing/effects/menu_motions.h"
#include "fishing/effects/nets.h"
#include "fishing/game/scene_prelude.h"
#include "fishing/shots/bullet_modules.h"
#include "tests/fishing/sea.h"
#include "tests/objects_in_scenes.h"

namespace tidewheel::fishing {

namespace {

using testing::ElementsAre;
using testing::IsEmpty;

class TheShow : public SeaTest {
 protected:
  // Those in sight.
  static std::vector<Object*> Named(const std::string& name, const Object& below = Game().GetObject()) {
    std::vector<Object*> found;
    for (Object* child : below.Children()) {
      if (!child->IsActive()) continue;
      if (child->Name() == name) found.push_back(child);
      std::ranges::copy(Named(name, *child), std::back_inserter(found));
    }
    return found;
  }
  static std::vector<std::string> TextsOf(const std::string& name) {
    std::vector<std::string> texts;
    for (const Object* each : Named(name)) texts.push_back(each->GetInChildren<Text>()->GetText());
    return texts;
  }
  // As "200 red 40".
  static std::vector<std::string> Plates() {
    std::vector<std::string> plates;
    for (const Object* plate : Named("Plate")) {
      const bool isRed = plate->Get<Image>()->GetSprite().name.ends_with("red");
      plates.push_back(fmt::format("{} {} {}", plate->Parent()->Get<Text>()->GetText(),
                                   isRed ? "red" : "green", plate->Size().x));
    }
    return plates;
  }
  // A bullet meets it now, and kills it.
  static void Hit(Fish& fish, int64_t score = 10) {
    const Bullet& prefab = *First<Module_Bullet>().Get_PrefabBullet_Used(SeatGun());
    Bullet& bullet = Module_Bullet::Load(prefab, SeatGun(), score);
    bullet.Fire(Seat(), nullptr, {});
    bullet.GetObject().SetPosition(fish.GetObject().Position());
    Force(1);
    Game().Hits.ProcessHit(bullet, fish);
  }
};

TEST_F(TheShow, TheNumberOfAFishAtTheEdgeIsSeenInWhole) {
  Dive();
  Game().BetUnit = 1000;
  const Rect sea = Game().WorldDimension();
  for (const Vector2 corner :
       {Vector2{sea.x, sea.y}, Vector2{sea.x + sea.width - 1, sea.y + sea.height - 1}}) {
    Hit(Put("turtle", corner));
    Pass(0.1);
    ASSERT_FALSE(Named("Digits").empty());
    for (const Object* digits : Named("Digits")) {
      const Vector2 half = digits->Get<Text>()->WantedSize() * 0.49f, middle = digits->Position().XY();
      EXPECT_TRUE(sea.Contains(middle - half) && sea.Contains(middle + half)) << middle.x << ' ' << middle.y;
    }
    Pass(2);
  }

  const Object& board = *Find("UI_CreditBoard/Board");
  Hit(Put("turtle", board.Position().XY()));
  Pass(0.1);
  ASSERT_FALSE(Named("Digits").empty());
  EXPECT_GT(Named("Digits")[0]->Position().y, board.Position().y + board.Size().y) << "it hides the score";
  Pass(2);

  Seat().GetObject().SetLocalScale({50, 50, 1});  // wider than the sea
  Hit(Put("turtle", {sea.x, sea.y}));
  Pass(0.1);
  ASSERT_FALSE(Named("Digits").empty());
  EXPECT_NEAR(Named("Digits")[0]->Position().x, sea.x + sea.width / 2, 1);
}

TEST_F(TheShow, ACatchBringsANetANumberAndAPile) {
  Dive();
  Game().BetUnit = 1000;
  Hit(Put("turtle", {100, 50}));
  Pass(0.1);
  ASSERT_THAT(TextsOf("Digits"), ElementsAre("200K"));
  EXPECT_GT(Named("Digits")[0]->Position().y, 55);
  Color color = Named("Web").at(0)->Get<Image>()->GetColor(), seats = First<widgets::ColorSet>().Colors[0];
  color.a = seats.a;
  EXPECT_EQ(color, seats);
  EXPECT_THAT(Plates(), IsEmpty()) << "coins pile up first";
  Pass(0.25);
  EXPECT_THAT(Plates(), ElementsAre("200K red 50"));
  EXPECT_EQ(Named("Net").size(), 1u);
  Pass(0.1);
  EXPECT_THAT(Named("Net"), IsEmpty());
}

TEST_F(TheShow, AFourthPileWaitsUntilTheFirstHasFaded) {
  Dive();
  for (int64_t score : {10, 1, 100, 1000}) Hit(Put("turtle"), score);
  for (size_t piles : {1, 2, 3, 3}) {
    Pass(1 / 60.);
    EXPECT_EQ(Named("Stack").size(), piles);
  }
  Pass(1.5);
  EXPECT_THAT(Plates(), ElementsAre("200 red 40", "20 green 30", "2K red 30"));
  Pass(0.9);
  EXPECT_THAT(Plates(), ElementsAre("20 green 30", "2K red 30", "20K green 40"));
  EXPECT_NEAR(Named("Stack")[0]->LocalPosition().x, 0, 0.01);
  EXPECT_NEAR(Named("Stack")[2]->LocalPosition().x, -63.67, 0.01);
  EXPECT_EQ(Named("Plate")[2]->Get<Image>()->GetAlpha(), 1) << "it is the faded one, used again";
}

TEST_F(TheShow, APilesHeightComesFromTheHighestRowThatHasItsScore) {
  Dive();
  auto& stacks = First<CoinStackManager>();
  stacks.CoinStackHeightDatas = {{2, {{1, 4}, {100, 8}}}, {50, {{1000, 30}}}};
  for (auto [odds, score, whole, half] : {std::array{60, 500, 8, 4}, {60, 1000, 30, 15}, {1, 1000, 1, 1}}) {
    stacks.IsHeightStyle = true;
    EXPECT_EQ(stacks.GetCoinStackHeight(odds, score), whole);
    stacks.IsHeightStyle = false;
    EXPECT_EQ(stacks.GetCoinStackHeight(odds, score), half);
  }
}

TEST_F(TheShow, AMachineThatPaysAtOnceShowsWhatItOwes) {
  Dive();
  Game().BSSetting().OutBountyType_.SetVal(OutBountyType::OutCoinImmediate);
  for (int hit = 0; hit < 2; ++hit) Hit(Put("turtle"));
  Pass(1);
  EXPECT_THAT(Plates(), ElementsAre("400 red 40"));
  Seat().WonScore(-400);
  Pass(0.1);
  EXPECT_THAT(Plates(), IsEmpty());
}

TEST_F(TheShow, AScoreBeyondTheTableHasNoNet) {
  Dive();
  Hit(Put("turtle"), 2'000'000);
  EXPECT_THAT(Named("Net"), IsEmpty());
}

TEST_F(TheShow, ThePanelOfAnAreaBombKeepsOthersAway) {
  Dive();
  Put("shark", {200, 0});
  Put("turtle", {-200, 0});
  Hit(Put("mine"));
  Hit(Put("shark"));
  EXPECT_THAT(TextsOf("Digits"), testing::UnorderedElementsAre("600", "200", "600"))
      << "the bomb itself shows none";
  EXPECT_EQ(Named("_tempBGShake").size(), 3u);
  Pass(2);
  EXPECT_THAT(TextsOf("PrizePanel"), ElementsAre("800"));
  EXPECT_THAT(Named("_tempBGShake"), IsEmpty());
  EXPECT_THAT(Named("Blast"), IsEmpty());
  Pass(3);
  Hit(Put("shark"));
  Pass(2);
  EXPECT_THAT(TextsOf("PrizePanel"), ElementsAre("600"));
}

TEST_F(TheShow, LinesReachFromAKingToAtMost21OfItsKind) {
  Dive();
  for (int i = 0; i < 30; ++i) Put("clown", {-300, 200});
  Hit(Put("clown_king", {100, -100}));
  ASSERT_EQ(Named("Bolt").size(), 21u);
  const Object& line = *Named("Bolt")[0];
  EXPECT_LT((line.PointToWorld({0, 128}).XY() - Vector2{-300, 200}).Length(), 1);
  EXPECT_LT((line.PointToWorld({0, -128}).XY() - Vector2{100, -100}).Length(), 1);
  Pass(2.1);
  EXPECT_THAT(Named("Bolt"), IsEmpty());
}

TEST_F(TheShow, ASignStandsWhileTheScoreIsAtItsLimit) {
  Dive();
  for (auto [change, signs] : {std::pair{9'998'999, 0u}, {1, 1}, {5, 1}, {-6, 0}, {1, 1}}) {
    Seat().ChangeScore(change);
    Pass(0.05);
    EXPECT_EQ(Named("ScoreLimit").size(), signs);
  }
}

TEST_F(TheShow, ALookThatIsUsedAgainForgetsItsLastFish) {
  Dive();
  SpriteAnimator& look = Put("orca").AniSprite();
  Put("sprat", {128, 0});
  Pass(0.2);
  EXPECT_TRUE(look.IsPlaying("eat"));
  Pass(0.5);
  EXPECT_TRUE(look.IsPlaying("swim"));

  Game().FishGenerator->KillAllImmediate();
  ASSERT_EQ(&Pool_GameObj::GetObj(*Kind("orca").Prefab_GoAniSwim, nullptr), &look.GetObject());
  look.Play("eat");
  Pass(1);
  EXPECT_FALSE(look.IsPlaying("swim"));
}

TEST_F(TheShow, AThousandHitsLeaveAsManyObjectsAsAHundred) {
  Dive();
  auto objectsAfter = [this](int hits) {
    for (int hit = 0; hit < hits; ++hit) {
      Fish& fish = Put(hit % 50 == 0 ? "shark" : "sprat");
      if (hit % 10 != 0) fish.Odds = 1'000'000'000;
      Hit(fish);
      fish.Clear();
      Pass(0.1);
    }
    Pass(25 + hits / 15.);
    return ObjectsInScenes();
  };
  const int64_t first = objectsAfter(100);
  EXPECT_EQ(objectsAfter(900), first);
}

TEST_F(TheShow, AVisitThatEndsInTheMiddleOfItAllLeavesNothing) {
  Dive();
  Pass(0.1);
  const int64_t atFirst = ObjectsInScenes();
  for (const Ref<ScenePrelude>& prefab : Game().ScenePreludeMgr->Prefab_preludes)
    World::Get().Copy(*prefab, &Game().GetObject()).Go();
  Pass(3);
  for (int hit = 0; hit < 4; ++hit) Hit(Put("shark", {600, 300}));
  Pass(0.2);
  ASSERT_EQ(Named("Stack").size(), 3u);
  ASSERT_THAT(Named("_tempBGShake"), testing::Not(IsEmpty()));
  Dive();
  Pass(0.1);
  EXPECT_EQ(ObjectsInScenes(), atFirst);
  EXPECT_EQ(Game().NumFishAlive, 0);
}

TEST_F(TheShow, MenuItemsEndInTheirPlaceHoweverFastTheyAreToggled) {
  Dive(
      R"(, {"name": "Item", "at": [5, 10], "fishing.Move_UP": {"fupS": 120, "fupTime": 0.3, "fdownS": 20, "fdownTime": 0.1},
             "fishing.Chain_zoom": {"fbigS": 0.2, "fbigTime": 0.3, "fsmallS": 0.1, "fsmallTime": 0.1}})");
  const Object& item = First<Move_UP>().GetObject();
  for (MenuMotion* motion : item.GetAll<MenuMotion>()) motion->Play();
  Pass(0.3);
  EXPECT_NEAR(item.LocalPosition().y, 130, 7);
  for (MenuMotion* motion : item.GetAll<MenuMotion>()) {
    motion->rePlay();
    motion->Play();
  }
  Pass(1.5);
  EXPECT_NEAR(item.LocalPosition().y, 110, 0.01);
  EXPECT_NEAR(item.LocalScale().y, 1.1, 0.001);
}

TEST_F(TheShow, LightsShineOnceAndStayOut) {
  Dive(R"(, {"name": "Lights", "children": [
    {"name": "Burst", "Image": {}, "fishing.Moudle_light": {}},
    {"name": "Sparkle", "Image": {"color": "#ffffff00"}, "fishing.little_light1": {}},
    {"name": "Glow", "Image": {}, "fishing.back_light": {"delayTime": 0}}]})");
  const Object& lights = *World::Get().ActiveScene().Roots().back();
  Pass(0.93);
  for (const Image* light : lights.GetAllInChildren<Image>())
    EXPECT_GT(light->GetAlpha(), 0.5) << light->GetObject().Name();
  Pass(2);
  for (auto [name, angle, scale] : {std::tuple{"Burst", -25, 1.5}, {"Sparkle", -25, 1}, {"Glow", 160, 1.5}}) {
    const Object& light = *lights.FindChild(name);
    EXPECT_EQ(light.Get<Image>()->GetAlpha(), 0) << name;
    EXPECT_NEAR(AngleOf(light.Right().XY()), angle, 0.1) << name;
    EXPECT_NEAR(light.LocalScale().x, scale, 0.01) << name;
  }
}

}  // namespace

}  // namespace tidewheel::fishing
