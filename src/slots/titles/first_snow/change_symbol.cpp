/*
 * Slides two doors apart to show the picture of a chosen symbol, and puts them back at once on
 * Render. The opening tweens carry this object as their tag.
 */
#include "slots/titles/first_snow/change_symbol.h"

#include "engine/base/log.h"
#include "engine/tween/tweens.h"
#include "engine/ui/show_tweens.h"

namespace tidewheel::first_snow {

void ChangeSymbol::Open(const std::string& symbol) {
  auto picture = Symbols.find(symbol);
  if (picture == Symbols.end()) return LogError("ChangeSymbol", "there is no symbol \"{}\"", symbol);
  SelectedSymbol->SetSprite(picture->second);
  auto color = colors.find(symbol);
  // A symbol without an entry gets the default colour, which also clears a tint left by an earlier
  // opening.
  SelectedSymbol->SetColor(color == colors.end() ? Color() : color->second);
  TweenLocalX(LeftDoor, By{-openWay}, OpenDoorTime).SetTag(*this);
  TweenLocalX(RightDoor, By{openWay}, OpenDoorTime).SetTag(*this);
}

TweenSequence ChangeSymbol::Render(const Json&) {
  // Doors that are still sliding must be stopped first, or their tweens would move them on from
  // the shut position.
  Tweens::Kill(*this);
  LeftDoor->SetAnchoredPosition({});
  RightDoor->SetAnchoredPosition({});
  return {};
}

}  // namespace tidewheel::first_snow
