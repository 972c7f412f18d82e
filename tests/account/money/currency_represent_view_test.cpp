/*
 * Sets amounts of three currencies on one view and reads back its text with the names of the
 * active icons. The view adds them up by the synced ratios and takes the largest currency of which
 * they make at least one, or coins if there is none.
 */
#include "account/money/currency_represent_view.h"

#include "tests/account/views.h"

namespace tidewheel::account {
namespace {

TEST_F(ViewsTest, AnAmountShowsInTheLargestCurrencyItMakesOneOf) {
  Load(Label("Amount", R"(,"account.CurrencyRepresentView":{"cofferIcon":"Boxes","chipIcon":"Chips",
                           "coinIcon":"Coins","amount":"."})" +
                           Children(Box("Boxes", {}) + "," + Box("Chips", {}) + "," + Box("Coins", {}))));
  auto& view = Get<CurrencyRepresentView>("Amount");
  auto shows = [&](int64_t coffer, int64_t chip, double coin) {
    view.SetCurrency(coffer, chip, coin);
    std::string shown = TextOf("Amount");
    for (const char* icon : {"Boxes", "Chips", "Coins"}) {
      if (Find("Amount").FindChild(icon)->IsActive()) shown += std::string(" ") + icon;
    }
    return shown;
  };
  EXPECT_EQ(shows(1, 1, 1500), "1.5K Coins");  // nobody has told what the others are worth
  Run(R"({"type":"sync_currency_config","coffer_to_chip":"10","chip_to_coin":1000})");
  // With 10 chips to a box and 1,000 coins to a chip, 7 chips and 3,000 coins are one box. 9.999
  // chips stay chips, although the text rounds them to 10.
  struct {
    int64_t coffer, chip;
    double coin;
    const char* shown;
  } cases[] = {{0, 5, 0, "5 Chips"},          {0, 20, 0, "2 Boxes"},    {0, 0, 500, "500 Coins"},
               {0, 0, 0, "0 Coins"},          {0, 7, 3000, "1 Boxes"},  {0, 9, 999, "10 Chips"},  // 9.999
               {1234, 9, 999, "1,234 Boxes"}, {0, 0, 1500, "1.5 Chips"}};
  for (auto& c : cases) EXPECT_EQ(shows(c.coffer, c.chip, c.coin), c.shown);

  // chip_to_coin is left out and keeps its 1,000, so 20 chips make 20,000 coins.
  Run(R"({"type":"sync_currency_config","coffer_to_chip":20})");
  EXPECT_EQ(currency->CofferToCoinRatio(), 20'000);
}

}  // namespace
}  // namespace tidewheel::account
