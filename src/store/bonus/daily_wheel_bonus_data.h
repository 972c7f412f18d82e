#pragma once

#include "store/bonus_game_wheel.h"
#include "store/products.h"

namespace tidewheel::store {

// A day's prize, as the server has decided it.
struct DailyWheelBonusData {
  static constexpr int streakDays = 7, vipLevels = 10;

  std::vector<int> results;                                  // where each wheel stops that is in play
  std::vector<int64_t> first_reel, second_reel, third_reel;  // the third multiplies
  int days = 0;                                              // of the streak, from 0
  std::vector<std::string> days_mul, vip_mul;
  int vip_level = 0;
  std::string real_vip_mul, purchase_mul;
  int64_t coin = 0;  // all in all
  bool enable_purchase = false;
  WheelPurchaseData purchase_play_again;

  const std::vector<int64_t>& Reel(size_t wheel) const;
  bool CanBeShown() const;
  // What the wheels bring together.
  int64_t Bonus() const;
  int Day() const { return std::min(days, streakDays - 1); }
};
BOOST_DESCRIBE_STRUCT(DailyWheelBonusData, (),
                      (results, first_reel, second_reel, third_reel, days, days_mul, vip_mul, vip_level,
                       real_vip_mul, purchase_mul, coin, enable_purchase, purchase_play_again))

// The three wheels, one within the other.
class DailyWheelBonusWheels : public Component {
 public:
  void Initialize(const DailyWheelBonusData& data);
  BonusGameWheelBase& operator[](size_t wheel) const { return *wheels.at(wheel); }

 private:
  std::vector<Ref<BonusGameWheelBase>> wheels;

  BOOST_DESCRIBE_CLASS(DailyWheelBonusWheels, (Component), (), (), (wheels))
};

}  // namespace tidewheel::store
