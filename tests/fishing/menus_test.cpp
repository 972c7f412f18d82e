/*
 * Puts small menus together from JSON and works them by taps, keys and drags as a player would.
 * Window writes a menu to the test content and returns the field that refers to it, and DiveWith
 * starts the sea with such fields beside the hub, Moudle_main, so a window has to be written
 * before the dive. Then a case raises an event of the hub, taps objects by name or path and looks
 * at what is shown or stored. The cases with a server get their packets over a real connection.
 */
#include "engine/controls/touch/input.h"
#include "fishing/game/scene_bg_manager.h"
#include "fishing/menus/coin_windows.h"
#include "fishing/menus/menu_hub.h"
#include "fishing/menus/player_records.h"
#include "fishing/menus/rank_window.h"
#include "fishing/menus/scene_select.h"
#include "fishing/menus/simple_windows.h"
#include "fishing/touch/fire_controls.h"
#include "fishing/touch/knobs.h"
#include "tests/fishing/sea.h"
#include "tests/net/peer.h"

namespace tidewheel::fishing {

namespace {

// Up adds 1 below 10, 10 below 100 and 100 from there; 1000 goes round to 1. Down takes the
// smaller step at 10 and 100 themselves, so 100 gives 90, while 150 gives 50, and 1 goes round to
// 1000.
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
  // A button 90 wide, so neighbours 100 apart don't overlap. What more holds goes behind the last
  // field and has to begin with a comma. Doubled braces are fmt's way to print one.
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
  // A comma stands before components, so it must hold at least one field; it may also bring the
  // children of the hub's object.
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
    // The path tells this fanhui from the one in HelpUI. It leads back to the help, where
    // jiaocheng opens the four pages; the last next closes everything.
    for (const char* key : {"baike", "BaikeUI/button/fanhui", "jiaocheng", "Tutorial1/next", "Tutorial2/next",
                            "Tutorial3/next", "Tutorial4/next"}) {
      EXPECT_TRUE(Find("Black"));
      EXPECT_FALSE(Game().IsPlayable());
      Tap(key);
    }
    EXPECT_FALSE(Find("Black"));
    EXPECT_TRUE(Game().IsPlayable());
    // Raised in state 0 and not in state 1, so the count stays at 1 after both rounds.
    EXPECT_EQ(backToStart, 1);
  }
}

// With a fishing server at the other end of a real line.
class FishingMenusWithAServer : public FishingMenus {
 protected:
  void DiveAndConnect(const std::string& components) {
    DiveWith(R"("fishing.Moudle_FileRead": {}, "fishing.ServerNews": {}, )" + components);
    _client = MakeOwned<net::QelClient>();
    _packager = MakeOwned<net::Packager>(*_client);
    First<ServerNews>().Listen(*_packager);
    Await(_client->ConnectAsync("127.0.0.1", _peer.port));
    _peer.Accept();
  }
  // The server sends back what it was sent.
  template <class Packet>
  void Hear(const Packet& packet) {
    bool hasCome = false;
    Subscription waiting = _packager->EveryPacket().Subscribe([&] { hasCome = true; });
    // Sent by the client though it is a server's packet, so the bytes that come back were coded by
    // the same Packager that reads them.
    _packager->Send(packet);
    _peer.Send(_peer.Receive());
    // Update is called by hand in turn with short sleeps, for ten seconds or a little more before
    // the wait fails.
    for (int tries = 0; !hasCome && tries < 10'000; ++tries) {
      usleep(1000);
      _client->Update();
    }
    // A failed ASSERT leaves just Hear; the case that called it goes on.
    ASSERT_TRUE(hasCome);
  }

 private:
  // Members go in reverse order: first the packager, which is built on the client, then the
  // client, then the peer.
  net::Peer _peer;
  Owned<net::QelClient> _client;
  Owned<net::Packager> _packager;
};

TEST_F(FishingMenusWithAServer, RanksStandAboutThePlayersOwn) {
  const std::vector<std::string> places{"第一", "第二", "第三", "第四", "第五"};
  auto label = [](const std::string& name) {
    return R"({"name": ")" + name + R"(", "Text": {"takesPointer": false}})";
  };
  std::string rows;
  for (const std::string& place : places)
    rows += (rows.empty() ? "" : ",") +
            Within(place, label("排名") + "," + label("分数") + "," + label("玩家名"));
  const std::string panel =
      R"({"name": "改名字", "active": false, "children": [)" + Key("确定", 200) + "," + Key("fanhui", 300) +
      "," + label("玩家名") +
      R"(, {"template": "account/people/field", "name": "Field", "at": [0, 200], "fishing.NameChange": {}}]})";
  DiveAndConnect(R"("fishing.Module_Rank": {"News": ".", )" +
                 Window("Rank", Within("back2", "") + "," + Within("scrollinglist", rows) + "," +
                                    Within("button", Key("fanhui", -100) + "," + Key("改名", 0)) + "," +
                                    panel) +
                 "}");
  Moudle_main::Singlton().EvtRank.Raise();
  auto column = [&](const std::string& name) {
    std::string texts;
    for (const std::string& place : places) texts += TextOf(place + "/" + name) + ",";
    return texts;
  };
  // The own row stays without a name and moves as the rank does: with rank 7 it is the third of
  // five, with 1 the first, where A and B have no place, with 2 the second. Rank 0 shows no
  // numbers. The last value is the height of back2, which goes with the own row.
  for (auto [rank, numbers, names, bar] : {std::tuple{7u, "5,6,7,8,9,", "A,B,,D,E,", -167},
                                           {0, ",,,,,", "A,B,,D,E,", -167},
                                           {1, "1,2,3,,,", ",D,E,,,", -31},
                                           {2, "1,2,3,4,,", "B,,D,E,,", -103}}) {
    Hear(net::SC_ResponRank{rank, "Me", "A", "B", "D", "E", 50, 40, 20, 10});
    EXPECT_EQ(column("排名"), numbers);
    EXPECT_EQ(column("玩家名"), names);
    EXPECT_EQ(Find("back2")->LocalPosition().y, bar);
  }
  // From the last packet, rank 2. The own 1000 isn't in it: the packet holds just the scores of
  // the four neighbours.
  EXPECT_EQ(column("分数"), "40,1000,20,10,,");

  Tap("改名");
  Type("Field", "珊瑚炮手abcd");
  Pass(2);
  // The label cuts the name to six characters, with or without a caret behind them, while the
  // request below holds all eight.
  EXPECT_THAT(TextOf("改名字/玩家名"), testing::AnyOf("珊瑚炮手ab", "珊瑚炮手ab|"));
  Tap("确定");
  EXPECT_EQ(First<Module_Rank>().reqChangeName.Name, "珊瑚炮手abcd");
  Hear(net::SC_RequestChangeNameResp{true});
  EXPECT_EQ(column("玩家名"), "B,Me,D,E,,");
  EXPECT_FALSE(Find("改名字") || Find("button/改名"));
}

TEST_F(FishingMenusWithAServer, ADailyRewardIsPaidOnce) {
  DiveAndConnect(R"("fishing.Module_Registration": {"News": ".", )" +
                 Window("Registration", Within("Sprite", "") + "," + Within("button", Key("queding", 0))) +
                 "}");
  auto collect = [this] {
    const int64_t before = Seat().Score();
    Moudle_main::Singlton().EvtEveryDayReward.Raise();
    Tap("queding");
    return Seat().Score() - before;
  };
  First<ServerNews>().bEveryDayReward = true;
  EXPECT_EQ(collect(), 0) << "day 0";
  PlayerRecords::EveryRewardDays.SetVal(6);
  Hear(net::SC_RewardDaily());
  // One packet stands for one reward: 180 from 6 stored days on, nothing at the second try, and 50
  // with the next packet.
  EXPECT_EQ(collect(), 180);
  EXPECT_EQ(collect(), 0);
  Hear(net::SC_RewardDaily());
  EXPECT_EQ(collect(), 50);
  Moudle_main::Singlton().EvtEveryDayReward.Raise();
  EXPECT_EQ(Find("Sprite")->LocalPosition().x, -365);
}

TEST_F(FishingMenus, RechargeNeedsAChoiceAndNoBackdropStaysBehind) {
  std::string keys = Key("fanhui", -300) + "," + Key("确定", -200);
  for (int x = 0; const char* option : {"话费充值", "信用卡充值", "支付宝", "其他支付"})
    keys += "," + Key(option, x += 120);
  DiveWith(R"("fishing.shop": {}, "fishing.Module_Recharge": {)" + Window("Recharge", keys) + "}");
  Moudle_main::Singlton().Open(Moudle_main::Singlton().EvtRecharge);
  // The first tap comes before any choice and must not close the window, or the next taps would
  // find no option. Of two choices the later counts.
  for (const char* key : {"确定", "话费充值", "其他支付"}) Tap(key);
  Pass(0.3);
  EXPECT_EQ(Find("话费充值")->LocalScale().x, 1);
  EXPECT_FLOAT_EQ(Find("其他支付")->LocalScale().x, 1.2f);
  Tap("确定");
  EXPECT_FALSE(Find("Recharge") || Find("Black"));
}

TEST_F(FishingMenus, ButtonsAndAStickGiveTheKeysOfTheSeat) {
  // One button is bound to three fields, so a tap gives three presses and then three releases.
  Dive(R"(, {"name": "Pad", "Canvas": {}, "children": [
    {"name": "Fire", "at": [300, 0], "size": [90, 90], "Image": {}, "fishing.TouchKey": {}},
    {"name": "Stick", "size": [90, 90], "Image": {}, "fishing.UI_DirectController": {"CircleRadius": 60}}],
    "fishing.MobileController": {"Btn_Fire": "Fire", "Btn_ChangeScore": "Fire", "Btn_UpScore": "Fire", "DirectContrller": "Stick"}})");
  std::string keys;
  Subscription noting = Game().EvtInputKey.Subscribe([&](int, YorInputKey key, bool isDown) {
    keys += fmt::format("{}{} ", isDown ? "+" : "-", boost::describe::enum_to_string(key, ""));
  });
  Tap("Pad/Fire");
  EXPECT_EQ(std::exchange(keys, {}), "+Fire +Advance +ScoreUp -Fire -Advance -ScoreUp ");
  // Points about the middle at (640, 360), with y growing downwards. (740, 370) is 10 low and
  // still counts as right alone; (660, 360) is just 20 away and gives no key.
  for (const char* way : {"[640, 260]", "[740, 370]", "[650, 460]", "[540, 360]", "[660, 360]"}) {
    Do(fmt::format(R"({{"do": "drag", "on": {{"path": "Stick"}}, "to": {}}})", way));
    Pass(0.1);
  }
  EXPECT_EQ(keys, "+Up -Up +Right -Right +Down -Down +Left -Left ");
}

TEST_F(FishingMenus, TheFirstRunCountsTheScoreAndCupsShowWhatWasEarned) {
  std::string cups;
  // The raw string below needs a delimiter of its own, since the name cup(y) ends in a bracket
  // before its quote, which would close a plain one.
  for (int cup = 1; cup <= PlayerRecords::cups; ++cup)
    cups += (cup > 1 ? "," : "") +
            Within("Cup" + std::to_string(cup), R"json({"name": "cup(y)", "active": false})json");
  const std::string window =
      Window("Achievement", Key("fanhui", 0) + "," +
                                Within("scrollinglist", Within("ScrollableArea", Within("获得成就", cups))));
  Dive();
  // Stored between the dives, so that the second one, with the records in it, starts from this
  // score.
  Game().BSSetting().Dat_PlayersScore[0].SetVal(1'000'000);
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
  // Grey means locked. The third ground stays so at these records, while the fourth is open.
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
  // The drag is over when Do returns and the stick is back, so the farthest point has to be caught
  // frame by frame.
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
  // NO brings the start screen back in the first round. start_Click has ended it by the second,
  // where nothing is left to show.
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
