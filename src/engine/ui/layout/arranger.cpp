/*
 * Finishes widths in both passes before it starts on heights; the list has parents before
 * children, so going backwards measures the innermost first.
 */
#include "engine/ui/layout/arranger.h"

#include <ranges>

namespace tidewheel {

void Arranger::Run(std::span<Arranger* const> arrangers) {
  for (Axis axis : {Axis::X, Axis::Y}) {
    for (Arranger* each : std::views::reverse(arrangers)) {
      if (each->IsRunning()) each->Measure(axis);
    }
    for (Arranger* each : arrangers) {
      if (each->IsRunning()) each->Arrange(axis);
    }
  }
}

void Arranger::RunIn(const Object& object) { Run(object.GetAllInChildren<Arranger>()); }

}  // namespace tidewheel
