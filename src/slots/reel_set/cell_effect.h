#pragma once

#include <string>
#include <vector>

#include "engine/object/object.h"

namespace tidewheel::slots {

// What can be shown on a cell of a reel, by name. It stays where it is when symbols move.
class CellEffect : public Component {
 public:
  void Render(std::string_view name) { Show(name, true); }
  void Stop(std::string_view name) { Show(name, false); }
  void StopAll() {
    for (const ParticleEffect& each : effects) each.effect->SetActive(false);
  }

  struct ParticleEffect {
    std::string name;
    Ref<Object> effect;
  };

 private:
  void Created() override { StopAll(); }
  void Show(std::string_view name, bool isShown) {
    for (const ParticleEffect& each : effects) {
      if (each.name == name) each.effect->SetActive(isShown);
    }
  }

  std::vector<ParticleEffect> effects;

  BOOST_DESCRIBE_CLASS(CellEffect, (Component), (), (), (effects))
};
BOOST_DESCRIBE_STRUCT(CellEffect::ParticleEffect, (), (name, effect))

}  // namespace tidewheel::slots
