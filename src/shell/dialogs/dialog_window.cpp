/*
 * Makes message windows from one template and turns the player's press into a task. Create fills
 * in a copy, AnswerAsync waits for a button and closes the window, and AskAsync ties the window to
 * whoever waits. The forms without a task to await pass the answer to ActAsync, which runs the
 * matching action; the forced ones leave AnswerAsync out, so their window survives a press.
 */
#include "shell/dialogs/dialog_window.h"

#include "core/text/localize_manager.h"
#include "core/text/number_text.h"
#include "engine/stream/combine.h"
#include "engine/task/waits.h"

namespace tidewheel::shell {
namespace {

// Drops the answer, since with OK alone there is no choice to report.
Task<> EndAsync(Task<bool> answer) { co_await std::move(answer); }

// The player's answer, in the scope of who asks. The question goes with him: nobody else would do what the
// player agrees to.
Task<bool> AskAsync(Ref<Object> window, Task<bool> answer) {
  // Runs when this coroutine ends, by an answer or by being cancelled. After an answer AnswerAsync
  // has already destroyed the window, hence the check.
  const Subscription end = Subscription::AtEnd([window] {
    if (window) window->Destroy();
  });
  co_return co_await std::move(answer);
}

std::string LabelOr(const std::string& label, const char* term) {
  return label.empty() ? core::Localized(term) : label;
}

}  // namespace

DialogWindow& DialogWindow::Factory::Create(const std::string& title, const std::string& message,
                                            const std::string& ok, const std::string& cancel) {
  if (!_template) throw std::runtime_error("there is no template for dialogs");
  DialogWindow& window = World::Get().Copy(_template->GetNeeded<DialogWindow>());
  window.titleText->SetText(title);
  // An empty title or message is switched off as a whole.
  window.titleText->GetObject().SetActive(!title.empty());
  window.messageText->SetText(message);
  window.messageArea->SetActive(!message.empty());
  window.okText->SetText(LabelOr(ok, "ok"));
  window.cancelText->SetText(LabelOr(cancel, "cancel"));
  return window;
}

DialogWindow& DialogWindow::Factory::Create(const std::string& title, const std::string& message,
                                            const std::string& ok) {
  // The fourth argument selects the form with two buttons; its cancel label is set, then hidden
  // with the button.
  DialogWindow& window = Create(title, message, ok, {});
  window.cancelButton->GetObject().SetActive(false);
  return window;
}

Task<> DialogWindow::Factory::CreateOkAsync(std::string title, std::string message, std::string ok) {
  // This is no coroutine, so the window appears, or a missing template throws, at the call itself
  // and not at a later await.
  DialogWindow& window = Create(title, message, ok);
  return EndAsync(AskAsync(window.GetObject(), window.AnswerAsync()));
}

Task<> DialogWindow::Factory::TellAsync(std::string title, std::string message) {
  // Has to come before the window is made, because that puts it in the scene active at that
  // moment.
  co_await _events.OnceThereAsync();
  co_await CreateOkAsync(std::move(title), std::move(message));
}

Task<bool> DialogWindow::Factory::CreateOkCancelAsync(std::string title, std::string message, std::string ok,
                                                      std::string cancel) {
  DialogWindow& window = Create(title, message, ok, cancel);
  return AskAsync(window.GetObject(), window.AnswerAsync());
}

Task<bool> DialogWindow::Factory::AskToGiveUpAsync(int64_t win) {
  return CreateOkCancelAsync(core::Localized("unpaid_title"),
                             core::Localized("unpaid", {{"{N}", core::ToThousandFormatString(win)}}),
                             core::Localized("unpaid_close"));
}

DialogWindow& DialogWindow::Factory::CreateForceOk(const std::string& title, const std::string& message,
                                                   const std::string& ok, Handler<void()> onOk) {
  DialogWindow& window = Create(title, message, ok);
  // Listens to each press instead of using AnswerAsync, which would destroy the window at the
  // first one. With cancel hidden, the player can't close it.
  window.okButton->Clicked().Subscribe([onOk] { return onOk(); }).EndWith(window);
  return window;
}

Task<> DialogWindow::Factory::CreateForceOkAsync(std::string title, std::string message, std::string ok,
                                                 Handler<void()> onOk) {
  CreateForceOk(title, message, ok, std::move(onOk));
  // Holds the caller here, so code behind his await doesn't run even after a press. The window
  // isn't tied to him by AskAsync and stays if he is cancelled.
  co_await Forever();
}

Task<> DialogWindow::Factory::CreateLastingForceOkAsync(std::string title, std::string message,
                                                        std::string ok, Handler<void()> onOk) {
  CreateForceOk(title, message, ok, std::move(onOk)).GetObject().SetScene(World::Get().Lasting());
  co_await Forever();
}

Object& DialogWindow::Factory::CreateOk(std::string title, std::string message, std::string ok,
                                        Handler<void()> onOk) {
  DialogWindow& window = Create(title, message, ok);
  Task<bool> answer = window.AnswerAsync();
  // Only a window with an action is tied to who asks, as its OK would do nothing without him. A
  // plain message promises nothing and can stay.
  if (onOk) answer = AskAsync(window.GetObject(), std::move(answer));
  ActAsync(std::move(answer), std::move(onOk)).Forget();
  return window.GetObject();
}

void DialogWindow::Factory::CreateOkCancel(std::string title, std::string message, std::string ok,
                                           Handler<void()> onOk, std::string cancel,
                                           Handler<void()> onCancel) {
  ActAsync(CreateOkCancelAsync(std::move(title), std::move(message), std::move(ok), std::move(cancel)),
           std::move(onOk), std::move(onCancel))
      .Forget();
}

Task<> DialogWindow::Factory::ActAsync(Task<bool> answer, Handler<void()> onOk, Handler<void()> onCancel) {
  // The inner await picks the action, true for onOk and false for onCancel, and the outer one
  // waits for that action's own task. If the answer is cancelled, neither runs.
  co_await (co_await std::move(answer) ? onOk : onCancel)();
}

Task<bool> DialogWindow::AnswerAsync() {
  auto answer = [](Button& button, bool isOk) { return button.Clicked().Map([isOk] { return isOk; }); };
  // Each button's presses become a stream of its own value, and the first from either decides:
  // cancel pressed first gives false.
  bool isOk = co_await Merge(answer(*okButton, true), answer(*cancelButton, false)).First();
  // Destroyed before the answer is returned, so an action that follows finds the window closed.
  GetObject().Destroy();
  co_return isOk;
}

}  // namespace tidewheel::shell
