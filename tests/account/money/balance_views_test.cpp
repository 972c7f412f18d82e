/*
 * Loads labels with balance views on them and checks their texts while the loop moves on. A gain
 * is counted up over time, while a loss shows at once, also one that comes by a sync.
 */
#include "tests/account/views.h"

namespace tidewheel::account {
namespace {

TEST_F(ViewsTest, BalancesCountUpAndFallAtOnce) {
  Run(R"({"type":"sync_balance","coin":1000,"gem":1,"box":7})");
  Load(Label("Coins", R"(,"account.CurrentUserCoinView":{"coin":"."})") + "," +
       Label("Gems", R"(,"account.CurrentUserGemView":{"gem":"."})") + "," +
       Label("Boxes", R"(,"account.CurrentUserTypeBalanceView":{"amount":".","type":"Box"})"));
  EXPECT_EQ(TextOf("Coins"), "1.000");
  EXPECT_EQ(TextOf("Boxes"), "7");

  // 10 more take a third of a second.
  Run(R"({"type":"change_balance","coin":-100,"gem":10})");
  EXPECT_EQ(TextOf("Coins"), "900");
  loop.Advance(0.2);
  EXPECT_NE(TextOf("Gems"), "11");
  loop.Advance(0.2);
  EXPECT_EQ(TextOf("Gems"), "11");

  // A second change goes on from what shows then.
  Run(R"({"type":"change_balance","coin":1000000})");
  loop.Advance(0.5);
  std::string halfWay = TextOf("Coins");
  // Seven characters are six digits and a dot, so the count is somewhere between 900 and
  // 1.000.900.
  EXPECT_EQ(halfWay.size(), 7) << halfWay;
  Run(R"({"type":"change_balance","coin":1})");
  EXPECT_EQ(TextOf("Coins"), halfWay);
  loop.Advance(1.1);
  // Both gains are in: 900 + 1000000 + 1.
  EXPECT_EQ(TextOf("Coins"), "1.000.901");

  Run(R"({"type":"change_balance","coin":1000000})");
  loop.Advance(0.5);
  Run(R"({"type":"sync_balance","coin":3})");
  // The count that was under way mustn't go on over the synced 3.
  loop.Advance(1);
  EXPECT_EQ(TextOf("Coins"), "3");
}

}  // namespace
}  // namespace tidewheel::account
