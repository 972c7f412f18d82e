#pragma once

#include <string>

#include "engine/json/record.h"

namespace tidewheel::social {

// A badge that a video has earned.
struct VideoLabel {
  std::string Type;  // "big_win", "mega_win", "custom_featured", or one that ends in "rank"
  std::string Name;  // of the award; of a rank, that ends in the number of its level
  int Rank = 0;
  static constexpr JsonKey JsonKeys[] = {{"Type", "type"}, {"Name", "name"}, {"Rank", "rank"}};
};
BOOST_DESCRIBE_STRUCT(VideoLabel, (), (Type, Name, Rank))

}  // namespace tidewheel::social
