#include "account/people/current_user_block_list_manager.h"
#include "account/people/current_user_redeem_code_info.h"
#include "tests/account/people/people.h"

namespace tidewheel::account {
namespace {

using testing::ElementsAre;

class UserDataSourceTest : public PeopleTest {
 protected:
  std::string NamesOf(std::vector<std::string> uuids) {
    auto users = Await(Get<UserDataSource>().GetBriefInfosAsync(std::move(uuids)));
    if (!users) return "none";
    std::string names;
    for (const UserInfo& user : *users) names += user.nickname + ' ';
    return names;
  }
  void Look(int64_t userId) { Await(Get<UserDataSource>().GetUserAsync(userId)); }
};

// Avatars of the same player share a request. It goes on when the one that began it has gone.
TEST_F(UserDataSourceTest, OneRequestForAllWhoAskForAPlayer) {
  Begin();
  server->Add({.on = "brief_info", .delay = 1});
  UserProfileEntrance &first = AddAvatar(), &second = AddAvatar();
  first.SetData("u1");
  second.SetData("u1");
  first.GetObject().Destroy();
  ASSERT_TRUE(Comes([&] { return second.UuidInfo().Current().has_value(); }));
  EXPECT_EQ(second.UuidInfo().Current()->id, 42);
  EXPECT_THAT(Calls("brief_info"), ElementsAre(R"(GET users/brief_info {"uuids":"[u1]"})"));
}

TEST_F(UserDataSourceTest, AsksOnlyForWhoIsMissing) {
  Begin();
  Run(R"({"type":"update_user_infos","infos":[{"id":1,"uuid":"a","nickname":"A"}]})");
  Run(R"({"type":"update_brief_user_infos","infos":[{"uuid":"c","nickname":"C"},{"uuid":"a","nickname":"old"}]})");
  EXPECT_EQ(NamesOf({"a", "u2", "c"}), "A C Leonora ");
  EXPECT_EQ(NamesOf({"u2", "a"}), "Leonora A ");
  server->Add({.on = "brief_info", .answer = 403});
  EXPECT_EQ(NamesOf({"a", "u1"}), "none");
  EXPECT_EQ(NamesOf({}), "");
  EXPECT_THAT(Calls("brief_info"), ElementsAre(R"(GET users/brief_info {"uuids":"[u2]"})",
                                               R"(GET users/brief_info {"uuids":"[u1]"})"));
  EXPECT_EQ(NamesOf({"a1"}), "Marina ");  // who sits in a room sees himself there

  server->Add({.on = "brief_info", .late = 1});
  const auto late = Get<UserDataSource>().GetBriefInfoAsync("u7");
  Run(R"({"type":"update_brief_user_infos","infos":[{"uuid":"u7","nickname":"New"}]})");
  EXPECT_EQ(Await(late)->nickname, "New");
  EXPECT_EQ(NamesOf({"u7"}), "New ");
}

TEST_F(UserDataSourceTest, ProfilesAreFreshForTwoMinutes) {
  Begin();
  Look(42);
  loop.Advance(90);
  Run(R"({"type":"update_user_infos","infos":[{"id":42,"uuid":"u1"}]})");
  loop.Advance(29);
  Look(42);
  EXPECT_EQ(Calls("42").size(), 1u);
  loop.Advance(2);
  Look(42);
  EXPECT_EQ(Calls("42").size(), 2u);
  Look(90);  // of the customer service: never kept
  Look(90);
  EXPECT_EQ(Calls("90").size(), 2u);
}

TEST_F(UserDataSourceTest, TellsTheServer) {
  Begin();
  auto& users = Get<UserDataSource>();
  auto& blocked = Get<CurrentUserBlockListManager>();
  auto& codes = Get<CurrentUserRedeemCodeInfo>();
  struct {
    std::function<void()> run;
    const char *on, *call;
  } cases[] = {
      {[&] { users.SendCoin(42, 500).Forget(); }, "transfers",
       R"(POST transfers {"to_id":"42","coin":"500"})"},
      {[&] { users.SendGem(42, 3).Forget(); }, "transfers", R"(POST transfers {"to_id":"42","gems":"3"})"},
      {[&] { users.SendComment(90, 4, "好 & so on", {}, {}); }, "comments",
       R"(POST comments {"recipient_id":"90","star":"4","content":"好 & so on"})"},
      {[&] { blocked.Unblock(42); }, "cancel_block", R"(DELETE users/42/cancel_block {"_method":"DELETE"})"},
      {[&] { codes.GetData().Forget(); }, "redemptions", "GET redemptions {}"},
      {[&] { codes.GetAward("FOX7"); }, "redemptions", R"(POST redemptions {"code":"FOX7"})"},
  };
  for (auto& c : cases) {
    size_t before = Calls(c.on).size();
    c.run();
    ASSERT_TRUE(Comes([&] { return Calls(c.on).size() > before; })) << c.call;
    EXPECT_EQ(Calls(c.on).back(), c.call);
  }
}

TEST_F(UserDataSourceTest, TheBlockListFollowsTheServer) {
  Begin();
  auto& blocked = Get<CurrentUserBlockListManager>();
  Run(R"({"type":"sync_block_list","list":[{"id":1,"nickname":"A"},{"id":2}]})");
  Run(R"({"type":"add_blocked_user","id":1})");
  EXPECT_EQ(blocked.BlockList().Current().size(), 3u);
  EXPECT_EQ(blocked.BlockList().Current()[0].Nickname, "A");
  Run(R"({"type":"remove_blocked_user","id":1})");
  EXPECT_FALSE(blocked.IsBlocked(1));
  EXPECT_TRUE(blocked.IsBlocked(2));
  Run(R"({"type":"sync_block_list","list":[]})");
  EXPECT_FALSE(blocked.IsBlocked(2));

  for (auto [call, isBlocked] : {std::pair("block", true), {"cancel_block", false}}) {
    server->Add({.on = call, .cut = server::Cut::after});
    isBlocked ? blocked.Block(42) : blocked.Unblock(42);
    EXPECT_TRUE(Comes([&] { return blocked.IsBlocked(42) == isBlocked; })) << call;
  }
}

TEST_F(UserDataSourceTest, TheCodeStandsBehindTheLastSign) {
  Begin();
  auto& codes = Get<CurrentUserRedeemCodeInfo>();
  for (auto [text, code] : {std::pair("https://a/?x=1&code=AB", "AB"), {"AB", ""}, {"", ""}}) {
    Run(fmt::format(R"({{"type":"sync_redemption_info","redeem_code":"{}","assets":{{"gem":5}}}})", text));
    EXPECT_EQ(codes.RedeemCode(), code) << text;
  }
}

}  // namespace
}  // namespace tidewheel::account
