/*
 * Moves the parts between two parents and changes the panel's width as the screen turns.
 */
#include "widgets/windows/lying_column.h"

namespace tidewheel::widgets {

void LyingColumn::Adjust(bool isLandscape) {
  Object& parent = isLandscape ? *column : GetObject();
  for (const Ref<Object>& part : parts) {
    part->SetParent(&parent, Object::Keep::LocalPlace);
    // Each part goes to the end in turn, so they keep their order from the list.
    part->SetIndex(parent.Children().size() - 1);
  }
  // Only the difference is added, so a repeated call changes nothing: with a width of 300, lying
  // adds 300, lying again 0, and standing takes 300 away.
  const float wanted = isLandscape ? width : 0, more = wanted - std::exchange(_grown, wanted);
  Padding padding = panel->GetPadding();
  padding.right += more;
  panel->SetPadding(padding);
  panel->GetObject().SetSize(panel->GetObject().Size() + Vector2{more, 0});
}

}  // namespace tidewheel::widgets
