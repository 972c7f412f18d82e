/*
 * Checks the server's prize data, adds up what the wheels won, and labels the wheels. CanBeShown
 * has to hold before the rest is used, because Bonus indexes the reels without checks of its own.
 */
#include "store/bonus/daily_wheel_bonus_data.h"

#include <fmt/core.h>

#include "core/data/amounts.h"
#include "core/text/number_text.h"

namespace tidewheel::store {

const std::vector<int64_t>& DailyWheelBonusData::Reel(size_t wheel) const {
  return wheel == 0 ? first_reel : wheel == 1 ? second_reel : third_reel;
}

bool DailyWheelBonusData::CanBeShown() const {
  for (size_t i = 0; i < results.size(); ++i) {
    // A fourth result would be compared with the third reel here, and is then refused by the size
    // check below.
    if (results[i] < 0 || results[i] >= std::ssize(Reel(i))) return false;
  }
  return !results.empty() && results.size() <= 3 && days >= 0 && std::ssize(days_mul) >= streakDays &&
         std::ssize(vip_mul) >= vipLevels;
}

int64_t DailyWheelBonusData::Bonus() const {
  auto won = [this](size_t wheel, int64_t otherwise) {
    // A wheel out of play counts as neutral: 0 in the sum, 1 as the factor. Stops at 500, 200 and
    // ×3 give (500 + 200) * 3 = 2100; the first wheel alone gives 500.
    return wheel < results.size() ? Reel(wheel)[results[wheel]] : otherwise;
  };
  return core::Product(core::Sum(won(0, 0), won(1, 0)), won(2, 1));
}

void DailyWheelBonusWheels::Initialize(const DailyWheelBonusData& data) {
  for (size_t i = 0; i < wheels.size(); ++i) {
    std::vector<std::string> texts;
    for (int64_t value : data.Reel(i)) {
      texts.push_back(i == 2 ? fmt::format("×{}", value) : core::ToThousandFormatString(value));
    }
    wheels[i]->SetUp(texts);
  }
}

}  // namespace tidewheel::store
