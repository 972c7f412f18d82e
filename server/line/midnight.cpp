#include "server/account/accounts.h"
#include "server/base/features.h"

// Who stays signed in over midnight has a new day as well.
namespace tidewheel::server {
namespace {

void AwaitMidnight(Casino& casino) {
  casino.After(static_cast<double>(casino.DayEnd()) - casino.Clock(), "midnight");
}

Json BeginDay(Casino& casino, const Call&) {
  AwaitMidnight(casino);
  for (PlayerId player : AllPlayers(casino)) {
    Casino& his = casino.As(player);
    if (!his.Listens()) continue;
    casino.Try("can't begin a player's day", [&] {
      const Occasion occasion;
      casino.features.Tell(Moment::midnight, his, occasion);
      casino.Push(player, occasion.events);
    });
  }
  return {};
}

}  // namespace

void AddMidnight(Features& features) {
  features.On(Moment::start, [](Casino& casino, const Occasion&) { AwaitMidnight(casino); });
  features.Add("timer midnight", BeginDay);
}

}  // namespace tidewheel::server
