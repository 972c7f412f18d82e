/*
 * Drives the operator's menus by keys and by time that passes, and reads back texts, the chosen
 * row, sounds and errors. The key strings walk from row to row, so they depend on the order of the
 * rows and on where the cursor stands once a page has closed. The restart tests also put a script
 * in place of the system's program and look at the files that it leaves behind.
 */
#include <filesystem>

#include "app/proofreader.h"
#include "cabinet/records/deferred_writer.h"
#include "engine/platform/folder.h"
#include "engine/platform/speaker.h"
#include "fishing/backstage/accounts.h"
#include "fishing/backstage/reboot.h"
#include "fishing/backstage/selection.h"
#include "tests/fishing/backstage/backstage.h"

namespace tidewheel::fishing {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using OperatorMenu = BackstageTest;

TEST_F(OperatorMenu, LeadsToTheAccountsAndBack) {
  SwitchOn();
  Setting().LaguageUsing.SetVal(Language::En);
  Board().Handle({.coins = 3});
  Press(Key::C, cabinet::IPelkControlIO::operatorPanel);
  // The notice stands for about 3 seconds: it is still there after 2.8, and the menu has to come
  // within 0.3 more.
  Pass(2.8);
  EXPECT_TRUE(Find("OperatorNotice"));
  ASSERT_TRUE(Comes("MainMenu", 0.3));

  Keys("u");
  EXPECT_EQ(Chosen(), "Restart");
  // Up from the first row went round to Restart, so the first d goes round again to the top, the
  // second reaches Books, and y opens it.
  Keys("ddy");
  EXPECT_FALSE(Find("MainMenu"));
  std::vector<std::string> shown;
  for (std::string row :
       {"GainTotal", "GainPrevious", "GainCurrent", "CoinInsert", "CoinOut", "TicketOut", "Table"})
    shown.push_back(TextOf("Accounts/" + row + "/Value"));
  EXPECT_THAT(shown, ElementsAre("3 Coin", "0 Coin", "3 Coin", "3 Coin", "0 Coin", "0 Ticket", "88111111"));

  auto clicks = [&] {
    return std::ranges::count(dynamic_cast<SilentSpeaker&>(App().GetSpeaker()).played, "fishing_key",
                              &SilentSpeaker::Played::sound);
  };
  Pass(1);
  const auto before = clicks();
  // Held for 1.2 seconds, the key clicks three times, so it repeats while it is down. Sounds from
  // before the hold don't matter, as only the difference is compared.
  Hold('d');
  Pass(1.2);
  LetGo('d');
  Pass(1);
  EXPECT_EQ(clicks() - before, 3);

  Keys("y");
  EXPECT_EQ(Chosen(), "Books");
  EXPECT_THAT(TextOf("MainMenu/Info"), HasSubstr("Profits"));
}

TEST_F(OperatorMenu, EachScreenHasACameraOnIt) {
  OpenMenus();
  EXPECT_FALSE(Find("cameraCopy"));
  SwitchOn(GunLayoutType::L_W8D);
  OpenMenus();
  Pass(0.1);
  const Camera &left = *Find("Backstage")->Get<Camera>(), &right = *Find("cameraCopy")->Get<Camera>();
  // On this layout two cameras share the window, each with half of its width, and both see the
  // title at the same place: one picture, shown twice.
  EXPECT_EQ(left.GetPart(), (Rect{0, 0, 0.5f, 1}));
  EXPECT_EQ(right.GetPart(), (Rect{0.5f, 0, 0.5f, 1}));
  const Vector3 title = Find("MainMenu/Title")->Position();
  EXPECT_EQ(left.GetView().ToView(title), right.GetView().ToView(title));
}

TEST_F(OperatorMenu, EachPageReadsWellInBothLanguages) {
  auto faults = [] { return app::Proofread(&Backstage().GetObject()); };
  for (Language language : {Language::Cn, Language::En}) {
    SwitchOn(GunLayoutType::L_W16S);
    Setting().LaguageUsing.SetVal(language);
    Setting().ScoreMax.SetVal(99'999);
    OpenMenus();
    auto read = [&](const char* page) {
      ASSERT_TRUE(Find(page));
      EXPECT_THAT(faults(), testing::IsEmpty()) << page;
    };
    read("MainMenu");
    // Opens the parameters and goes down three rows to the layout, whose plan is shown while that
    // row is chosen.
    Keys("yddd");
    read("Plan/Picture");
    Choose("Leave");
    Choose("Books");
    read("Accounts/GainTotal");
    // The first y leaves the accounts with the cursor still on Books; d goes on to System, and y
    // opens its password entry.
    Keys("ydy");
    read("PasswordEntry");
    Digits("111111");
    read("AdminWindow");
    // Up goes round to Leave. Back in the menu the cursor is on System, so one step down is
    // Restart.
    Keys("uydy");
    read("Reboot/Seconds");
  }
  // A placeholder that nobody filled has to be reported, which shows that the check does look at
  // this page when it finds nothing.
  Find("Reboot/Seconds")->Get<Text>()->SetText("{0}");
  EXPECT_THAT(faults(), ElementsAre(HasSubstr("Reboot/Seconds")));
}

TEST_F(OperatorMenu, ABoxOfButtonsStaysUntilItIsCancelled) {
  AddToMenus(
      R"({"name": "Box", "fishing.Ctrl_MsgBox": {"LocalButtoms": ["One", "Two", "Three"]}, "children": [
    {"name": "One", "at": [1, 0], "fishing.CursorDimLocation": {}},
    {"name": "Two", "at": [2, 0], "fishing.CursorDimLocation": {"Dimension": [380, 80, 0]}},
    {"name": "Three", "at": [3, 0], "fishing.CursorDimLocation": {}}]})");
  OpenMenus();
  Find("MainMenu")->SetActive(false);
  Ctrl_MsgBox& box = *Backstage().GetObject().GetInChildren<Ctrl_MsgBox>(true);
  std::vector<int> told;
  box.EvtResult.Subscribe([&](int button) { told.push_back(button); }).EndWith(box);
  const Subscription closing = box.EvtDisable.Subscribe([&] { told.push_back(-1); });
  box.SetSelectIdx(1);
  // The three buttons are numbered 0 to 2, so 3 is out of range and Two stays chosen.
  box.SetSelectIdx(3);
  box.GetObject().SetActive(true);
  EXPECT_EQ(Chosen(), "Two");
  EXPECT_EQ(Find("Cursor/Frame")->LocalScale().XY(), Vector2(0.5f, 2));
  EXPECT_FALSE(Backstage().Cursor->Ani_Cursor->IsOn());

  // From Two, r goes to Three and then round to One, told as 0; l goes round to Three, told as 2;
  // n closes the box, noted as -1. The last y comes after that and is told to nobody.
  Keys("rrylyny");
  EXPECT_THAT(told, ElementsAre(0, 2, -1));
  EXPECT_TRUE(Backstage().Cursor->Ani_Cursor->IsOn());
}

TEST_F(OperatorMenu, TheOverlayFollowsTheAccountsInTheLanguageOfItsStart) {
  WriteContent("cabinet/main.scene.json", R"({"template": "cabinet/cabinet",
    "change": {"Sea": {"fishing.BackStageSetting": {"Def_LanguageUsing": "En"}}},
    "children": [{"name": "Overlay", "Text": {}, "fishing.GameDataViewer": {"Text_Info": "."}}]})");
  SwitchOn();
  // The overlay started in English and stays so after this change. Its total is the earlier -120
  // and the 2 coins of now, thus -118.
  Setting().LaguageUsing.SetVal(Language::Cn);
  Setting().His_GainPrevious.SetVal(-120);
  Board().Handle({.coins = 2});
  Pass(0.1);
  const Text& text = *Find("Overlay")->Get<Text>();
  EXPECT_THAT(text.GetText(), HasSubstr("Totally Profits:  -118 Coin\r\nThis Time Net Profits:  2 Coin\r\n"));
  EXPECT_THAT(text.GetText(), HasSubstr("Inserting Coin Quantity:  2 Coin"));
  First<GameDataViewer>().IsOnlyViewNumber = true;
  Pass(0.1);
  EXPECT_THAT(text.GetText(), testing::StartsWith("             -118\r\n             2\r\n"));
}

// In place of the system's program, a script notes each call, with the preferences as they are on the disk
// then.
class RebootPage : public BackstageTest {
 protected:
  void SetUp() override {
    OpenMenus();
    const Folder& data = Get<AppFolders>().data;
    // The last command gives the script its exit status, so a file named refuse makes it fail,
    // though it has noted the call by then.
    data.Write(
        "stand_in",
        "#!/bin/sh\ncd \"${0%/*}\"\necho \"$*\" >> calls\ncat preferences* > seen\ntest ! -e refuse\n");
    std::filesystem::permissions(data.PathOf("stand_in"), std::filesystem::perms::owner_all);
    First<CabinetRestart>().Program = data.PathOf("stand_in");
  }
  // A file that was never written reads as empty, so an empty "calls" means that the script didn't
  // run.
  std::string Noted(const char* file) { return Get<AppFolders>().data.Read(file).value_or(""); }
  void CountsDown() {
    Choose("Restart");
    EXPECT_FALSE(Find("Backstage/Cursor"));
    // Each number stands for a whole second: it is read 0.1 seconds after it came and again 0.8
    // later. The last 0.1 after the loop goes past the end of the third second.
    for (const char* left : {"3", "2", "1"}) {
      Pass(0.1);
      EXPECT_EQ(TextOf("Reboot/Seconds"), left);
      Pass(0.8);
      EXPECT_EQ(TextOf("Reboot/Seconds"), left);
      Pass(0.1);
    }
    Pass(0.1);
  }
};

TEST_F(RebootPage, TheSampleCabinetBeginsAnewWithItsNewLayout) {
  int logged = 0;
  const LogListener before =
      SetLogListener([&](LogLevel, auto who, auto) { logged += who == "SimulatedRestart"; });
  Choose("Restart");
  Pass(1.5);
  // Cancelled after 1.5 of the 3 seconds. The 3 that follow would be enough for a countdown that
  // went on unseen to log its restart.
  Keys("n");
  EXPECT_TRUE(Find("Backstage/Cursor"));
  Pass(3);
  EXPECT_EQ(logged, 0);
  Setting().GunLayoutType_.SetVal(GunLayoutType::L3);
  CountsDown();
  SetLogListener(before);
  EXPECT_EQ(logged, 1);
  ASSERT_TRUE(Comes("Player2", 1));
  EXPECT_EQ(Game().Players().size(), 3);
  EXPECT_EQ(Game().GetState(), GameMain::State::Normal);
  EXPECT_FALSE(Find("Backstage"));
  // MayRestartMachine is not set in this test, so the restart is simulated and the script isn't
  // called.
  EXPECT_EQ(Noted("calls"), "");
}

TEST_F(RebootPage, AllIsWrittenBeforeTheMachineIsAskedAndAFailureCanBeTriedAgain) {
  CabinetRestart& restart = First<CabinetRestart>();
  restart.MayRestartMachine = true;
  // The first of three failures, a program that doesn't exist. After each of them n closes the
  // page, so that Restart can be chosen again.
  const std::string standIn = std::exchange(restart.Program, restart.Program + "_missing");
  CountsDown();
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("Open Process Token fail")));
  Keys("n");

  restart.Program = standIn;
  // A changed score that can't be written stops the restart before the program is called, hence
  // the empty "calls" below.
  Setting().Dat_PlayersScore[0].SetVal(400);
  SetDiskRefuses(true);
  CountsDown();
  EXPECT_THAT(TakeErrors(), testing::Contains(HasSubstr("a restart would lose it")));
  EXPECT_THAT(TextOf("Reboot/Words"), HasSubstr("the disk can't be written"));
  EXPECT_EQ(Noted("calls"), "");
  SetDiskRefuses(false);
  Keys("n");

  Get<AppFolders>().data.Write("refuse", "");
  CountsDown();
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("Adjust Token Privileges fail")));
  EXPECT_EQ(TextOf("Reboot/Seconds"), "");
  EXPECT_THAT(TextOf("Reboot/Words"), HasSubstr("the system doesn't let"));
  EXPECT_THAT(app::Proofread(), testing::IsEmpty());
  Keys("n");

  Get<AppFolders>().data.Remove("refuse");
  // This write is only requested, not done on the spot. Finding its number in "seen" proves that
  // it reached the disk before the script ran.
  cabinet::PersistentDataCoroWriter::CommitWriteRequest([] { Setting().His_CoinUp.SetVal(987654321); });
  CountsDown();
  // Two calls: the one that failed because of refuse was noted as well.
  EXPECT_EQ(Noted("calls"), "reboot\nreboot\n");
  EXPECT_THAT(Noted("seen"), HasSubstr("987654321"));
}

}  // namespace
}  // namespace tidewheel::fishing
