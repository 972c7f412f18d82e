#include "engine/platform/preferences.h"

#include "engine/base/log.h"
#include "engine/platform/kept_json.h"
#include "engine/platform/worker.h"
#include "engine/task/waits.h"

namespace tidewheel {
namespace {

constexpr std::string_view fileName = "preferences.json";

}  // namespace

Preferences::Preferences() = default;

Preferences::Preferences(Folder folder) : _folder(std::move(folder)) {
  for (auto [name, value] : ReadKeptJson(*_folder, fileName).Members()) {
    if (value.Kind() == JsonKind::Integer) _values.emplace(name, value.Integer());
    if (value.Kind() == JsonKind::Real) _values.emplace(name, static_cast<float>(value.Real()));
    if (value.Kind() == JsonKind::Text) _values.emplace(name, value.Text());
  }
}

Preferences::~Preferences() {
  if (!_isSaved) Save();
}

void Preferences::Set(std::string_view key, Value value) {
  auto place = _values.find(key);
  if (place == _values.end()) {
    _values.emplace(key, std::move(value));
  } else if (place->second != value) {
    place->second = std::move(value);
  } else {
    return;
  }
  Change();
}

void Preferences::Delete(std::string_view key) {
  auto place = _values.find(key);
  if (place == _values.end()) return;
  _values.erase(place);
  Change();
}

void Preferences::Change() {
  if (!_folder) return;
  _isSaved = false;
  if (!std::exchange(_savesSoon, true)) SaveSoonAsync().Forget();
}

Task<> Preferences::SaveSoonAsync() {
  co_await RealSeconds(1);
  _savesSoon = false;
  if (_isSaved) co_return;
  if (!_worker) _worker = std::make_unique<Worker>("Preferences");
  _worker->Run([folder = *_folder, text = Write()] { folder.Write(fileName, text); });
}

bool Preferences::Save() {
  if (_isSaved) return true;
  if (_worker) _worker->Finish();
  try {
    _folder->Write(fileName, Write());
    _isSaved = true;
  } catch (const std::exception& failure) {
    LogError("Preferences", "not saved: {}", failure.what());
  }
  return _isSaved;
}

std::string Preferences::Write() const {
  Json object = Json::Object();
  for (auto& [key, value] : _values) {
    std::visit([&, &key = key](auto& bare) { object.Set(key, bare); }, value);
  }
  return object.Write();
}

}  // namespace tidewheel
