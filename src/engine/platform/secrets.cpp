#include "engine/platform/secrets.h"

#include "engine/base/log.h"
#include "engine/platform/kept_json.h"
#include "engine/platform/process.h"

namespace tidewheel {
namespace {

constexpr std::string_view secretsFile = "secrets.json";

// The keyring holds all of them as one text, under one name. It may ask the player to open it.
constexpr int longestQuestion = 20;  // seconds

std::optional<std::string> AskKeyring(const char* how) {
  return RunProgram({"secret-tool", how, "application", "tidewheel"}, {}, longestQuestion);
}
// Nothing when it stays locked, or doesn't work.
std::optional<Json> ReadKeyring() {
  auto text = AskKeyring("lookup");
  // That fails also when there is none yet. A search lists it though it be locked.
  if (!text) return AskKeyring("search") == "" ? std::optional<Json>(Json::Object()) : std::nullopt;
  try {
    return Json::Parse(*text);
  } catch (const JsonError&) {
    LogError("Secrets", "what the keyring holds is damaged");
    return Json::Object();
  }
}
bool WriteKeyring(std::string_view text) {
  return RunProgram({"secret-tool", "store", "--label=Tidewheel", "application", "tidewheel"}, text,
                    longestQuestion)
      .has_value();
}

}  // namespace

Secrets::Secrets(Folder folder, Place place) : _folder(std::move(folder)), _place(place) {
  for (auto [name, value] : ReadKeptJson(*_folder, secretsFile).Members())
    _values.emplace(name, value.Text());
  OpenKeyring();
}

bool Secrets::OpenKeyring() {
  if (_isOpen || _place == Place::File) return _isOpen;
  std::optional<Json> kept = ReadKeyring();
  if (!kept) return false;
  // What is known already is newer.
  for (auto [name, value] : kept->Members()) _values.emplace(name, value.Text());
  std::erase_if(_values, [](const auto& each) { return each.second.empty(); });
  return _isOpen = true;
}

std::string Secrets::Get(std::string_view key) const {
  auto place = _values.find(key);
  return place == _values.end() ? std::string() : place->second;
}

bool Secrets::Set(std::string_view key, std::string value) {
  _values.insert_or_assign(std::string(key), std::move(value));
  return Save();
}

bool Secrets::Delete(std::string_view key) {
  auto place = _values.find(key);
  if (_place == Place::Keyring && !_isOpen) return Set(key, "");
  if (place == _values.end()) return true;
  _values.erase(place);
  return Save();
}

void Secrets::Keep() {
  bool isOpen = OpenKeyring();
  Json object = Json::Object();
  for (auto& [key, value] : _values) object.Set(key, value);
  std::string text = object.Write();
  // Whatever ends the program here: a file that stands is never older than the keyring.
  bool hasFile = !isOpen || _folder->Has(secretsFile);
  if (hasFile) _folder->Write(secretsFile, text);
  if (!isOpen) return;
  if (WriteKeyring(text)) {
    _folder->Remove(secretsFile);
  } else if (!hasFile) {
    _folder->Write(secretsFile, text);
  }
}

bool Secrets::Save() {
  if (!_folder) return true;
  try {
    Keep();
    return true;
  } catch (const std::exception& failure) {
    LogError("Secrets", "not kept: {}", failure.what());
    return false;
  }
}

}  // namespace tidewheel
