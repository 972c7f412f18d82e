/*
 * Plays through what a whole cabinet does around the sea: seats and layouts, control boards, coins
 * and tickets, the operator's menus, the encrypted config and the boot screens. Most tests switch
 * the cabinet on, act through the simulated board and then read scores, accounts and texts from
 * the screen. Settings outlast a further SwitchOn within a test, which is how restarts are tried.
 * The power cut test instead runs the game as a process of its own and kills it.
 */
#include "app/proofreader.h"
#include "core/data/cipher.h"
#include "fishing/effects/blinking.h"
#include "fishing/effects/coin_stacks.h"
#include "fishing/table/boot_screens.h"
#include "tests/app/game.h"
#include "tests/fishing/cabinet.h"

namespace tidewheel::fishing {
namespace {

using testing::ElementsAre, testing::HasSubstr;

class ArcadeTable : public CabinetTest {
 protected:
  // Another key makes a file that the cabinet can't decrypt, which the test of spoiled configs
  // needs.
  static std::string Config(const std::string& xml, const char* key = "sample cabinet, set your own key") {
    return core::Encrypt(xml, key, "and your own iv.");
  }
  // The file takes effect at the next SwitchOn, so write it before that call.
  void WriteConfig(const std::string& bytes) { Get<AppFolders>().data.Write("config", bytes); }
};

TEST_F(ArcadeTable, EveryLayoutHasItsSeatsInsideTheirScreens) {
  SwitchOn();
  for (size_t number = 0; number < 32; ++number) {
    SCOPED_TRACE(number);
    const GunLayout layout = GunLayout::Of(static_cast<GunLayoutType>(number));
    const Object& set = *Game().Prefab_PlayerCreatorSet.at(number);
    // The prefabs are found by number, so their order must be that of the enum.
    ASSERT_EQ(set.Name(), boost::describe::enum_to_string(static_cast<GunLayoutType>(number), ""));
    ASSERT_EQ(set.Children().size(), layout.seats);
    int left = 0, upper = 0;
    for (const Object* seat : set.Children()) {
      const Vector3 at = seat->Position();
      left += at.x < 0;
      upper += at.y > 0;
      // Folds both screens onto one that is centred on 0: a seat at x = -900 or 900 becomes 217.
      const Vector2 onScreen{layout.screens == 2 ? std::abs(at.x) - 683 : at.x, at.y};
      // The negative growth asks for a margin of 40 units inside the edge.
      EXPECT_TRUE(Grown(Defines::WorldDimensionUnit, -40).Contains(onScreen));
      // Guns point inwards: a seat below the middle must face up and one above it down, so the
      // product is negative.
      EXPECT_LT(seat->Up().y * at.y, 0);
    }
    if (layout.screens == 2) EXPECT_EQ(left, layout.seats / 2);
    // Exactly the layouts with a W in their name have seats in the upper half.
    EXPECT_EQ(upper > 0, set.Name().find('W') != std::string::npos);
  }
}

TEST_F(ArcadeTable, PilesOfCoinsCanBeReadAtEverySeat) {
  for (GunLayoutType layout :
       {GunLayoutType::L4, GunLayoutType::W10, GunLayoutType::L_W14S, GunLayoutType::S_W20S}) {
    SwitchOn(layout);
    for (CoinStackManager* piles : All<CoinStackManager>()) {
      for (int64_t amount : {800, 21500}) piles->RequestViewOneStack(amount, 100, 1000);
    }
    Pass(0.9);
    // Each player's piles got two requests, and both amounts must still be showing.
    EXPECT_EQ(Count<Text>("Amount"), 2 * Game().Players().size());
    EXPECT_THAT(app::Proofread(), testing::IsEmpty());
  }
}

TEST_F(ArcadeTable, ShotsAndCoinsPassBehindThePrize) {
  SwitchOn();
  Board().Handle({.coins = 5});
  Catch("shark");
  ASSERT_TRUE(Comes("PrizePanel", 3));
  Pass(0.3);
  FireOnce();
  const float prize = Find("PrizePanel/Amount")->Position().z;
  // A smaller z lies nearer to the viewer. Coins must stay more than 10 units behind the prize.
  for (const Bullet* bullet : All<Bullet>()) EXPECT_LT(prize, bullet->GetObject().Position().z);
  for (const FlyingCoin* coin : All<FlyingCoin>()) EXPECT_LT(prize, coin->GetObject().Position().z - 10);
}

TEST_F(ArcadeTable, CoinsKeysAndLampsBelongToTheSeatOfTheirController) {
  SwitchOn(GunLayoutType::S_L6S);
  EXPECT_EQ(Input::Get().GetDisplay().Width(), 1708);
  Player& fourth = *Game().Players()[3];
  Setting().LaguageUsing.SetVal(Language::En);
  // Slot 10 is the fourth seat's own. The other three have no open seat, so their coins go to a
  // seat that is there and a hint tells of it, even for slots out of range such as -1 and 20.
  for (auto [slot, seat] : {std::pair(10, 3), {9, 2}, {-1, 0}, {20, 5}}) {
    Board().Handle({.at = slot, .coins = 3});
    Pass(0.1);
    EXPECT_EQ(TextOf(fmt::format("Player{}/UI_CreditBoard/Score", seat)), "30") << slot;
    EXPECT_EQ(TextOf(fmt::format("Player{}/ScoreBack", seat)), slot == 10 ? "" : "30 from a closed seat");
  }
  // Four slots took three coins each, and none may be missing from the account.
  EXPECT_EQ(Setting().His_CoinInsert.Val(), 12);

  Pass(2.5);
  Put("turtle", fourth.GetObject().Position().XY() + Vector2{0, 300});
  Force(1);
  // Slot 3 is not the fourth seat, in spite of its index. Only the press at slot 10 may fire that
  // gun.
  Press(Key::B, 3);
  Press(Key::B, 10);
  ASSERT_TRUE(Until([] { return !Board().IsLit(10, 0); }, 2));
  // The 30 points less 10 for the one shot, plus 200 for the turtle.
  EXPECT_EQ(fourth.Score(), 220);
  EXPECT_TRUE(Board().IsLit(3, 0));
  Pass(1.3);
  EXPECT_TRUE(Board().IsLit(10, 0));
  Board().Handle({.plugged = false});
  // The lamps must come on again after the board returns, without any key being pressed.
  Board().Handle({.plugged = true});
  Pass(2.1);
  for (int lamp : {0, 1}) EXPECT_TRUE(Board().IsLit(12, lamp));
}

TEST_F(ArcadeTable, TheKeyboardWorksOneSeatOrAll) {
  SwitchOn(GunLayoutType::L2);
  std::string heard;
  Subscription listening = Game().EvtInputKey.Subscribe([&](int seat, YorInputKey key, bool isDown) {
    heard += fmt::format("{}{}{} ", seat, isDown ? '+' : '-', boost::describe::enum_to_string(key, ""));
  });
  using enum KeyCode;
  // Takes the events out as it returns them, so each check sees only those of its own keys.
  auto hear = [&](std::initializer_list<KeyCode> keys) {
    Strike(keys);
    return std::exchange(heard, {});
  };
  EXPECT_EQ(hear({K, J}), "0+Fire 0-Fire ");
  // P acts on all seats and works as a switch: one stroke holds the fire, the next lets go.
  EXPECT_EQ(hear({P}), "0+Fire 1+Fire ");
  EXPECT_EQ(hear({P}), "0-Fire 1-Fire ");
  // O raises no event itself, but the keys after it act on seat 1 instead of seat 0.
  EXPECT_EQ(hear({O}), "");
  EXPECT_EQ(hear({L, N}), "1+OutBounty 1+BS_Confirm 1-BS_Confirm ");
  EXPECT_EQ(hear({Digit5, RightBracket}), "1+ScoreUp 1-ScoreUp ");
  EXPECT_EQ(Game().Players()[1]->Score(), 110);
  hear({Control, Shift, Equals});
  EXPECT_EQ(Seat().Score(), 10'000);
  EXPECT_EQ(hear({Shift, K}), "0+Advance 1+Advance 0-Advance 1-Advance ");
}

TEST_F(ArcadeTable, AKeyboardPluggedIntoACabinetDoesNothing) {
  // The scene must be written before SwitchOn loads it.
  WriteContent("cabinet/main.scene.json", R"({"template": "cabinet/cabinet",
    "change": {"Table": {"fishing.CabinetInput": {"KeyboardGivesCredit": false}}}})");
  SwitchOn();
  EXPECT_TRUE(Find("Boot"));
  int heard = 0;
  Subscription listening = Game().EvtInputKey.Subscribe([&] { ++heard; });
  using enum KeyCode;
  for (KeyCode key : {J, P, L, RightBracket, N, Digit5, Digit9}) Strike({key});
  Strike({Control, Shift, Equals});
  EXPECT_EQ(heard, 0);
  EXPECT_EQ(Seat().Score(), 0);
  EXPECT_FALSE(Game().IsInBackstage);
  // The board's own key still opens the menus, so only the keyboard is shut out.
  Press(Key::C, 21);
  EXPECT_TRUE(Game().IsInBackstage);
}

TEST_F(ArcadeTable, AKeyLetGoInTheOperatorsMenusWasPressedBriefly) {
  SwitchOn();
  Press(Key::C, 21);
  Pass(2.8);
  // The key goes down just before the menus open and comes up while they are there. The 100 points
  // show that the release still arrived and ended a short press.
  Board().Handle({.press = Key::D});
  ASSERT_TRUE(Comes("Backstage", 0.5));
  Board().Handle({.release = Key::D});
  Pass(1);
  EXPECT_EQ(Seat().Score(), 100);
}

TEST_F(ArcadeTable, TheOperatorGetsInAfterTheLastBulletAndNothingGoesOn) {
  SwitchOn();
  Board().Handle({.coins = 100, .press = Key::B});
  Pass(0.1);
  Board().Handle({.press = Key::A});
  Press(Key::C, 21);
  const int64_t score = Seat().Score();
  Board().Handle({.coins = 1});
  // Longer than the menus normally take to open, so it is the bullets in flight that hold them
  // back.
  Pass(4);
  EXPECT_TRUE(Find("OperatorNotice"));
  EXPECT_FALSE(Find("Backstage"));
  // Only the coin has changed the score: the fire key is still down but no longer spends anything.
  EXPECT_EQ(Seat().Score(), score + 10);

  for (Bullet* bullet : All<Bullet>()) bullet->SelfDestroy();
  ASSERT_TRUE(Comes("Backstage", 0.1));
  const int64_t gunScore = SeatGun().NeedScore();
  Press(Key::D);
  Pass(1);
  EXPECT_FALSE(Find("OperatorNotice"));
  EXPECT_EQ(Game().GetState(), GameMain::State::BackStage);
  Board().Handle({.coins = 1});
  // The second coin adds its 10 points, while the press of D in the menus adds none.
  EXPECT_EQ(Seat().Score(), score + 20);
  EXPECT_EQ(Setting().His_CoinInsert.Val(), 102);
  EXPECT_EQ(SeatGun().NeedScore(), gunScore);
}

TEST_F(ArcadeTable, AMissingBoardIsToldOnItsScreens) {
  // Layout, board that drops out, and screens that must tell of it. A board that the layout
  // doesn't use, such as 7, gives none, and one that serves both screens gives two.
  for (auto [layout, board, bars] : {std::tuple(GunLayoutType::S_L6S, 1, 1),
                                     {GunLayoutType::S_L6S, 7, 0},
                                     {GunLayoutType::S_L6D, 1, 0},
                                     {GunLayoutType::S_L6D, 0, 2},
                                     {GunLayoutType::S_W12S, 1, 2}}) {
    SwitchOn(layout);
    Setting().LaguageUsing.SetVal(Language::En);
    Board().Handle({.at = board, .connected = false});
    Pass(1.1);
    EXPECT_EQ(Count<Text>("Words"), bars);
    // Boards count from 0 in the code and from 1 on the screen, so board 1 is told as 2.
    EXPECT_EQ(Shows(fmt::format("Control board {} is not connected", board + 1)), bars > 0);
    // 683 is the middle of the right screen, the one whose board is gone.
    if (bars == 1) EXPECT_EQ(Find("BoardError")->Position().x, 683);
    Board().Handle({.at = board, .connected = true});
    EXPECT_TRUE(Goes("BoardError", 1.1));
  }
}

TEST_F(ArcadeTable, ABoardThatIsMissingFromTheStartIsToldToo) {
  // The board is absent before the game begins, so no unplugging during play can announce it.
  WriteContent("cabinet/main.scene.json", R"({"template": "cabinet/cabinet",
    "change": {"ControlBoard": {"cabinet.SimulatedControlBoard": {"isPlugged": false}}}})");
  SwitchOn();
  EXPECT_TRUE(Comes("BoardError", 1.1));
  Board().Handle({.plugged = true});
  EXPECT_TRUE(Goes("BoardError", 1.1));
}

TEST_F(ArcadeTable, ABoardThatGoesWhileTheMenusAreOpenIsToldBesideTheirTitle) {
  SwitchOn();
  Press(Key::C, 21);
  Board().Handle({.connected = false});
  EXPECT_TRUE(Comes("BoardError", 1.1));
  EXPECT_TRUE(Find("OperatorNotice"));
  EXPECT_GT(Find("BoardError")->LocalPosition().y, 300) << "and not over the notice before them";
  Board().Handle({.connected = true});
  EXPECT_TRUE(Goes("BoardError", 1.1));
  ASSERT_TRUE(Comes("MainMenu", 4));
  Board().Handle({.plugged = false});
  EXPECT_TRUE(Comes("BoardError", 1.1));
  EXPECT_THAT(app::Proofread(), testing::IsEmpty());
}

TEST_F(ArcadeTable, ACoinIsOnlyBookedWhenItIsOut) {
  SwitchOn();
  // Two coins make 20 points, but the hopper holds a single coin to pay out.
  Board().Handle({.coins = 2, .hopper = 1});
  Press(Key::F);
  Pass(0.5);
  EXPECT_EQ(Seat().Score(), 10);
  Press(Key::F);
  Press(Key::B);  // would spend what is being paid
  // With the half second above this comes just short of ten seconds, after which the payout is
  // given up.
  Pass(9.5);
  EXPECT_FALSE(Find("PayoutError"));
  EXPECT_TRUE(Comes("PayoutError", 0.6));
  // The failed payout costs nothing: one coin was paid, and two in less one out leave a gain of 1.
  EXPECT_EQ(Seat().Score(), 10);
  EXPECT_EQ(Setting().His_CoinOut.Val(), 1);
  EXPECT_EQ(Setting().His_GainCurrent.Val(), 1);
  EXPECT_TRUE(Goes("PayoutError", 5.1));
}

TEST_F(ArcadeTable, TicketsAreBookedAsCoinsOnceAndNeverFree) {
  SwitchOn();
  Setting().OutBountyType_.SetVal(OutBountyType::OutTicketButtom);
  Setting().TicketOutFragment.SetVal(6);
  Setting().CoinTicketRatio_Ticket.SetVal(2);
  Board().Handle({.coins = 10});
  // At two tickets a coin, each costs 5 points. The first makes the fragment 7, which books three
  // coins (gain 10 - 3 = 7) and leaves 1. The second completes one more coin, and the third only
  // starts the next.
  for (auto [score, gain, fragment] : {std::tuple(95, 7, 1), {90, 6, 0}, {85, 6, 1}}) {
    Press(Key::F);
    Pass(0.3);
    EXPECT_EQ(std::tuple(Seat().Score(), Setting().His_GainTotal.Val(), Setting().TicketOutFragment.Val()),
              std::tuple(score, gain, fragment));
  }
  // Ten points shared among eleven tickets come to 0 in whole numbers. Such a ticket would be
  // free, so it is refused with an error and the count stays at 3.
  Setting().CoinTicketRatio_Ticket.SetVal(11);
  Press(Key::F);
  Pass(0.3);
  EXPECT_EQ(Setting().His_TicketOut.Val(), 3);
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("nothing is paid out")));
}

TEST_F(ArcadeTable, AWonScoreIsPaidAtOnceAlsoAfterAJamOrARestart) {
  SwitchOn();
  Setting().OutBountyType_.SetVal(OutBountyType::OutCoinImmediate);
  Board().Handle({.hopper = 2});
  Seat().GainScore(55);
  Pass(55);
  // The two coins in the hopper paid 20 of the 55 points before it ran empty.
  EXPECT_EQ(Setting().Dat_PlayersScoreWon[0].Val(), 35);
  EXPECT_EQ(Count<Text>("Words"), 1);
  Board().Handle({.hopper = 1});
  EXPECT_TRUE(Goes("PayoutError", 30));
  SwitchOn();
  Pass(1);
  // Five whole coins make 50 points. The last 5 are too few for a coin and stay on the account.
  EXPECT_EQ(Setting().Dat_PlayersScoreWon[0].Val(), 5);
  EXPECT_EQ(Setting().His_CoinOut.Val(), 5);
}

TEST_F(ArcadeTable, APowerCutLosesNoCoinAndPaysNoneTwice) {
  const TemporaryFolder disk;
  // Each round is a new process on the same data folder. The last one does nothing and must still
  // find 20 points, so the paid coin neither returns nor goes out again.
  for (auto [deed, score] : {std::pair(R"("coins": 3)", 30), {R"("press": "F")", 20}, {"", 20}}) {
    app::Game game({"--cabinet", "--clock", "fast", "--data", disk.path, "--scene", "cabinet/main"});
    game.Do(R"({"do": "advance", "seconds": 0.2})");
    game.Do(fmt::format(R"({{"do": "phone", "set": "control_board", "to": {{{}}}}})", deed));
    const Json shown = game.Do(fmt::format(
        R"({{"do": "wait", "for": {{"path": "Player0/UI_CreditBoard/Score", "text": "{}"}}, "seconds": 0.5}})",
        score));
    EXPECT_EQ(shown["ok"], Json(true)) << deed;
    game.Do(R"({"do": "advance", "seconds": 0.02})");  // to the end of the frame
    // SIGKILL can't be caught, so only what was already written to disk survives.
    game.Signal(SIGKILL);
  }
  EXPECT_FALSE(AppFolders::Find(disk.path).data.Has("server"));
  Loop loop;
  const Preferences kept(AppFolders::Find(disk.path).data);
  for (auto [account, coins] : {std::pair("CoinInsert", "3"), {"CoinOut", "1"}, {"GainTotal", "2"}})
    EXPECT_EQ(kept.GetText(std::string("Fishingv1_His_") + account), coins);
}

TEST_F(ArcadeTable, WhatIsInFlightWhenThePowerGoesIsGivenBackOnce) {
  SwitchOn();
  Setting().Dat_PlayersScore[0].SetVal(100);
  FireOnce();
  EXPECT_EQ(Seat().Score(), 90);
  // The first restart returns the 10 points of the lost shot and says so. The second must find
  // nothing left to return.
  for (const char* told : {"10 back for bullets", ""}) {
    SwitchOn();
    Pass(0.1);
    EXPECT_EQ(Seat().Score(), 100);
    EXPECT_EQ(TextOf("Player0/ScoreBack"), told);
  }

  // An older version has kept a sum that nobody ever lost.
  Get<Preferences>().Delete("Fishingv1_BulletScoreIsExact");
  // Without the deleted entry this sum must not be trusted: the score stays 100 and doesn't become
  // 12,100.
  Setting().Dat_PlayersBulletScore[0].SetVal(12'000);
  SwitchOn();
  EXPECT_EQ(Seat().Score(), 100);
}

TEST_F(ArcadeTable, TheOperatorsNumberStaysUntilTheConfigNamesAnother) {
  SwitchOn();
  WriteConfig(Config(R"(<GameConfig><A IDLine="6" IDTable="1234"/><B IDLine="7"/></GameConfig>)"));
  SwitchOn();
  // B comes after A and wins where both name a value. The table's number stands only in A and is
  // kept.
  EXPECT_EQ(Setting().Dat_IdLine.Val(), 7);
  Setting().Dat_IdLine.SetVal(9);
  SwitchOn();
  // The same file is read again here, but it has named nothing new, so the operator's 9 stays.
  EXPECT_EQ(Setting().Dat_IdLine.Val(), 9);
  WriteConfig(Config(R"(<GameConfig><A IDLine="0"/></GameConfig>)"));
  SwitchOn();
  // Zero is a number like any other. A value that the new file leaves out keeps its old setting.
  EXPECT_EQ(Setting().Dat_IdLine.Val(), 0);
  EXPECT_EQ(Setting().Dat_IdTable.Val(), 1234);
}

TEST_F(ArcadeTable, BothBootScreensShowWhatTheConfigSays) {
  SwitchOn();
  WriteConfig(Config(R"(<GameConfig><A MainVersion="2" SubVersion="1" DifficultFactor="2" GainRatios_Hard="x"
    GainRatios_Easy="0.25" ScoreUpLimit="0"/><B SubVersion="13" IDLine="7" IDTable="1234" DifficultFactor="3"/>
    </GameConfig>)"));
  SwitchOn(GunLayoutType::S_W20S, false);
  EXPECT_EQ(Game().Odds.GainRatio(), 0.5f);
  // The x is no number, so this ratio keeps its default, and a limit of 0 likewise doesn't become
  // the maximum.
  EXPECT_EQ(Game().Odds.GainRatios[2], 0.002f);
  EXPECT_EQ(Game().NumScoreUpMax, 10'000'000);
  Pass(12);
  std::vector<float> places;
  for (GameStartOneScreen* view : First<GameStart>().GetObject().GetAllInChildren<GameStartOneScreen>()) {
    places.push_back(view->GetObject().Position().x);
    // The line is padded to three digits and the table to eight.
    for (auto [path, text] :
         {std::pair("Info/Version", "V2 - 13"), {"Info/Line", "007"}, {"Info/Table", "00001234"}})
      EXPECT_EQ(view->GetObject().FindChild(path)->Get<Text>()->GetText(), text);
  }
  EXPECT_THAT(places, ElementsAre(-683, 683));
  Pass(3.4);
  EXPECT_TRUE(Find("Boot"));
  EXPECT_TRUE(Goes("Boot", 1));
  // No fish may appear while the boot screens are still up.
  EXPECT_EQ(Game().NumFishAlive, 0);
}

TEST_F(ArcadeTable, ASpoiledConfigChangesNothing) {
  const std::string xml = R"(<GameConfig><A MainVersion="2" IDLine="7"/></GameConfig>)";
  SwitchOn();
  // In turn: ciphertext cut short, a wrong key, XML cut inside its last closing tag, and a wrong
  // root element. The third still has a complete A, yet nothing of it may be applied.
  for (const std::string& file : {Config(xml).substr(0, 40), Config(xml, "the key of another cabinet's too"),
                                  Config(xml.substr(0, 48)), Config(R"(<Other><A IDLine="7"/></Other>)")}) {
    WriteConfig(file);
    SwitchOn();
    EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("[CongfigSetter]")));
    EXPECT_EQ(Game().MainVersion, 211);
    EXPECT_EQ(Setting().Dat_IdLine.Val(), 388);
    EXPECT_EQ(Game().GetState(), GameMain::State::Normal);
  }
}

TEST_F(ArcadeTable, AHintComesInTheOperatorsLanguageAndGoes) {
  SwitchOn();
  Setting().LaguageUsing.SetVal(Language::Cn);
  Game().EvtBulletScoreStartRecover.Raise(1, 500);
  Press(Key::C, 21);
  EXPECT_EQ(TextOf("Player1/ScoreBack"), "返还子弹分 500");
  Setting().LaguageUsing.SetVal(Language::En);
  // The notice is already on the screen and must change its words in place.
  Game().EvtLanguageChange.Raise(Language::En);
  EXPECT_THAT(TextOf("OperatorNotice/Words"), HasSubstr("operator"));
  // The hint stays for about ten seconds, so it is still there now and gone half a second later.
  Pass(9.4);
  EXPECT_TRUE(Find("ScoreBack"));
  EXPECT_TRUE(Goes("ScoreBack", 0.5));
}

TEST_F(ArcadeTable, AFlashStopsShownOrEndsWithItsObject) {
  SwitchOn();
  const Ref<Text> text = World::Get().Make("Flashing").Add<Text>();
  auto& flash = text->GetObject().Add<Ef_RendererFlash>();
  flash.IntervalFlash = 0.5f;
  flash.AutoDestroy = true;
  flash.StartFlash();
  // The second start must not add a second rhythm: at 0.7 seconds the text has gone off once, at
  // 0.5, and is still off.
  flash.StartFlash();
  Pass(0.7);
  EXPECT_FALSE(text->IsOn());
  flash.StopFlash();
  // Stopped while hidden, the text must come back and then stay on for the whole two seconds.
  EXPECT_FALSE(Until([&] { return !text->IsOn(); }, 2));
  flash.StartFlash();
  Pass(10.9);
  // AutoDestroy ends the object itself, somewhere between 10.9 and 11.5 seconds after the last
  // start.
  EXPECT_TRUE(text);
  Pass(0.6);
  EXPECT_FALSE(text);
}

}  // namespace
}  // namespace tidewheel::fishing
