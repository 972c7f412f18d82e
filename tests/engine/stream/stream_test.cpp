/*
 * Checks streams from subscription to end. A table of operators is run by feeding short scripts
 * into three subjects and comparing the values and the completion that come out. The other tests
 * cover what happens when sources disappear, when a stream is made by hand, when a task waits for
 * the first match, and when a subscription is bound to a group or a scope. Nearly all of them also
 * look at the global count of subscriptions, so one left over from an earlier test would make them
 * fail.
 */
#include "engine/stream/stream.h"

#include <gtest/gtest.h>

#include <sstream>
#include <string>

#include "engine/stream/combine.h"
#include "engine/stream/property.h"
#include "engine/task/waits.h"

namespace tidewheel {
namespace {

using Numbers = Stream<int>;

bool IsEven(int value) { return value % 2 == 0; }
// Appends a digit, so that one number shows which value came from which source: 2 and 3 give 23.
int Digits(int a, int b) { return a * 10 + b; }

// What comes out of a stream made of the subjects a, b and c. "a1 b2 a." sends 1 to a, 2 to b and completes
// a; the answer is written in the same way.
struct {
  Numbers (*stream)(Numbers a, Numbers b, Numbers c);
  const char* in;
  const char* out;
} operators[] = {
    {[](Numbers a, Numbers, Numbers) { return a.Map([](int value) { return value + 1; }); }, "a1 a2 a.",
     "2 3 ."},
    {[](Numbers a, Numbers, Numbers) { return a.Filter(IsEven); }, "a1 a2 a3 a4 a.", "2 4 ."},
    {[](Numbers a, Numbers, Numbers) { return a.Distinct(); }, "a0 a0 a1 a1 a0 a.", "0 1 0 ."},
    {[](Numbers a, Numbers, Numbers) { return a.TakeWhile(IsEven); }, "a2 a4 a5 a6", "2 4 ."},
    {[](Numbers a, Numbers, Numbers) { return a.Skip(2); }, "a1 a2 a3 a4 a.", "3 4 ."},
    {[](Numbers a, Numbers, Numbers) { return a.Take(2); }, "a1 a2 a3", "1 2 ."},
    {[](Numbers a, Numbers, Numbers) { return a.Take(0); }, "a1", "."},
    {[](Numbers a, Numbers, Numbers) { return a.StartWith(7); }, "a1 a.", "7 1 ."},
    {[](Numbers a, Numbers, Numbers) { return a.StartWith(7).Take(1); }, "a1", "7 ."},
    {[](Numbers a, Numbers b, Numbers) { return Merge(a, b); }, "a1 b2 a. b3 b.", "1 2 3 ."},
    {[](Numbers a, Numbers b, Numbers) { return Merge(Single(5), a, Empty<int>(), b).Take(2); }, "b1 a2",
     "5 1 ."},
    // Silent until both have a value; the same result comes again; a completed source keeps its last.
    {[](Numbers a, Numbers b, Numbers) { return CombineLatest(a, b).Map(Digits); }, "a1 a2 b3 b3 a. b4 b.",
     "23 23 24 ."},
    {[](Numbers a, Numbers b, Numbers) { return CombineLatest(a, b).Map(Digits); }, "a1 b. a2", "."},
    {[](Numbers a, Numbers b, Numbers c) {
       // The last source completes at once, but its 4 stays in use. The first result comes when a,
       // the last one missing, has its value: 1234, and then c5 changes it to 1254.
       return CombineLatest(a, b, c, Single(4)).Map([](int a, int b, int c, int d) {
         return Digits(Digits(Digits(a, b), c), d);
       });
     },
     "c3 b2 a1 c5", "1234 1254"},
    {[](Numbers a, Numbers b, Numbers c) {
       // When c and b have completed their last values still count, so a5 gives 523. The end comes
       // only with the last source.
       return CombineLatest(std::vector{a, b, c}).Map([](const std::vector<int>& all) {
         return Digits(Digits(all[0], all[1]), all[2]);
       });
     },
     "c3 b2 a1 c. b. a5 a.", "123 523 ."},
    {[](Numbers, Numbers, Numbers) { return CombineLatest(std::vector<Numbers>()).Map([] { return 0; }); },
     "", "."},
    // a chooses: 1 follows b, 2 follows c, 0 nothing. Completes when the chooser and the chosen have.
    {[](Numbers a, Numbers b, Numbers c) {
       // A value counts only while its source is chosen, so each 9 is lost. After "a." the chosen
       // c goes on and still delivers 4, and the end waits for "c.".
       return a.Map([=](int choice) { return choice == 1 ? b : choice == 2 ? c : Numbers(); }).Switch();
     },
     "b9 a1 b1 c9 a2 b9 c2 a0 c9 a2 c3 a. c4 c.", "1 2 3 4 ."},
    {[](Numbers a, Numbers b, Numbers) { return a.Map([b] { return b; }).Switch(); }, "a1 b1 b. a2 a.",
     "1 ."},
};

TEST(Stream, Operators) {
  for (auto& each : operators) {
    std::string out;
    Subject<int> subjects[3];
    {
      auto subscription =
          each.stream(subjects[0], subjects[1], subjects[2])
              .Subscribe([&](int value) { out += std::to_string(value) + ' '; }, [&] { out += ". "; });
      // A step is two characters: the letter picks the subject, and then comes a single digit to
      // send or a dot to complete it.
      std::istringstream in(each.in);
      for (std::string step; in >> step;) {
        Subject<int>& subject = subjects[step[0] - 'a'];
        if (step[1] == '.') {
          subject.Complete();
        } else {
          subject.Send(step[1] - '0');
        }
      }
      // The output has a space after each entry, which the expected texts leave out at their end;
      // an empty one gets none.
      EXPECT_EQ(out, each.out + std::string(*each.out ? " " : "")) << "after " << each.in;
      // The subscription must be live exactly as long as no completion has come out, even if the
      // sources themselves go on.
      EXPECT_EQ(subscription.IsLive(), out.find('.') == out.npos) << "after " << each.in;
    }
    EXPECT_EQ(Subscription::Count(), 0) << "after " << each.in;
  }
}

// Nothing that stands between is left behind when the sources go, even if nobody holds the subscription.
TEST(Stream, EndsWithItsSources) {
  Scoped owner;
  bool isThere = true, completed = false;
  // Holds nothing, but its deleter still runs when the last copy goes. Moved into the subscriber,
  // it shows whether the subscriber's function has been destroyed.
  auto kept = std::shared_ptr<void>(nullptr, [&](void*) { isThere = false; });
  {
    Subject<int> a;
    Property<int> b;
    // The subscription is handed to an owner that outlives the sources, so only their destruction
    // can end it. Such an end is not a completion, and the second function must not be called.
    CombineLatest(a.StartWith(1), b.Values().Map([b = Numbers(a)](int) { return b; }).Switch())
        .Subscribe([kept = std::move(kept)] {}, [&] { completed = true; })
        .EndWith(owner);
    EXPECT_GT(Subscription::Count(), 0);
  }
  EXPECT_EQ(Subscription::Count(), 0);
  EXPECT_FALSE(isThere);
  EXPECT_FALSE(completed);
}

TEST(Stream, MadeByHandCleansUpAfterEachSubscriber) {
  std::string log;
  std::optional<Sink<int>> last;
  Numbers stream([&](const Sink<int>& out) {
    // Keeps a copy of the sink beyond the call, for the late Send further down.
    last.emplace(out);
    out.AtEnd([&] { log += "end "; });
    // Only HasEnded stops this loop. Take(2) ends the subscription from inside the second Send; a
    // producer that did not ask would run for ever.
    for (int i = 0; !out.HasEnded(); ++i) out.Send(i);
  });
  auto write = [&](int value) { log += std::to_string(value) + ' '; };
  stream.Take(2).Subscribe(write).EndWith(Scope::Root());
  EXPECT_EQ(log, "0 1 end ");
  // The subscriber has ended, so a sink that was kept sends into nothing.
  last->Send(5);
  EXPECT_EQ(log, "0 1 end ");
}

TEST(Stream, FirstGoesOnInsideTheCall) {
  struct Window : Scoped {
    Task<int> AwaitEvenAsync(Numbers numbers, CancelToken token) {
      // Being a member of a Scoped, this coroutine belongs to the window, so ending the window's
      // scope cancels it.
      co_return co_await numbers.First(IsEven, token);
    }
  };
  struct {
    const char* what;
    // Where the source is to go, the action destroys the subject and makes a new one in the same
    // place, so that the variable is still valid when it goes out of scope.
    void (*action)(Subject<int>&, Window&, CancelSource&);
    TaskStatus status;
  } cases[] = {
      {"none matches", [](auto& subject, auto&, auto&) { subject.Send(1); }, TaskStatus::Running},
      {"one matches", [](auto& subject, auto&, auto&) { subject.Send(4), subject.Send(6); },
       TaskStatus::Done},
      {"completes", [](auto& subject, auto&, auto&) { subject.Complete(); }, TaskStatus::Cancelled},
      {"source gone",
       [](auto& subject, auto&, auto&) { std::destroy_at(&subject), new (&subject) Subject<int>; },
       TaskStatus::Cancelled},
      {"owner gone", [](auto&, auto& window, auto&) { window.EndScope(); }, TaskStatus::Cancelled},
      {"token", [](auto&, auto&, auto& cancel) { cancel.Cancel(); }, TaskStatus::Cancelled},
  };
  for (auto& each : cases) {
    Subject<int> subject;
    Window window;
    CancelSource cancel;
    Task<int> task = window.AwaitEvenAsync(subject, cancel.Token());
    each.action(subject, window, cancel);
    // Looked at directly after the action, without running a loop: the task must have gone on
    // inside the call that woke it.
    EXPECT_EQ(task.Status(), each.status) << each.what;
    // 6 was sent after 4, but only the first match counts.
    if (task.Status() == TaskStatus::Done) EXPECT_EQ(task.Value(), 4);
    // Waiting holds a subscription exactly as long as the task is running, so an end by cancelling
    // must release it too.
    EXPECT_EQ(Subscription::Count() > 0, task.IsRunning()) << each.what;
  }
  EXPECT_EQ(Subscription::Count(), 0);
}

TEST(Subscription, EndsWithWhatItIsBoundTo) {
  Signal signal;
  int calls = 0;
  auto count = [&] { ++calls; };
  auto group = std::make_unique<Subscriptions>();
  auto owner = std::make_unique<Scoped>();
  signal.Subscribe(count).EndWith(*group);
  signal.Subscribe(count).EndWith(*owner);
  signal.Send();
  EXPECT_EQ(calls, 2);
  // Ends what is in the group but leaves the group usable. The next Send reaches the owner's
  // subscription and the group's new one, which makes 2 + 2 = 4 calls.
  group->Clear();
  signal.Subscribe(count).EndWith(*group);
  signal.Send();
  EXPECT_EQ(calls, 4);
  // After Dispose, or once a scope has ended, anything bound to it ends at once. So the last two
  // subscriptions never hear a signal, and the count is zero without any cleaning up.
  group->Dispose();
  owner->EndScope();
  signal.Subscribe(count).EndWith(*group);
  signal.Subscribe(count).EndWith(*owner);
  signal.Send();
  EXPECT_EQ(calls, 4);
  EXPECT_EQ(Subscription::Count(), 0);
}

}  // namespace
}  // namespace tidewheel
