/*
 * Builds tween sequences for timers, workflows, sliders and fades, and tasks for routines and
 * bubbles. AppendCallbackAndPause joins the two kinds: it holds a sequence still while a task
 * works, and StartRoutineToSequence rests on it. RenderChangeOver chains calls of RenderChange,
 * and ShowBubbleAsync waits for a FadeInAndOut with scaling laid over it.
 */
#include "core/scene/sequences.h"

#include "core/scene/running_number.h"
#include "engine/base/log.h"
#include "engine/task/routines.h"
#include "engine/task/waits.h"
#include "engine/ui/show_tweens.h"

namespace tidewheel::core {

void Delay(double seconds, Handler<void()> action) { MakeSequence().Wait(seconds).Append(std::move(action)); }

TweenSequence OnTimer(Handler<void()> callback, double interval, int times) {
  // Each loop waits first: 3 times with an interval of 2 s runs it at 2, 4 and 6 s.
  return MakeSequence().Wait(interval).Append(std::move(callback)).SetLoops(times);
}

Task<> WaitAndExcute(Handler<void()> action, double seconds) {
  // The action isn't waited for, so a slow one may still run when the next begins.
  for (;; co_await Seconds(seconds)) action().Forget();
}

TweenSequence CreateWorkflow(const std::vector<TweenSequence>& items) {
  TweenSequence all = MakeSequence();
  for (const TweenSequence& item : items) all.Append(item);
  all.Pause();
  return all;
}

TweenSequence AppendLog(const TweenSequence& sequence, std::string text) {
  return sequence.Append([text = std::move(text)] { LogInfo("Sequence", "{}", text); }).Wait(0.3);
}

TweenSequence AppendCallbackAndPause(const TweenSequence& sequence, Handler<void(Resume)> work) {
  auto run = [sequence, work = std::move(work)]() -> Task<> {
    // All copies of resume share one Tween, and the first call empties it, so later calls have no
    // sequence to play.
    Resume resume = [waiting = std::make_shared<Tween>(sequence)] { std::exchange(*waiting, {}).Play(); };
    // The pause has to come before the work: if work resumed at once and the pause came after, the
    // sequence would stand still.
    sequence.Pause();
    Task<> working = work(resume);
    try {
      co_await working.WhenEnded();
    } catch (const Cancelled&) {
    }
    // Work that ended well is left to call resume itself, perhaps later.
    if (!working.IsRunning() && working.Status() != TaskStatus::Done) resume();
  };
  return sequence.Append(run).Wait(0.8);
}

TweenSequence StartRoutineToSequence(Component& component, Handler<void()> routine) {
  auto run = [&component, routine = std::move(routine)](Resume resume) -> Task<> {
    // When the routine fails, this throws past resume(), and AppendCallbackAndPause resumes
    // instead.
    co_await component.GetRoutines().Start(routine);
    resume();
  };
  return AppendCallbackAndPause(MakeSequence(), {component, run});
}

Task<> StartRoutinesTogether(Component& component, std::vector<Handler<void()>> routines) {
  std::vector<Task<>> tasks;
  for (auto& routine : routines) tasks.push_back(component.GetRoutines().Start(routine));
  return WhenAll(std::move(tasks));
}

TweenSequence RenderChange(const Ref<Slider>& slider, float toValue, std::optional<float> fromValue) {
  TweenSequence sequence = MakeSequence();
  // Read when the sequence is built, not when its turn comes.
  float from = fromValue ? *fromValue : slider ? slider->GetValue() : 0;
  if (toValue < from) return sequence;
  Tween rise = TweenValue<float>(
      slider, {}, [slider](float value) { slider->SetValue(value); }, Between(from, toValue),
      (toValue - from) * 2);
  auto begin = [slider, from] {
    if (slider) slider->SetValue(from);
  };
  // The start is set before the pause, so a slider that fills again stands empty during it, not
  // full.
  return sequence.Append(begin).Wait(0.3).Append(rise.SetEase(Ease::Linear).SetTag(numberRendering));
}

TweenSequence RenderChangeOver(int maxReach, const Ref<Slider>& slider, float finalValue) {
  if (maxReach < 1) {
    if (slider && finalValue > slider->GetValue()) return RenderChange(slider, finalValue);
    return MakeSequence().Append([slider, finalValue] {
      if (slider) slider->SetValue(finalValue);
    });
  }
  // With maxReach 2, a slider at 0.5 and a final 0.25, it goes from 0.5 to 1, 0 to 1 and 0 to
  // 0.25. That takes 1, 2 and 0.5 s, with 0.3 s before each.
  TweenSequence sequence = MakeSequence().Append(RenderChange(slider, 1));
  for (int i = 1; i < maxReach; ++i) sequence.Append(RenderChange(slider, 1, 0));
  return sequence.Append(RenderChange(slider, finalValue, 0));
}

TweenSequence FadeInAndOut(const Ref<AlphaGroup>& group, double fadeIn, double stay, double fadeOut) {
  return MakeSequence().Append(TweenAlpha(group, 1, fadeIn)).Wait(stay).Append(TweenAlpha(group, 0, fadeOut));
}

Task<> ShowBubbleAsync(Ref<AlphaGroup> bubble, CancelToken token) {
  constexpr double change = 0.3, stay = 4;
  token.ThrowIfCancelled();
  Ref<Object> object = bubble->GetObject();
  // The destructor hides the bubble on each way out from here, be it the end, an error or a
  // cancel. The tween is killed first, so that it doesn't go on with a hidden bubble.
  struct Hide {
    ~Hide() {
      tween.Kill();
      if (object) object->SetActive(false);
    }
    Ref<Object> object;
    Tween tween;
  } hide{object, {}};
  bubble->SetAlpha(0);
  object->SetLocalScale({0, 0, 1});
  object->SetActive(true);
  // The growing runs with the fade in, from 0 to 0.3 s, and the shrinking with the fade out, from
  // 4.3 to 4.6 s.
  hide.tween = FadeInAndOut(bubble, change, stay, change)
                   .Insert(0, TweenScale(object, Vector3(1, 1, 1), change))
                   .Insert(change + stay, TweenScale(object, Vector3(0, 0, 1), change));
  co_await hide.tween.With(token);
}

}  // namespace tidewheel::core
