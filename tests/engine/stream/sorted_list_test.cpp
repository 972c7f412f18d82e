/*
 * Checks lists that keep their items unique by id or sorted by a comparison, and the changes they
 * tell while doing so. The tests replay or write down these changes, so a list that ends up right
 * but tells it wrongly fails too.
 */
#include <gtest/gtest.h>

#include "engine/stream/id_list.h"

namespace tidewheel {
namespace {

struct Ranked {
  char id = 0;
  // Needs its 64 bits: the rank 1LL << 32 below would become 0 if it were cut to 32 and would put
  // 'b' first.
  int64_t rank = 0;
  friend bool operator==(const Ranked&, const Ranked&) = default;
};

TEST(IdList, KeepsEachIdOnceAndInOrderForWhoeverFollowsIt) {
  IdList<Ranked, &Ranked::id> list([](const Ranked& a, const Ranked& b) { return a.rank < b.rank; });
  std::string followed;
  Subscription following = list.Values().Subscribe([&](const ListChange<Ranked>& change) {
    if (change.kind == ChangeKind::Reset) return followed.clear();
    // One erase and one insert cover the four kinds: Added only inserts, Removed only erases, and
    // Replaced and Moved do both, a move erasing at its old index.
    if (change.kind != ChangeKind::Added)
      followed.erase(change.kind == ChangeKind::Moved ? change.from : change.index, 1);
    if (change.kind != ChangeKind::Removed) followed.insert(change.index, 1, change.item.id);
  });
  // Each case goes on from the one before. In the first Fill the second 'a' is ignored, or its
  // rank 0 would put it in front. Equal ranks keep the order of arrival, so 'e' goes behind 'a'
  // and 'c'. Update does not add an id that is unknown.
  struct {
    std::function<void()> change;
    const char* ids;
  } cases[] = {
      {[&] {
         list.Fill({{'a', 5}, {'b', 1LL << 32}, {'c', 5}, {'a', 0}, {'d', 2}});
       },
       "dacb"},
      {[&] {
         list.Put({'e', 5});
       },
       "daceb"},
      {[&] {
         list.Put({'a', 5});
       },
       "daceb"},
      {[&] {
         list.Put({'d', 6});
       },
       "acedb"},
      {[&] {
         list.Put({'b', 0});
       },
       "baced"},
      {[&] {
         EXPECT_FALSE(list.Update({'x', 1}));
       },
       "baced"},
      {[&] { EXPECT_TRUE(list.Remove('c')); }, "baed"},
      {[&] {
         list.Fill({{'z', 1}});
       },
       "z"},
  };
  for (auto& c : cases) {
    c.change();
    EXPECT_EQ(followed, c.ids);
  }
}

TEST(IdList, WhatIsToldAgainStays) {
  IdList<Ranked, &Ranked::id> list;
  list.Fill({{'a'}, {'b'}, {'c'}, {'d'}});
  std::string changes;
  Subscription following = list.Changes().Subscribe([&](const ListChange<Ranked>& change) {
    changes += change.item.id;
    // The signs stand in the order of the enumerators: added, removed, replaced, moved, reset.
    changes += "+-=>0"[static_cast<int>(change.kind)];
  });
  // Without a comparison the order is that of the told items. Fill tells only the differences: in
  // the last case 'd' moves to the front, and the other three, shifted by that, are not mentioned.
  struct {
    std::vector<Ranked> told;
    const char* changes;
  } cases[] = {{{{'a'}, {'b'}, {'c'}, {'d'}}, ""},
               {{{'a'}, {'x'}, {'c', 1}, {'d'}}, "b-x+c="},
               {{{'d'}, {'a'}, {'x'}, {'c', 1}}, "d>"}};
  for (auto& c : cases) {
    list.Fill(c.told);
    EXPECT_EQ(std::exchange(changes, ""), c.changes);
    EXPECT_EQ(list.Current(), c.told);
  }
}

TEST(SortedList, AnItemThatChangesInItselfMovesWhenTheNextOneComes) {
  int a = 1, b = 2, c = 3;
  SortedList<int*> list([](int* first, int* second) { return *first < *second; });
  list.AddRange({&b, &a});
  // The list cannot notice this, as it holds only the pointer. The order stays stale until the
  // next Add, which sorts by the values of that moment: 2, 3, 9.
  a = 9;
  EXPECT_EQ(list.Current(), (std::vector{&a, &b}));
  list.Add(&c);
  EXPECT_EQ(list.Current(), (std::vector{&b, &c, &a}));
}

}  // namespace
}  // namespace tidewheel
