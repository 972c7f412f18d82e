#include "account/levels/unlock_new_game_window.h"

#include "engine/task/waits.h"
#include "shell/lobby/nodes/node_view.h"

namespace tidewheel::account {

void UnlockNewGameWindowV1::Created() {
  closeBtn->Clicked().Subscribe([this] { Close(); }).EndWith(*this);
}

void UnlockNewGameWindowV1::Render(const std::string& gameName) {
  shell::ShowNode(GetObject(), gameName);
  CloseLaterAsync().Forget();
}

Task<> UnlockNewGameWindowV1::CloseLaterAsync() {
  co_await Seconds(animator->Length());
  Close();
}

}  // namespace tidewheel::account
