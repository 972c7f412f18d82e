#include "account/sign_in/account_data_source.h"

#include <sys/stat.h>

#include <set>

#include "account/current_user.h"
#include "account/sign_in/app_info_views.h"
#include "core/sound/vibrate_manager.h"
#include "core/text/localize_manager.h"
#include "tests/account/sign_in/game.h"

namespace tidewheel::account {
namespace {

TEST_F(SignInTest, SignsInAsThePlayerLastDid) {
  std::string url = server->Url();
  preferences.SetText(url + "__last_user_type", "facebook");
  secrets.SetAsync(url + "fb_token", "secret").Forget();
  launcher->Start();
  ASSERT_TRUE(Comes([&] { return IsInLobby(); }));
  EXPECT_EQ(Sent()["type"].Text(), "facebook");

  struct {
    std::function<void(AccountDataSource& account)> bind;
    const char* sent;  // the type and what proves it
  } cases[] = {
      {[](auto& account) { account.SetLastUserTypeFacebook("secret1"); },
       R"({"type":"facebook","access_token":"secret1"})"},
      {[](auto& account) { account.SetLastUserTypeApple("secret2"); },
       R"({"type":"apple","id_token":"secret2"})"},
      {[](auto& account) { account.SetLastUserTypeWeChat("secret3"); },
       R"({"type":"wechat","code":"secret3"})"},
      {[](auto& account) { account.SetLastUserTypeEmail("a@b.c", "secret4"); },
       R"({"type":"email","email":"a@b.c","password":"secret4"})"},
      {[](auto& account) { account.SetLastUserTypeDevice(); }, R"({"type":"device"})"},
  };
  for (auto& c : cases) {
    c.bind(Get<AccountDataSource>());
    launcher->Start();
    ASSERT_TRUE(Comes([&] { return IsInLobby(); }));
    Json proof = Json::Object();
    for (const char* name : {"type", "access_token", "id_token", "code", "email", "password"}) {
      if (!Sent()[name].IsNone()) proof.Set(name, Sent()[name]);
    }
    EXPECT_EQ(proof.Write(), c.sent);
  }
  // Whoever has logged out leaves nothing behind.
  auto& account = Get<AccountDataSource>();
  EXPECT_EQ(account.FbToken() + account.AppleToken() + account.WeChatCode(), "");
  EXPECT_EQ(account.EmailAddress() + account.EmailPassword(), "");

  account.SetLastUserTypeEmail("a@b.c", "secret4");
  EXPECT_EQ(secrets.Get(url + "account_password"), "secret4");
  EXPECT_EQ(preferences.GetText(url + "account_password"), "");
  // Each server has its own.
  account.SetServer({.name = "Another", .url = "http://localhost" + url.substr(url.rfind(':'))});
  EXPECT_EQ(account.LastUserType(), UserType::Device);
  EXPECT_EQ(account.EmailAddress() + account.EmailPassword(), "");
}

TEST_F(SignInTest, ServicesThatAreSwitchedOffGetNoToken) {
  platform.BindValue(LoginSettings());
  preferences.SetText(server->Url() + "__last_user_type", "Facebook");
  secrets.SetAsync(server->Url() + "fb_token", "secret").Forget();
  launcher->Start();
  ASSERT_TRUE(Comes([&] { return IsInLobby(); }));
  EXPECT_EQ(server->Received("session").size(), 1u) << "the list of servers isn't needed";
  EXPECT_EQ(Sent()["type"].Text(), "facebook");
  EXPECT_TRUE(Sent()["access_token"].IsNone());
}

// It lies in two places, and either can be lost, or locked.
TEST_F(SignInTest, ADeviceIsKnownByItsFirstId) {
  umask(0);
  std::set<std::string> ids;
  for (const char* lost : {"", "file", "secret"}) {
    if (lost == std::string("file")) data.Remove("device.json");
    if (lost == std::string("secret")) secrets.DeleteAsync("device_id").Forget();
    launcher->Start();
    ASSERT_TRUE(Comes([&] { return IsInLobby(); }));
    ids.insert(Sent()["device_id"].Text());
  }
  EXPECT_THAT(ids, testing::ElementsAre(testing::SizeIs(36)));
  struct stat status;
  ASSERT_EQ(stat(data.PathOf("device.json").c_str(), &status), 0);
  EXPECT_EQ(status.st_mode & 0777, 0600u);
}

// One of another form was made of what everybody on the machine can read.
TEST_F(SignInTest, OnlyARandomIdIsKept) {
  const std::string random = "6f7c2f6e-0000-4000-8000-123456789abc", old = "00000000000000000000000000000001";
  for (const auto& [inKeyring, inFile] : {std::pair(random, old), {old, random}, {old, old}}) {
    secrets.SetAsync("device_id", inKeyring).Forget();
    data.Write("device.json", Json::Object({{"id", inFile}}).Write());
    launcher->Start();
    ASSERT_TRUE(Comes([&] { return IsInLobby(); }));
    EXPECT_EQ(Sent()["device_id"].Text() == random, inKeyring != inFile);
    EXPECT_EQ(Sent()["device_id"].Text().size(), 36);
  }
}

TEST_F(SignInTest, NobodySignsInBeforeHisIdIsOnTheDisk) {
  folder.Write("data/data", "");  // no folder can be made there
  launcher->Start();
  for (int tries = 0; tries < 2; ++tries) {
    ASSERT_TRUE(Comes([&] { return TextOf("Status") == core::Localized("no_room"); }));
    loop.Advance(0.6);
    if (tries == 1) folder.Remove("data/data");
    TapScreen();
    loop.Advance(0.1);
  }
  ASSERT_TRUE(Comes([&] { return IsInLobby(); }));
  EXPECT_EQ(Sent()["device_id"], Json::Parse(data.Read("device.json").value())["id"]);
}

TEST_F(SignInTest, WhatIsKeptForAServerGoesByItsName) {
  preferences.SetText("http://before__last_user_type", "Email");
  preferences.SetText("http://beforeaccount_email", "a@b.c");
  secrets.SetAsync("http://beforeaccount_password", "secret").Forget();
  auto expectHim = [this](const net::ServerSettings::Values& values) {
    platform.BindValue(values);
    launcher->Start();
    ASSERT_TRUE(Comes([&] { return IsInLobby(); }));
    EXPECT_EQ(Sent()["email"].Text() + Sent()["password"].Text(), "a@b.csecret");
  };
  // Its port was taken, and it has got another one.
  expectHim({.url = server->Url(), .name = "http://before", .apiVersion = 1, .probeUrl = server->Url()});
  // A bad line looks like another region.
  platform.BindValue(LoginSettings());
  expectHim(
      {.url = "http://before", .cnUrl = server->Url(), .apiVersion = 1, .probeUrl = "http://127.0.0.1:1"});
}

// An older game has kept some of it under the address to which the house sends him.
TEST_F(SignInTest, WhatIsKeptForTheHouseIsFoundWhereverItSendsHim) {
  launcher->Start();
  ASSERT_TRUE(Comes([&] { return IsInLobby(); }));
  const std::string house = server->Url(), there = "http://localhost" + house.substr(house.rfind(':'));
  for (const std::string& place : {house, there}) {
    preferences.SetText(place + "__last_user_type", "Email");
    preferences.SetText(place + "account_email", "a@b.c");
    secrets.SetAsync(place + "account_password", "of " + place).Forget();
    auto& rounds = Get<net::ConfirmInfoDataSource>();
    rounds.SetServer(place);
    rounds.AddPending(place, Json::Object({{"id", 1}}));

    PassServers();
    AnswerSession(R"({"events":[{"type":"render_force_redirect","http":")" + there + "\"}]}");
    launcher->Start();
    ASSERT_TRUE(Comes([&] { return IsInLobby(); }));
    EXPECT_EQ(Get<net::EventQueueHttpClient>().GetUrlBase(), there);
    EXPECT_EQ(Sent()["password"].Text(), "of " + place);
    EXPECT_THAT(Sent()["pending_confirm_infos"].Text(), testing::HasSubstr("\"" + place + "\""));
  }
  launcher->Start();
  ASSERT_TRUE(Comes([&] { return IsInLobby(); }));
  EXPECT_EQ(Sent()["password"].Text(), "of " + house);
}

// Also for a later start at which the house doesn't send him there.
TEST_F(SignInTest, WhoSignsInOrOutWhereTheHouseSendsHimHasDoneSoForTheHouse) {
  const std::string there = "http://localhost" + server->Url().substr(server->Url().rfind(':'));
  for (const std::string type : {"email", "device"}) {
    PassServers();
    AnswerSession(R"({"events":[{"type":"render_force_redirect","http":")" + there + "\"}]}");
    launcher->Start();
    ASSERT_TRUE(Comes([&] { return IsInLobby(); }));
    auto& account = Get<AccountDataSource>();
    type == "email" ? account.SetLastUserTypeEmail("a@b.c", "secret") : account.SetLastUserTypeDevice();
    launcher->Start();
    ASSERT_TRUE(Comes([&] { return IsInLobby(); }));
    EXPECT_EQ(Sent()["type"].Text(), type);
  }
}

TEST_F(SignInTest, APasswordDoesNotGoFromAnEncryptedLineToAnOpenOne) {
  const std::string port = server->Url().substr(server->Url().rfind(':'));
  preferences.SetText("https://house__last_user_type", "Email");
  preferences.SetText("https://houseaccount_email", "a@b.c");
  secrets.SetAsync("https://houseaccount_password", "secret").Forget();
  platform.BindValue(net::ServerSettings::Values{
      .url = server->Url(), .name = "https://house", .apiVersion = 1, .probeUrl = server->Url()});
  PassServers();
  AnswerSession(R"({"events":[{"type":"render_force_redirect","http":"http://localhost)" + port + "\"}]}");
  launcher->Start();
  ASSERT_TRUE(Comes([&] { return IsInLobby(); }));
  std::string sent;
  for (const auto& call : server->Received("session")) sent += call.fields["password"].Text() + ";";
  EXPECT_EQ(sent, ";secret;;");
}

// Ten quick taps on the version, and the next sign-in is that of a new device, up to its end.
TEST_F(SignInTest, TestersCanSignUpAgain) {
  PassServers();
  AnswerSession("{}", 500);
  server->Add({.on = "session", .delay = 5});
  launcher->Start();
  ASSERT_TRUE(Comes([&] { return TextOf("Status").starts_with("No connection"); }));
  auto& vibrator = platform.Get<core::SimulatedVibrator>();
  Object& version = *world.FindByName("Version");
  EXPECT_EQ(version.Get<Text>()->GetText(), "1.2.3(abc)");
  auto tap = [&](int times) {
    for (; times > 0; --times) Tap("Version");
  };
  tap(9);  // too early for an answer
  loop.Advance(0.6);
  tap(1);
  EXPECT_THAT(TextOf("Status"), testing::StartsWith("Loading")) << "he has only answered";
  tap(9);
  loop.Advance(2.1);
  tap(9);
  EXPECT_EQ(vibrator.times, 0);
  tap(1);
  EXPECT_EQ(vibrator.times, 1);
  EXPECT_FALSE(version.IsActive());

  ASSERT_TRUE(Comes("AvatarChooserWindow"));
  std::string id = Sent()["device_id"].Text();
  EXPECT_THAT(id, testing::MatchesRegex("test_[0-9a-f-]{36}"));
  Tap("1");
  ASSERT_TRUE(Comes([&] { return IsInLobby(); }));
  EXPECT_EQ(Sent("users")["device_id"].Text(), id);
  launcher->Start();
  EXPECT_TRUE(Comes([&] { return IsInLobby(); }));
}

TEST_F(SignInTest, TellsWhoPlaysWhat) {
  PassServers();
  Open(R"("nodes":[],"games":[])");
  Get<net::ServerSettings>().SetCurrentRegion(net::Region::Cn);
  Load(R"({"name":"Line","Text":{},"account.AppInfoView":{"text":"."}})");
  EXPECT_EQ(TextOf("Line"), "UID: 7 | Version 1.2.3(abc) | Cn ");
  core::Utils::LocalizeManager().SetCurrentLanguageCode("zh-CN");
  EXPECT_EQ(TextOf("Line"), "UID: 7 | 版本 1.2.3(abc) | Cn ");
}

}  // namespace
}  // namespace tidewheel::account
