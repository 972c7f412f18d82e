// What a subscriber may do while it is being told.

#include <gtest/gtest.h>

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/log.h"
#include "engine/stream/event.h"
#include "engine/stream/property.h"

namespace tidewheel {
namespace {

// Three subscribers, of which the second does something at "two". Texts are long enough to live on the heap,
// so that the sanitizer sees who reads one that is gone.
template <class Source>
struct Trio {
  // Optional, so that an action can destroy the source while it is telling; the same goes for the
  // owner of the third subscriber.
  std::optional<Source> source{std::in_place};
  Subscription first, second, third, late;
  std::optional<Scoped> thirdsOwner{std::in_place};
  std::string log;

  static std::string Long(const std::string& text) { return text + std::string(40, ' '); }
  // Cuts the padding off again at the first space, so the log stays short: 'a' with the padded
  // "two" becomes "atwo ".
  void Write(char who, const std::string& text) { log += who + text.substr(0, text.find(' ')) + ' '; }

  void Send(const std::string& text) {
    // A property is known by its Set; a subject has none and gets Send.
    if constexpr (requires { source->Set(text); }) {
      source->Set(Long(text));
    } else {
      source->Send(Long(text));
    }
  }
  // For a property these are the changes only, without the current value, so that both kinds of
  // source give the same log in the common cases.
  auto Values() {
    if constexpr (requires { source->Changes(); }) {
      return source->Changes();
    } else {
      return Stream<std::string>(*source);
    }
  }

  // Sends "one" and forgets its log, so that each subscriber has been told once before the action.
  // What stands before the bar shows who still heard "two" around the action, what stands after it
  // who is subscribed for "three". Nothing follows the bar if the source is gone.
  template <class Action>
  void Run(Action action) {
    first = Values().Subscribe([this](const std::string& text) { Write('a', text); });
    second = Values().Subscribe([this, action, kept = Long("kept")](const std::string& text) {
      // Only "two" sets off the action, so values that the action itself sends do not start it
      // again.
      if (text == Long("two")) action(*this);
      // Runs after the action, which may have ended this subscription or destroyed the source. The
      // function's own capture and the value must both still be readable; a damaged capture would
      // show as '?'.
      Write(kept == Long("kept") ? 'b' : '?', text);
    });
    third = Values().Subscribe(*thirdsOwner, [this](const std::string& text) { Write('c', text); });
    Send("one");
    log.clear();
    Send("two");
    log += "| ";
    if (source) Send("three");
  }
};

template <class Source>
struct Case {
  const char* what;
  // A plain function pointer, so an action cannot capture and must reach everything through the
  // trio it is given.
  void (*action)(Trio<Source>&);
  const char* log;
};

template <class Source>
void RunAll(const std::vector<Case<Source>>& cases) {
  for (auto& each : cases) {
    {
      // A new trio for each case, gone at the end of the block, so that the count below shows what
      // the case left behind.
      Trio<Source> trio;
      trio.Run(each.action);
      EXPECT_EQ(trio.log, each.log) << each.what;
    }
    EXPECT_EQ(Subscription::Count(), 0) << each.what;
  }
}

template <class Source>
std::vector<Case<Source>> Common() {
  using World = Trio<Source>;
  // These hold for subjects and properties alike. Whoever is ended before its turn no longer hears
  // "two", while one who ends itself still finishes its own call. A newcomer misses "two" and
  // comes last for "three". A subscriber that throws loses only its own entry, and the others are
  // told as usual.
  return {
      {"nothing", [](World&) {}, "atwo btwo ctwo | athree bthree cthree "},
      {"ends itself", [](World& w) { w.second.End(); }, "atwo btwo ctwo | athree cthree "},
      {"ends the one before", [](World& w) { w.first.End(); }, "atwo btwo ctwo | bthree cthree "},
      {"ends the one after", [](World& w) { w.third.End(); }, "atwo btwo | athree bthree "},
      {"ends all", [](World& w) { w.first.End(), w.second.End(), w.third.End(); }, "atwo btwo | "},
      {"ends the scope of the one after", [](World& w) { w.thirdsOwner.reset(); },
       "atwo btwo | athree bthree "},
      {"subscribes another",
       [](World& w) { w.late = w.Values().Subscribe([&w](const std::string& text) { w.Write('d', text); }); },
       "atwo btwo ctwo | athree bthree cthree dthree "},
      {"takes another's place",
       [](World& w) {
         // The assignment ends the old first subscription. The new one does not inherit its turn
         // but goes to the end, hence "bthree cthree dthree".
         w.first = w.Values().Subscribe([&w](const std::string& text) { w.Write('d', text); });
       },
       "atwo btwo ctwo | bthree cthree dthree "},
      {"fails", [](World&) { throw std::runtime_error("on purpose"); }, "atwo ctwo | athree bthree cthree "},
      {"destroys the source", [](World& w) { w.source.reset(); }, "atwo btwo | "},
  };
}

TEST(Notice, OfASubject) {
  using World = Trio<Subject<std::string>>;
  RunAll<Subject<std::string>>(Common<Subject<std::string>>());
  // A nested Send is told to everybody at once, and then the outer one goes on, so the third
  // subscriber hears "more" before "two". After Complete or Clear the source still exists and
  // "three" is sent, but nobody is left to hear it.
  RunAll<Subject<std::string>>({
      {"sends", [](World& w) { w.Send("more"); }, "atwo amore bmore cmore btwo ctwo | athree bthree cthree "},
      {"sends and destroys", [](World& w) { w.Send("more"), w.source.reset(); },
       "atwo amore bmore cmore btwo | "},
      {"completes", [](World& w) { w.source->Complete(); }, "atwo btwo | "},
      {"clears", [](World& w) { w.source->Clear(); }, "atwo btwo | "},
  });
}

TEST(Notice, OfAProperty) {
  using World = Trio<Property<std::string>>;
  RunAll<Property<std::string>>(Common<Property<std::string>>());
  // Unlike a subject, a property drops a telling that has been overtaken: once "more" is set, the
  // third subscriber no longer hears "two". Setting the value it already has tells nothing and so
  // overtakes nothing.
  RunAll<Property<std::string>>({
      {"sets it", [](World& w) { w.Send("more"); }, "atwo amore bmore cmore btwo | athree bthree cthree "},
      {"sets it twice", [](World& w) { w.Send("more"), w.Send("most"); },
       "atwo amore bmore cmore amost bmost cmost btwo | athree bthree cthree "},
      {"sets it to what it is", [](World& w) { w.Send("two"); }, "atwo btwo ctwo | athree bthree cthree "},
      {"sets and destroys", [](World& w) { w.Send("more"), w.source.reset(); },
       "atwo amore bmore cmore btwo | "},
      {"subscribes another from the current value on",
       [](World& w) {
         // Values tells "two" inside Subscribe, before late is assigned. The newcomer then sets
         // "more", which it hears itself in a nested call, giving "dmore dmore", and only then
         // writes its second "dtwo".
         w.late = w.source->Values().Subscribe([&w](const std::string& text) {
           w.Write('d', text);
           if (text == w.Long("two")) w.Send("more");
           w.Write('d', text);
         });
       },
       "atwo dtwo amore bmore cmore dmore dmore dtwo btwo | athree bthree cthree dthree dthree "},
  });
}

// The subscriber takes away what its value comes from, or sends another after the last.
TEST(Notice, SurvivesWhatItCameFrom) {
  const std::string text(40, 'x');
  auto stream = std::make_unique<Stream<std::string>>(Single(text));
  // Single tells its value during Subscribe, so the stream is destroyed while its own value is
  // still being read.
  auto single = stream->Subscribe([&](const std::string& value) {
    stream.reset();
    EXPECT_EQ(value, text);
  });

  std::optional<Sink<int>> sink;
  // The sink is kept outside so that the value can be sent after ending has been assigned. Ending
  // the subscription runs AtEnd, which destroys the very sink whose Send is still under way; the
  // subscriber's capture must outlast that.
  auto made = Stream<int>([&](const Sink<int>& out) {
    sink.emplace(out);
    out.AtEnd([&] { sink.reset(); });
  });
  Subscription ending = made.Subscribe([&, kept = text] {
    ending.End();
    EXPECT_EQ(kept, text);
  });
  sink->Send(1);
  EXPECT_FALSE(sink);

  Subject<int> subject;
  std::string log;
  // Take has had its one value when 2 is sent from inside the call, so "taken" appears once.
  auto taken = subject.Take(1).Subscribe([&] { log += "taken ", subject.Send(2); });
  subject.Send(1);
  // Sends from within the completion. The next subscriber must not hear that 3, although it
  // subscribed before the subject completed.
  auto completed = subject.Subscribe([] {}, [&] { log += "completed ", subject.Send(3); });
  auto after = subject.Subscribe([&] { log += "too late"; });
  subject.Complete();
  EXPECT_EQ(log, "taken completed ");
}

TEST(Notice, FailureIsLoggedWithWhoseItIs) {
  struct Window : Scoped {
  } window;
  std::string log;
  LogListener before = SetLogListener([&](LogLevel, std::string_view who, std::string_view text) {
    log += std::string(who) + ": " + std::string(text);
  });
  Event<int, int> event;
  // The exception does not reach the caller of Raise. It is logged under the type name of the
  // owner given to Subscribe.
  auto subscription =
      event.Subscribe(window, [](int a, int) { throw std::runtime_error("no " + std::to_string(a)); });
  event.Raise(1, 2);
  // The listener refers to the local log, so the former one must be back before this test returns.
  SetLogListener(before);
  EXPECT_EQ(log, "Window: a subscriber failed: no 1");
}

// The subscriber's task needs the function, which goes with the subscription, and the scope, which stays.
TEST(Notice, MayWait) {
  Scoped owner;
  Completion<> done;
  std::string log;
  Event<std::string> event;
  // The text is taken by value because the task outlives the call of Raise. The copy of done that
  // is captured must share its state with the outer one, or Set below would not wake the task.
  auto subscription =
      event.Subscribe(owner, [&log, done, tail = std::string(40, '!')](std::string text) -> Task<> {
        co_await done.GetTask();
        log += text + tail.substr(0, 1);
      });
  event.Raise("one");
  // Keeps "two" from being heard, but the task begun for "one" goes on and still reads tail from
  // the function's captures.
  subscription.End();
  event.Raise("two");
  done.Set();
  EXPECT_EQ(log, "one!");
}

}  // namespace
}  // namespace tidewheel
