/*
 * Recolours graphics, shifts an object by the state of its toggle, and gives a switch its tap
 * sound.
 */
#include "widgets/buttons/toggle_looks.h"

#include "core/scene/scene_objects.h"
#include "core/sound/sound_components.h"

namespace tidewheel::widgets {

void GroupGraphicControl::SetColor(bool isActive) {
  Color color = isActive ? _activeColor : _inactiveColor;
  for (const Ref<Graphic>& item : _items) item->SetColor(color);
  // Only an empty list falls back to searching the children.
  if (!_items.empty()) return;
  for (Graphic* item : GetObject().GetAllInChildren<Graphic>()) item->SetColor(color);
}

void ToggleExtension::Created() {
  // Taken before any move, since DoMove counts from it: from 10 with an offset of 40, on is 50 and
  // off is 10 again.
  _positionYBackUp = GetObject().AnchoredPosition().y;
  if (_doMove) DoMove(_toggle->IsOn());
}

void ToggleExtension::DoMove(bool isOn) {
  core::SetAnchoredPosY(GetObject(), _positionYBackUp + (isOn ? _moveOffset : 0));
}

void SwitchWithSprite::PointerClicked(const PointerEvent& event) {
  if (IsInteractable()) core::TapWithSound::Execute();
  Switch::PointerClicked(event);
}

}  // namespace tidewheel::widgets
