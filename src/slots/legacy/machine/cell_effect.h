#pragma once

#include <string>
#include <vector>

#include "engine/object/object.h"
#include "engine/tween/sequence.h"
#include "slots/legacy/machine/symbol.h"

namespace tidewheel::legacy {

// What can light up over a cell of a reel, by name.
class CellEffect : public Component {
 public:
  // Shows it for so many seconds, or until what has this tag is completed; none where there is no such.
  TweenSequence Render(std::string_view name, double duration, std::string_view id = symbolRendering);

  struct ParticleEffect {
    std::string name;
    Ref<Object> effect;
  };

 private:
  std::vector<ParticleEffect> effects;

  BOOST_DESCRIBE_CLASS(CellEffect, (Component), (), (), (effects))
};
BOOST_DESCRIBE_STRUCT(CellEffect::ParticleEffect, (), (name, effect))

}  // namespace tidewheel::legacy
