#include "server/account/device_ids.h"

#include <fmt/format.h>
#include <unistd.h>

#include <algorithm>
#include <cctype>
#include <fstream>

#include "engine/platform/hash.h"
#include "server/account/accounts.h"

namespace tidewheel::server {
namespace {

constexpr size_t oldLength = 32, guidLength = 36;

bool CanBeWorkedOut(const std::string& id) {
  return id.size() == oldLength && std::ranges::all_of(id, [](unsigned char c) { return std::isxdigit(c); });
}

std::string WorkOut(unsigned user) {
  std::string machine;
  std::getline(std::ifstream("/etc/machine-id"), machine);
  return HashOf(fmt::format("tidewheel {} {}", user, machine)).substr(0, oldLength);
}

// Random ones are known to nobody else. Who runs this server could change all that it keeps anyway, and may
// have an id from before the system was installed anew.
bool IsHis(const std::string& oldId, const Call& call) {
  if (oldId.size() == guidLength) return true;
  return call.user && (*call.user == getuid() || WorkOut(*call.user) == oldId);
}

}  // namespace

std::string KnowDevice(Casino& casino, const Call& call) {
  const std::string id = call.fields["device_id"].Text(), old = call.fields["old_device_id"].Text();
  if (id.empty() || CanBeWorkedOut(id)) throw Refusal(422, "the device has no id of its own");
  if (OwnerOfDevice(casino, id) == nobody && OwnerOfDevice(casino, old) != nobody && IsHis(old, call))
    RenameDevice(casino, old, id);
  return id;
}

}  // namespace tidewheel::server
