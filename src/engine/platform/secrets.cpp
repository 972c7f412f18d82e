/*
 * Keeps secrets in a map in memory and carries them to a keyring, or to a file while the keyring
 * can't be had. The constructor takes in the file, and opening adds from the keyring only what
 * isn't known yet, so the file's values win. A change goes into the map first, and then the whole
 * map is saved. The keyring is read and written in jobs of the worker, which get the text
 * ready-made and don't touch the map.
 */
#include "engine/platform/secrets.h"

#include "engine/base/log.h"
#include "engine/platform/kept_json.h"

namespace tidewheel {
namespace {

constexpr std::string_view secretsFile = "secrets.json";

Json Parse(const std::string& kept) {
  try {
    if (!kept.empty()) return Json::Parse(kept);
  } catch (const JsonError&) {
    LogError("Secrets", "what the keyring holds is damaged");
  }
  return Json::Object();
}

// Whatever ends the program here: a file that stands is never older than the keyring.
void WriteToKeyring(IKeyring& keyring, const Folder& folder, const std::string& text) {
  // The constructor lets the file win over the keyring, so a file left with older text would undo
  // a newer secret. It is therefore rewritten first, and removed only once the keyring has the
  // text.
  const bool hasFile = folder.Has(secretsFile);
  if (hasFile) folder.Write(secretsFile, text);
  if (keyring.Write(text)) {
    folder.Remove(secretsFile);
  } else if (!hasFile) {
    folder.Write(secretsFile, text);
  }
}

}  // namespace

Secrets::Secrets(Folder folder, std::unique_ptr<IKeyring> keyring)
    : _folder(std::move(folder)), _keyring(std::move(keyring)) {
  for (auto [name, value] : ReadKeptJson(*_folder, secretsFile).Members())
    _values.emplace(name, value.Text());
}

Secrets::~Secrets() {
  EndScope();
  if (_keyring) _keyring->Hurry();
  if (_isOpen) _worker.Finish();  // otherwise the file has it all
}

Task<> Secrets::OpenAsync() {
  if (!IsLocked()) co_return;
  auto kept = std::make_shared<std::optional<std::string>>();
  co_await _worker.RunAsync([this, kept] { *kept = _keyring->Read(); });
  // Two openings may overlap. If the second merged as well, it would bring back a secret deleted
  // since the first one ended.
  if (!*kept || _isOpen) co_return;
  // What is known already is newer.
  for (auto [name, value] : Parse(**kept).Members()) _values.emplace(name, value.Text());
  // An empty value marks a deletion made while locked: it kept emplace from taking in the
  // keyring's old value, and can go now.
  std::erase_if(_values, [](const auto& each) { return each.second.empty(); });
  _isOpen = true;
}

std::string Secrets::Get(std::string_view key) const {
  auto place = _values.find(key);
  return place == _values.end() ? std::string() : place->second;
}

Task<bool> Secrets::SetAsync(std::string_view key, std::string value) {
  _values.insert_or_assign(std::string(key), std::move(value));
  return SaveAsync();
}

Task<bool> Secrets::DeleteAsync(std::string_view key) {
  if (IsLocked()) co_return co_await SetAsync(key, "");
  auto place = _values.find(key);
  if (place == _values.end()) co_return true;
  _values.erase(place);
  co_return co_await SaveAsync();
}

Task<bool> Secrets::SaveAsync() {
  try {
    if (_isOpen) {
      co_await MoveAsync();
    } else if (_folder) {
      _folder->Write(secretsFile, Write());
      // The answer rests on the file alone: the move isn't awaited, as the keyring may stay
      // locked.
      if (_keyring) MoveAsync().Forget();
    }
    co_return true;
  } catch (const std::exception& failure) {
    LogError("Secrets", "not kept: {}", failure.what());
    co_return false;
  }
}

Task<> Secrets::MoveAsync() {
  co_await OpenAsync();
  if (!_isOpen) co_return;
  co_await _worker.RunAsync([this, text = Write()] { WriteToKeyring(*_keyring, *_folder, text); });
}

std::string Secrets::Write() const {
  Json object = Json::Object();
  for (auto& [key, value] : _values) object.Set(key, value);
  return object.Write();
}

}  // namespace tidewheel
