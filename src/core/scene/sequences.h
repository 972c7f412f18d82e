#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/controls/slider.h"
#include "engine/object/component.h"
#include "engine/tween/sequence.h"
#include "engine/ui/graphics/alpha_group.h"

// Sequences and routines that many views need.
namespace tidewheel::core {

// Runs the action once, after this much game time.
void Delay(double seconds, Handler<void()> action);
// Runs it so many times, each after the interval.
TweenSequence OnTimer(Handler<void()> callback, double interval, int times);
// Runs it at once and then after each wait, until the task is cancelled or the caller's scope ends.
Task<> WaitAndExcute(Handler<void()> action, double seconds);
// The items one after the other, each when the one before has ended. It is paused: whoever wants it plays it.
TweenSequence CreateWorkflow(const std::vector<TweenSequence>& items);

TweenSequence AppendLog(const TweenSequence& sequence, std::string text);
// Plays a sequence on that waits for some work. Only the first call counts.
using Resume = std::function<void()>;
// A step that pauses the sequence and runs the work, which resumes it when it is done: what follows comes
// 0.8 s after that. When the work fails, or is cancelled, the sequence goes on by itself.
TweenSequence AppendCallbackAndPause(const TweenSequence& sequence, Handler<void(Resume)> work);
// A sequence of such a step: it goes on when the routine has ended, however it ends.
TweenSequence StartRoutineToSequence(Component& component, Handler<void()> routine);
// Ends when all have ended.
Task<> StartRoutinesTogether(Component& component, std::vector<Handler<void()>> routines);

// Moves a slider up, 2 s for all of its way, after a short pause. It never goes down: that is left out.
TweenSequence RenderChange(const Ref<Slider>& slider, float toValue, std::optional<float> fromValue = {});
// Fills it as many times as it says, each time from the start, and then up to the value; a lower one is there
// at once.
TweenSequence RenderChangeOver(int maxReach, const Ref<Slider>& slider, float finalValue);

// Fades a group in, keeps it for a while and fades it out again.
TweenSequence FadeInAndOut(const Ref<AlphaGroup>& group, double fadeIn, double stay, double fadeOut);
// Lets a speech bubble grow out of nothing, stay for 4 s, and shrink again. Cancelled by the token or with
// its caller, it hides at once.
Task<> ShowBubbleAsync(Ref<AlphaGroup> bubble, CancelToken token = {});
inline void ShowBubble(const Ref<AlphaGroup>& bubble, CancelToken token = {}) {
  ShowBubbleAsync(bubble, std::move(token)).Forget();
}

}  // namespace tidewheel::core
