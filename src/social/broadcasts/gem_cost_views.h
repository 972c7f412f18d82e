#pragma once

#include "account/settings/broadcast_settings.h"
#include "engine/controls/button.h"
#include "engine/controls/toggle.h"
#include "engine/inject/injected.h"
#include "engine/ui/graphics/text.h"

// What a broadcast costs.

namespace tidewheel::social {

// Writes it into the text beside it.
class BroadcastGemCostSetter : public Component {
 private:
  void Enabled() override;

  Injected<account::BroadcastSettings> _settings;

  BOOST_DESCRIBE_CLASS(BroadcastGemCostSetter, (Component), (), (), (_settings))
};

class GemCostHintDialogView : public Component {
 public:
  static constexpr const char* prefab = "social/broadcasts/gem_cost";

  struct Answer {
    bool isOk = false, neverHint = false;
  };

  // Ends when a button is pressed, and the window goes.
  Task<Answer> AskAsync();

 private:
  Ref<Button> ok, cancel;
  Ref<Toggle> neverHint;

  BOOST_DESCRIBE_CLASS(GemCostHintDialogView, (Component), (), (), (ok, cancel, neverHint))
};

}  // namespace tidewheel::social
