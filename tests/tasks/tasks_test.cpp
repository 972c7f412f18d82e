/*
 * Drives the daily tasks through the running game against the test server: its lists and updates,
 * the lobby's entry and reward bar, and the task window. Most tests feed hand-made tasks through
 * Sync and Update and compare the rows, the requests made and the balance gained since SetUp.
 * Others book spins on the server and let its own four tasks follow. Much of it is about order:
 * lists, updates and answers to a collection may overtake each other or get lost, and a reward
 * must still count once.
 */
#include <fmt/core.h>

#include "account/money/current_user_balance.h"
#include "core/utils.h"
#include "server/base/features.h"
#include "server/server.h"
#include "tasks/personal_daily_task_manager.h"
#include "tasks/task_window.h"
#include "tests/spoiled_answers.h"

namespace tidewheel::tasks {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// As the server books a result.
void PlaySpins(server::Server& server, int spins, int64_t bet, int64_t win) {
  // The result is told to the server's features directly, so no machine has to be opened. A spin
  // without a win still counts for the task of 30 spins and adds its bet to the one that sums
  // bets.
  server.Act(1001, [=](server::Casino& casino) {
    const Json played = Json::Object({{"game", "any"}, {"currency", "coin"}, {"bet", bet}, {"win", win}});
    for (int i = 0; i < spins; ++i) casino.features.Tell(server::Moment::played, casino, {.about = played});
  });
}

class TasksTest : public WholeGameTest {
 protected:
  // Some tests call this again to sign in anew. That also moves `expiry` and sets new starting
  // balances, so Gain then counts from the latest call.
  void SetUp() override {
    SignIn();
    ASSERT_TRUE(Until([this] { return Manager().HasData(); }));
    expiry = Now() + 1000;
    _coins = Balance().Coin().Current();
    _gems = Balance().Gem().Current();
  }

  PersonalDailyTaskManager& Manager() { return Get<PersonalDailyTaskManager>(); }
  account::CurrentUserBalance& Balance() { return Get<account::CurrentUserBalance>(); }
  // Coins first, then gems, as the difference from the balances that SetUp noted.
  std::pair<int64_t, int64_t> Gain() {
    return {Balance().Coin().Current() - _coins, Balance().Gem().Current() - _gems};
  }
  // The fetch of the sign-in is among them, so a test that causes none of its own finds 1.
  size_t Fetches() { return Calls("tasks/daily").size(); }

  // Completion is worked out from the numbers: 12 of 10 is complete, while a goal of 0 never is,
  // whatever the progress. `expiry` is read at the call, so changing it later leaves tasks already
  // built as they are.
  PersonalTask Open(int id, int64_t progress, int64_t coins, int64_t goal = 10) {
    return {.Id = id,
            .Title = std::to_string(id),
            .Completed = goal > 0 && progress >= goal,
            .Progress = progress,
            .Goal = goal,
            .RewardCoins = coins,
            .ExpiredTime = expiry};
  }
  // Progress 10 meets the default goal of 10, which makes it complete but not yet collected.
  PersonalTask Done(int id, int64_t coins, int gems = 0) {
    PersonalTask task = Open(id, 10, coins);
    task.RewardGems = gems;
    return task;
  }
  // The task is taken by value, so the caller's own stays uncollected; the comma sets the flag
  // first and then gives back the changed copy.
  static PersonalTask Collected(PersonalTask task) { return task.IsCollected = true, task; }
  static PersonalTask Expiring(int64_t at, PersonalTask task) { return task.ExpiredTime = at, task; }

  using Tasks = std::vector<PersonalTask>;
  static std::string Event(const char* type, const Tasks& tasks) {
    return Json::Object({{"type", type}, {"tasks", ToJson(tasks)}}).Write();
  }
  void Sync(const Tasks& tasks) { Await(Play(Event("sync_daily_tasks", tasks))); }
  void Update(const Tasks& tasks) { Await(Play(Event("update_tasks", tasks))); }

  void OpenWindow() {
    Tap("tasks/Tasks");
    ASSERT_TRUE(Comes("TaskWindow"));
    Pass(0.6);
  }
  void CloseWindow() {
    Tap("TaskWindow/Panel/Close");
    ASSERT_TRUE(Goes("TaskWindow"));
  }
  // Their titles, each with the parts that it shows of those that come and go.
  std::vector<std::string> Rows() {
    // The parts are tried in a fixed order and joined to the title, so a done task with both
    // rewards reads "12 Coins Gems Collect".
    std::vector<std::string> rows;
    auto& list = *Find("Pane/Tasks")->Get<PersonalTaskListView>();
    for (int i = 0; i < list.CellCount(); ++i) {
      Object& row = *list.CellAt(i);
      rows.push_back(row.FindChild("Title")->Get<Text>()->GetText());
      for (std::string part : {"Coins", "Gems", "Collect", "Done"}) {
        if (row.FindChild(part)->IsActive()) rows.back() += " " + part;
      }
    }
    return rows;
  }

  // In server seconds. Tests move it to build tasks of another day, since the same id with another
  // expiry is not the same task.
  int64_t expiry = 0;

 private:
  int64_t _coins = 0, _gems = 0;
};

TEST_F(TasksTest, TheEntryCollectsBeforeAnyWindowWasOpen) {
  Sync({Collected(Done(11, 50)), Done(12, 100, 1), Open(13, 3, 500), Open(14, 3, 800)});
  Pass(1.2);
  // Both figures count completed tasks, collected or not: 11 and 12 out of four make 50%. The
  // bar's coins leave out 11, whose 50 are already his.
  EXPECT_EQ(TextOf("Tasks/Track/Count") + " " + TextOf("Tasks/Percent"), "2/4 50%");
  EXPECT_TRUE(Find("Tasks/Unread"));
  EXPECT_EQ(TextOf("TaskReward/Bar/Coins"), "100");

  const std::string update = Event("update_tasks", {Collected(Done(12, 100, 1))});
  Answer("tasks/collect", update);
  Tap("Bar/Claim");
  EXPECT_TRUE(Goes("TaskReward/Bar", 2));
  // The ids travel as a text that holds a JSON array, not as an array.
  EXPECT_THAT(Calls("tasks/collect"),
              ElementsAre(R"(PUT tasks/collect {"task_ids":"[12]","_method":"PUT"})"));
  EXPECT_EQ(Gain(), std::pair(100L, 1L));
  EXPECT_FALSE(Find("Tasks/Unread"));

  // The same update comes a second time as a message of its own, and the reward must not be added
  // again.
  Await(Play(update));
  EXPECT_EQ(Gain(), std::pair(100L, 1L));
  EXPECT_THAT(TakeErrors(), IsEmpty());
}

TEST_F(TasksTest, TheBarComesOnceForATaskWithTheCoinsOfAll) {
  Sync({Done(1, 1000), Open(2, 9, 200), Open(3, 0, 5)});
  // One task of three is complete. The 9 of 10 on the second adds nothing to the percentage.
  EXPECT_EQ(TextOf("Tasks/Percent"), "33%");
  // Nobody touches the bar, and it goes by itself. The next update repeats that task 1 is done,
  // which must not bring it back.
  EXPECT_TRUE(Goes("TaskReward/Bar", 7.5));
  Update({Done(1, 1000), Open(3, 1, 5)});
  EXPECT_FALSE(Find("TaskReward/Bar"));

  // Task 2 is newly done, so the bar returns, now with the coins of both uncollected tasks: 1,000
  // + 200. Claiming then asks for both ids in one request.
  Update({Done(2, 200)});
  Pass(1.2);
  EXPECT_EQ(TextOf("TaskReward/Bar/Coins"), "1,200");
  Tap("Bar/Claim");
  Pass(0.5);
  EXPECT_THAT(Calls("tasks/collect"),
              ElementsAre(R"(PUT tasks/collect {"task_ids":"[1,2]","_method":"PUT"})"));
}

TEST_F(TasksTest, RowsStandInTheOrderOfWhatIsNearest) {
  OpenWindow();
  Sync({Collected(Done(11, 50)), Done(12, 100, 1), Open(13, 3, 500), Open(14, 3, 800)});
  // What can be collected stands first and what was collected last. Between them 13 and 14 are
  // equally far, 3 of 10, and the 800 coins of 14 put it ahead of 13 with its 500.
  EXPECT_THAT(Rows(), ElementsAre("12 Coins Gems Collect", "14 Coins", "13 Coins", "11 Done"));

  // Without a goal it comes last, equal ones keep their order, and one may be beyond its goal.
  Sync({Open(1, 0, 900, 0), Open(3, 0, 5), Open(2, 0, 5), Open(4, 12, 0)});
  EXPECT_THAT(Rows(), ElementsAre("4 Collect", "3 Coins", "2 Coins", "1 Coins"));

  // Task 2 moves ahead of 3 by its progress of 1, yet its row keeps the title "2" and still shows
  // coins, though the update has another title and no coins. An update to a known task brings
  // progress, not a new title or reward.
  PersonalTask renamed = Open(2, 1, 0);
  renamed.Title = "another";
  Update({renamed});
  EXPECT_THAT(Rows(), ElementsAre("4 Collect", "2 Coins", "3 Coins", "1 Coins"));
}

TEST_F(TasksTest, ATaskPaysOnceAfterItWasKnownOpen) {
  Sync({Done(1, 100, 1), Done(2, 200), Done(3, 4000), Collected(Done(8, 50'000))});
  // The pay is what the list promised, not the 7 in these messages: 100 and a gem for task 1, 200
  // for task 2. Task 8 was already collected when first listed and 9 was never listed, so neither
  // pays.
  Update({Collected(Done(1, 7)), Collected(Done(2, 7)), Collected(Done(8, 7)), Collected(Done(9, 7))});
  EXPECT_EQ(Gain(), std::pair(300L, 1L));

  Sync({Done(1, 100, 1), Collected(Done(3, 4000))});  // late for the one, early for the other
  EXPECT_THAT(Manager().Collectable(), IsEmpty());
  // Task 1 was paid before and adds nothing; task 3 adds its 4,000 once, which brings 300 to
  // 4,300.
  Update({Collected(Done(1, 100, 1)), Collected(Done(3, 4000))});
  EXPECT_EQ(Gain(), std::pair(4300L, 1L));

  // Set anew, on the same day or another; no message so long behind an answer is from before it.
  Pass(2);
  // Progress falls back to 0 long enough after the last collection to count as a fresh start, so
  // the next collection pays again. The gem comes from the reward listed earlier, as `Done` names
  // none here.
  Update({Open(1, 0, 100)});
  Update({Collected(Done(1, 100))});
  EXPECT_EQ(Gain(), std::pair(4400L, 2L));
  OpenWindow();
  CloseWindow();
  // A day later the same id stands for a new task, with the 10 coins of its new list: 4,400
  // becomes 4,410.
  expiry += 86'400;
  Sync({Done(1, 10)});
  Update({Collected(Done(1, 10))});
  EXPECT_EQ(Gain(), std::pair(4410L, 2L));
}

TEST_F(TasksTest, AListThatWasOvertakenTakesNothingBack) {
  // The list is still on its way while 30 spins fill the first task, its reward is collected and 3
  // more spins are booked. The assertion on IsRunning makes sure of that overlap; without it the
  // test would prove nothing.
  Server().Add({.on = "tasks/daily", .late = 3});
  Manager().Expire();
  const Task<bool> list = Manager().GetDataReadyAsync();
  Pass(0.5);
  PlaySpins(Server(), 30, 1000, 0);
  Pass(0.5);
  Await(Manager().RequestCollectAsync(Manager().Collectable()));
  PlaySpins(Server(), 3, 1000, 0);
  OpenWindow();
  ASSERT_TRUE(list.IsRunning());
  Await(list);
  // The collected task stays done, and the sum of bets stays at 33 spins of 1,000.
  EXPECT_TRUE(Find("Task/Done"));
  EXPECT_TRUE(Shows("33,000/1,000,000"));
}

TEST_F(TasksTest, MessagesFromBeforeACollectionDoNotBringItsRewardBack) {
  Answer("tasks/daily", Event("sync_daily_tasks", {Done(1, 100)}));
  Manager().Expire();
  Await(Manager().GetDataReadyAsync());
  Answer("tasks/collect", Event("update_tasks", {Collected(Done(1, 100))}));
  Await(Manager().RequestCollectAsync(Manager().Collectable()));
  // No time passes between the answer and these messages, so less progress, or a done task without
  // the collected mark, is taken for old news. Two seconds later the same kind of message would
  // set the task anew, as ATaskPaysOnceAfterItWasKnownOpen shows.
  for (const PersonalTask& late : {Open(1, 8, 100), Open(1, 9, 100), Done(1, 100)}) {
    Update({late});
    EXPECT_THAT(Manager().Collectable(), IsEmpty());
  }
  Update({Collected(Done(1, 100))});
  EXPECT_EQ(Gain().first, 100);
}

TEST_F(TasksTest, EachExpiryFetchesOnce) {
  // One expires in 8 seconds, one in 4, and one has been over for 5 seconds. The last must not
  // cause a fetch, or the first check would already find 2.
  const Tasks tasks = {Expiring(Now() + 8, Open(1, 0, 1)), Expiring(Now() + 4, Open(2, 0, 1)),
                       Expiring(Now() - 5, Open(3, 0, 1))};
  Sync(tasks);
  Server().Add({.on = "tasks/daily", .answer = 422});
  Answer("tasks/daily", Event("sync_daily_tasks", tasks));
  // The seconds add up: 2 is before any expiry, 5.5 is past the one at 4, and 9.5 past the one at
  // 8. Another 20 bring no fetch, though one was refused and one gave the same expired tasks
  // again.
  for (auto [seconds, fetches] : {std::pair(2., 1u), {3.5, 2u}, {4., 3u}, {20., 3u}}) {
    Pass(seconds);
    EXPECT_EQ(Fetches(), fetches);
  }
}

TEST_F(TasksTest, TheWindowWaitsForNewTasksAtTheExpiry) {
  OpenWindow();
  Sync({Expiring(Now() + 2, Open(1, 0, 1))});
  EXPECT_EQ(TextOf("Clock/Left"), "00:00:02");
  // The delay keeps the answer away long enough for the busy sign to be seen.
  Server().Add({.on = "tasks/daily", .delay = 2});
  ASSERT_TRUE(Comes("Pane/Busy", 3));
  EXPECT_EQ(TextOf("Clock/Left"), "Expired");
  ASSERT_TRUE(Goes("Pane/Busy", 3));
  Pass(0.5);
  EXPECT_EQ(TextOf("Hint/Text"), "Your tasks are up to date!");
  // These are the server's own four tasks, in place of the single one that was synced. The two
  // fetches are those of the sign-in and the expiry; opening the window added none.
  EXPECT_EQ(Rows().size(), 4u);
  EXPECT_EQ(Fetches(), 2u);
}

TEST_F(TasksTest, AfterAFailedFetchTheWindowAsksAgainWhenItOpens) {
  OpenWindow();
  Server().Add({.on = "tasks/daily", .answer = 500});
  Sync({Expiring(Now() + 1, Open(1, 0, 1))});
  ASSERT_TRUE(Until([&] { return Fetches() == 2; }, 3));
  Pass(1);
  // The expiry caused this fetch, not the player, so its failure is not put before him in a
  // dialog.
  EXPECT_FALSE(Find("Buttons/Ok")) << "he hasn't asked for it";
  EXPECT_FALSE(Find("Pane/Busy"));
  CloseWindow();
  // Opening the window again makes the third fetch, which succeeds. The next opening finds the
  // tasks there and asks for nothing, so the count stays at 3.
  OpenWindow();
  EXPECT_EQ(Rows().size(), 4u);
  CloseWindow();
  OpenWindow();
  EXPECT_EQ(Fetches(), 3u);
}

TEST_F(TasksTest, TheServersTasksFollowTheSpinsAndPayOnceOverACutLine) {
  EXPECT_EQ(TextOf("Tasks/Track/Count"), "0/4");
  EXPECT_FALSE(Find("Tasks/Percent"));
  // 33 spins stop at the goal of 30 for the first task, add 33 x 1,000 bet to the second, and
  // leave the third at 0 of 25 because nothing was won.
  PlaySpins(Server(), 33, 1000, 0);
  OpenWindow();
  EXPECT_TRUE(Shows("30/30") && Shows("33,000/1,000,000") && Shows("0/25"));

  // The answer is lost, so the game asks a second time. Both the game and the server's own totals
  // must show the 30,000 once.
  Server().Add({.on = "tasks/collect", .cut = server::Cut::after});
  Tap("Task/Collect");
  ASSERT_TRUE(Comes("Task/Done", 5));
  EXPECT_EQ(Calls("tasks/collect").size(), 2u);
  PlaySpins(Server(), 1, 1000, 0);
  Pass(1);
  EXPECT_EQ(Gain(), std::pair(30'000L, 0L));
  EXPECT_EQ(ServerKeeps("totals")["coin"]["awards"], Json(30'000));

  // Asks the server directly, past the game's own checks, so it is the server's refusal that is
  // tested.
  auto collect = [this](int id) {
    Server().Ask(1001, "PUT tasks/collect", Json::Object({{"task_ids", fmt::format("[{}]", id)}}));
  };
  EXPECT_THROW(collect(2), server::Refusal);  // not done
  // 25 winning spins fill the task, so the second refusal is owed to the new day and not to
  // missing progress.
  PlaySpins(Server(), 25, 1, 1);
  Server().SetTime(static_cast<double>(Now() + 86'400));
  EXPECT_THROW(collect(2), server::Refusal);  // done, but expired
  // Ids go on from one day to the next, so the new day's first task can't be taken for one of
  // yesterday's.
  const Json next = Server().Ask(1001, "GET tasks/daily")["events"][size_t{0}]["tasks"][size_t{0}];
  EXPECT_EQ(next["id"], Json(5));
  EXPECT_EQ(next["progress"], Json(0));
}

TEST_F(TasksTest, ARewardCountsOnceThoughHisNewLineTellsOfItBeforeTheAnswer) {
  PlaySpins(Server(), 30, 1000, 0);
  OpenWindow();
  // The answer is held back while the broken line is set up again, so the new line can tell of the
  // collection first.
  Server().Add({.on = "tasks/collect", .late = 20});
  Tap("Task/Collect");
  Pass(0.5);
  BreakLine();
  ASSERT_TRUE(Comes("Task/Done", 15));
  // Checked at once, after 1 second and after 21, which reaches beyond the late answer; whichever
  // tells of the reward second must add nothing.
  for (int seconds : {1, 20}) {
    EXPECT_EQ(Gain(), std::pair(30'000L, 0L));
    Pass(seconds);
  }
  EXPECT_EQ(Gain(), std::pair(30'000L, 0L));
}

TEST_F(TasksTest, YesterdaysRewardIsNotOfferedToday) {
  PlaySpins(Server(), 30, 1000, 0);
  EXPECT_TRUE(Comes("TaskReward/Bar", 1));
  Server().SetTime(static_cast<double>(Now() + 86'400));
  // The reward was on offer before this restart, so nothing of the old day may come back with the
  // new session, not even while the day's list is delayed.
  Start();
  Server().Add({.on = "tasks/daily", .delay = 2});  // his line is there before
  EXPECT_TRUE(Comes("TopBar"));
  EXPECT_FALSE(Comes("TaskReward/Bar", 5));
  EXPECT_EQ(TextOf("Tasks/Track/Count"), "0/4");
}

// It may still pay: the answer to a collection comes after the new day's tasks.
TEST_F(TasksTest, WhatIsToldLateOfADayThatIsOverIsNotListed) {
  const int64_t today = expiry;
  // Put into the past so that the tasks built next belong to a day that is over; `today` keeps the
  // real expiry for task 3.
  expiry = Now() - 5;
  const PersonalTask collected = Collected(Done(1, 100)), reached = Done(2, 200);
  Sync({Done(1, 100), Open(2, 9, 200)});
  Sync({Expiring(today, Open(3, 0, 5))});
  // Collecting task 1 still pays its 100, but neither it nor task 2 returns to the list. Task 4 is
  // listed: an expiry of 0 does not count as over.
  Update({collected, reached, Expiring(0, Open(4, 0, 4))});
  EXPECT_EQ(Gain().first, 100);
  EXPECT_THAT(Manager().Tasks(),
              ElementsAre(testing::Field(&PersonalTask::Id, 3), testing::Field(&PersonalTask::Id, 4)));
}

TEST_F(TasksTest, WhatMayHaveChangedUnheardIsAskedFor) {
  // The fixture has signed in once by now, so SetUp follows to sign in again with this content in
  // place.
  WriteContent("server/strict.json", "true");
  SetUp();
  PlaySpins(Server(), 30, 1000, 0);
  OpenWindow();
  Server().Add({.on = "tasks/collect", .cut = server::Cut::after});
  Tap("Task/Collect");
  ASSERT_TRUE(Comes("Task/Done", 5));
  Pass(1);
  EXPECT_EQ(Gain(), std::pair(30'000L, 0L));
  EXPECT_FALSE(Find("DialogWindow"));
  // These spins are booked while his line is broken. The game has to find out for itself that
  // another task can now be collected.
  BreakLine();
  PlaySpins(Server(), 25, 1, 1);
  EXPECT_TRUE(Comes("Task/Collect", 20));
}

TEST_F(TasksTest, TheListTellsWhatCameOfACollectionWhoseAnswerIsLost) {
  WriteContent("server/strict.json", "true");
  const char *unknown = "We can't tell whether this went through. Restart the game to see what you have.",
             *refused = "This isn't possible right now. Please try again later.";
  // The first request is cut off and its repeat gets `repeat` with an empty body, so neither tells
  // what became of the reward. The list fetched afterwards decides: collected pays, still
  // collectable means refused, and a task that is absent or has another expiry leaves it unknown.
  struct {
    int repeat;
    Tasks listed;
    int64_t gain;
    // Null where the player is to see no dialog.
    const char* told;
  } cases[] = {{422, {Collected(Done(1, 100))}, 100, nullptr},
               {200, {Collected(Done(1, 100))}, 100, nullptr},
               {422, {Done(1, 100)}, 0, refused},
               {422, {}, 0, unknown},
               {422, {Expiring(expiry + 86'400, Open(1, 0, 100))}, 0, unknown}};
  for (const auto& c : cases) {
    SCOPED_TRACE(Event("listed", c.listed));
    // SetUp moves `expiry`, but the tasks in `cases` were built with the earlier one. It is put
    // back so that the synced task and the listed one are the same task.
    const int64_t same = expiry;
    SetUp();
    expiry = same;
    Sync({Done(1, 100)});
    Server().Add({.on = "tasks/collect", .cut = server::Cut::before});
    Answer("tasks/collect", "", c.repeat);
    Answer("tasks/daily", Event("sync_daily_tasks", c.listed));
    Manager().RequestCollectAsync(Manager().Collectable()).Forget();
    Pass(2);
    EXPECT_EQ(Gain().first, c.gain);
    EXPECT_EQ(Find("DialogWindow") != nullptr, c.told != nullptr);
    if (c.told) EXPECT_TRUE(Shows(c.told));
  }
}

TEST_F(TasksTest, TheyFollowThePlayersLanguage) {
  SignIn();  // this time, the server tells them by itself
  // Leaves the task window open, so it has to be closed before the language is changed again.
  auto choose = [this](const char* language) {
    Tap("Entrances/Settings");
    Pass(1);
    Tap("Entries/Language");
    Pass(1);
    TapText(language);
    Pass(1);
    Tap("Panel/Close");
    Pass(1);
    OpenWindow();
  };
  choose("简体中文");
  EXPECT_TRUE(Shows("在任意机台旋转 30 次"));
  CloseWindow();
  // He looks before the server has heard of it.
  Server().Add({.on = "users/1001", .delay = 5});
  choose("English");
  Pass(5);
  EXPECT_TRUE(Shows("Spin 30 times on any machine"));
}

TEST_F(TasksTest, SwitchedOffTheyAreNeverAskedFor) {
  // Switched off after the sign-in has already fetched once. Going into a game and back to the
  // lobby must leave the count at that 1.
  Await(Play(R"({"type":"sync_global_common_config","enable_task":false},{"type":"sync_daily_tasks"})"));
  Enter("lucky_harbor");
  Tap("Leave");
  ASSERT_TRUE(Comes("free_coins/FreeCoins"));
  Pass(2);
  EXPECT_FALSE(Find("tasks/Tasks"));
  EXPECT_EQ(Fetches(), 1u);
}

TEST_F(SpoiledAnswersTest, OfTheDailyTasks) {
  Try({.path = "tasks/daily", .act = [this] {
         Await(Play(R"({"type":"sync_daily_tasks"})"));
         Tap("tasks/Tasks");
       }});
}

TEST_F(SpoiledAnswersTest, OfATasksReward) {
  Try({.path = "tasks/collect",
       .act =
           [this] {
             // The server forgets the tasks and the game renews its own, so 30 spins fill the
             // first task afresh and there is a reward to collect whenever this runs. A bet of 1
             // is enough, as that task counts spins.
             Server().Act(1001, [](server::Casino& casino) { casino.Forget("tasks"); });
             Get<PersonalDailyTaskManager>().Renew();
             Pass(0.5);
             PlaySpins(Server(), 30, 1, 0);
             Tap("tasks/Tasks");
             Pass(1);
             Tap("Task/Collect");
           },
       .needsSignIn = true});
}

}  // namespace
}  // namespace tidewheel::tasks
