/*
 * Builds tweens for objects, graphics, alpha groups and images from pairs of a reader and a
 * writer. The helpers at the top take these pairs as template arguments and wrap them in lambdas
 * for TweenValue, or for a maker of paths, shakes or punches; the public functions only choose the
 * pair and the type of the value. Two tweens that write the same value at the same time overwrite
 * each other, unless they keep to different axes.
 */
#include "engine/ui/show_tweens.h"

namespace tidewheel {
namespace {

template <auto read, auto write, class Owner, class T>
Tween Make(const Ref<Owner>& owner, const Way<T>& way, double seconds) {
  // The lambdas hold the bare pointer and use it without a check, so they may run only while the
  // owner lives. The Ref goes along as the tween's owner.
  return TweenValue<T>(
      owner, [at = owner.Get()] { return (at->*read)(); },
      [at = owner.Get()](T value) { (at->*write)(value); }, way, seconds);
}

// One axis: others may be on their way by themselves.
template <auto read, auto write, auto axis>
Tween Make(const Ref<Object>& object, const Way<float>& way, double seconds) {
  // Chosen when a member pointer such as &Vector3::x comes third, where the other Make wants a
  // type. Without one, axis can't be deduced and the other is taken.
  return TweenValue<float>(
      object, [at = object.Get()] { return (at->*read)().*axis; },
      [at = object.Get()](float value) {
        // Read anew at every step, so what a tween of y has written meanwhile is kept; a whole
        // noted at the start would put y back.
        auto whole = (at->*read)();
        whole.*axis = value;
        (at->*write)(whole);
      },
      way, seconds);
}

// A path, shaking or punching.
template <auto read, auto write, auto make, class Motion>
Tween MakeMotion(const Ref<Object>& object, const Motion& motion, double seconds) {
  // One wrapper serves three makers, as make is itself a template argument. Each step writes all
  // three axes, so a tween of one axis running beside it is overwritten.
  return make(
      object, [at = object.Get()] { return (at->*read)(); },
      [at = object.Get()](Vector3 value) { (at->*write)(value); }, motion, seconds);
}

}  // namespace

Tween TweenPosition(const Ref<Object>& object, const Way<Vector3>& way, double seconds) {
  return Make<&Object::Position, &Object::SetPosition>(object, way, seconds);
}
Tween TweenLocalPosition(const Ref<Object>& object, const Way<Vector3>& way, double seconds) {
  return Make<&Object::LocalPosition, &Object::SetLocalPosition>(object, way, seconds);
}
Tween TweenLocalX(const Ref<Object>& object, const Way<float>& way, double seconds) {
  return Make<&Object::LocalPosition, &Object::SetLocalPosition, &Vector3::x>(object, way, seconds);
}
Tween TweenLocalY(const Ref<Object>& object, const Way<float>& way, double seconds) {
  return Make<&Object::LocalPosition, &Object::SetLocalPosition, &Vector3::y>(object, way, seconds);
}
Tween TweenLocalZ(const Ref<Object>& object, const Way<float>& way, double seconds) {
  return Make<&Object::LocalPosition, &Object::SetLocalPosition, &Vector3::z>(object, way, seconds);
}

// A Layout moves its children only when their places change; until then it leaves this position
// alone.
Tween TweenAnchoredPosition(const Ref<Object>& object, const Way<Vector2>& way, double seconds) {
  return Make<&Object::AnchoredPosition, &Object::SetAnchoredPosition>(object, way, seconds);
}
Tween TweenAnchoredX(const Ref<Object>& object, const Way<float>& way, double seconds) {
  return Make<&Object::AnchoredPosition, &Object::SetAnchoredPosition, &Vector2::x>(object, way, seconds);
}
Tween TweenAnchoredY(const Ref<Object>& object, const Way<float>& way, double seconds) {
  return Make<&Object::AnchoredPosition, &Object::SetAnchoredPosition, &Vector2::y>(object, way, seconds);
}
// A running layout with fitWidth or fitHeight sets that side itself in each frame, so there the
// size written here doesn't last.
Tween TweenSize(const Ref<Object>& object, const Way<Vector2>& way, double seconds) {
  return Make<&Object::Size, &Object::SetSize>(object, way, seconds);
}

Tween TweenScale(const Ref<Object>& object, const Way<Vector3>& way, double seconds) {
  return Make<&Object::LocalScale, &Object::SetLocalScale>(object, way, seconds);
}
// The value on its way is a Vector3 of angles; TweenRotation moves a Quaternion instead.
Tween TweenAngles(const Ref<Object>& object, const Way<Vector3>& way, double seconds) {
  return Make<&Object::LocalAngles, &Object::SetLocalAngles>(object, way, seconds);
}
Tween TweenRotation(const Ref<Object>& object, const Way<Quaternion>& way, double seconds) {
  return Make<&Object::LocalRotation, &Object::SetLocalRotation>(object, way, seconds);
}

Tween TweenLocalPath(const Ref<Object>& object, std::vector<Vector3> points, double seconds) {
  return MakeMotion<&Object::LocalPosition, &Object::SetLocalPosition, TweenPath>(object, points, seconds);
}
Tween TweenShakePosition(const Ref<Object>& object, const Shaking& shaking, double seconds) {
  return MakeMotion<&Object::LocalPosition, &Object::SetLocalPosition, TweenShake>(object, shaking, seconds);
}
Tween TweenShakeScale(const Ref<Object>& object, const Shaking& shaking, double seconds) {
  return MakeMotion<&Object::LocalScale, &Object::SetLocalScale, TweenShake>(object, shaking, seconds);
}
Tween TweenPunchPosition(const Ref<Object>& object, const Punching& punching, double seconds) {
  return MakeMotion<&Object::LocalPosition, &Object::SetLocalPosition, TweenPunch>(object, punching, seconds);
}
Tween TweenPunchScale(const Ref<Object>& object, const Punching& punching, double seconds) {
  return MakeMotion<&Object::LocalScale, &Object::SetLocalScale, TweenPunch>(object, punching, seconds);
}

// On a Text each new colour sets the text anew, while a new alpha doesn't; for mere fading,
// TweenAlpha costs less.
Tween TweenColor(const Ref<Graphic>& graphic, const Way<Color>& way, double seconds) {
  return Make<&Graphic::GetColor, &Graphic::SetColor>(graphic, way, seconds);
}
Tween TweenAlpha(const Ref<Graphic>& graphic, const Way<float>& way, double seconds) {
  return Make<&Graphic::GetAlpha, &Graphic::SetAlpha>(graphic, way, seconds);
}
// The type of the Ref picks between this and the one for a graphic.
Tween TweenAlpha(const Ref<AlphaGroup>& group, const Way<float>& way, double seconds) {
  return Make<&AlphaGroup::GetAlpha, &AlphaGroup::SetAlpha>(group, way, seconds);
}
Tween TweenFill(const Ref<Image>& image, const Way<float>& way, double seconds) {
  return Make<&Image::GetFillAmount, &Image::SetFillAmount>(image, way, seconds);
}

}  // namespace tidewheel
