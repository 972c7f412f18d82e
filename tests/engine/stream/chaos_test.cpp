/*
 * Throws random actions at a few subjects, properties and owners whose subscribers act at random
 * in turn, so that sources, scopes and subscriptions are replaced or ended while a value is still
 * on its way. Act draws one action; where that sends a text through a chain of operators, their
 * functions and the subscriber at the end may call Act again, until the depth limit stops them.
 * All choices come from one seeded generator. Besides the checks on the texts, each run must leave
 * no subscription.
 */
#include <gtest/gtest.h>

#include <memory>
#include <random>
#include <string>
#include <vector>

#include "engine/stream/combine.h"
#include "engine/stream/property.h"
#include "engine/stream/timers.h"
#include "engine/task/waits.h"

namespace tidewheel {
namespace {

// Sources, owners and subscriptions through chains of operators. Whatever is called does more of the same:
// sends, subscribes, awaits, destroys. The sanitizers watch.
class Chaos {
 public:
  explicit Chaos(unsigned seed) : _random(seed) {
    for (auto& subject : _subjects) subject = std::make_unique<Subject<std::string>>();
    for (auto& property : _properties) property = std::make_unique<Property<std::string>>(Text());
    for (auto& owner : _owners) owner = std::make_unique<Scoped>();
    _subscriptions.resize(12);
  }

  void Act() {
    // Depths 0 to 4 may act, so at most five actions are nested. Without the limit, subscribers
    // that send could call each other without end.
    if (_depth > 4) return;
    ++_depth;
    ActNow();
    --_depth;
  }

 private:
  void ActNow() {
    auto& subject = _subjects[Any(3)];
    auto& property = _properties[Any(3)];
    auto& owner = _owners[Any(3)];
    auto& subscription = _subscriptions[Any(12)];
    switch (Any(18)) {
      default:
        return subject->Send(Text());
      case 0:
      case 1:
      case 2:
      case 3:
        return property->Set(Text());
      case 4:
        subject = std::make_unique<Subject<std::string>>();
        return;
      case 5:
        property = std::make_unique<Property<std::string>>(Text());
        return;
      case 6:
        owner = std::make_unique<Scoped>();
        return;
      case 7:
        return subscription.End();
      case 8:
        return subject->Complete();
      case 9:
        return Listen(*owner).EndWith(*_owners[Any(3)]);
      case 10: {
        Scope::Enter enter(owner->GetScope());
        return Await(Chain(2), this).Forget();
      }
      case 11:
      case 12:
      case 13:
        subscription = Listen(*owner);
    }
  }

  Subscription Listen(const Scoped& owner) {
    return Chain(3).Subscribe(owner, [this, kept = Text()](const std::string& text) {
      // Act may destroy the source that text comes from or end this very subscription. So a copy
      // is made first, and both text and the captured string are read again afterwards.
      std::string before = text;
      Act();
      EXPECT_EQ(text, before);
      EXPECT_EQ(kept.size(), 40);
    });
  }
  static Task<> Await(Stream<std::string> stream, Chaos* chaos) {
    std::string text = co_await stream.First();
    chaos->Act();
    EXPECT_EQ(text.size(), 40);
  }

  // Builds from the source outwards, one operator for each level. Merge, CombineLatest and Switch
  // draw a second chain of the same length, so a length of 3 can join up to 2 * 2 * 2 = 8 sources.
  Stream<std::string> Chain(int length) {
    if (length == 0) {
      if (Any(2)) return *_subjects[Any(3)];
      return Any(2) ? _properties[Any(3)]->Values() : _properties[Any(3)]->Changes();
    }
    auto from = Chain(length - 1);
    switch (Any(10)) {
      case 0:
        return from.Map([this](const std::string& text) { return Act(), text; });
      case 1:
        return from.Filter([this] { return Act(), Any(4) > 0; });
      case 2:
        return from.Take(Any(4));
      case 3:
        return from.TakeWhile([this] { return Any(4) > 0; });
      case 4:
        return from.StartWith(Text());
      case 5:
        return Merge(from, Chain(length - 1));
      case 6:
        return CombineLatest(from, Chain(length - 1)).Map([](auto& a, auto& b) { return std::max(a, b); });
      case 7:
        return from.Map([other = Chain(length - 1)] { return other; }).Switch();
      case 8:
        // Leaves the chain built so far unused and tells one fixed text at each frame, which needs
        // the loop that the test runs.
        return EveryFrame().Map([text = Text()] { return text; });
      default:
        return from.Distinct();
    }
  }

  int Any(int count) { return static_cast<int>(_random() % count); }
  std::string Text() { return std::string(40, static_cast<char>('a' + Any(26))); }

  // Stands first because the constructor already draws texts from it, and so it is also destroyed
  // last.
  std::mt19937 _random;
  int _depth = 0;
  std::unique_ptr<Subject<std::string>> _subjects[3];
  std::unique_ptr<Property<std::string>> _properties[3];
  std::unique_ptr<Scoped> _owners[3];
  std::vector<Subscription> _subscriptions;
};

TEST(Chaos, LeavesNothingBehind) {
  for (unsigned seed = 0; seed < 200; ++seed) {
    Loop loop;
    {
      Chaos chaos(seed);
      for (int i = 0; i < 40; ++i) {
        chaos.Act();
        loop.Frame(0.1);
      }
    }
    // Counted when chaos has gone but the loop still lives.
    ASSERT_EQ(Subscription::Count(), 0) << "seed " << seed;
  }
}

}  // namespace
}  // namespace tidewheel
