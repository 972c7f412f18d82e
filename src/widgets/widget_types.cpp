#include "widgets/widget_types.h"

#include "widgets/button_binds.h"
#include "widgets/close_able.h"
#include "widgets/copy_button.h"
#include "widgets/count_down.h"
#include "widgets/dragable_object.h"
#include "widgets/enhanced_image.h"
#include "widgets/fade_text.h"
#include "widgets/game_speed_control.h"
#include "widgets/gradient.h"
#include "widgets/list_status.h"
#include "widgets/locale_setters.h"
#include "widgets/marquee.h"
#include "widgets/message_resolver.h"
#include "widgets/motions.h"
#include "widgets/number_spinner.h"
#include "widgets/place_view.h"
#include "widgets/sliding_panel.h"
#include "widgets/spawning.h"
#include "widgets/standing_box.h"
#include "widgets/toggle_looks.h"
#include "widgets/tool_tip.h"
#include "widgets/unread_hint.h"
#include "widgets/value_views.h"
#include "widgets/window_scroll_area.h"

namespace tidewheel::widgets {

void AddWidgetTypes(Types& types) {
  types.Add<AbsoluteTransformRecord, AutoKill, AutoRotate, AutoScroller, ButtonToToggle, CirclePositionSetter,
            CloseAble, CoinController, ColorSet, CopyButton, CopyHintDialog, CountDownTextView, CountDownView,
            DragableObject, EnhancedImage, FadeText, GameSpeedControl, Gradient, GroupGraphicControl,
            LocaleImageSetter, LocaleTextureSetter, MoveBanner, OpeningSpring, ProgressTextSetter,
            RandomPosition, RemainTimeObserver, ReplaceArtwork, SceneObjectSet, StaticMethodButtonBind,
            SwitchWithSprite, TextMessageResolver, TextRoller, ToggleExtension, ToggleGraphicColor,
            ToggleImageSprite, ToggleRectTransformSiblingIndex, ToolTip, UnreadHint>();
  types.Add<ListStatus, NumberSpinner, PlaceView, SlidingPanel, StandingBox, WindowScrollArea>();
}

}  // namespace tidewheel::widgets
