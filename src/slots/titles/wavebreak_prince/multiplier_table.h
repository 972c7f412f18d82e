#pragma once

#include "engine/ui/graphics/text.h"

namespace tidewheel::wavebreak_prince {

// What the dragon kings on the battle field are worth, one more in each row upwards. It scrolls so that the
// present row stays in view.
class DragonKingMultiplier : public Component {
 public:
  void Render(int count);  // shows it, and ends there in 0.5 s
  void Hide() { GetObject().SetActive(false); }

 private:
  void Created() override;

  std::vector<Ref<Text>> Multipliers;  // for one king, for two, …
  Ref<Object> Indciator, ScrollArea;
  float BASE_Y = 73.42502f, CELL_HIGHT = 30, INDICATOR_BASE_Y = -164.57f;

  BOOST_DESCRIBE_CLASS(DragonKingMultiplier, (Component), (), (),
                       (Multipliers, Indciator, ScrollArea, BASE_Y, CELL_HIGHT, INDICATOR_BASE_Y))
};

}  // namespace tidewheel::wavebreak_prince
