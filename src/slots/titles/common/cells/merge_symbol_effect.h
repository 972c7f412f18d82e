#pragma once

#include "core/data/int_vector2.h"
#include "engine/object/object.h"
#include "engine/tween/tween.h"
#include "engine/ui/graphics/image.h"

namespace tidewheel::legacy {

// Lets a symbol grow from the upper left cell of a block over all of it. Its pictures are filled ones, which
// unroll. Whenever the symbol is shown anew, it is small again.
class MergeSymbolEffect : public Component {
 public:
  // A size that it has no background for is logged and left out.
  void Render(core::IntVector2 leftTop, core::IntVector2 rightBottom, double duration);

 private:
  void Enabled() override;

  Ref<Object> OriginSymbol;
  std::map<std::string, Ref<Image>> symbolBgs;  // by how far they reach: "[1,1]" covers two by two cells
  Ref<Image> animationImg;                      // takes the place of the background that is shown
  std::string effectAudioName;

  Tween _growing;

  BOOST_DESCRIBE_CLASS(MergeSymbolEffect, (Component), (), (),
                       (OriginSymbol, symbolBgs, animationImg, effectAudioName))
};

}  // namespace tidewheel::legacy
