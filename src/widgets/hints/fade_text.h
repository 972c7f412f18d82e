#pragma once

#include "engine/tween/sequence.h"
#include "engine/ui/graphics/alpha_group.h"
#include "engine/ui/graphics/text.h"

namespace tidewheel::widgets {

// A hint that shows for a while. Invisible until then.
class FadeText : public Component {
 public:
  // Ends when it has faded and the callback has run. If another hint comes before, this one's callback runs
  // at once.
  TweenSequence Show(const std::string& content, double seconds, Handler<void()> callback = {});
  // For good.
  void ShowImmediately(const std::string& content);
  void HideImmediately();

 private:
  void Created() override;
  void Destroyed() override { _showing.Kill(); }

  Ref<Text> _hintText;
  Ref<AlphaGroup> _canvasGroup;  // beside it
  TweenSequence _showing;

  BOOST_DESCRIBE_CLASS(FadeText, (Component), (ShowImmediately, HideImmediately), (), (_hintText))
};

}  // namespace tidewheel::widgets
