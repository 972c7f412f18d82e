#include "core/core_types.h"

#include "core/camera_fit.h"
#include "core/developer_tests.h"
#include "core/drawing_order.h"
#include "core/fps_view.h"
#include "core/localized_components.h"
#include "core/orientation.h"
#include "core/scene_values.h"
#include "core/sound_bank.h"
#include "core/sound_components.h"

namespace tidewheel::core {

void AddCoreTypes(Types& types) {
  types
      .Add<AspectRatio, AudioEventTrigger, CameraFovAdjuster, CameraFovFollower, CameraReposition,
           DeveloperTestView, FpsSettingView, FpsView, HVSetter_Active, HVSetter_AspectRatio,
           HVSetter_LocalRotaion, HVSetter_Parent_Rect_Anchor, LocalizedText, PlayAudioBindingToAnimationClip,
           RandomAudioEventTrigger, ResourceTextLoader, ScreenHider, ScreenHiderV3, ScreenOrientationSetter,
           SetAsLastSibling, SortableLayer, SortingLayerOrderSetter, SoundBank, SpriteLocalizeImageSetter,
           StringSet, TabsIconsLocalizer, TapWithSound, ViewReposition>();
}

}  // namespace tidewheel::core
