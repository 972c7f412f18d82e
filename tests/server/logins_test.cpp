/*
 * Signs devices in to a running server over HTTP and checks which account each login opens.
 * `SignIn` adds a new client with each call and gives the id that it got; `Refusal` posts from the
 * newest client and gives status and message, so a `SignIn` has to come first. The steps of a test
 * build on each other: a login belongs to the account of the device that first used it, so a line
 * that is moved changes what the later ones find.
 */
#include <fmt/format.h>
#include <gmock/gmock.h>

#include "server/server.h"
#include "tests/engine/platform/temporary_folder.h"
#include "tests/server/client.h"

namespace tidewheel::server {
namespace {

using testing::HasSubstr;

class LoginsTest : public testing::Test {
 protected:
  // As whom he gets in; 0 when he is refused.
  int64_t SignIn(const std::string& device, const std::string& login = "") {
    // The login goes behind the device id as further form fields, as in
    // "&type=email&email=…&password=…". Nothing is escaped here, and a test below uses this to
    // send `old_device_id` along.
    clients.emplace_back(server->Url()).SignIn(device + (login.empty() ? "" : "&type=" + login));
    return clients.back().id;
  }
  std::string Refusal(const std::string& device, const std::string& login) {
    const WebResponse answer =
        clients.back().Post("/api/v2/session", "device_id=" + device + "&type=" + login);
    return std::to_string(answer.status) + " " + Json::Parse(answer.body)["events"][0]["msg"].Text();
  }
  void Restart() {
    server.reset();
    server.emplace(Options{.data = folder.path, .seed = 1, .takesScripts = true});
  }
  Json Script(const std::string& command) { return server->Script(Json::Parse(command)); }

  // Members are destroyed from the last to the first: the clients go before the server, and the
  // server before the loop and the folder.
  TemporaryFolder folder;
  Loop loop;
  std::optional<Server> server{Options{.data = folder.path, .seed = 1, .takesScripts = true}};
  std::deque<Client> clients;
  const std::string marina = "email&email=marina@b.c&password=secret1";
};

TEST_F(LoginsTest, LeadToTheSameAccountFromEveryDevice) {
  // Three kinds of login share the token f1. If the kinds weren't kept apart, the second of them
  // would open the account of the first.
  for (const std::string& login : {marina, std::string("facebook&access_token=f1"),
                                   std::string("apple&id_token=f1"), std::string("wechat&code=f1")}) {
    SCOPED_TRACE(login);
    const std::string phone = "phone " + login.substr(0, 5), other = "other " + login.substr(0, 5);
    const int64_t account = SignIn(phone), guest = SignIn(other);
    EXPECT_NE(account, guest);
    EXPECT_EQ(SignIn(phone, login), account);
    EXPECT_EQ(SignIn(other, login), account);
    EXPECT_EQ(SignIn(phone + " that is new", login), account);
    EXPECT_EQ(SignIn(other), guest) << "his own game waits there";
  }
  EXPECT_EQ(SignIn("tablet", "email&email=%20Marina@B.c&password=secret1"), 1001);
  EXPECT_EQ(SignIn("tablet", "email&email=marina@b.c&password=Secret1"), 0);
  EXPECT_NE(SignIn("tablet", "facebook&access_token=f2"), 1001);
  EXPECT_EQ(SignIn("a new one", "wechat&code=simulated"), SignIn("a new one"))
      << "everybody had that one once";
}

TEST_F(LoginsTest, AreNotOpenedByManyWrongPasswords) {
  const int64_t account = SignIn("phone", marina);
  for (int i = 0; i < 100; ++i) {
    const std::string fault = Refusal("thief", "email&email=marina@b.c&password=guess" + std::to_string(i));
    // Guesses 0 to 9 are judged. From the eleventh on, the answer no longer says whether a
    // password is wrong, so even the right one can't be told from the others.
    ASSERT_EQ(fault, i < 10 ? "403 wrong_password" : "403 too_many_passwords");
  }
  EXPECT_EQ(Refusal("thief", marina), "403 too_many_passwords");
  EXPECT_EQ(SignIn("phone", marina), account) << "nobody can lock him out";
  server->SetTime(server->Clock() + 61);
  EXPECT_EQ(SignIn("a new phone", marina), account);
  EXPECT_EQ(folder.Read("server.db")->find("secret1"), std::string::npos);
}

// Whoever has only the address must not get in, nor take it.
TEST_F(LoginsTest, NeedAPasswordWhichTheAccountsOwnDeviceCanSetAnew) {
  const std::string mistyped = "email&email=marina@b.c&password=secrte1",
                    empty = "email&email=marina@b.c&password=";
  const int64_t account = SignIn("phone"), guest = SignIn("tablet");
  EXPECT_EQ(Refusal("phone", empty), "403 wrong_password");
  // The phone ties the address with the mistyped password, so the tablet's correct one fails until
  // the phone signs in with it and thereby replaces the first.
  EXPECT_EQ(SignIn("phone", mistyped), account);
  EXPECT_EQ(Refusal("tablet", marina), "403 wrong_password");
  EXPECT_EQ(SignIn("phone", marina), account);
  EXPECT_EQ(SignIn("tablet", marina), account);
  EXPECT_EQ(Refusal("phone", empty), "403 wrong_password");
  EXPECT_EQ(Refusal("tablet", mistyped), "403 wrong_password");
  EXPECT_EQ(SignIn("tablet"), guest);
}

// Everybody on the machine could once work one out, and all without an id would share one account.
TEST_F(LoginsTest, NeedADeviceWithASecretOfItsOwn) {
  for (const std::string known : {"0123456789abcdef0123456789ABCDEF", ""}) {
    // `Admit` goes past HTTP, so that there is an account which the id could lead to. The second
    // check also holds if the sign-in is refused, as 0 is no account.
    const int64_t account = server->Admit(known);
    EXPECT_EQ(SignIn(known), 0);
    EXPECT_NE(SignIn("thief&old_device_id=" + known), account);
  }
}

// When binding was only noted in the profile, each device had an account of its own.
TEST_F(LoginsTest, FromBeforeAreTiedByTheirOwnDevice) {
  const int64_t account = SignIn("phone"), guest = SignIn("tablet");
  for (int64_t each : {account, guest}) {
    // Doubled braces are literal ones for fmt. The id fills the three single pairs, as in player
    // 1001, id 1001, uuid u1001.
    Script(fmt::format(
        R"({{"kept":"player","player":{},"set":{{"profile":{{"id":{},"uuid":"u{}","user_type":"EmailUser","email":"marina@b.c"}}}}}})",
        each, each, each));
  }
  Script(R"({"shared":"old_bindings","set":{"noted":null}})");
  Restart();
  EXPECT_EQ(Refusal("thief", marina), "403 bound_elsewhere");
  // Each device still opens its own account at first; only after the phone, whose account has the
  // lower id, has signed in does the tablet's login lead there too.
  EXPECT_EQ(SignIn("tablet", marina), guest);
  EXPECT_EQ(SignIn("phone", marina), account) << "the older one counts";
  EXPECT_EQ(SignIn("tablet", marina), account);
  EXPECT_EQ(SignIn("tablet"), guest);
  EXPECT_EQ(Refusal("thief", "email&email=marina@b.c&password=mine77"), "403 wrong_password");
}

TEST_F(LoginsTest, LeaveAPendingChargeToWhoHasPaidOnThatDevice) {
  SignIn("tablet", marina);
  // The order matters: the tablet has tied the login to its account, so the phone first gets one
  // of its own and then signs in to the tablet's. The last client, which sends the charges, is
  // therefore the phone's.
  const int64_t payer = SignIn("phone"), stranger = SignIn("elsewhere"), present = SignIn("phone", marina);
  auto coinsOf = [&](int64_t player) {
    return Script(fmt::format(R"({{"kept":"player","player":{}}})", player))["kept"]["balance"]["coin"]
        .Integer();
  };
  for (auto [named, credited] : {std::pair(payer, payer), {stranger, present}, {present, present}}) {
    const int64_t before = coinsOf(credited);
    const WebFields charge = {
        {"receipt", fmt::format(R"({{"transaction_id":"t{}","product_id":"coins_1"}})", named)},
        {"purchase_info", fmt::format(R"({{"user_id":{}}})", named)}};
    EXPECT_EQ(clients.back().Post("/api/v2/iap_purchases/process_iap", WriteFields(charge)).status, 200);
    EXPECT_EQ(coinsOf(credited) - before, 750'000) << named;
  }
}

TEST_F(LoginsTest, OpenAnAccountOnOneDeviceAtATime) {
  const std::string told = "Your account is open on another device.";
  SignIn("phone", marina);
  Listener line(clients.back());
  line.Next();
  line.Subscribe("PlayerChannel");
  // Two messages follow the subscription and must be read here, or the checks below would take
  // them for news.
  line.Next();
  line.Next();
  SignIn("phone", marina);
  EXPECT_EQ(line.Next(), "nothing") << "that was his own game, which began anew";
  EXPECT_EQ(clients[0].Get("/api/v2/redemptions").status, 200);

  SignIn("tablet", marina);
  EXPECT_THAT(line.Next(), HasSubstr(told));
  for (size_t phone : {0, 1}) {
    const WebResponse answer = clients[phone].Get("/api/v2/redemptions");
    EXPECT_EQ(answer.status, 401);
    EXPECT_THAT(answer.body, HasSubstr(told));
  }
  EXPECT_EQ(clients[2].Get("/api/v2/redemptions").status, 200);
  Listener tablet(clients[2]);
  EXPECT_EQ(line.Next(), "closed 1000") << "or what he has to see once would count as seen there";
  EXPECT_EQ(tablet.Next(), R"({"type":"welcome"})");
  SignIn("phone", marina);
  EXPECT_EQ(clients[2].Get("/api/v2/redemptions").status, 401);
}

}  // namespace
}  // namespace tidewheel::server
