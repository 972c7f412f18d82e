#include "engine/platform/secrets.h"

#include "engine/base/log.h"
#include "engine/platform/kept_json.h"
#include "engine/platform/process.h"

namespace tidewheel {
namespace {

constexpr std::string_view fileName = "secrets.json";

// The keyring holds all of them as one text, under one name. It may ask the player to open it.
constexpr int longestQuestion = 20;  // seconds

Json ReadKeyring() {
  auto text = RunProgram({"secret-tool", "lookup", "application", "tidewheel"}, {}, longestQuestion);
  if (!text) return {};
  try {
    return Json::Parse(*text);
  } catch (const JsonError&) {
    LogError("Secrets", "what the keyring holds is damaged");
    return {};
  }
}
bool WriteKeyring(std::string_view text) {
  return RunProgram({"secret-tool", "store", "--label=Tidewheel", "application", "tidewheel"}, text,
                    longestQuestion)
      .has_value();
}

}  // namespace

// A file that is there is newer than the keyring, which could not be written then.
Secrets::Secrets(Folder folder, Place place) : _folder(std::move(folder)), _place(place) {
  Json values = ReadKeptJson(*_folder, fileName);
  if (!values.IsObject() && _place == Place::Keyring) values = ReadKeyring();
  for (auto [name, value] : values.Members()) _values.emplace(name, value.Text());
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
  if (place == _values.end()) return true;
  _values.erase(place);
  return Save();
}

void Secrets::Keep(std::string_view text) {
  // Whatever ends the program here: a file that stands is never older than the keyring.
  bool hasFile = _place == Place::File || _folder->Has(fileName);
  if (hasFile) _folder->Write(fileName, text);
  if (_place == Place::File) return;
  if (WriteKeyring(text)) {
    _folder->Remove(fileName);
  } else if (!hasFile) {
    _folder->Write(fileName, text);
  }
}

bool Secrets::Save() {
  if (!_folder) return true;
  try {
    Json object = Json::Object();
    for (auto& [key, value] : _values) object.Set(key, value);
    Keep(object.Write());
    return true;
  } catch (const std::exception& failure) {
    LogError("Secrets", "not kept: {}", failure.what());
    return false;
  }
}

}  // namespace tidewheel
