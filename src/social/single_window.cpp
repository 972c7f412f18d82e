/*
 * Keeps one window per name, loading it on demand and raising it if it is already open.
 */
#include "social/single_window.h"

#include "core/screen/layer_sorter.h"
#include "core/utils.h"

namespace tidewheel::social {

void SingleWindow::Create() {
  if (_window) return core::Utils::LayerSorter().Push(*_window);
  // A second call during loading joins the first, also when it comes from CreateAnew.
  if (!_loading.IsRunning()) _loading = CreateAsync();
}

void SingleWindow::CreateAnew() {
  Close();
  Create();
}

void SingleWindow::Close() {
  if (Ref<Object> open = std::exchange(_window, nullptr)) open->Destroy();
}

Task<> SingleWindow::CreateAsync() {
  _window = co_await _objects.CreateTaskAsync(_name, net::SystemStatus::Type::All);
}

}  // namespace tidewheel::social
