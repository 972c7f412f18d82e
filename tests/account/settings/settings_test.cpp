#include "account/current_user.h"
#include "account/settings/broadcast_settings.h"
#include "account/settings/service_menu_window.h"
#include "core/sound/vibrate_manager.h"
#include "engine/controls/tab_bar.h"
#include "engine/controls/toggle.h"
#include "engine/controls/typing/input_field.h"
#include "engine/platform/audio_manager.h"
#include "tests/account/settings/game.h"

namespace tidewheel::account {
namespace {

TEST_F(SettingsTest, SwitchesAreThoseOfTheGame) {
  SignIn();
  core::Utils::VibrateManager().SetIsEnabled(false);
  Show("settings");
  auto& broadcasts = Get<BroadcastSettings>();
  auto state = [&] {
    return fmt::format("{:d}{:d}{:d}{:d}", core::Utils::AudioManager().IsEnabled(),
                       core::Utils::VibrateManager().IsEnabled(), broadcasts.UserBroadcastEnabled(),
                       broadcasts.SystemBroadcastEnabled());
  };
  EXPECT_FALSE(In("Vibrate", "Switch").Get<Toggle>()->IsOn());
  struct {
    const char *setting, *state;
  } cases[] = {{"Sound", "0011"}, {"Vibrate", "0111"}, {"Broadcast", "0100"}, {"Broadcast", "0111"}};
  for (auto& c : cases) {
    TapIn(c.setting, "Switch");
    EXPECT_EQ(state(), c.state) << c.setting;
  }
}

TEST_F(SettingsTest, ANewLanguageIsThereAtOnceAndTheServerKnows) {
  SignIn();
  Show("settings");
  for (int i = 0; i < 2; ++i) {
    TapIn("Entries", "Language");
    TapIn("LanguageSettingWindow", "Panel/Content/Simplified");
    EXPECT_FALSE(world.FindByName("LanguageSettingWindow"));
    EXPECT_EQ(TextIn("SettingsWindow", "Panel/Title"), "设置");
    EXPECT_EQ(TextIn("Language", "Label"), "简体中文");
  }
  auto sent = server->Received("users/7");
  ASSERT_EQ(sent.size(), 1);
  EXPECT_EQ(sent[0].method, "PUT");
  EXPECT_EQ(sent[0].Field("locale"), "zh-CN");
}

TEST_F(SettingsTest, TheServiceIsReachedInTheWaysThatTheServerNames) {
  SignIn();
  Get<shell::GameObjectFactory>().ShowTaskAsync("account/settings/service_menu").Forget();
  ASSERT_TRUE(Comes("ServiceMenuWindow"));
  Pass(1);
  auto shown = [&] {
    std::string rows;
    for (Object* row : world.FindByName("Rows")->Children()) {
      if (row->IsActive()) rows += row->Name() + " ";
    }
    return rows;
  };
  EXPECT_EQ(shown(), "WeChat Line Facebook Web Email ");
  EXPECT_EQ(TextIn("ServiceMenuWindow", "Panel/Content/Hours"), "We are here from 09:00 to 21:00.");
  TapIn("Rows", "Line/Button");
  EXPECT_EQ(display.GetClipboard(), "@tidewheel");
  for (const char* row : {"Facebook", "Web", "Email"}) TapIn("Rows", std::string(row) + "/Button");
  EXPECT_THAT(urls.opened, testing::ElementsAre("https://example.com/players", "https://example.com/help",
                                                "mailto:help@example.com?subject="));

  Run(R"({"type":"customer_service_info","wechat_account":7,"fb_account":"Ours"})");
  EXPECT_EQ(shown(), "WeChat ");
  EXPECT_EQ(TextIn("Rows", "WeChat/Account"), "7");
  EXPECT_EQ(TextIn("ServiceMenuWindow", "Panel/Content/Hours"), "");
}

TEST_F(SettingsTest, AnInviteCodeBringsItsRewardOnce) {
  SignIn();
  InputField& field = *Show("invite_reward").FindChild("Panel/Content/Code")->Get<InputField>();
  struct {
    const char *code, *answer;
    int64_t coins;
  } cases[] = {{"", "Please enter a code.", 1'000'000},
               {"WELCOME", "", 1'050'000},
               {"WELCOME", "You have used this code already.", 1'050'000},
               {"welcome?", "There is no such code.", 1'050'000}};
  for (auto& c : cases) {
    field.SetText(c.code);
    TapIn("InviteRewardWindow", "Panel/Content/GetReward");
    if (*c.answer) {
      EXPECT_TRUE(Shows(c.answer)) << c.answer;
      TapIn("DialogWindow", "Panel/Buttons/Ok");
    } else {
      TapIn("ReceivedAssetsWindow", "Collect");
    }
    EXPECT_EQ(Get<CurrentUserBalance>().Coin().Current(), c.coins);
  }
  EXPECT_EQ(server->Received("get_invite_reward").size(), 3);
}

TEST_F(SettingsTest, TheTermsOpenOnTheTabThatWasAskedFor) {
  SignIn();
  Show("settings");
  for (bool isPrivacy : {true, false}) {
    TapIn("Entries", isPrivacy ? "Privacy" : "Terms");
    EXPECT_EQ(world.FindByName("Tabs")->Get<TabBar>()->Selected(), isPrivacy);
    EXPECT_TRUE(Shows("PRIVACY POLICY"));
    TapIn("TermsPrivacyWindow", "Panel/Close");
  }
}

}  // namespace
}  // namespace tidewheel::account
