/*
 * Pins down when a property tells its subscribers. Tells sets one value after another and reports
 * whether that counted as a change, which shows how sameness is decided for different kinds of
 * types. The other tests compare subscribing to the current value with subscribing to changes
 * only, and follow a read-only property from its source's first value to its completion.
 */
#include "engine/stream/property.h"

#include <gtest/gtest.h>

#include <array>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/ref.h"

namespace tidewheel {
namespace {

struct Point {
  int x, y;
  friend bool operator==(const Point&, const Point&) = default;
};
// Has no equality, so a property cannot tell two of them apart or alike and treats each Set as a
// change.
struct Opaque {
  int id;
};
struct Tree {  // as a handle to shared, mutable data
  int content, identity;
  bool IsSame(const Tree& other) const { return identity == other.identity; }
  bool operator==(const Tree& other) const { return content == other.content; }
};

// Whether setting the second after the first is told.
template <class T>
bool Tells(T first, T second) {
  // The first value is in place before anyone subscribes, so only the Set below can be counted.
  Property<T> property(std::move(first));
  int changes = 0;
  auto subscription = property.Changes().Subscribe([&] { ++changes; });
  property.Set(std::move(second));
  return changes == 1;
}

TEST(Property, DropsWhatIsTheSame) {
  auto shared = std::make_shared<int>(1);
  Tracked object, other;
  EXPECT_FALSE(Tells(1, 1));
  EXPECT_FALSE(Tells(std::string("a"), std::string("a")));
  EXPECT_FALSE(Tells(Point{1, 2}, Point{1, 2}));
  EXPECT_FALSE(Tells(std::array{1, 2}, std::array{1, 2}));
  EXPECT_FALSE(Tells(shared, shared));
  EXPECT_FALSE(Tells(Ref(object), Ref(object)));
  // The contents differ but the identity is the same, and nothing is told: IsSame goes before the
  // equality operator. The opposite case below, with equal content and another identity, is told.
  EXPECT_FALSE(Tells(Tree{1, 1}, Tree{2, 1}));
  EXPECT_FALSE(Tells(std::optional<std::vector<int>>(), std::optional<std::vector<int>>()));

  EXPECT_TRUE(Tells(1, 2));
  // Pointers and refs count by what they point to, not by its value: both integers are 1, yet this
  // is a change.
  EXPECT_TRUE(Tells(shared, std::make_shared<int>(1)));
  EXPECT_TRUE(Tells(Ref(object), Ref(other)));
  EXPECT_TRUE(Tells(Tree{1, 1}, Tree{1, 2}));
  EXPECT_TRUE(Tells(Opaque{1}, Opaque{1}));
  // Containers are told even when equal, also inside an optional; only two empty optionals count
  // as the same.
  EXPECT_TRUE(Tells(std::vector{1}, std::vector{1}));
  EXPECT_TRUE(Tells(std::map<int, int>(), std::map<int, int>()));
  EXPECT_TRUE(Tells(std::optional(std::vector{1}), std::optional(std::vector{1})));
}

TEST(Property, CurrentFirstOrOnlyChanges) {
  Property<int> property(1);
  std::string log;
  auto values = property.Values().Subscribe([&](int value) { log += "v" + std::to_string(value) + ' '; });
  auto changes = property.Changes().Subscribe([&](int value) { log += "c" + std::to_string(value) + ' '; });
  property.Set(1);
  property.Set(2);
  // Tells the value again although it has not changed, to both kinds of subscriber.
  property.SetAndTell(2);
  EXPECT_EQ(log, "v1 v2 c2 v2 c2 ");
  EXPECT_EQ(property.Current(), 2);
}

TEST(ReadOnlyProperty, FollowsItsStream) {
  struct Service : Scoped {
    // One starts without a value, the other with 7. Until the source sends, the first has a
    // Current of 0 but tells nothing to whoever subscribes to its values.
    explicit Service(const Stream<int>& source) : silent(source), begun(source, 7) {}
    ReadOnlyProperty<int> silent, begun;
  };
  Subject<int> source;
  std::optional<Service> service;
  {
    // The window is gone before the source sends anything. The properties must go on all the same,
    // so they have to belong to the service and not to the scope that was entered when they were
    // made.
    Scoped window;  // happens to be the first that needs the service
    Scope::Enter enter(window.GetScope());
    service.emplace(source);
  }
  std::string log;
  auto write = [&](char who) { return [&log, who](int value) { log += who + std::to_string(value) + ' '; }; };
  auto end = [&] { log += ". "; };
  auto silent = service->silent.Values().Subscribe(write('s'), end);
  auto begun = service->begun.Values().Subscribe(write('b'), end);
  EXPECT_EQ(service->silent.Current(), 0);
  source.Send(1);
  source.Send(1);
  EXPECT_EQ(log, "b7 s1 b1 ");
  source.Complete();
  // After the completion a newcomer still gets the last value and then the end at once: "l1 . ".
  auto late = service->begun.Values().Subscribe(write('l'), end);
  EXPECT_EQ(log, "b7 s1 b1 . . l1 . ");
}

}  // namespace
}  // namespace tidewheel
