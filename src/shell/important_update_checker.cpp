#include "shell/important_update_checker.h"

#include "widgets/close_able.h"

namespace tidewheel::shell {

Task<> ImportantUpdateChecker::CheckAsync() {
  if (_preferences.GetText(_key) == "true") co_return;
  auto window =
      co_await _objects.CreateTaskAsync<widgets::CloseAble>("important_update", net::SystemStatus::Type::All);
  if (!window) co_return;
  co_await window->OnCloseAsync();
  _preferences.SetText(_key, "true");
}

}  // namespace tidewheel::shell
