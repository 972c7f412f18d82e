/*
 * Writes the worth of one king, two kings and so on into the rows once, then moves indicator and
 * rows to the present count.
 */
#include "slots/titles/wavebreak_prince/multiplier_table.h"

#include "engine/ui/show_tweens.h"
#include "slots/titles/wavebreak_prince/battle_field.h"

namespace tidewheel::wavebreak_prince {

void DragonKingMultiplier::Created() {
  for (size_t i = 0; i < Multipliers.size(); ++i)
    Multipliers[i]->SetText(MultiplierOf(0, static_cast<int>(i) + 1));
}

void DragonKingMultiplier::Render(int count) {
  constexpr int scrolledRows = 10;
  GetObject().SetActive(true);
  const int row = std::min(count, static_cast<int>(Multipliers.size())) - 1;
  // Scrolling ends at row 10: for 13 kings, row 12, the indicator still climbs two cells further.
  const int scrolled = std::min(row, scrolledRows);
  TweenLocalY(ScrollArea, BASE_Y - CELL_HIGHT * static_cast<float>(scrolled), 0.5);
  TweenLocalY(Indciator, INDICATOR_BASE_Y + CELL_HIGHT * static_cast<float>(row), 0.5);
}

}  // namespace tidewheel::wavebreak_prince
