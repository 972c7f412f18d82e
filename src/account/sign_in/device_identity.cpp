#include "account/sign_in/device_identity.h"

#include <fstream>

#include "engine/platform/hash.h"

namespace tidewheel::account {
namespace {

constexpr const char *mockKey = "____mock_device_id", *ownKey = "device_id";

std::string NewGuid() {
  std::string guid;
  if (!std::getline(std::ifstream("/proc/sys/kernel/random/uuid"), guid)) {
    throw std::runtime_error("the system gives no random ids");
  }
  return guid;
}

}  // namespace

std::string DeviceIdentity::DeviceId() {
  if (_preferences.Has(mockKey)) {
    _id = _preferences.GetText(mockKey);
    _isKept = true;
    _preferences.Delete(mockKey);
  }
  if (!_id.empty()) return _id;
  _id = _secrets->Get(ownKey);
  _isKept = !_id.empty();
  if (_id.empty()) _id = _facts.id.empty() ? NewGuid() : _facts.id;
  return _id;
}

std::string DeviceIdentity::Fingerprint() { return HashOf(DeviceId()); }

bool DeviceIdentity::Keep() {
  const bool isTheSystems = DeviceId() == _facts.id;  // which will tell it again
  // While the keyring is locked, an older one may lie there.
  if (!_isKept && !(isTheSystems && _secrets->IsLocked())) _isKept = _secrets->Set(ownKey, _id);
  return _isKept || isTheSystems;
}

void DeviceIdentity::CreateMockDeviceId() { _preferences.SetText(mockKey, "test_" + NewGuid()); }

}  // namespace tidewheel::account
