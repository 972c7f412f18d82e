#pragma once

#include "core/data/asked.h"
#include "engine/json/record.h"
#include "net/calls/event_queue_http_client.h"

namespace tidewheel::ranks {

// A player in the ranking for an award.
struct RankItem {
  int64_t UserId = 0;
  std::string Avatar, Nickname, Nationality;
  int32_t Order = 0;  // from 1; 0: he holds no place
  int64_t Coin = 0, Box = 0, Gems = 0;
  int32_t Vip = 0, Level = 0;
  std::string Value;  // shown as it is
  std::string Thumbnail, Url, GameName;

  static constexpr JsonKey JsonKeys[] = {{"UserId", "user_id"},    {"Avatar", "avatar"},
                                         {"Nickname", "nickname"}, {"Nationality", "nationality"},
                                         {"Order", "order"},       {"Coin", "coin"},
                                         {"Box", "box"},           {"Gems", "gems"},
                                         {"Vip", "vip"},           {"Level", "level"},
                                         {"Value", "value"},       {"Thumbnail", "thumbnail"},
                                         {"Url", "url"},           {"GameName", "game_name"}};
};
BOOST_DESCRIBE_STRUCT(RankItem, (),
                      (UserId, Avatar, Nickname, Nationality, Order, Coin, Box, Gems, Vip, Level, Value,
                       Thumbnail, Url, GameName))

// An award with its ranking. Those of the hall of fame have neither a description nor videos.
struct FeaturedCategory {
  std::string Name, Description;
  std::string ItemName;      // what is counted
  std::string SpecialValue;  // its kind: has "coin", "box", "gem", "vip", "level" or "comment" in it
  bool CanReplay = false;    // its entries have videos
  std::vector<RankItem> RankItems;

  static constexpr JsonKey JsonKeys[] = {{"Name", "name"},
                                         {"Description", "description"},
                                         {"ItemName", "item_name"},
                                         {"SpecialValue", "special_value"},
                                         {"CanReplay", "can_replay"},
                                         {"RankItems", "rank_items"}};
};
BOOST_DESCRIBE_STRUCT(FeaturedCategory, (), (Name, Description, ItemName, SpecialValue, CanReplay, RankItems))

// The awards, as the server has last told of them.
class FeaturedAwardService : public core::AskedData {
 public:
  FeaturedAwardService(net::EventQueueHttpClient& httpClient, net::EventHandleMethodMap& events);

  const std::vector<FeaturedCategory>& FeaturedCategories() const { return _awards.categories; }
  const std::vector<FeaturedCategory>& HallOfFameDatas() const { return _awards.hall_of_fame; }
  Signal OnRefresh;  // they have changed

 private:
  struct Awards {
    std::vector<FeaturedCategory> categories, hall_of_fame;
    BOOST_DESCRIBE_CLASS(Awards, (), (categories, hall_of_fame), (), ())
  };

  Task<> LoadAsync() override;

  net::EventQueueHttpClient& _httpClient;
  Awards _awards;
};

}  // namespace tidewheel::ranks
