/*
 * Feeds batches of JSON events to an EventBus and checks which registered actions run, in what
 * order and when. Actions made by Noting write to the shared text `seen` as they start, and
 * SeenAfter moves the loop's clock and takes that text away, so each check covers just the time
 * since the last one. The end tests SimpleMessageCenter, which needs no loop.
 */
#include "slots/kit/bus/event_bus.h"

#include <gmock/gmock.h>

#include "engine/task/waits.h"
#include "slots/kit/bus/simple_message_center.h"
#include "tests/net/logged.h"

namespace tidewheel::legacy {
namespace {

class EventBusTest : public testing::Test {
 protected:
  // Notes its name and what it gets, and takes so long.
  BusAction Noting(std::string name, double seconds = 0) {
    // An object is noted by the name alone, other data as name=data. The note comes before the
    // wait, so it marks the start of an action, not its end.
    return {*owner, [=, this](const Json& data) -> Task<> {
              seen += name + (data.IsObject() ? "" : "=" + data.Write()) + " ";
              if (seconds > 0) co_await Seconds(seconds);
            }};
  }
  Task<> Handle(const std::string& events) {
    return bus->HandleBatchEvent(Json::Parse(R"({"events":[)" + events + "]}"));
  }
  std::string SeenAfter(double seconds) {
    loop.Advance(seconds);
    return std::exchange(seen, "");
  }

  Loop loop;
  std::string seen;
  Owned<Scoped> owner = MakeOwned<Scoped>();
  Owned<EventBus> bus = MakeOwned<EventBus>();
  EventScheduler& spin = bus->GetScheduler();
  const std::string event = R"({"type":"spin","tag":"spin"})";
};

TEST_F(EventBusTest, WalksAnEventInTheOrderOfItsMembers) {
  for (const char* path : {"spin~end", "spin/lines", "spin/result", "spin/result~begin", "spin/none~begin",
                           "wheel/rounds/result", "wheel/whole", "wheel/whole/result"}) {
    spin.Register(path, Noting(path));
  }
  // The members' order decides, not that of registering: result comes before lines. A null member
  // is passed over, and so are events without a type, with another tag or with none. An array runs
  // the inner path once per element, unless the array has an action of its own, which then gets it
  // whole.
  Handle(
      R"({"type":"spin","tag":"spin","result":1,"none":null,"lines":2},{"tag":"spin"},{"type":"spin","tag":"attic"},
            {"type":"wheel","tag":"spin","rounds":[{"result":3},{"result":4}],"whole":[{"result":5}]},{"type":"spin"})")
      .Forget();
  EXPECT_EQ(seen, R"(spin/result~begin=1 spin/result=1 spin/lines=2 spin~end wheel/rounds/result=3 )"
                  R"(wheel/rounds/result=4 wheel/whole=[{"result":5}] )");
}

TEST_F(EventBusTest, RunsOneAtATimeInEachCategory) {
  net::Logged logged;
  EndAction end;
  BusAction twice = Noting("twice");
  spin.RegisterJoinAction("spin", Noting("join"), 1);
  spin.RegisterBlockAction("spin", [&](const Json&, EndAction own) { end = own; });
  // Registered three times and taken off once, so it runs twice.
  for (int i = 0; i < 3; ++i) spin.Register("spin", twice);
  spin.UnRegister("spin", twice);
  bus->GetScheduler("default").Register("other", Noting("other"));
  Task<> handled = Handle(event + R"(,{"type":"other"})");
  spin.PushAction([&](EndAction own) { seen += "pushed ", own(); });
  EXPECT_EQ(SeenAfter(0.9), "join other ");
  EXPECT_FALSE(end);
  EXPECT_EQ(SeenAfter(5), "");
  EXPECT_TRUE(handled.IsRunning());
  end();
  // A second call of the same end logs an error and moves nothing on. The first has already run
  // all that was waiting, without the clock moving.
  end();
  EXPECT_EQ(seen, "twice twice pushed ");
  EXPECT_EQ(handled.Status(), TaskStatus::Done);
  EXPECT_EQ(logged.errors, 1);
}

TEST_F(EventBusTest, NeverStartsASecondBesideTheFirst) {
  spin.Register("spin", Noting("a", 1));
  spin.Register("spin", Noting("b", 1));
  Handle(event + "," + event).Forget();
  // Resuming while "a" runs must not start "b" beside it. The pause then holds back the second
  // event, while the first still plays its "b".
  spin.Pause();
  spin.Resume();
  spin.Pause();
  EXPECT_EQ(SeenAfter(0.5), "a ");
  EXPECT_EQ(SeenAfter(5), "b ");
  spin.Resume();
  EXPECT_EQ(SeenAfter(1.5), "a b ");

  // When that old "b" ends, it must not push the new event on: at 0.9 seconds its "b" would
  // otherwise be seen too early.
  spin.TernimateAndClear();  // b ends half a second later
  Handle(event).Forget();
  EXPECT_EQ(SeenAfter(0.9), "a ");
  EXPECT_EQ(SeenAfter(5), "b ");
  EXPECT_FALSE(spin.Executing());
}

TEST_F(EventBusTest, GoesOnAfterWhatFailsOrGoes) {
  net::Logged logged;
  auto title = MakeOwned<Scoped>();
  spin.Register("spin", [](const Json&) { throw std::runtime_error("broken"); });
  spin.RegisterBlockAction("spin", [](const Json&, EndAction) { throw std::runtime_error("broken"); });
  // This one doesn't call its end, so the queue stands still until its owner goes. The two that
  // throw are logged and passed over.
  spin.RegisterBlockAction("spin", {*title, [](const Json&, EndAction) {}});
  spin.Register("spin", Noting("last"));
  Handle(event).Forget();
  EXPECT_EQ(SeenAfter(1), "");
  title = {};
  EXPECT_EQ(SeenAfter(0.1), "last ");
  EXPECT_EQ(logged.errors, 2);
}

TEST_F(EventBusTest, AnActionMayEndItsOwnScheduler) {
  spin.Register("spin", [&](const Json&) { bus->CreateScheduler("spin"); });
  spin.Register("spin", Noting("too late"));
  Handle(event).Forget();
  EXPECT_EQ(SeenAfter(1), "");
}

TEST(SimpleMessageCenter, TellsEachOnce) {
  SimpleMessageCenter center;
  std::string told;
  SimpleMessageCenter::Action plain = [&] { told += "plain "; };
  SimpleMessageCenter::ActionWithArg taking = [&](const std::any& win) {
    told += std::any_cast<const char*>(win);
  };
  // The second "a" adds nothing. Without an argument only the plain action is told, with one only
  // the other. Unregistering an action removes it under both names, so "b" keeps just the one that
  // takes the win.
  for (const char* name : {"a", "a", "b"}) {
    center.Register(name, plain);
    center.Register(name, taking);
  }
  center.FireEvent("a");
  center.FireEvent("a", "500 ");
  center.Unregister(plain);
  center.Unregister("a");
  center.FireEvent("b");
  center.FireEvent("a", "600 ");
  center.FireEvent("b", "700");
  EXPECT_EQ(told, "plain 500 700");
}

}  // namespace

}  // namespace tidewheel::legacy
