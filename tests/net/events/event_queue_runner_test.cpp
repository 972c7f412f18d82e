/*
 * Plays lists of JSON events through a map from event type to handler, on a loop whose time the
 * tests move by hand. RunAsync starts a list beside the others, while QueueRun holds one back
 * until nothing else plays. Start and finish actions surround a handler, and handlers and actions
 * end with the owner they were given. Lists whose map has outlivesScenes set also wait while a
 * scene is on its way. The handlers write to one log, and Take empties it, so an expectation sees
 * only what came since the last Take.
 */
#include "net/events/event_queue_runner.h"

#include <gmock/gmock.h>

#include "engine/base/log.h"
#include "engine/task/waits.h"

namespace tidewheel::net {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

struct Change {
  int64_t coin = 5;
  std::string why;
};
// Makes the fields known by name, so an event can be turned into a Change for handlers that take
// one. A field the event lacks keeps its default: with only "why" given, coin stays 5.
BOOST_DESCRIBE_STRUCT(Change, (), (coin, why))

class EventQueueRunnerTest : public testing::Test {
 protected:
  EventQueueRunnerTest() {
    // A handler for events that wait for their "seconds".
    map.Register("wait", {owner, [this](const Json& event) -> Task<> {
                            // Copied before the wait, so that nothing after it has to read the
                            // event, which is held only by reference.
                            std::string name = event["name"].Text();
                            log.push_back(name);
                            co_await Seconds(event["seconds"].Real());
                            log.push_back(name + " done");
                          }});
    map.Register("note", {owner, [this](const Json& event) { log.push_back(event["name"].Text()); }});
  }
  static Json Note(const char* name) { return Json::Object({{"type", "note"}, {"name", name}}); }
  static Json Wait(const char* name, int seconds) {
    return Json::Object({{"type", "wait"}, {"name", name}, {"seconds", seconds}});
  }
  std::vector<std::string> Take() { return std::exchange(log, {}); }

  Loop loop;
  Scoped owner;
  std::vector<std::string> log;
  EventHandleMethodMap map;
  // Built from the map, so it has to be declared after it; it is also destroyed before it.
  Owned<EventQueueRunner> runner = MakeOwned<EventQueueRunner>(map);
};

TEST_F(EventQueueRunnerTest, PlaysEachEventWithAllThatBelongsToIt) {
  auto note = [this](const char* text) {
    return EventHandler(owner,
                        [this, text](const Json& event) { log.push_back(text + event["name"].Text()); });
  };
  map.AddOnStart("wait", note("before "));
  map.AddOnFinish("wait", note("after "));
  // Finish actions run even for a type that has no handler, which is why b shows up in the log.
  map.AddOnFinish("unknown", note("nobody handles "));
  // A start action that throws ends the start actions of its event, but not the event: c is still
  // noted, without the text of the action behind it.
  map.AddOnStart("note", {owner, [] { throw std::runtime_error("an action"); }});
  map.AddOnStart("note", note("not after a failure "));
  // A handler that throws costs only its own event. The list goes on and still ends as Done.
  map.Register("broken", {owner, [] { throw std::runtime_error("a handler"); }});
  map.Register("change", {owner, [this](const Change& change) {
                            log.push_back(change.why + std::to_string(change.coin));
                          }});

  Task<> list = runner->RunAsync(Json::Array({
      Wait("a", 1),
      Json::Object({{"type", "unknown"}, {"name", "b"}}),
      Json::Object({{"type", "broken"}}),
      Note("c"),
      Json::Object({{"type", "change"}, {"coin", "none"}}),  // doesn't fit the record
      Json::Object({{"type", "change"}, {"why", "a win: "}, {"other", 1}}),
  }));
  EXPECT_THAT(Take(), ElementsAre("before a", "a"));
  loop.Advance(1.1);
  EXPECT_THAT(Take(), ElementsAre("a done", "after a", "nobody handles b", "c", "a win: 5"));
  EXPECT_EQ(list.Status(), TaskStatus::Done);
}

TEST_F(EventQueueRunnerTest, QueuedListsRunWhenNothingElseDoes) {
  runner->QueueRun(Json::Array({Wait("first", 1)}));
  EXPECT_THAT(Take(), ElementsAre("first"));
  Task<> beside = runner->RunAsync(Json::Array({Wait("beside", 2)}));
  // At 1.5 seconds "first" is over but "beside" plays until 2, so x starts only then and ends at
  // 3, followed by y and z.
  runner->QueueRun(Json::Array({Wait("x", 1), Note("y")}));
  runner->QueueRun(Json::Array({Note("z")}));
  // An empty list is over at once, and its end must not start the queue while others play.
  EXPECT_EQ(runner->RunAsync({}).Status(), TaskStatus::Done);
  loop.Advance(1.5);
  EXPECT_THAT(Take(), ElementsAre("beside", "first done"));
  loop.Advance(1);
  EXPECT_THAT(Take(), ElementsAre("beside done", "x"));
  // Its own event is done, but its task lasts until the queued lists that follow it are through.
  EXPECT_TRUE(beside.IsRunning());
  loop.Advance(1);
  EXPECT_THAT(Take(), ElementsAre("x done", "y", "z"));
  EXPECT_EQ(beside.Status(), TaskStatus::Done);
}

TEST_F(EventQueueRunnerTest, AFailedListHoldsUpNobody) {
  // Unlike a handler that throws, an event without a type fails the whole list: "lost" is never
  // played. The queue must still move on.
  Task<> list =
      runner->RunAsync(Json::Array({Wait("a", 1), Json::Object({{"name", "no type"}}), Note("lost")}));
  runner->QueueRun(Json::Array({Note("queued")}));
  loop.Advance(1.1);
  EXPECT_THAT(Take(), ElementsAre("a", "a done", "queued"));
  EXPECT_EQ(list.Status(), TaskStatus::Failed);
  EXPECT_TRUE(list.Failure());
}

TEST_F(EventQueueRunnerTest, CancelledListsStopAfterTheirHandlerButTheMoneyInThemCounts) {
  map.AddOnFinish("wait", {owner, [this] { log.push_back("finished"); }});
  map.Register("change_balance",
               {owner, [this](const Change& change) { log.push_back(std::to_string(change.coin)); }});
  Task<> list = runner->RunAsync(Json::Array(
      {Wait("a", 1), Note("lost"), Json::Object({{"type", "change_balance"}, {"coin", 7}}), Note("lost")}));
  runner->QueueRun(Json::Array({Note("queued")}));
  // The handler of a runs to its end, but its finish action and the notes behind it are dropped.
  // Only change_balance is still played, and the task ends as Done.
  runner->CancelRunningTask();
  // The cancelled list no longer counts, so this one starts at once, and its end lets the waiting
  // one go. That is why b comes before "queued", which was there first.
  runner->QueueRun(Json::Array({Note("b")}));
  EXPECT_THAT(Take(), ElementsAre("a", "b", "queued"));
  loop.Advance(1.1);
  EXPECT_THAT(Take(), ElementsAre("a done", "7"));
  EXPECT_EQ(list.Status(), TaskStatus::Done);
}

// The list counts as ended only once.
TEST_F(EventQueueRunnerTest, CancellingAtTheVeryEndOfAList) {
  // The cancel comes while a is just ending. If that end were counted twice, b would not count as
  // running and "queued" would start before "b done".
  map.AddOnFinish("note", {owner, [this] { runner->CancelRunningTask(); }});
  runner->RunAsync(Json::Array({Note("a")})).Forget();
  runner->RunAsync(Json::Array({Wait("b", 1)})).Forget();
  runner->QueueRun(Json::Array({Note("queued")}));
  EXPECT_THAT(Take(), ElementsAre("a", "b"));
  loop.Advance(1.1);
  EXPECT_THAT(Take(), ElementsAre("b done", "queued"));
}

TEST_F(EventQueueRunnerTest, AListsOwnHandlersComeFirst) {
  auto own = std::make_shared<EventHandleMethodMap>();
  Owned<Scoped> window = MakeOwned<Scoped>();
  own->Register("note", {*window, [this] { log.push_back("own"); }});
  own->AddOnStart("note", {*window, [this] { log.push_back("own start"); }});
  map.AddOnStart("note", {owner, [this] { log.push_back("start"); }});
  // For a, the start actions of both maps run, the own one first, but only the own handler plays
  // and the shared one is left out.
  runner->RunAsync(Json::Array({Note("a"), Wait("b", 1), Note("c")}), own).Forget();
  EXPECT_THAT(Take(), ElementsAre("own start", "start", "own", "b"));
  window = {};  // what its events say must not get lost
  loop.Advance(1.1);
  EXPECT_THAT(Take(), ElementsAre("b done", "start", "c"));
}

TEST_F(EventQueueRunnerTest, HandlersEndWithTheirOwner) {
  Owned<Scoped> scene = MakeOwned<Scoped>(), next = MakeOwned<Scoped>();
  auto play = [&] {
    runner->RunAsync(Json::Array({Note("app")})).Forget();
    return Take();
  };
  map.Register("note", {*scene, [this] { log.push_back("scene"); }});
  // The later registration takes the place of the earlier one, and the end of the earlier owner
  // must not remove it.
  map.Register("note", {*next, [this]() -> Task<> {
                          log.push_back("next");
                          co_await Forever();
                        }});
  scene = {};
  EXPECT_THAT(play(), ElementsAre("next"));
  runner->QueueRun(Json::Array({Wait("queued", 0)}));
  next = {};  // ends its wait, and with it the list
  loop.Frame(0.01);
  EXPECT_THAT(Take(), ElementsAre("queued"));
  // The fixture's own handler for "note" was replaced, not kept underneath, so nobody handles the
  // event now.
  EXPECT_THAT(play(), IsEmpty());
}

// The services of a scene end one after the other. The next event must not begin something in those that are
// still there.
TEST_F(EventQueueRunnerTest, ASceneThatGoesGetsNoMoreEvents) {
  Owned<Scoped> reels = MakeOwned<Scoped>(), offers = MakeOwned<Scoped>();
  map.Register("spin", {*reels, []() -> Task<> { co_await Forever(); }});
  map.Register("offer", {*offers, [this] { log.push_back("offer"); }});
  runner->RunAsync(Json::Parse(R"([{"type":"spin"},{"type":"offer"},{"type":"note","name":"app"}])"))
      .Forget();
  // This ends the wait of "spin", but the list goes on only in the next frame, when offers is gone
  // too. If it went on at once, "offer" would be in the log.
  reels = {};
  offers = {};
  loop.Frame(0.01);
  EXPECT_THAT(Take(), ElementsAre("app"));
}

// But not for what the player is shown or asked there.
TEST_F(EventQueueRunnerTest, ListsThatOutliveScenesWaitForTheNextScene) {
  map.Register("load_scene", {owner, []() -> Task<> { co_await Seconds(1); }});
  auto lasting = std::make_shared<EventHandleMethodMap>();
  lasting->outlivesScenes = true;
  const Json way = Json::Array({Json::Object({{"type", "load_scene"}}), Wait("a", 5)});
  for (bool isLeaving : {false, true}) {
    if (isLeaving) runner->CancelRunningTask();
    runner->RunAsync(way).Forget();
    // Waits for load_scene and not for the whole list before it: b is there after 1.1 seconds,
    // while a lasts until 6.
    runner->RunAsync(Json::Array({Note("b")}), lasting).Forget();
    loop.Advance(0.9);
    EXPECT_THAT(Take(), IsEmpty());
    loop.Advance(0.2);
    EXPECT_THAT(Take(), ElementsAre("a", "b"));
    loop.Advance(6);
    Take();
  }
}

// The server may name the scene over the channel, or none at all.
TEST_F(EventQueueRunnerTest, WhatIsShownOnTheWayWaitsForItsEnd) {
  map.Register("load_scene", {owner, []() -> Task<> { co_await Seconds(1); }});
  map.Register("change_balance", {owner, [this]() -> Task<> {
                                    log.push_back("money");
                                    co_return;
                                  }});
  auto lasting = std::make_shared<EventHandleMethodMap>();
  lasting->outlivesScenes = true;
  for (bool hasScene : {true, false}) {
    Subscription way = runner->BeginWay();
    // On the way "state" plays at once, as its handler does not wait, but "shown" is held, and
    // even 60 seconds do not release it. The balance is changed at once although its handler is a
    // task.
    runner->RunAsync(Json::Array({Note("state"), Wait("shown", 0)}), lasting).Forget();
    runner->RunAsync(Json::Array({Json::Object({{"type", "change_balance"}})}), lasting).Forget();
    runner->QueueRun(Json::Array({Note("queued")}));
    loop.Advance(60);
    EXPECT_THAT(Take(), ElementsAre("state", "money"));
    if (hasScene) {
      // This list is a lasting one too, but load_scene itself must not be held, or the way would
      // never end.
      runner->RunAsync(Json::Array({Json::Object({{"type", "load_scene"}})}), lasting).Forget();
      loop.Advance(0.9);
      EXPECT_THAT(Take(), IsEmpty());
    } else {
      way.End();
    }
    loop.Advance(0.5);
    EXPECT_THAT(Take(), testing::UnorderedElementsAre("shown", "shown done", "queued"));
  }
}

TEST_F(EventQueueRunnerTest, WhatWaitsForTheNextSceneKeepsItsOrder) {
  map.Register("load_scene", {owner, []() -> Task<> { co_await Seconds(1); }});
  auto lasting = std::make_shared<EventHandleMethodMap>();
  lasting->outlivesScenes = true;
  runner->RunAsync(Json::Array({Json::Object({{"type", "load_scene"}})})).Forget();
  for (const char* name : {"a", "b", "c"}) {
    // The three lists arrive in frames of their own, all within the one second of loading, and
    // must come out in the order they came.
    loop.Post([=, this] { runner->RunAsync(Json::Array({Note(name)}), lasting).Forget(); });
    loop.Frame(0.01);
  }
  EXPECT_THAT(Take(), IsEmpty());
  loop.Advance(1.1);
  EXPECT_THAT(Take(), ElementsAre("a", "b", "c"));

  runner->CancelRunningTask();
  runner->RunAsync({}).Forget();  // an answer to a leave that names no scene
  // No scene will come after the empty answer, so this list must not wait for one.
  runner->RunAsync(Json::Array({Wait("d", 1), Note("e")}), lasting).Forget();
  loop.Advance(1.1);
  EXPECT_THAT(Take(), ElementsAre("d", "d done", "e"));
}

// Once, also when the server tells it again there. What only the scene before could do is over.
TEST_F(EventQueueRunnerTest, WhatASceneCannotShowIsKeptForOneThatCan) {
  map.Register("load_scene", {owner, []() -> Task<> { co_await Seconds(1); }});
  // A gift that finds no handler is put by until a loaded scene has one. A deal is not, so it is
  // lost with the lobby.
  map.KeepForScene("gift");
  const Json load = Json::Object({{"type", "load_scene"}});
  auto gift = [](int from) { return Json::Object({{"type", "gift"}, {"from", from}}); };
  Owned<Scoped> lobby;
  auto enterLobby = [&] {
    lobby = MakeOwned<Scoped>();
    map.Register("deal", {*lobby, [this] { log.push_back("deal"); }});
    map.Register("gift", {*lobby, [this](const Json& event) { log.push_back(event["from"].Text()); }});
  };
  auto lasting = std::make_shared<EventHandleMethodMap>();
  lasting->outlivesScenes = true;

  enterLobby();
  Subscription way = runner->BeginWay();
  runner->RunAsync(Json::Array({gift(1), Json::Object({{"type", "deal"}}), Note("behind it")}), lasting)
      .Forget();
  runner->RunAsync(Json::Array({load})).Forget();
  lobby = {};
  loop.Advance(1.1);
  EXPECT_THAT(Take(), ElementsAre("behind it"));
  for (int from : {2, 3}) runner->RunAsync(Json::Array({gift(from)})).Forget();

  // Gifts 1, 2 and 3 are kept by now, and 4 joins them before the load. As the list tells 2 again
  // behind the load, the kept 2 is dropped, which gives 1, 3, 4, 2.
  runner->RunAsync(Json::Array({gift(4), load, gift(2)})).Forget();
  enterLobby();
  EXPECT_THAT(Take(), IsEmpty());
  loop.Advance(1.1);
  EXPECT_THAT(Take(), ElementsAre("1", "3", "4", "2"));
  // Another load finds nothing left, since a kept gift is played once.
  runner->RunAsync(Json::Array({load})).Forget();
  loop.Advance(1.1);
  EXPECT_THAT(Take(), IsEmpty());
}

TEST_F(EventQueueRunnerTest, RegistrationsCanBeTakenBack) {
  EventHandler action(owner, [this] { log.push_back("action"); });
  map.AddOnStart("note", action);
  map.AddOnStart("note", action);
  map.AddOnFinish("note", action);
  // Removal goes by the handler and not by its owner, so this new one matches nothing and both
  // actions stay.
  map.RemoveOnStart("note", {owner, [] {}});
  // Takes away one of the two, so the action still runs once.
  map.RemoveOnStart("note", action);
  map.RemoveOnFinish("note", action);
  map.RemoveOnFinish("unknown", action);
  EXPECT_TRUE(map.IsRegistered("note"));
  // Only the handler goes. The start action left over still runs for the event, and the list
  // completes.
  map.Unregister("note");
  EXPECT_FALSE(map.IsRegistered("note"));
  net::Run(*runner, Json::Array({Note("a")}), [this] { log.push_back("completed"); });
  EXPECT_THAT(Take(), ElementsAre("action", "completed"));
}

TEST_F(EventQueueRunnerTest, NothingStartsWhileItEnds) {
  runner->RunAsync(Json::Array({Wait("a", 1), Note("b")})).Forget();
  runner->QueueRun(Json::Array({Note("queued")}));
  // The handler of a belongs to the owner and not to the runner, so it finishes its wait. Neither
  // b nor the queued list may begin.
  runner = {};
  loop.Advance(2);
  EXPECT_THAT(Take(), ElementsAre("a", "a done"));
}

}  // namespace
}  // namespace tidewheel::net
