/*
 * Rearranges objects when the screen or the game's layout turns. Orientation followers listen,
 * while enabled, to whether the screen is wide; layout followers listen, from their start until
 * they go, to what the game is laid out for. The two can differ where a scene allows only one way.
 * Both bases hand the value to a virtual Adjust, whose bool means landscape in the first and
 * portrait in the second.
 */
#include "core/screen/orientation.h"

#include "core/screen/screen_manager.h"
#include "core/utils.h"
#include "engine/ui/canvas.h"

namespace tidewheel::core {

void ScreenOrientationSetter::Created() { Utils::ScreenManager().SetOrientation(landscape, portrait); }

void OrientationFollower::Enabled() {
  _changes =
      Utils::ScreenManager().IsLandscape().Subscribe([this](bool isLandscape) { Adjust(isLandscape); });
}

void HVSetter_AspectRatio::Adjust(bool isLandscape) {
  GetObject().GetNeeded<AspectFit>().SetAspect(isLandscape ? ratioH : ratioV);
}

void HVSetter_LocalRotaion::Adjust(bool isLandscape) {
  GetObject().SetLocalAngles(isLandscape ? rotaionH : rotaionV);
}

void HVSetter_Active::Adjust(bool isLandscape) {
  for (auto& object : landscapeObjects) object->SetActive(isLandscape);
  for (auto& object : portraitObjects) object->SetActive(!isLandscape);
}

void HVSetter_Parent_Rect_Anchor::Arrange(Axis) {
  Object& object = GetObject();
  Vector2 room = object.Parent()->Size();
  bool isLandscape = Stage::Get().GetScreen().IsLandscape().Current();
  object.SetLocalAngles({0, 0, isLandscape ? 0.f : -90.f});
  object.SetAnchoredPosition({});
  // Once turned, its width runs along the parent's height, so the sides are swapped: in a parent
  // of 720 × 1280 it gets 1280 × 720.
  object.SetSize(isLandscape ? room : Vector2{room.y, room.x});
}

void LayoutFollower::Started() {
  Utils::ScreenManager()
      .ObserveIsPortrait()
      .Subscribe([this](bool isPortrait) { Adjust(isPortrait); })
      .EndWith(*this);
}

// Taken once, before Started subscribes, and each Adjust starts from it; otherwise the factors
// would multiply from turn to turn.
void ViewReposition::Created() { _originScale = GetObject().LocalScale(); }

void ViewReposition::Adjust(bool isPortrait) {
  GetObject().SetPosition(isPortrait ? PortraitPosition : LandscapePosition);
  GetObject().SetLocalScale(_originScale * (isPortrait ? PortraitScale : LandscapeScale));
}

void ScreenHiderV3::Adjust(bool) {
  Vector2 size = Utils::ScreenManager().FrameSize(), half = size * 0.5f;
  auto place = [](Object& mask, Vector2 at, Vector2 own) {
    mask.SetLocalPosition(at);
    // A zero side stands for the mask's own: the left and right masks become as high as the frame
    // and keep their width, the other two the reverse.
    mask.SetSize({own.x ? own.x : mask.Size().x, own.y ? own.y : mask.Size().y});
  };
  place(*_leftMask, {-half.x, 0}, {0, size.y});
  place(*_rightMask, {half.x, 0}, {0, size.y});
  place(*_topMask, {0, half.y}, {size.x, 0});
  place(*_bottomMask, {0, -half.y}, {size.x, 0});
}

void ScreenHider::Started() {
  GetObject().GetNeeded<Canvas>().SetLayer("Screen");
  blackHider->SetActive(true);
}

}  // namespace tidewheel::core
