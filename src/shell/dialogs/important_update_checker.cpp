#include "shell/dialogs/important_update_checker.h"

#include "widgets/windows/close_able.h"

namespace tidewheel::shell {

Task<> ImportantUpdateChecker::CheckAsync() {
  std::string key = "__ImportantUpdateAccept_" + _app->Version;
  if (_preferences->GetText(key) == "true") co_return;
  auto open = co_await _objects->CreateTaskAsync<widgets::CloseAble>(window);
  if (!open) co_return;
  co_await open->OnCloseAsync();
  _preferences->SetText(key, "true");
}

}  // namespace tidewheel::shell
