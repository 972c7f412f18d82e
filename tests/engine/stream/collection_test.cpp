/*
 * Checks that the changes told by observable lists and maps are enough to rebuild their contents,
 * even when subscribers change the source while they are being told. Mirrors apply each change to
 * a plain vector and check what it says about the old state on the way. MirrorAtRandom drives a
 * source with seeded random changes and compares the mirrors with it at the end. The remaining
 * tests pin down the order of a map, the destruction of a list in the middle of telling, and the
 * refusal of bad indices.
 */
#include <gtest/gtest.h>

#include <random>
#include <string>

#include "engine/stream/observable_list.h"
#include "engine/stream/observable_map.h"

namespace tidewheel {
namespace {

// Puts a space after each item, the last one too, so {1} gives "1 ".
std::string Text(const std::vector<int>& items) {
  std::string text;
  for (int item : items) text += std::to_string(item) + ' ';
  return text;
}

// Does to a list of its own what it is told, as a list view does.
struct ListMirror {
  explicit ListMirror(const ObservableList<int>& source)
      : subscription(source.Values().Subscribe([this](const ListChange<int>& change) { Apply(change); })) {}

  void Apply(const ListChange<int>& change) {
    // For Added the index may equal the size, which makes this the end. Moved and Reset do not use
    // it.
    auto place = items.begin() + change.index;
    switch (change.kind) {
      case ChangeKind::Added:
        items.insert(place, change.item);
        break;
      case ChangeKind::Removed:
        EXPECT_EQ(*place, change.item);
        items.erase(place);
        break;
      case ChangeKind::Replaced:
        // The exchange stores the new item and hands back the old one, so one line both applies
        // the change and checks what it claims was there.
        EXPECT_EQ(std::exchange(*place, change.item), change.before);
        break;
      case ChangeKind::Moved:
        EXPECT_EQ(items[change.from], change.item);
        // The target index counts in the list from which the item has already been taken: moving
        // from 0 to 2 turns {1, 2, 3} into {2, 3} and then into {2, 3, 1}. The erase invalidates
        // place, hence the fresh begin().
        items.erase(items.begin() + change.from);
        items.insert(items.begin() + change.index, change.item);
        break;
      case ChangeKind::Reset:
        items.clear();
    }
  }

  // Must be declared before the subscription: Values tells what is already there during Subscribe,
  // and Apply then needs a constructed vector. The subscription also ends before the items go.
  std::vector<int> items;
  Subscription subscription;
};

struct MapMirror {
  explicit MapMirror(const ObservableMap<int, int>& source)
      : subscription(
            source.Values().Subscribe([this](const MapChange<int, int>& change) { Apply(change); })) {}

  void Apply(const MapChange<int, int>& change) {
    // A plain search through a vector, not a map, so that the comparison at the end covers the
    // order of the entries as well as their values.
    auto place =
        std::find_if(items.begin(), items.end(), [&](auto& item) { return item.first == change.key; });
    switch (change.kind) {
      case ChangeKind::Added:
        EXPECT_EQ(place, items.end());
        items.emplace_back(change.key, change.value);
        break;
      case ChangeKind::Removed:
        EXPECT_EQ(place->second, change.value);
        items.erase(place);
        break;
      case ChangeKind::Replaced:
        // A replaced value keeps its place; only a key that was removed and added again goes to
        // the end.
        EXPECT_EQ(std::exchange(place->second, change.value), change.before);
        break;
      default:
        items.clear();
    }
  }

  std::vector<std::pair<int, int>> items;
  Subscription subscription;
};

// Changes at random, of which every third or so makes another one while it is told. Mirrors from before and
// after the one who does that, and those that begin in the middle, must all end with the same.
template <class Source, class Mirror, class ChangeIt>
void MirrorAtRandom(ChangeIt changeIt) {
  for (unsigned seed = 0; seed < 200; ++seed) {
    std::mt19937 random(seed);
    Source source;
    // The mirrors' subscribers hold their this pointer, so a mirror must stay where it is. When
    // the vector grows, only the unique pointers move.
    std::vector<std::unique_ptr<Mirror>> mirrors;
    mirrors.push_back(std::make_unique<Mirror>(source));
    // Sits between the first two mirrors, so one hears a change before the nested ones are made
    // and the other after. A change brings on average about 1/3 + 1/9 = 4/9 of another, so the
    // cascades die out.
    auto meddler = source.Changes().Subscribe([&] {
      if (random() % 3 == 0) changeIt(source, random);
      if (random() % 9 == 0) mirrors.push_back(std::make_unique<Mirror>(source));
      if (random() % 9 == 0) changeIt(source, random);
    });
    mirrors.push_back(std::make_unique<Mirror>(source));
    int count = 0;
    auto counter = source.Count().Values().Subscribe([&](int now) { count = now; });
    for (int i = 0; i < 30; ++i) changeIt(source, random);
    // Compared only here, when the outermost change has returned and the nested ones have been
    // told too.
    for (auto& mirror : mirrors) ASSERT_EQ(mirror->items, source.Current()) << "seed " << seed;
    ASSERT_EQ(count, source.Current().size());
  }
}

TEST(ObservableList, CanBeMirrored) {
  MirrorAtRandom<ObservableList<int>, ListMirror>([](ObservableList<int>& list, std::mt19937& random) {
    int size = static_cast<int>(list.Current().size()), item = static_cast<int>(random() % 100);
    // An empty list takes case 0 below and only adds, so these zeros are never used as indices;
    // they avoid a remainder by zero.
    int any = size ? static_cast<int>(random() % size) : 0,
        other = size ? static_cast<int>(random() % size) : 0;
    switch (size ? random() % 16 : 0) {
      default:
        return list.Add(item);
      case 1:
      case 2:
        return list.Insert(any, item);
      case 3:
      case 4:
        return list.RemoveAt(any);
      case 5:
        return list.Replace(any, item);
      case 6:
      case 7:
        return list.Move(any, other);
      case 8:
        list.Remove(list.Current()[any]);
        return;
      case 9:
        return list.Clear();
    }
  });
}

TEST(ObservableMap, CanBeMirrored) {
  MirrorAtRandom<ObservableMap<int, int>, MapMirror>([](ObservableMap<int, int>& map, std::mt19937& random) {
    // Nine keys are few enough that Set often meets a key that is there. Of 16 draws one clears,
    // four remove and eleven set a value from 5 to 15.
    int key = static_cast<int>(random() % 9), what = static_cast<int>(random() % 16);
    if (what == 0) {
      map.Clear();
    } else if (what < 5) {
      map.Remove(key);
    } else {
      map.Set(key, what);
    }
  });
}

TEST(ObservableMap, KeepsTheOrderOfAdding) {
  ObservableMap<std::string, int> map;
  // Setting "c" again changes its value in place, while "a" loses its place on removal and comes
  // back last.
  map.Set("c", 1), map.Set("a", 2), map.Set("b", 3), map.Set("c", 4), map.Remove("a"), map.Set("a", 5);
  EXPECT_EQ(map.Current(), (std::vector<std::pair<std::string, int>>{{"c", 4}, {"b", 3}, {"a", 5}}));
  EXPECT_EQ(*map.Find("b"), 3);
  EXPECT_EQ(map.Find("d"), nullptr);
}

TEST(ObservableList, MayGoWhileItTells) {
  auto list = std::make_unique<ObservableList<int>>();
  std::string log;
  // The first subscriber hears 1 and adds 2 and 3. The count tells both at once, as n2 and n3, but
  // the changes themselves wait until the second subscriber has heard 1. Then the first hears 2
  // and destroys the list, so the second never hears 2, and nobody hears 3.
  auto first = list->Changes().Subscribe([&](auto& change) {
    log += std::to_string(change.item);
    if (change.item == 1) list->Add(2), list->Add(3);
    if (change.item == 2) list.reset();
  });
  auto second = list->Changes().Subscribe([&](auto& change) { log += std::to_string(change.item); });
  auto count = list->Count().Changes().Subscribe([&](int now) { log += "n" + std::to_string(now); });
  list->Add(1);
  EXPECT_EQ(log, "1n2n312");
}

TEST(ObservableList, RefusesPlacesThatItHasNot) {
  ObservableList<int> list;
  // Inserting at the size is allowed, here 0 in an empty list. With one item, 2 is past that, and
  // Move needs a target that exists, so 1 is refused as well. A refused call leaves the list as it
  // was.
  list.Insert(0, 1);
  EXPECT_THROW(list.Insert(2, 1), std::out_of_range);
  EXPECT_THROW(list.RemoveAt(-1), std::out_of_range);
  EXPECT_THROW(list.Move(0, 1), std::out_of_range);
  EXPECT_EQ(Text(list.Current()), "1 ");
}

}  // namespace
}  // namespace tidewheel
