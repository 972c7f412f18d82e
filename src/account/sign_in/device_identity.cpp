#include "account/sign_in/device_identity.h"

#include <fstream>

#include "engine/base/log.h"
#include "engine/platform/hash.h"
#include "engine/platform/kept_json.h"

namespace tidewheel::account {
namespace {

// The last is where it was kept without a keyring before it had its file.
constexpr const char *mockKey = "____mock_device_id", *file = "device.json", *ownKey = "device_id",
                     *oldKey = "device_id_without_keyring";
constexpr size_t guidLength = 36;

std::string NewGuid() {
  std::string guid;
  if (!std::getline(std::ifstream("/proc/sys/kernel/random/uuid"), guid)) {
    throw std::runtime_error("the system gives no random ids");
  }
  return guid;
}

}  // namespace

// Others than GUIDs were made of what everybody on the machine can read, and open nothing.
void DeviceIdentity::Find() {
  for (const std::string& each :
       {_secrets->Get(ownKey), ReadKeptJson(_folder, file)["id"].Text(), _secrets->Get(oldKey)}) {
    if (_id.empty() && each.size() == guidLength) _id = each;
  }
  if (_id.empty()) _id = NewGuid();
}

std::string DeviceIdentity::DeviceId() {
  if (_preferences.Has(mockKey)) {
    _id = _preferences.GetText(mockKey);
    _isMock = true;
    _preferences.Delete(mockKey);
  }
  if (_id.empty()) Find();
  return _id;
}

std::string DeviceIdentity::Fingerprint() { return HashOf(DeviceId()); }

Task<bool> DeviceIdentity::KeepAsync() {
  co_await _secrets->OpenAsync();
  const std::string id = DeviceId();
  if (_isMock) co_return true;
  const std::string text = Json::Object({{"id", id}}).Write();
  try {
    if (_folder.Read(file) != text) _folder.Write(file, text);
  } catch (const std::system_error& failure) {
    LogError("DeviceIdentity", "{}", failure.what());
    co_return false;
  }
  // What is set while the keyring is locked takes the place of what lies there.
  if (!_secrets->IsLocked() && _secrets->Get(ownKey) != id) _secrets->SetAsync(ownKey, id).Forget();
  co_return true;
}

void DeviceIdentity::CreateMockDeviceId() { _preferences.SetText(mockKey, "test_" + NewGuid()); }

}  // namespace tidewheel::account
