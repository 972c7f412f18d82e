#include "shell/dialogs/failure_words.h"

#include "core/text/localize_manager.h"
#include "core/utils.h"
#include "engine/platform/room.h"

namespace tidewheel::shell {

using core::Localized;

FailureWords OrDeviceIsFull(FailureWords usual) {
  if (HasRoom(core::Utils::Services().Get<AppFolders>().data)) return usual;
  return {"", Localized("device_is_full")};
}

FailureWords WordsOfServerError(int status) {
  return OrDeviceIsFull(
      {Localized("server_error") + std::to_string(status), Localized("Dialog/please_contact_email")});
}

}  // namespace tidewheel::shell
