/*
 * Remembers the step on show, so that a wish for speed reaches it, or is dropped when there is
 * none.
 */
#include "slots/framework/spins/fast_spin_manager.h"

namespace tidewheel::slots {

Task<> FastSpinManager::RunAsync(RenderTaskRef task) {
  if (!task) co_return;
  // Its destructor also runs when Render throws.
  struct Forget {
    ~Forget() { current = nullptr; }
    RenderTaskRef& current;
  } forget{_currentRenderTask};
  _currentRenderTask = task;
  co_await task->Render();
}

void FastSpinManager::SpeedUpCurrentStep() {
  if (RenderTaskRef current = _currentRenderTask) current->SpeedUp();
}

}  // namespace tidewheel::slots
