/*
 * Checks the player's stock of items: how gains, prices, refunds and server messages change it,
 * and when its observers hear of it. The tests read the stock as one string that ends with the
 * number of times the list was told since the last look. The list is told when items come or go,
 * whereas a change of amount is told by the item itself.
 */
#include "account/items/inventory_data_source.h"

#include "tests/account/events.h"
#include "tests/account/listener.h"
#include "tests/net/fake_web.h"

namespace tidewheel::account {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

class InventoryDataSourceTest : public EventsTest {
 protected:
  // What there is; and how often that was told since the last time.
  std::string Stock() {
    std::string stock;
    for (const auto& item : inventory->ItemsObservable().Current()) {
      stock += fmt::format("{} {}, ", item->Name, item->Amount.Current());
    }
    // Reading resets the count, so each expectation covers only the steps since the one before:
    // "key 2, 1" is two keys and one telling.
    return stock + std::to_string(std::exchange(tellings, 0));
  }

  // A negative amount takes away.
  void Change(int64_t amount, const char* item) { inventory->GainAsync({{item, amount}}).Forget(); }

  net::FakeWeb web;
  SimulatedNetwork network;
  net::SystemStatus status{network};
  Owned<net::EventQueueHttpClient> client =
      MakeOwned<net::EventQueueHttpClient>(*runner, status, web, nullptr);
  Listener listener;
  Owned<InventoryDataSource> inventory = MakeOwned<InventoryDataSource>(events, *client, listener);
  int tellings = 0;
  // Declared after the counter and the inventory it uses, so it ends before them.
  Subscription telling = inventory->ItemsObservable().Changes().Subscribe([this] { ++tellings; });
};

TEST_F(InventoryDataSourceTest, ItemsComeAndGo) {
  // Taking from an item he doesn't have creates none and tells nothing.
  Change(-3, "ticket#0");
  EXPECT_EQ(Stock(), "0");
  Change(2, "ticket#0");
  EXPECT_EQ(Stock(), "ticket#0 2, 1");
  Change(1, "ticket#0");
  EXPECT_EQ(Stock(), "ticket#0 3, 0");
  // 3-4 doesn't leave -1: the item goes, and its amount reads 0.
  Change(-4, "ticket#0");
  EXPECT_EQ(Stock(), "1");
  EXPECT_EQ(inventory->GetAmount("ticket#0"), 0);

  // The server's list replaces the whole stock in one telling and may hold an item with amount 0,
  // which stays listed.
  Run(R"({"type":"sync_inventory_data","items":[{"name":"bell","amount":0},{"name":"key","amount":7}]})");
  EXPECT_EQ(Stock(), "bell 0, key 7, 1");
  // A list that names an item twice is dropped as a whole.
  Run(R"({"type":"sync_inventory_data","items":[{"name":"bell","amount":1},{"name":"bell","amount":2}]})");
  EXPECT_EQ(Stock(), "bell 0, key 7, 0");
}

TEST_F(InventoryDataSourceTest, WhatIsSpentCanBePutBack) {
  Change(5, "key");
  // The coin is no item and is passed over. The one telling below is that of the first 5 keys, as
  // taking 3 leaves the item in the list.
  const Purse::Entry price = inventory->Take({{"key", 3}, {"coin", 1}}, {});
  EXPECT_EQ(Stock(), "key 2, 1");
  const Purse::Entry rest = inventory->Take({{"key", 2}}, {});
  EXPECT_EQ(Stock(), "1");
  // This brings the emptied item back and tells the list; the next refund only raises 2 to 5.
  inventory->Refund(rest);
  inventory->Refund(price);
  EXPECT_EQ(Stock(), "key 5, 1");

  EXPECT_FALSE(inventory->ValidateEnough(6, "key"));
  EXPECT_FALSE(inventory->ValidateEnough(1, "bell"));
  Listener ofTheCaller;
  // A listener given with the call hears of the shortage instead of the inventory's own.
  EXPECT_FALSE(inventory->ValidateEnough(1, "ticket#0", ofTheCaller));
  EXPECT_THAT(listener.told, ElementsAre("key", "bell"));
  EXPECT_THAT(ofTheCaller.told, ElementsAre("ticket#0"));
  EXPECT_EQ(Stock(), "key 5, 0");
}

// The server knows what the player has: also that he has none any more.
TEST_F(InventoryDataSourceTest, NothingIsPutBackOnTopOfWhatTheServerHasTold) {
  for (const char* items : {R"({"name":"key","amount":4})", ""}) {
    // 3 leaves some keys and 5 uses up the item. When 4 are told after that, a refund must not
    // make 7 or 9 of them.
    for (int spent : {3, 5}) {
      Run(R"({"type":"sync_inventory_data","items":[{"name":"key","amount":5}]})");
      const Purse::Entry price = inventory->Take({{"key", spent}}, {});
      Run(fmt::format(R"({{"type":"sync_inventory_data","items":[{}]}})", items));
      inventory->Refund(price);
      EXPECT_EQ(inventory->GetAmount("key"), *items ? 4 : 0) << spent;
    }
  }
}

TEST_F(InventoryDataSourceTest, AnAmountIsFollowedThroughAllChanges) {
  std::vector<int64_t> amounts;
  Subscription following =
      inventory->ObserveAmount("key").Subscribe([&](int64_t now) { amounts.push_back(now); });
  Run(R"({"type":"sync_inventory_data","items":[{"name":"key","amount":1500}]})");
  Change(1, "key");

  std::vector<std::string> texts;
  // Bound to this one item object. Once it is used up, the 2 keys that come later belong to a new
  // item, which reading doesn't see. ObserveAmount goes by name and does see them.
  Subscription reading = inventory->ItemsObservable().Current()[0]->AmountStringObservable().Subscribe(
      [&](const std::string& text) { texts.push_back(text); });
  Change(-1501, "key");
  Change(2, "key");
  EXPECT_THAT(amounts, ElementsAre(0, 1500, 1501, 0, 0, 2));
  EXPECT_THAT(texts, ElementsAre("1,501", ""));
}

}  // namespace
}  // namespace tidewheel::account
