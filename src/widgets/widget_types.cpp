/*
 * Adds the component types of the widgets to the registry that it is given, in one place. The
 * headers above are needed because each type in the lists must be declared here. A component that
 * a scene is to name needs both its header and an entry.
 */
#include "widgets/widget_types.h"

#include "widgets/buttons/button_binds.h"
#include "widgets/buttons/copy_button.h"
#include "widgets/buttons/number_spinner.h"
#include "widgets/buttons/toggle_looks.h"
#include "widgets/hints/fade_text.h"
#include "widgets/hints/tool_tip.h"
#include "widgets/hints/unread_hint.h"
#include "widgets/lists/list_status.h"
#include "widgets/lists/stripes.h"
#include "widgets/looks/enhanced_image.h"
#include "widgets/looks/gradient.h"
#include "widgets/looks/locale_setters.h"
#include "widgets/looks/place_view.h"
#include "widgets/looks/value_views.h"
#include "widgets/message_resolver.h"
#include "widgets/motion/dragable_object.h"
#include "widgets/motion/marquee.h"
#include "widgets/motion/motions.h"
#include "widgets/motion/spawning.h"
#include "widgets/time/count_down.h"
#include "widgets/time/game_speed_control.h"
#include "widgets/windows/close_able.h"
#include "widgets/windows/lying_column.h"
#include "widgets/windows/sliding_panel.h"
#include "widgets/windows/standing_box.h"
#include "widgets/windows/standing_canvas.h"
#include "widgets/windows/window_scroll_area.h"

namespace tidewheel::widgets {

void AddWidgetTypes(Types& types) {
  // Marquee itself is not in the list: its Roll is pure virtual, so no object of it can be made,
  // and its two kinds, MoveBanner and TextRoller, stand here instead. Each kind needs its own
  // entry, as naming a base doesn't name what derives from it.
  types.Add<AbsoluteTransformRecord, AutoKill, AutoRotate, AutoScroller, ButtonToToggle, CirclePositionSetter,
            CloseAble, CoinController, ColorSet, CopyButton, CopyHintDialog, CountDownTextView, CountDownView,
            DragableObject, EnhancedImage, FadeText, GameSpeedControl, Gradient, GroupGraphicControl,
            LocaleImageSetter, LocaleTextureSetter, MoveBanner, OpeningSpring, ProgressTextSetter,
            RandomPosition, RemainTimeObserver, ReplaceArtwork, SceneObjectSet, StaticMethodButtonBind,
            SwitchWithSprite, TextMessageResolver, TextRoller, ToggleExtension, ToggleGraphicColor,
            ToggleImageSprite, ToggleRectTransformSiblingIndex, ToolTip, UnreadHint>();
  // This goes to the same registry as the call above. LyingColumn, StandingBox and StandingCanvas
  // stand here by themselves, without the core::OrientationFollower that they share.
  types.Add<ListStatus, LyingColumn, NumberSpinner, PlaceView, RowStripes, SlidingPanel, StandingBox,
            StandingCanvas, StripedRow, WindowScrollArea>();
}

}  // namespace tidewheel::widgets
