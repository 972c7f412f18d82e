#pragma once

#include <numeric>
#include <vector>

#include "core/data/amounts.h"
#include "engine/json/record.h"

namespace tidewheel::video {

// How many replays the server keeps for the player. A slot that he buys comes after a time of waiting; it
// counts from then on, whether the server has said so or not. Times are the server's.
struct VideoStorageData {
  int buy_storage_cost = 0;  // gems
  int origin_storage = 0;
  std::vector<std::pair<std::string, int>> extra_storage;  // by where they come from
  int64_t expand_until = 0;                                // 0: no slot is on its way
  int64_t speed_cost_per_hour = 0;

  bool CalcIsExpanding(int64_t now) const { return expand_until != 0 && now < expand_until; }
  int64_t CalcOriginStorage(int64_t now) const {
    return int64_t{origin_storage} + (expand_until != 0 && now >= expand_until);
  }
  int64_t CalcStorage(int64_t now) const {
    return std::accumulate(extra_storage.begin(), extra_storage.end(), CalcOriginStorage(now),
                           [](int64_t sum, const auto& extra) { return sum + extra.second; });
  }
  int64_t ExpandingLeft(int64_t now) const {
    return CalcIsExpanding(now) ? core::Difference(expand_until, now) : 0;
  }
  // For each hour of waiting that has begun.
  int64_t SpeedUpCost(int64_t now) const {
    return core::ToAmount(static_cast<double>(speed_cost_per_hour) *
                          std::ceil(static_cast<double>(ExpandingLeft(now)) / 3600));
  }
};
BOOST_DESCRIBE_STRUCT(VideoStorageData, (),
                      (buy_storage_cost, origin_storage, extra_storage, expand_until, speed_cost_per_hour))

}  // namespace tidewheel::video
