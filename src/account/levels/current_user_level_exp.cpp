#include "account/levels/current_user_level_exp.h"

#include <algorithm>

#include "core/data/amounts.h"

namespace tidewheel::account {
namespace {

struct LevelValues {
  int level = 0;
  int64_t exp = 0;
  std::vector<CurrentUserLevelExp::Config> level_config;  // of this level and those after it
  bool only_sync_config = false;
};
BOOST_DESCRIBE_STRUCT(LevelValues, (), (level, exp, level_config, only_sync_config))

}  // namespace

CurrentUserLevelExp::CurrentUserLevelExp(net::EventHandleMethodMap& events) {
  events.Register("sync_level_values", {*this, [this](const LevelValues& data) {
                                          int64_t level = data.level;
                                          for (const Config& each : data.level_config)
                                            _levels[level++] = each;
                                          if (data.only_sync_config || !_told.Take()) return;
                                          _telling = net::Booking::OfTelling();
                                          if (_level == 0) _counted = data.level;
                                          _level = data.level;
                                          _exp = data.exp;
                                          NotifyLevelChanged();
                                          NotifyExpPercentageChangeTo(ExpPercentage());
                                        }});
}

float CurrentUserLevelExp::ExpPercentage() const {
  int64_t needed = GetLevelConfig(_level).level_up_exp;
  return needed <= 0 ? 0 : std::clamp(static_cast<float>(_exp) / static_cast<float>(needed), 0.0f, 1.0f);
}

Stream<int64_t> CurrentUserLevelExp::MaxBetObservable() const {
  return LevelObservable().Map([this](int level) { return GetLevelConfig(level).max_bet; });
}

void CurrentUserLevelExp::AddExp(int64_t exp, const net::Booking& booking) {
  if (!IsTold(booking)) {
    _told.Take();
    int64_t needed = GetLevelConfig(_level).level_up_exp;
    _exp = core::Sum(_exp, std::max(exp, needed / 10000));
    if (needed > 0 && _exp >= needed) {
      _exp -= needed;
      _levels.erase(_level++);
    }
  }
  _counted = _level;
}

CurrentUserLevelExp::Config CurrentUserLevelExp::GetLevelConfig(int64_t level) const {
  auto found = _levels.find(level);
  return found == _levels.end() ? Config() : found->second;
}

}  // namespace tidewheel::account
