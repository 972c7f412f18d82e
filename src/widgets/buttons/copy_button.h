#pragma once

#include "engine/controls/button.h"
#include "engine/inject/injected.h"
#include "engine/object/factory.h"

namespace tidewheel::widgets {

// Tells for a moment that something was copied, over all windows, and goes. As a part of another view it
// stays there, invisible, and shows when it is asked to.
class CopyHintDialog : public Component {
 public:
  using Factory = tidewheel::Factory<CopyHintDialog>;

  void Show();

 private:
  void Created() override;
  void Started() override;
  void Destroyed() override { _showing.Kill(); }

  bool _asComponet = false;
  Tween _showing;

  BOOST_DESCRIBE_CLASS(CopyHintDialog, (Component), (Show), (), (_asComponet))
};

// Lets its button put a text on the clipboard.
class CopyButton : public Component {
 public:
  // In place of the text before.
  void SetCopyText(const std::string& text);

 private:
  Ref<Button> button;
  Injected<CopyHintDialog::Factory> _copyHintFactory;

  BOOST_DESCRIBE_CLASS(CopyButton, (Component), (SetCopyText), (), (button, _copyHintFactory))
};

}  // namespace tidewheel::widgets
