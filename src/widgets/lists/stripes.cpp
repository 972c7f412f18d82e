/*
 * Tells the striped rows in view their index again at each LateUpdate, as a recycled cell may have
 * come to stand for another item.
 */
#include "widgets/lists/stripes.h"

#include "engine/lists/recycling_list.h"

namespace tidewheel::widgets {

void StripedRow::SetIndex(int index) {
  bg->SetColor(index % 2 == 0 ? even : odd);
  if (number) number->SetText(std::to_string(index + 1));
}

void RowStripes::LateUpdate() {
  const auto& list = GetObject().GetNeeded<RecyclingList>();
  // Starts at 0 even if FirstShown is negative.
  for (int i = std::max(list.FirstShown(), 0); i <= list.LastShown(); ++i) {
    Object* cell = list.CellAt(i);
    if (auto* row = cell ? cell->Get<StripedRow>() : nullptr) row->SetIndex(i);
  }
}

}  // namespace tidewheel::widgets
