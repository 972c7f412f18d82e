#include "account/settings/user_migration_manager.h"
#include "core/time/server_time.h"
#include "engine/controls/typing/input_field.h"
#include "tests/account/settings/game.h"

namespace tidewheel::account {
namespace {

class MigrationTest : public SettingsTest {
 protected:
  int64_t Gems() { return Get<CurrentUserBalance>().Gem().Current(); }
  std::string InCenter(std::string_view path) {
    return TextIn("UserAccountRestoreCenter", "Panel/Content/" + std::string(path));
  }
  void TapInCenter(std::string_view path) {
    TapIn("UserAccountRestoreCenter", "Panel/Content/" + std::string(path));
  }
};

TEST_F(MigrationTest, ACodeIsPaidForCopiedAndSent) {
  SignIn();
  server->SetTime(static_cast<double>(core::Utils::ServerTime().Now()));
  Show("restore_center");
  EXPECT_EQ(InCenter("Code/Unlock/Label"), "Get it for 20 gems");
  EXPECT_EQ(InCenter("TimeLeft"), "A code is good for 24 hours.");
  TapInCenter("Buttons/Email");
  EXPECT_TRUE(Shows("Please get your code first."));
  TapIn("DialogWindow", "Panel/Buttons/Ok");

  TapInCenter("Code/Unlock");
  EXPECT_EQ(Gems(), 80);
  EXPECT_EQ(InCenter("Code/Unlock/Label"), "");
  const std::string code = InCenter("Code/Text");
  EXPECT_THAT(code, testing::StartsWith("TIDE-"));
  EXPECT_THAT(InCenter("TimeLeft"), testing::StartsWith("Time left: 23:59:5"));
  TapInCenter("Code/Copy");
  EXPECT_EQ(display.GetClipboard(), code);
  TapInCenter("Buttons/Email");
  EXPECT_THAT(urls.opened, testing::ElementsAre("mailto:?subject=My%20Tidewheel%20code%3A%20" + code));
}

TEST_F(MigrationTest, WhatWasPaidInVainComesBack) {
  SignIn();
  Show("restore_center");
  for (int status : {422, 500}) {
    server->Add({.on = "unlock", .answer = status});
    TapInCenter("Code/Unlock");
    EXPECT_EQ(Gems(), 100) << status;
    TapIn("DialogWindow", "Panel/Buttons/Ok");
  }
  Run(R"({"type":"sync_balance_values","gem":19})");
  TapInCenter("Code/Unlock");
  EXPECT_EQ(Gems(), 19);
  EXPECT_EQ(server->Received("unlock").size(), 2);
}

TEST_F(MigrationTest, ACodeIsPaidForOnceThoughTheAnswerWasLost) {
  SignIn();
  server->SetTime(static_cast<double>(core::Utils::ServerTime().Now()));
  Show("restore_center");
  server->Add({.on = "unlock", .cut = server::Cut::after});
  TapInCenter("Code/Unlock");
  TapIn("DialogWindow", "Panel/Buttons/Ok");
  TapInCenter("Code/Unlock");
  EXPECT_THAT(InCenter("Code/Text"), testing::StartsWith("TIDE-"));
  EXPECT_EQ(Gems(), 80);
  Get<shell::ISceneLoader>().Reboot();
  Pass(1);
  ASSERT_TRUE(Comes("Lobby"));
  EXPECT_EQ(Gems(), 80);
}

// Also when the server, whose clock may be behind, still has the old code.
TEST_F(MigrationTest, AtTheEndOfACodeTheServerIsAskedOnce) {
  SignIn();
  std::string state =
      fmt::format(R"([{{"type":"sync_migration_code","code":"OLD","cost":20,"expired_at":{}}}])",
                  core::Utils::ServerTime().Now() + 5);
  for (int i = 0; i < 2; ++i) Answer("self_code", state);
  Show("restore_center");
  EXPECT_EQ(InCenter("Code/Text"), "OLD");
  EXPECT_EQ(server->Received("self_code").size(), 1);
  Pass(20);
  EXPECT_EQ(server->Received("self_code").size(), 2);

  server->Add({.on = "self_code", .times = 9, .answer = 500});
  Run(fmt::format(R"({{"type":"sync_migration_code","code":"NEW","expired_at":{}}})",
                  core::Utils::ServerTime().Now() + 2));
  Pass(20);
  EXPECT_FALSE(world.FindByName("DialogWindow")) << "he hasn't asked";

  Run(R"({"type":"sync_migration_code","code":"","cost":0})");
  EXPECT_EQ(InCenter("Code/Text") + InCenter("Code/Unlock/Label"), "");
  EXPECT_EQ(InCenter("TimeLeft"), "A code is good for 24 hours.");
}

TEST_F(MigrationTest, ACodeBringsItsAccountHereInPlaceOfTheOneBefore) {
  SignIn();
  Show("restore_center");
  TapInCenter("Code/Unlock");
  InputField& field = *Show("migration_apply").FindChild("Panel/Content/Code")->Get<InputField>();
  field.SetText("MOON");
  TapIn("UserMigrationApplyPanel", "Panel/Content/Apply");
  EXPECT_TRUE(Shows("No account has this code."));
  TapIn("DialogWindow", "Panel/Buttons/Ok");
  field.SetText("moon-88 ");
  TapIn("UserMigrationApplyPanel", "Panel/Content/Apply");
  for (const char* text : {"Luna", "8800", "8,800,000", "880", "Marina", "7", "1,000,000", "80"})
    EXPECT_TRUE(Shows(text)) << text;

  TapIn("UserMigrationSubmitPanel", "Panel/Content/Submit");
  EXPECT_TRUE(Shows("Welcome back!"));
  TapIn("DialogWindow", "Panel/Buttons/Ok");
  ASSERT_TRUE(Comes("Lobby"));
  EXPECT_EQ(Get<CurrentUser>().Info.Nickname().Current(), "Luna");
  Show("restore_center");
  EXPECT_EQ(InCenter("Code/Text"), "");
}

}  // namespace
}  // namespace tidewheel::account
