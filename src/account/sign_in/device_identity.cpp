#include "account/sign_in/device_identity.h"

#include <fstream>

#include "engine/platform/hash.h"

namespace tidewheel::account {
namespace {

// The last is for where there is no keyring, or a locked one: an older id may lie there, which then counts.
constexpr const char *mockKey = "____mock_device_id", *ownKey = "device_id",
                     *keyWithoutKeyring = "device_id_without_keyring";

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
  if (_id.empty()) _id = _secrets->Get(keyWithoutKeyring);
  _isKept = !_id.empty();
  if (_id.empty()) _id = _facts.id.empty() ? NewGuid() : _facts.id;
  return _id;
}

std::string DeviceIdentity::Fingerprint() { return HashOf(DeviceId()); }

Task<bool> DeviceIdentity::KeepAsync() {
  co_await _secrets->OpenAsync();
  const std::string id = DeviceId();
  if (_isKept) co_return true;
  const char* key = _secrets->IsLocked() ? keyWithoutKeyring : ownKey;
  _isKept = co_await _secrets->SetAsync(key, id);
  if (!_isKept) co_await _secrets->DeleteAsync(key);  // or the next start would take it for kept
  co_return _isKept || id == _facts.id;               // the system will tell that again
}

void DeviceIdentity::CreateMockDeviceId() { _preferences.SetText(mockKey, "test_" + NewGuid()); }

}  // namespace tidewheel::account
