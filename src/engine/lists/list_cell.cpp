/*
 * Asks the stage's typesetter how much room a text takes.
 */
#include "engine/lists/list_cell.h"

#include "engine/text/typesetter.h"
#include "engine/ui/stage.h"

namespace tidewheel {

Vector2 SizeOfText(const Text& label, std::string_view text, float width) {
  // A negative width becomes 0 and so sets no limit.
  return Stage::Get().GetTypesetter().Measure(text, label, {std::max(width, 0.f), 0});
}

}  // namespace tidewheel
