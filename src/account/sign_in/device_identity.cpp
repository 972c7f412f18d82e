#include "account/sign_in/device_identity.h"

#include <fstream>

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
    _preferences.Delete(mockKey);
  }
  if (_id.empty()) _id = OwnId();
  return _id;
}

std::string DeviceIdentity::OwnId() {
  if (!_facts.id.empty()) return _facts.id;
  std::string id = _secrets->Get(ownKey);
  if (id.empty()) _secrets->Set(ownKey, id = NewGuid());
  return id;
}

void DeviceIdentity::CreateMockDeviceId() { _preferences.SetText(mockKey, "test_" + NewGuid()); }

}  // namespace tidewheel::account
