#pragma once

#include "engine/ui/graphics/image.h"
#include "engine/ui/graphics/text.h"

namespace tidewheel::widgets {

// A place in a ranking: a cup as far as there are cups, else its number.
class PlaceView : public Component {
 public:
  // Counted from 1. Below that it is no place, and nothing shows.
  void Set(int64_t place);

 private:
  Ref<Image> imgCup;
  std::vector<Sprite> cupImages;
  Ref<Object> txtRankBg;  // with the number on it
  Ref<Text> txtRank;

  BOOST_DESCRIBE_CLASS(PlaceView, (Component), (), (), (imgCup, cupImages, txtRankBg, txtRank))
};

}  // namespace tidewheel::widgets
