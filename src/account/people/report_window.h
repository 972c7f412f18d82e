#pragma once

#include "engine/controls/button.h"
#include "engine/controls/toggle_group.h"
#include "engine/inject/injected.h"
#include "engine/ui/graphics/text.h"
#include "net/calls/event_queue_http_client.h"
#include "shell/dialogs/dialog_window.h"

namespace tidewheel::account {

// Lets the player say what somebody has done, on one page, and where, on the next.
class ReportWindow : public Component {
 public:
  static constexpr const char* prefab = "account/people/report";

  void SetUserId(int64_t userId) { _userId = userId; }

 private:
  void Created() override;

  void Watch(ToggleGroup& group);
  void JumpTo(bool isSecondPage);
  void ShowPage();
  void ShowButtons();
  Task<> ReportAsync();

  Ref<Text> title, subtitle;
  Ref<Button> next, previous, submit;
  Ref<ToggleGroup> categories, subcategories;  // the toggles lie below them, each with a text
  Ref<Object> container;                       // both pages, side by side
  Injected<net::EventQueueHttpClient> _httpClient;
  Injected<shell::DialogWindow::Factory> _dialogs;
  int64_t _userId = 0;
  bool _isSecondPage = false;

  BOOST_DESCRIBE_CLASS(ReportWindow, (Component), (), (),
                       (title, subtitle, next, previous, submit, categories, subcategories, container,
                        _httpClient, _dialogs))
};

}  // namespace tidewheel::account
