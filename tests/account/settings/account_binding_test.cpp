#include "account/settings/account_binding_manager.h"

#include "engine/animate/animator.h"
#include "engine/controls/typing/input_field.h"
#include "engine/ui/canvas.h"
#include "shell/bridges/simulated/simulated_phone.h"
#include "shell/scenes/game_leave_manager.h"
#include "tests/account/settings/game.h"
#include "tests/whole_game.h"

namespace tidewheel::account {
namespace {

class BindingTest : public SettingsTest {
 protected:
  void SetPhone(const char* to) { shell::PhoneSettings(platform).at("sign_in")(Json::Parse(to)); }
  void Answer(const char* button) { TapIn("DialogWindow", std::string("Panel/Buttons/") + button); }

  const std::string restart = "Restart needed";
};

TEST_F(BindingTest, ThePlayerIsToldWhyItFails) {
  SignIn();
  auto& manager = Get<AccountBindingManager>();
  struct {
    const char* phone;
    Task<> (AccountBindingManager::*bind)();
    const char *title, *message;
  } cases[] = {
      {R"({"isInstalled":false})", &AccountBindingManager::BindFb, "Facebook is not ready",
       "Please check your network and try again."},
      {R"({"isGranted":false})", &AccountBindingManager::BindFb, "Sign-in cancelled",
       "You have not signed in to Facebook. Nothing has changed."},
      {R"({"proof":""})", &AccountBindingManager::BindFb, "Sign-in failed",
       "Facebook gave no answer. Please try again."},
      {R"({"error":"CONNECTION_LOST"})", &AccountBindingManager::BindFb, "Sign-in failed",
       "Facebook could not sign you in. Connection lost"},
      {R"({"error":"odd"})", &AccountBindingManager::BindFb, "Sign-in failed",
       "Facebook could not sign you in. Something went wrong. Please try again."},
      {R"({"isInstalled":false})", &AccountBindingManager::BindWeChat, "WeChat isn't installed",
       "Please install WeChat first."},
      {R"({"isGranted":false})", &AccountBindingManager::BindWeChat, "WeChat sign-in failed", "..."},
      {R"({"isGranted":false})", &AccountBindingManager::BindApple, "Apple sign-in failed",
       "You have not signed in with Apple. Nothing has changed."},
  };
  for (auto& c : cases) {
    SetPhone(c.phone);
    Await((manager.*c.bind)());
    EXPECT_TRUE(Shows(c.title) && Shows(c.message)) << c.phone << ' ' << c.title;
    Pass(1);
    Answer("Ok");
  }
}

TEST_F(BindingTest, AnAccountIsStoredWhenThePlayerAgreesToStartAnew) {
  SetPhone(R"({"proof":"token"})");
  struct {
    Task<> (AccountBindingManager::*bind)();
    UserType type;
    std::string (AccountDataSource::*proof)() const;
  } cases[] = {{&AccountBindingManager::BindFb, UserType::Facebook, &AccountDataSource::FbToken},
               {&AccountBindingManager::BindWeChat, UserType::WeChat, &AccountDataSource::WeChatCode},
               {&AccountBindingManager::BindApple, UserType::Apple, &AccountDataSource::AppleToken},
               {&AccountBindingManager::Logout, UserType::Device, nullptr}};
  SignIn();
  UserType before = UserType::Device;
  for (auto& c : cases) {
    for (const char* answer : {"Cancel", "Ok"}) {
      (Get<AccountBindingManager>().*c.bind)().Forget();
      ASSERT_TRUE(Comes("DialogWindow"));
      Pass(1);
      EXPECT_TRUE(Shows(restart));
      EXPECT_EQ(Get<AccountDataSource>().LastUserType(), before);
      Answer(answer);
    }
    ASSERT_TRUE(Comes("Lobby"));
    auto& accounts = Get<AccountDataSource>();
    EXPECT_EQ(accounts.LastUserType(), c.type);
    if (c.proof) EXPECT_EQ((accounts.*c.proof)(), "token");
    before = c.type;
  }
}

TEST_F(BindingTest, WhatIsAskedForTwiceShowsOnce) {
  SignIn();
  auto count = [&](std::string_view name) {
    return std::ranges::count_if(world.ActiveScene().Roots(),
                                 [&](const Object* root) { return root->Name() == name; });
  };
  for (int i = 0; i < 3; ++i) Run(R"({"type":"binding_notifications"})");
  Pass(1);
  EXPECT_EQ(count("AccountBindingWindow"), 1);
  Object& typedIn = Show("input_email");
  Run(R"({"type":"binding_notifications"})");
  Pass(1);
  EXPECT_GT(typedIn.Get<Canvas>()->GetOrder(),
            world.FindByName("AccountBindingWindow")->Get<Canvas>()->GetOrder());
  typedIn.DestroyNow();
  for (const char* item : {"Facebook", "Facebook", "WeChat"}) {
    Object& found = In("AccountBindingWindow", std::string("Panel/Content/Items/") + item);
    Tap(stage.ViewOf(found).ToScreen(found).Center());
  }
  Pass(3);
  EXPECT_EQ(count("DialogWindow"), 1);
  Answer("Ok");
  EXPECT_EQ(Get<AccountDataSource>().LastUserType(), UserType::WeChat);
}

TEST_F(BindingTest, AddressAndPasswordMustLookLikeSome) {
  SignIn();
  struct {
    const char *address, *password;
    bool isGood;
  } cases[] = {{"a@b", "123456", true},       {"a@b", "12345", false}, {"@b", "123456", false},
               {"a@", "123456", false},       {"", "123456", false},   {"ab", "123456", false},
               {"@@@", "密码密码密码", true}, {"a@b", "🎲🎲🎲", true}, {"a@b", "密码", false}};
  for (auto& c : cases) {
    Get<AccountBindingManager>().BindEmail(c.address, c.password).Forget();
    Pass(1);
    EXPECT_EQ(Shows(restart), c.isGood) << c.address << ' ' << c.password;
    Answer(c.isGood ? "Cancel" : "Ok");
  }
  EXPECT_EQ(Get<AccountDataSource>().LastUserType(), UserType::Device);
}

TEST_F(BindingTest, ThePasswordCanBeShown) {
  SignIn();
  Show("input_email");
  const std::string field = "Panel/Content/Password";
  In("InputEmailWindow", field).Get<InputField>()->SetText("secret1");
  for (const char* shown : {"secret1", "•••••••"}) {
    TapIn("InputEmailWindow", "Panel/Content/Show");
    EXPECT_EQ(TextIn("InputEmailWindow", field + "/Window/Text"), shown);
  }
}

TEST_F(BindingTest, TheEntranceKnowsTheAccount) {
  struct {
    const char *player, *button, *name;
    bool hasPanel;
  } cases[] = {{"", "Link", "", false},
               {R"(,"user_type":"FbUser")", "Log out", "Marina", true},
               {R"(,"user_type":"AppleUser")", "Log out", "Marina", false},
               {R"(,"user_type":"EmailUser","email":"m@a.b")", "Log out", "m@a.b", true}};
  SignIn();
  for (auto& c : cases) {
    Run(std::string(R"({"type":"sync_self_profile","id":7,"nickname":"Marina","user_type":"DeviceUser")") +
        c.player + "}");
    Object& entrance = Show("account_binding_entrance");
    EXPECT_EQ(TextIn("Account", "Button/Label"), c.button);
    EXPECT_EQ(TextIn("Account", "Name"), c.name);
    EXPECT_EQ(In("Account", "Panel").IsActive(), c.hasPanel) << c.player;
    EXPECT_EQ(In("Account", "Logo").IsActive(), *c.name != 0) << c.player;
    entrance.DestroyNow();
    // The server's reminder is for those who aren't bound.
    Run(R"({"type":"binding_notifications"})");
    Pass(1);
    Object* window = world.FindByName("AccountBindingWindow");
    EXPECT_EQ(window != nullptr, !*c.name);
    if (window) window->DestroyNow();
  }
}

TEST_F(BindingTest, WhoIsBoundIsNotRemindedInTheLobby) {
  SignIn();
  for (const char* type : {"DeviceUser", "WeChatUser"}) {
    Run(fmt::format(R"({{"type":"sync_self_profile","user_type":"{}"}})", type));
    Load(R"({"name":"Guest","Button":{},"account.AccountBindingEntranceStyle2":{"entrance":"."}},
            {"name":"Bank","Animator":{},"account.BankAndBindingEntrance":{"rootTransform":"Turning","_animator":"."},
             "children":[{"name":"Turning","at":[9,0]}]})");
    bool isDevice = type == std::string("DeviceUser");
    EXPECT_EQ(world.FindByName("Guest") != nullptr, isDevice);
    EXPECT_EQ(Find("Bank").Get<Animator>()->IsRunning(), isDevice);
    EXPECT_EQ(Find("Turning").LocalPosition().x, isDevice ? 9 : 0);
  }
}

using BindingReminderTest = WholeGameTest;

TEST_F(BindingReminderTest, TheLobbyLeadsAGuestToBindingAndNoGameIsDisturbedByIt) {
  SignIn();
  Tap("Binding");
  EXPECT_TRUE(Comes("AccountBindingWindow"));
  Enter("lucky_harbor");
  Await(Play(R"({"type":"binding_notifications"})"));
  Pass(2);
  EXPECT_FALSE(Find("AccountBindingWindow"));
  Get<shell::GameLeaveManager>().Leave();
  EXPECT_TRUE(Comes("AccountBindingWindow", 5)) << "but he is reminded in the lobby";
}

// Apple's sign-in is offered on its own phones only.
TEST_F(BindingTest, TheWindowOffersWhatThePhoneHas) {
  platform.BindValue(LoginSettings{.useFacebook = true, .useApple = true});
  SignIn();
  for (bool isIphone : {false, true}) {
    SetPhone(isIphone ? R"({"isIphone":true})" : "{}");
    Object& window = Show("account_binding");
    std::string offered;
    for (Object* item : world.FindByName("Items")->Children()) {
      if (item->IsActive()) offered += item->Name() + " ";
    }
    EXPECT_EQ(offered, isIphone ? "Facebook Apple " : "Facebook ");
    window.DestroyNow();
  }
}

}  // namespace
}  // namespace tidewheel::account
