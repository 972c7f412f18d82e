#pragma once

#include <cstdint>
#include <map>
#include <vector>

#include "engine/stream/subject.h"
#include "net/events/event_handle_method_map.h"
#include "net/events/newest.h"

namespace tidewheel::account {

// The player's level, and how far he is on the way to the next.
class CurrentUserLevelExp : public Scoped {
 public:
  explicit CurrentUserLevelExp(net::EventHandleMethodMap& events);

  int Level() const { return _level; }
  float ExpPercentage() const;  // from 0 to 1
  int64_t MaxBet() const { return GetLevelConfig(_level).max_bet; }

  // What is shown of it: the present state, then what its owner has told. So a bar can fill up, and the new
  // level come later.
  Stream<int> LevelObservable() const { return _shownLevel.StartWith(Level()); }
  Stream<float> ExpPercentageObservable() const { return _shownExp.StartWith(ExpPercentage()); }
  Stream<int64_t> MaxBetObservable() const;
  void NotifyLevelChanged() { _shownLevel.Send(_level); }
  void NotifyExpPercentageChangeTo(float value) { _shownExp.Send(value); }

  // Counts for a ten-thousandth of the level at least, and for one level up at most. Nothing of it is shown
  // yet. Where the server hasn't said what the next level takes, this one stays. What the server had booked
  // when it last told where the player stands is in that already.
  void AddExp(int64_t exp, const net::Booking& booking = net::Booking::Present());
  // The level from which that gain takes him, if it takes him further.
  int LevelBefore(const net::Booking& gain) const { return IsTold(gain) ? _counted : _level; }

  struct Config {
    int64_t level_up_exp = 0;   // that it takes to leave the level
    int64_t coin = 0, gem = 0;  // awarded on reaching it
    int64_t max_bet = 0;
  };
  // All 0 for levels that the server hasn't told of.
  Config GetLevelConfig(int64_t level) const;

 private:
  bool IsTold(const net::Booking& gain) const { return _level > 0 && gain.IsBefore(_telling); }

  std::map<int64_t, Config> _levels;
  net::Newest _told;      // of his level and experience; a gain counts as well
  net::Booking _telling;  // the latest
  int _level = 0;
  int _counted = 0;  // the level after the last gain
  int64_t _exp = 0;
  Subject<int> _shownLevel;
  Subject<float> _shownExp;
};
BOOST_DESCRIBE_STRUCT(CurrentUserLevelExp::Config, (), (level_up_exp, coin, gem, max_bet))

}  // namespace tidewheel::account
