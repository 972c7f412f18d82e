/*
 * Runs the helpers for observable lists, plain vectors and change signals on small inputs, and
 * then Provider, which finds items by a key that a function derives from them. The list tests keep
 * subscriptions in local variables while they change the list, and compare what arrived there with
 * the list itself.
 */
#include "core/data/collections.h"

#include <gmock/gmock.h>

#include <set>

#include "core/scene/provider.h"

namespace tidewheel::core {
namespace {

using testing::ElementsAre;

TEST(Collections, ListOperations) {
  ObservableList<int> list, mirror;
  AddRange(list, {1, 2, 3, 4});
  auto mirroring = Mirror(list, mirror);
  int removed = 0;
  auto watching = list.Changes().Subscribe(
      [&](const ListChange<int>& change) { removed += change.kind == ChangeKind::Removed; });
  auto isEven = [](int value) { return value % 2 == 0; };
  EXPECT_EQ(FindIndex(list, isEven), 1);
  // Takes out 2 and 4 and returns how many went; the subscriber hears of them one by one, hence
  // removed is 2 as well.
  EXPECT_EQ(RemoveAll(list, isEven), 2);
  EXPECT_EQ(removed, 2);
  EXPECT_FALSE(Exists(list, isEven));
  EXPECT_EQ(RemoveAll(list, isEven), 0);

  // From 1, 3 the list becomes 5, 1, 3, then 5, 6, 3, then 6, 3, 5. The mirror has the same items
  // but not the same positions.
  list.Insert(0, 5);
  list.Replace(1, 6);
  list.Move(0, 2);
  EXPECT_THAT(list.Current(), ElementsAre(6, 3, 5));
  EXPECT_THAT(mirror.Current(), ElementsAre(3, 5, 6));
  list.Clear();
  EXPECT_THAT(mirror.Current(), ElementsAre());
}

TEST(Collections, ItemsOfLists) {
  std::vector<std::string> list = {"a", "b"};
  std::set<std::string> drawn;
  // If both are equally likely, 100 draws miss one of them with a chance of 2 to the power of -99.
  for (int i = 0; i < 100; ++i) drawn.insert(RandomItem(list));
  EXPECT_EQ(drawn.size(), 2u);
  EXPECT_EQ(Dequeue(list), "a");
  EXPECT_EQ(Dequeue(list), "b");
  EXPECT_THROW(Dequeue(list), std::out_of_range);
}

// Whoever counts the items at the signal has the right number in the end.
TEST(Collections, ObserveChange) {
  ObservableList<int> list;
  int count = -1;
  auto watching = ObserveChange(list).Subscribe([&] { count = list.Count().Current(); });
  EXPECT_EQ(count, -1);
  list.Add(1);
  EXPECT_EQ(count, 1);
  // Set back to show that Replace signals too, though the number of items stays 1.
  count = -1;
  list.Replace(0, 2);
  EXPECT_EQ(count, 1);
}

TEST(Provider, FindsByName) {
  auto firstLetter = [](const std::string& text) { return text.substr(0, 1); };
  Provider<std::string> provider({"apple", "berry"}, firstLetter);
  EXPECT_EQ(provider.Get("b"), "berry");
  EXPECT_EQ(provider.Get("c"), "");
  EXPECT_FALSE(provider.Contains(""));
  // Both begin with "a", and two items with one key are refused at construction.
  EXPECT_THROW(Provider<std::string>({"apple", "acorn"}, firstLetter), std::invalid_argument);
}

}  // namespace
}  // namespace tidewheel::core
