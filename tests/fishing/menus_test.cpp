#include "engine/controls/input.h"
#include "fishing/game/scene_bg_manager.h"
#include "fishing/menus/menu_hub.h"
#include "fishing/menus/player_records.h"
#include "fishing/menus/scene_select.h"
#include "fishing/menus/simple_windows.h"
#include "fishing/touch/fire_controls.h"
#include "fishing/touch/knobs.h"
#include "tests/fishing/sea.h"

namespace tidewheel::fishing {

namespace {

TEST(FireScore, StepsRoundAndRound) {
  for (auto [from, up, down] : {std::tuple(1, 2, 1000),
                                {9, 10, 8},
                                {10, 20, 9},
                                {95, 105, 85},
                                {100, 200, 90},
                                {150, 250, 50},
                                {1000, 1, 900}}) {
    EXPECT_EQ(UpFire::After(from), up);
    EXPECT_EQ(DownFire::After(from), down);
  }
}

class FishingMenus : public SeaTest {
 protected:
  static std::string Key(const std::string& name, int x, const std::string& more = "") {
    return fmt::format(
        R"({{"name": "{}", "at": [{}, 0], "size": [90, 90], "Image": {{}}, "Button": {{}}{}}})", name, x,
        more);
  }
  static std::string Within(const std::string& name, const std::string& children) {
    return fmt::format(R"({{"name": "{}", "children": [{}]}})", name, children);
  }
  // Gives the field that names it.
  std::string Window(const std::string& field, const std::string& children) {
    WriteContent("test/" + field + ".template.json",
                 fmt::format(R"({{"name": "{}", "Canvas": {{}}, "children": [{}]}})", field, children));
    return fmt::format(R"("Prefab_{0}": "@test/{0}")", field);
  }
  void DiveWith(const std::string& components) {
    Dive(R"(, {"name": "Menus", "fishing.Moudle_main": {)" + Window("Black", "") + "}, " + components + "}");
  }
};

TEST_F(FishingMenus, HelpLeadsThroughItsPagesWhileTheGunRests) {
  std::string fields = Window("HelpUI", Within("button", Key("fanhui", -100) + "," + Key("baike", 0) + "," +
                                                             Key("jiaocheng", 100))) +
                       "," + Window("BaikeUI", Within("button", Key("fanhui", 0)));
  for (int page = 1; page <= 4; ++page)
    fields += "," + Window("Tutorial" + std::to_string(page), Key("next", 0));
  DiveWith(R"("fishing.Moudle_Help": {)" + fields + "}");
  Moudle_main& hub = Moudle_main::Singlton();
  int backToStart = 0;
  Subscription counting = hub.EvtBackStart.Subscribe([&] { ++backToStart; });

  for (int state : {0, 1}) {
    hub.iState = state;
    hub.Open(hub.EvtHelp);
    for (const char* key : {"baike", "BaikeUI/button/fanhui", "jiaocheng", "Tutorial1/next", "Tutorial2/next",
                            "Tutorial3/next", "Tutorial4/next"}) {
      EXPECT_TRUE(Find("Black"));
      EXPECT_FALSE(Game().IsPlayable());
      Tap(key);
    }
    EXPECT_FALSE(Find("Black"));
    EXPECT_TRUE(Game().IsPlayable());
    EXPECT_EQ(backToStart, 1);
  }
}

TEST_F(FishingMenus, TheFirstRunCountsTheScoreAndCupsShowWhatWasEarned) {
  std::string cups;
  for (int cup = 1; cup <= PlayerRecords::cups; ++cup)
    cups += (cup > 1 ? "," : "") +
            Within("Cup" + std::to_string(cup), R"json({"name": "cup(y)", "active": false})json");
  const std::string window =
      Window("Achievement", Key("fanhui", 0) + "," +
                                Within("scrollinglist", Within("ScrollableArea", Within("获得成就", cups))));
  Dive();  // leaves a score of 1000
  DiveWith(R"("fishing.Moudle_FileRead": {}, "fishing.Module_Achievement": {)" + window + "}");
  EXPECT_EQ(PlayerRecords::GameID.Val(), 4294967295u);
  PersistentStore().SetInteger("Fishingv1_NotLuck20", 1);
  Moudle_main::Singlton().EvtAchievement.Raise();
  std::vector<int> lit;
  for (int cup = 1; cup <= PlayerRecords::cups; ++cup) {
    if (Find(fmt::format("Cup{}/cup(y)", cup))) lit.push_back(cup);
  }
  EXPECT_THAT(lit, testing::ElementsAre(7, 15, 16));
}

TEST_F(FishingMenus, GroundsUnlockWithLevelAndCatches) {
  const std::string looks = R"(, "children": [{"name": "up", "Image": {}}, {"name": "down", "Image": {}}])";
  const std::vector<std::string> names{"北海渔场", "北海道渔场", "秘鲁渔场", "纽芬兰渔场"};
  std::string grounds;
  for (int i = 0; i < 4; ++i) grounds += (i ? "," : "") + Key(names[i], 100 * i, looks);
  DiveWith(R"("fishing.Module_SceneSelect": {)" + Window("Selcet", grounds) + "}");
  Pass(1);
  PlayerRecords::GameLevel.SetVal(10);
  PlayerRecords::GameFishSum.SetVal(3000);
  First<Module_SceneSelect>().Handle_SceneSelect();
  EXPECT_EQ(Find("秘鲁渔场/up")->Get<Graphic>()->GetColor(), (Color{0.2f, 0.2f, 0.2f}));
  for (int ground : {1, 3, 0}) {
    Tap(names[ground]);
    EXPECT_EQ(Game().SceneBGMgr->CurrentBGIdx, ground);
  }
  EXPECT_EQ(All<Player>().size(), 1);
}

TEST_F(FishingMenus, ASwitchTurnsItsOwnVolumeAndRemembers) {
  const std::string knob =
      R"(, {"name": "Screen", "Canvas": {}, "children": [{"name": "Knob", "size": [60, 60], "Image": {}, "fishing.btn_move": {"btnID": 1}}]})";
  Dive(knob);
  Tap("Knob");
  EXPECT_EQ(Game().BSSetting().Dat_BGMVolum.Val(), 0);
  EXPECT_EQ(Game().BSSetting().Dat_SoundVolum.Val(), 1);
  Dive(knob);
  EXPECT_EQ(Find("Knob")->LocalPosition().x, 35);
  Tap("Knob");
  Pass(0.2);
  EXPECT_EQ(Find("Knob")->LocalPosition().x, 125);
  EXPECT_EQ(Game().BSSetting().Dat_BGMVolum.Val(), 1);
}

TEST_F(FishingMenus, AJoystickStopsAtItsCircleAndSpringsBack) {
  Dive(
      R"(, {"name": "Screen", "Canvas": {}, "children": [{"name": "Stick", "size": [60, 60], "Image": {}, "fishing.UI_DirectController": {"CircleRadius": 50}}]})");
  const UI_DirectController& stick = First<UI_DirectController>();
  Vector2 farthest;
  auto watching = Loop::Get().Add(Phase::Update, [&] {
    if (stick.Direction().Length() > farthest.Length()) farthest = stick.Direction();
  });
  Do(R"({"do": "drag", "on": {"path": "Stick"}, "to": [790, 360]})");
  EXPECT_NEAR(farthest.x, 50, 0.01);
  EXPECT_EQ(stick.Strength(), 0);
  EXPECT_EQ(stick.GetObject().LocalPosition(), Vector3());
}

TEST_F(FishingMenus, TheBackKeyAsksAndNoBringsTheStartScreenBack) {
  DiveWith(
      R"("fishing.Moudle_MainStart": {"go_start": "Start", "go_Quit": "Quit"}, "children": [{"name": "Start"}, {"name": "Quit", "active": false}])");
  auto shown = [&] {
    return fmt::format("{}{}{}", Find("Start") ? "start" : "", Find("Quit") ? "quit" : "",
                       Find("Black") ? " black" : "");
  };
  for (const char* after : {"start", ""}) {
    for (auto type : {InputEvent::Type::KeyDown, InputEvent::Type::KeyUp})
      Input::Get().Handle({.type = type, .key = KeyCode::Escape});
    Pass(0.1);
    EXPECT_EQ(shown(), "quit black");
    First<Moudle_MainStart>().NO_Click();
    EXPECT_EQ(shown(), after);
    First<Moudle_MainStart>().start_Click();
  }
}

}  // namespace

}  // namespace tidewheel::fishing
