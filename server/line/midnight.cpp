#include "server/account/accounts.h"
#include "server/base/features.h"

// Who stays signed in over midnight has a new day as well; without a line, as soon as he has one again.
//
// Kept("day") has the last one that has "begun" for him.
namespace tidewheel::server {
namespace {

void AwaitMidnight(Casino& casino) {
  casino.After(static_cast<double>(casino.DayEnd()) - casino.Clock(), "midnight");
}

bool NoteDay(Casino& casino) {
  const Json kept = casino.Kept("day"), today = casino.Today();
  const bool isNew = kept["begun"] != today;
  kept.Set("begun", today);
  return isNew;
}

void BeginHisDay(Casino& casino, const Occasion& occasion) {
  if (NoteDay(casino)) casino.features.Tell(Moment::midnight, casino, occasion);
}

Json BeginDay(Casino& casino, const Call&) {
  AwaitMidnight(casino);
  for (PlayerId player : AllListeners(casino)) {
    Casino& his = casino.As(player);
    casino.Try("can't begin a player's day", [&] {
      const Occasion occasion;
      BeginHisDay(his, occasion);
      casino.Push(player, occasion.events);
    });
  }
  return {};
}

}  // namespace

void AddMidnight(Features& features) {
  features.On(Moment::start, [](Casino& casino, const Occasion&) { AwaitMidnight(casino); });
  features.Add("timer midnight", BeginDay);
  features.On(Moment::signedIn, [](Casino& casino, const Occasion&) { NoteDay(casino); });
  features.On(Moment::listening, BeginHisDay);
}

}  // namespace tidewheel::server
