#include "engine/controls/touch/drag_source.h"

#include "engine/controls/overlay.h"
#include "engine/object/world.h"
#include "engine/tween/value.h"
#include "engine/ui/graphics/alpha_group.h"

namespace tidewheel {

void DragSource::DragBegun(const PointerEvent& event) {
  _isDragged = true;
  Canvas* canvas = RootCanvas(GetObject());
  if (preview && canvas) {
    Object& copy = World::Get().Copy(*preview, &canvas->GetObject());
    _copy = copy;
    copy.SetActive(true);
    copy.GetOrAdd<AlphaGroup>().SetTakesPointer(false);
    PutOnTop(copy, GetObject(), 1);
  }
  Begin(_copy.Get());
  InitDrag();
  Follow(event);
}

void DragSource::Dragged(const PointerEvent& event) {
  if (_isDragged) Follow(event);
}

void DragSource::Follow(const PointerEvent& event) {
  if (_copy) {
    std::optional<Vector2> at = PointOn(*_copy->Parent(), event.screen);
    if (at) _copy->SetLocalPosition(*at);
  }
  HoldOver(ObjectAt(event.screen, &GetObject()));
}

void DragSource::DragEnded(const PointerEvent&) {
  if (_isDragged) End(Drop());
}

void DragSource::Disabled() {
  if (!_isDragged) return;
  HoldOver(nullptr);
  End(false);
}

void DragSource::End(bool success) {
  _isDragged = false;
  if (Ref<Object> copy = std::exchange(_copy, nullptr)) {
    if (success || !IsRunning()) {
      copy->Destroy();
    } else {
      constexpr double backSeconds = 0.2;
      TweenValue<Vector3>(
          copy, [copy] { return copy->Position(); }, [copy](Vector3 at) { copy->SetPosition(at); },
          GetObject().Position(), backSeconds)
          .SetRealTime()
          .OnComplete([copy] {
            if (copy) copy->Destroy();
          });
    }
  }
  Dropped(success);
}

}  // namespace tidewheel
