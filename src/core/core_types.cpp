/*
 * Registers the components of the core folder, from camera and screen helpers to sound and
 * localized text, in a single call on the type registry that the caller passes in. It keeps no
 * state of its own.
 */
#include "core/core_types.h"

#include "core/developer_tests.h"
#include "core/scene/scene_values.h"
#include "core/screen/camera_fit.h"
#include "core/screen/drawing_order.h"
#include "core/screen/fps_view.h"
#include "core/screen/orientation.h"
#include "core/sound/sound_bank.h"
#include "core/sound/sound_components.h"
#include "core/text/localized_components.h"

namespace tidewheel::core {

void AddCoreTypes(Types& types) {
  // A new component that scenes are to name has to be added here; including its header is not
  // enough.
  types
      .Add<AspectRatio, AudioEventTrigger, CameraFovAdjuster, CameraFovFollower, CameraReposition,
           DeveloperTestView, FpsSettingView, FpsView, HVSetter_Active, HVSetter_AspectRatio,
           HVSetter_LocalRotaion, HVSetter_Parent_Rect_Anchor, LocalizedText, PlayAudioBindingToAnimationClip,
           RandomAudioEventTrigger, ResourceTextLoader, ScreenHider, ScreenHiderV3, ScreenOrientationSetter,
           SetAsLastSibling, SortableLayer, SortingLayerOrderSetter, SoundBank, SpriteLocalizeImageSetter,
           StringSet, TabsIconsLocalizer, TapWithSound, ViewReposition>();
}

}  // namespace tidewheel::core
