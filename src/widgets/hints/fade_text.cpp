/*
 * Shows a hint through the alpha of its group, either as a timed sequence or at once. Show,
 * ShowImmediately and HideImmediately first complete the sequence before, so that an old fade does
 * not go on changing the alpha under the new state.
 */
#include "widgets/hints/fade_text.h"

#include "core/scene/scene_objects.h"
#include "core/scene/sequences.h"

namespace tidewheel::widgets {

void FadeText::Created() {
  _canvasGroup = core::GetOrAddComponent<AlphaGroup>(GetObject());
  _canvasGroup->SetAlpha(0);
}

TweenSequence FadeText::Show(const std::string& content, double seconds, Handler<void()> callback) {
  constexpr double fadeIn = 0.1, fadeOut = 0.5;
  // Completed, not killed, so that the callback of the hint before still runs.
  _showing.Complete();
  _showing = MakeSequence()
                 .Append({*this, [this, content] { _hintText->SetText(content); }})
                 .Append(core::FadeInAndOut(_canvasGroup, fadeIn, seconds, fadeOut))
                 .Append(std::move(callback));
  return _showing;
}

void FadeText::ShowImmediately(const std::string& content) {
  _showing.Complete();
  _hintText->SetText(content);
  _canvasGroup->SetAlpha(1);
}

void FadeText::HideImmediately() {
  _showing.Complete();
  _canvasGroup->SetAlpha(0);
}

}  // namespace tidewheel::widgets
