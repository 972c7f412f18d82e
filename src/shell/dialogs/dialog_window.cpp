#include "shell/dialogs/dialog_window.h"

#include "core/text/localize_manager.h"
#include "core/text/number_text.h"
#include "engine/stream/combine.h"
#include "engine/task/waits.h"

namespace tidewheel::shell {
namespace {

std::string LabelOr(const std::string& label, const char* term) {
  return label.empty() ? core::Localized(term) : label;
}

}  // namespace

DialogWindow& DialogWindow::Factory::Create(const std::string& title, const std::string& message,
                                            const std::string& ok, const std::string& cancel) {
  if (!_template) throw std::runtime_error("there is no template for dialogs");
  DialogWindow& window = World::Get().Copy(_template->GetNeeded<DialogWindow>());
  window.titleText->SetText(title);
  window.titleText->GetObject().SetActive(!title.empty());
  window.messageText->SetText(message);
  window.messageArea->SetActive(!message.empty());
  window.okText->SetText(LabelOr(ok, "ok"));
  window.cancelText->SetText(LabelOr(cancel, "cancel"));
  return window;
}

DialogWindow& DialogWindow::Factory::Create(const std::string& title, const std::string& message,
                                            const std::string& ok) {
  DialogWindow& window = Create(title, message, ok, {});
  window.cancelButton->GetObject().SetActive(false);
  return window;
}

Task<> DialogWindow::Factory::CreateOkAsync(std::string title, std::string message, std::string ok) {
  co_await Create(title, message, ok).AnswerAsync();
}

Task<> DialogWindow::Factory::TellAsync(std::string title, std::string message) {
  co_await _events.OnceThereAsync();
  co_await CreateOkAsync(std::move(title), std::move(message));
}

Task<bool> DialogWindow::Factory::CreateOkCancelAsync(std::string title, std::string message, std::string ok,
                                                      std::string cancel) {
  co_return co_await Create(title, message, ok, cancel).AnswerAsync();
}

Task<bool> DialogWindow::Factory::AskToGiveUpAsync(int64_t win) {
  return CreateOkCancelAsync(core::Localized("unpaid_title"),
                             core::Localized("unpaid", {{"{N}", core::ToThousandFormatString(win)}}),
                             core::Localized("unpaid_close"));
}

DialogWindow& DialogWindow::Factory::CreateForceOk(const std::string& title, const std::string& message,
                                                   const std::string& ok, Handler<void()> onOk) {
  DialogWindow& window = Create(title, message, ok);
  window.okButton->Clicked().Subscribe([onOk] { return onOk(); }).EndWith(window);
  return window;
}

Task<> DialogWindow::Factory::CreateForceOkAsync(std::string title, std::string message, std::string ok,
                                                 Handler<void()> onOk) {
  CreateForceOk(title, message, ok, std::move(onOk));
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
  ActAsync(window.AnswerAsync(), std::move(onOk)).Forget();
  return window.GetObject();
}

void DialogWindow::Factory::CreateOkCancel(std::string title, std::string message, std::string ok,
                                           Handler<void()> onOk, std::string cancel,
                                           Handler<void()> onCancel) {
  ActAsync(Create(title, message, ok, cancel).AnswerAsync(), std::move(onOk), std::move(onCancel)).Forget();
}

Task<> DialogWindow::Factory::ActAsync(Task<bool> answer, Handler<void()> onOk, Handler<void()> onCancel) {
  co_await (co_await std::move(answer) ? onOk : onCancel)();
}

Task<bool> DialogWindow::AnswerAsync() {
  auto answer = [](Button& button, bool isOk) { return button.Clicked().Map([isOk] { return isOk; }); };
  bool isOk = co_await Merge(answer(*okButton, true), answer(*cancelButton, false)).First();
  GetObject().Destroy();
  co_return isOk;
}

}  // namespace tidewheel::shell
