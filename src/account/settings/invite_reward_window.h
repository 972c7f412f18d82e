#pragma once

#include "engine/controls/button.h"
#include "engine/controls/typing/input_field.h"
#include "engine/inject/injected.h"
#include "net/calls/event_queue_http_client.h"
#include "shell/dialogs/dialog_window.h"

namespace tidewheel::account {

// Takes the code of the friend who brought the player here, for a reward.
class InviteRewardWindow : public Component {
 private:
  void Created() override;
  void GetReward();

  Ref<InputField> _inputField;
  Ref<Button> _getRewardBtn;
  Injected<net::EventQueueHttpClient> _httpClient;
  Injected<shell::DialogWindow::Factory> _dialogs;

  BOOST_DESCRIBE_CLASS(InviteRewardWindow, (Component), (), (),
                       (_inputField, _getRewardBtn, _httpClient, _dialogs))
};

}  // namespace tidewheel::account
