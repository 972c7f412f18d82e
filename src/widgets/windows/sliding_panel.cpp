/*
 * Slides a panel between its place and one just outside, and hides it once it is out. Go does both
 * directions, and does nothing if the panel is already in, or on its way, as asked.
 */
#include "widgets/windows/sliding_panel.h"

#include "core/screen/layer_sorter.h"
#include "core/utils.h"
#include "engine/ui/show_tweens.h"

namespace tidewheel::widgets {

void SlidingPanel::Created() {
  container->SetActive(false);
  if (!dimmer) return;
  dimmer->GetObject().SetActive(false);
  dimmer->Clicked().Subscribe([this] { SlideOut(); }).EndWith(*this);
}

void SlidingPanel::Go(bool isIn) {
  if (isIn == _isIn.Current()) return;
  // Only a hidden panel is put outside. One that is still sliding out turns round where it is,
  // without a jump.
  if (!container->IsActive()) container->SetAnchoredPosition(PlaceOutside());
  container->SetActive(true);
  if (dimmer) dimmer->GetObject().SetActive(isIn);
  _onTop = isIn ? core::Utils::LayerSorter().Set(GetObject()) : Subscription();
  // The old slide must not complete, or its callback could hide a panel that is coming in again.
  _slide.Kill();
  _slide = TweenAnchoredPosition(container, isIn ? Vector2() : PlaceOutside(), 0.5)
               .SetEase(isIn ? easeIn : easeOut)
               .OnComplete({*this, [this, isIn] { container->SetActive(isIn); }});
  _isIn.Set(isIn);
}

Vector2 SlidingPanel::PlaceOutside() const {
  // The distance is the panel's own size: one 300 wide on the left waits at x = -300.
  Vector2 size = container->Size();
  if (side == SlideSide::Top) return {0, size.y};
  return {side == SlideSide::Left ? -size.x : size.x, 0};
}

}  // namespace tidewheel::widgets
