#pragma once

#include "engine/content/catalog.h"
#include "engine/controls/button.h"
#include "engine/inject/injected.h"
#include "engine/ui/graphics/text.h"
#include "net/calls/system_status.h"
#include "net/events/event_queue_runner.h"

namespace tidewheel::shell {

// A message to the player, over all else, with one button or two.
class DialogWindow : public Component {
 public:
  class Factory;

 private:
  void Created() override {
    if (_status) _status->Cover().EndWith(*this);
  }
  // Ends when a button is pressed, and the window goes; whether it was OK.
  Task<bool> AnswerAsync();

  Ref<Text> titleText, messageText, okText, cancelText;
  Ref<Object> messageArea;  // in which a long message scrolls
  Ref<Button> okButton, cancelButton;
  InjectedIfBound<net::SystemStatus> _status;

  BOOST_DESCRIBE_CLASS(DialogWindow, (Component), (), (),
                       (titleText, messageText, messageArea, okText, cancelText, okButton, cancelButton,
                        _status))
};

// Each call shows a window of its own, in the active scene. Where `ok` or `cancel` is empty, the button says
// so in the player's language. Without the window's template, they fail with a std::runtime_error.
class DialogWindow::Factory : public Scoped {
 public:
  Factory(Catalog& catalog, const net::EventQueueRunner& events)
      : _template(catalog.GetTemplate("shell/dialog_window")), _events(events) {}

  // These end with the player's answer; as cancelled when the window goes first, with its scene or who asks.
  Task<> CreateOkAsync(std::string title, std::string message, std::string ok = {});
  // The same for what comes by itself: if the player is on his way to another scene, it is shown there.
  Task<> TellAsync(std::string title, std::string message);
  // Whether it was OK.
  Task<bool> CreateOkCancelAsync(std::string title, std::string message, std::string ok = {},
                                 std::string cancel = {});
  // For who closes a window before the server has paid what it shows. Whether he gives that up.
  Task<bool> AskToGiveUpAsync(int64_t win);
  // Leaves no way out: the window stays, and the action runs at each press. Never ends, also when the window
  // goes with its scene.
  Task<> CreateForceOkAsync(std::string title, std::string message, std::string ok, Handler<void()> onOk);
  // The same, but no other scene takes the window away either: only a new start of the game does.
  Task<> CreateLastingForceOkAsync(std::string title, std::string message, std::string ok,
                                   Handler<void()> onOk);

  // The same for those who don't wait. The actions run when the window has closed.
  void CreateOk(std::string message) { CreateOk({}, std::move(message), {}, {}); }
  void CreateOk(std::string title, std::string message, Handler<void()> onOk) {
    CreateOk(std::move(title), std::move(message), {}, std::move(onOk));
  }
  // Gives the window, for who may have to take it away again; then nothing runs.
  Object& CreateOk(std::string title, std::string message, std::string ok, Handler<void()> onOk);
  void CreateOkCancel(std::string title, std::string message, Handler<void()> onOk) {
    CreateOkCancel(std::move(title), std::move(message), {}, std::move(onOk), {}, {});
  }
  void CreateOkCancel(std::string title, std::string message, std::string ok, Handler<void()> onOk,
                      std::string cancel, Handler<void()> onCancel);

 private:
  DialogWindow& Create(const std::string& title, const std::string& message, const std::string& ok);
  DialogWindow& CreateForceOk(const std::string& title, const std::string& message, const std::string& ok,
                              Handler<void()> onOk);
  DialogWindow& Create(const std::string& title, const std::string& message, const std::string& ok,
                       const std::string& cancel);
  Task<> ActAsync(Task<bool> answer, Handler<void()> onOk, Handler<void()> onCancel = {});

  std::shared_ptr<Object> _template;
  const net::EventQueueRunner& _events;
};

}  // namespace tidewheel::shell
