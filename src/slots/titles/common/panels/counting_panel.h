#pragma once

#include "engine/tween/sequence.h"
#include "engine/ui/graphics/alpha_group.h"
#include "engine/ui/graphics/text.h"

namespace tidewheel::legacy {

// A panel that comes, counts, stays and goes: a field of whatever shows it. Between its shows it is hidden.
struct CountingPanel {
  // Without a label, the amount plays no part. It may be shown again at once.
  TweenSequence Show(int64_t number = 0) const;

  Ref<AlphaGroup> panel;
  Ref<Text> amount;
  // In seconds. The counting begins with the stay; without one, the amount is there from the start.
  float fadeIn = 0, count = 0, stay = 3, fadeOut = 0;
  Vector2 slide;             // in place of fading, it comes from so far beside its place, and goes there
  std::string sound;         // from when it has come
  bool stopsSound = false;   // when it goes
  bool hushesMusic = false;  // during the stay
};
BOOST_DESCRIBE_STRUCT(CountingPanel, (),
                      (panel, amount, fadeIn, count, stay, fadeOut, slide, sound, stopsSound, hushesMusic))

}  // namespace tidewheel::legacy
