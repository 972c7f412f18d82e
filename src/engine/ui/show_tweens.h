#pragma once

#include "engine/tween/motion.h"
#include "engine/ui/graphics/alpha_group.h"
#include "engine/ui/graphics/image.h"

namespace tidewheel {

// Tweens of what shows. What is gone, or was never set, is left alone while the time passes.
//
//   TweenAnchoredPosition(window, By{Vector2(0, 50)}, 0.3).SetEase(Ease::OutBounce);

// In the world, and in the parent.
Tween TweenPosition(const Ref<Object>& object, const Way<Vector3>& way, double seconds);
Tween TweenLocalPosition(const Ref<Object>& object, const Way<Vector3>& way, double seconds);
Tween TweenLocalX(const Ref<Object>& object, const Way<float>& way, double seconds);
Tween TweenLocalY(const Ref<Object>& object, const Way<float>& way, double seconds);
Tween TweenLocalZ(const Ref<Object>& object, const Way<float>& way, double seconds);
// On a canvas.
Tween TweenAnchoredPosition(const Ref<Object>& object, const Way<Vector2>& way, double seconds);
Tween TweenAnchoredX(const Ref<Object>& object, const Way<float>& way, double seconds);
Tween TweenAnchoredY(const Ref<Object>& object, const Way<float>& way, double seconds);
Tween TweenSize(const Ref<Object>& object, const Way<Vector2>& way, double seconds);

Tween TweenScale(const Ref<Object>& object, const Way<Vector3>& way, double seconds);
// In the parent: by angles, which may go round several times, or the shortest way.
Tween TweenAngles(const Ref<Object>& object, const Way<Vector3>& way, double seconds);
Tween TweenRotation(const Ref<Object>& object, const Way<Quaternion>& way, double seconds);

// In the parent: through these points, thrown about, or pushed (see motion.h).
Tween TweenLocalPath(const Ref<Object>& object, std::vector<Vector3> points, double seconds);
Tween TweenShakePosition(const Ref<Object>& object, const Shaking& shaking, double seconds);
Tween TweenShakeScale(const Ref<Object>& object, const Shaking& shaking, double seconds);
Tween TweenPunchPosition(const Ref<Object>& object, const Punching& punching, double seconds);
Tween TweenPunchScale(const Ref<Object>& object, const Punching& punching, double seconds);

Tween TweenColor(const Ref<Graphic>& graphic, const Way<Color>& way, double seconds);
Tween TweenAlpha(const Ref<Graphic>& graphic, const Way<float>& way, double seconds);
Tween TweenAlpha(const Ref<AlphaGroup>& group, const Way<float>& way, double seconds);
Tween TweenFill(const Ref<Image>& image, const Way<float>& way, double seconds);

}  // namespace tidewheel
