#pragma once

#include <string>

#include "core/data/amounts.h"
#include "engine/json/record.h"

namespace tidewheel::social {

// What a gift costs or is worth: coins where it has some, else gems.
struct GiftAmount {
  bool isCoin = false;
  int64_t amount = 0;

  static GiftAmount Of(int64_t coins, int64_t gems) { return {coins != 0, coins != 0 ? coins : gems}; }

  GiftAmount Times(int count) const { return {isCoin, core::Product(amount, count)}; }
};

// A treat, which is only a gesture; or a gift that is worth something to who gets it, and is taxed in gems.
struct GiftInfo {
  int32_t Id = 0;
  std::string Name, Icon;
  int64_t CoinPrize = 0, GemPrize = 0;
  float DisplayInterval = 0;  // seconds that it stays at the receiver's seat

  // Not of treats:
  int64_t CoinValue = 0, GemValue = 0, Tax = 0;
  std::string Price, Sku;
  int32_t Vp = 0;

  GiftAmount Cost() const { return GiftAmount::Of(CoinPrize, GemPrize); }
  GiftAmount Worth() const { return GiftAmount::Of(CoinValue, GemValue); }

  static constexpr JsonKey JsonKeys[] = {{"Id", "id"},
                                         {"Name", "name"},
                                         {"Icon", "icon"},
                                         {"CoinPrize", "coin_cost"},
                                         {"GemPrize", "gem_cost"},
                                         {"DisplayInterval", "display_interval"},
                                         {"CoinValue", "coin_value"},
                                         {"GemValue", "gem_value"},
                                         {"Tax", "tax"},
                                         {"Price", "price"},
                                         {"Sku", "sku"},
                                         {"Vp", "real_vip"}};
};
BOOST_DESCRIBE_STRUCT(GiftInfo, (),
                      (Id, Name, Icon, CoinPrize, GemPrize, DisplayInterval, CoinValue, GemValue, Tax, Price,
                       Sku, Vp))

struct ReceivedGiftInfo {
  social::GiftInfo GiftInfo;
  std::string SenderName, Timestamp;

  static constexpr JsonKey JsonKeys[] = {
      {"GiftInfo", "gift_info"}, {"SenderName", "sender_nickname"}, {"Timestamp", "send_time"}};
};
BOOST_DESCRIBE_STRUCT(ReceivedGiftInfo, (), (GiftInfo, SenderName, Timestamp))

}  // namespace tidewheel::social
