#include "cabinet/io/device_watch.h"

#include <sys/inotify.h>

#include "engine/base/log.h"

namespace tidewheel::cabinet {

void WndMsgHook::Enabled() {
  _watch = {inotify_init1(IN_NONBLOCK | IN_CLOEXEC), "can't watch for devices"};
  // A new device can be opened only once it has got its rights, a moment after it has come.
  if (inotify_add_watch(_watch.Number(), folder.c_str(), IN_CREATE | IN_ATTRIB | IN_DELETE) < 0)
    LogWarning("HidUsb", "can't watch {} for devices: {}", folder, std::generic_category().message(errno));
}

void WndMsgHook::Update() {
  alignas(inotify_event) char changes[4096];
  const ssize_t size = read(_watch.Number(), changes, sizeof changes);
  for (ssize_t at = 0; at < size;) {
    auto& change = *reinterpret_cast<const inotify_event*>(changes + at);
    at += sizeof change + change.len;
    if (change.len > 0 && std::string_view(change.name).starts_with("hidraw"))
      (change.mask & IN_DELETE ? Evt_DeviceRemoved : Evt_DeviceArrived).Send();
  }
}

}  // namespace tidewheel::cabinet
