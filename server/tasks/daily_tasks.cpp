// A player's tasks of the day, set by the content's daily_tasks.json. He gets them when he asks, at midnight,
// and when he has another language.
//
// Kept("tasks") has "today", and "earlier": those of the day before. Each is a task as he is told of it, with
// its texts in all languages.
#include <algorithm>

#include "engine/json/record.h"
#include "server/account/people.h"
#include "server/account/player.h"
#include "server/account/words.h"
#include "server/base/events.h"
#include "server/base/features.h"
#include "server/club/life.h"

namespace tidewheel::server {
namespace {

Json TasksEvent(Casino& casino, std::string_view type, const Json& tasks) {
  const Json records = tasks.Copy();
  for (Json task : records) {
    for (const char* text : {"title", "description"})
      task.Set(text, InHisWords(casino, task[text], task["goal"].Integer()));
  }
  return Event(type, Json::Object({{"tasks", records}}));
}

bool HasTaskExpired(Casino& casino, const Json& task) {
  return KeptTime(task, "expired_at", casino.DayEnd()) <= casino.Now();
}

// Also when there are none.
bool HaveTasksExpired(Casino& casino, const Json& tasks) {
  bool have = true;  // they all end together; each is asked, which puts a wrong end right
  for (const Json& task : tasks) have = HasTaskExpired(casino, task);
  return have;
}

Json GetDailyTasks(Casino& casino, const Call&) {
  const Json kept = casino.Kept("tasks");
  if (HaveTasksExpired(casino, kept["today"])) {
    kept.Set("earlier", ListIn(kept, "today").Copy());
    kept.Set("today", casino.data["daily_tasks"].Copy());
    for (Json task : kept["today"]) {
      task.Set("id", casino.NextId("tasks"));
      task.Set("progress", 0);
      task.Set("completed", false);
      task.Set("collected", false);
      task.Set("expired_at", casino.DayEnd());
    }
  }
  return Events({TasksEvent(casino, "sync_daily_tasks", kept["today"])});
}

// Tasks of the types "bet" and "win" count coins, "spin" all results, and "hit" those that win.
int64_t TaskStep(const std::string& type, const Json& played) {
  if (type == "spin") return 1;
  if (type == "hit") return played["win"].Integer() > 0;
  return played["currency"].Text() == "coin" ? played[type].Integer() : 0;
}

void MoveDailyTasks(Casino& casino, const Occasion& occasion) {
  const Json tasks = casino.Kept("tasks")["today"];
  bool hasMoved = false;
  for (Json task : tasks) {
    const int64_t progress = task["progress"].Integer(), missing = task["goal"].Integer() - progress;
    const int64_t step = std::min(TaskStep(task["type"].Text(), occasion.about), missing);
    if (step <= 0 || HasTaskExpired(casino, task)) continue;
    task.Set("progress", progress + step);
    task.Set("completed", step == missing);
    hasMoved = true;
  }
  // All of them: he may have missed what was said before.
  if (hasMoved) casino.Push(casino.player, TasksEvent(casino, "update_tasks", tasks));
}

// What is collected already is told again, for he may never have heard. His game adds the rewards by itself.
Json CollectTasks(Casino& casino, const Call& call) {
  const Json kept = casino.Kept("tasks"), collected = Json::Array();
  bool isNew = true;
  for (int64_t id : FromJson<std::vector<int64_t>>(Json::Parse(call.Field("task_ids")))) {
    Json task = FindBy(kept["today"], "id", std::to_string(id));
    if (task.IsNone()) task = FindBy(kept["earlier"], "id", std::to_string(id));
    if (task.IsNone() || !task["completed"].Boolean())
      throw Refusal(422, "no such reward", ErrorEvent("task_no_reward"));
    isNew &= !task["collected"].Boolean();
    if (!task["collected"].Boolean()) {
      if (HasTaskExpired(casino, task)) throw Refusal(422, "too late", ErrorEvent("task_no_reward"));
      task.Set("collected", true);
      Award(casino, Json::Object({{"coin", task["reward_coins"]}, {"gem", task["reward_gems"]}}));
    }
    collected.Append(task.Copy());
  }
  const Json answer = Events({TasksEvent(casino, "update_tasks", collected)});
  return isNew ? answer : WithHoldings(casino, answer);
}

}  // namespace

void AddDailyTasks(Features& features) {
  features.Add("GET tasks/daily", GetDailyTasks);
  features.Add("PUT tasks/collect", CollectTasks);
  features.On(Moment::played, MoveDailyTasks);
  features.On(Moment::midnight, [](Casino& casino, const Occasion&) {
    // By itself: what comes with the wheel waits until he has turned that.
    casino.Push(casino.player, GetDailyTasks(casino, {})["events"]);
  });
  // He may have asked for them before the server heard of his new language.
  features.On(Moment::reworded, [](Casino& casino, const Occasion& occasion) {
    AppendAll(occasion.events, GetDailyTasks(casino, {})["events"]);
  });
  features.On(Moment::listening, [](Casino& casino, const Occasion& occasion) {
    if (const Json tasks = casino.Kept("tasks")["today"]; !HaveTasksExpired(casino, tasks))
      occasion.events.Append(TasksEvent(casino, "update_tasks", tasks));
  });
}

}  // namespace tidewheel::server
