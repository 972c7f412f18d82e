/*
 * Keeps values in a map and writes them all as one JSON file. A change raises a counter and starts
 * a countdown of a second, unless one is running; then the text is made on the caller's side and a
 * worker writes it, so the worker doesn't touch the map. Save and SaveAsync write at once and note
 * in _saved how many changes that covered. Without a folder nothing is counted or written.
 */
#include "engine/platform/preferences.h"

#include "engine/base/log.h"
#include "engine/platform/kept_json.h"
#include "engine/task/waits.h"
#include "engine/task/workers.h"

namespace tidewheel {
namespace {

constexpr std::string_view fileName = "preferences.json";

}  // namespace

Preferences::Preferences() = default;

// Fills the map directly and not through Set, so that loading counts as no change.
Preferences::Preferences(Folder folder) : _folder(std::move(folder)) {
  for (auto [name, value] : ReadKeptJson(*_folder, fileName).Members()) {
    _values.emplace(name, value.Copy());
  }
}

Preferences::~Preferences() {
  // The delayed writes don't raise _saved, as nobody waits for their outcome. What only they have
  // written is therefore written once more here.
  if (_saved != _changes) Save();
}

const Json* Preferences::Find(std::string_view key, JsonKind kind) const {
  auto place = _values.find(key);
  return place != _values.end() && place->second.Kind() == kind ? &place->second : nullptr;
}

int64_t Preferences::GetInteger(std::string_view key, int64_t otherwise) const {
  const Json* value = Find(key, JsonKind::Integer);
  return value ? value->Integer() : otherwise;
}

float Preferences::GetFloat(std::string_view key, float otherwise) const {
  const Json* value = Find(key, JsonKind::Real);
  return value ? static_cast<float>(value->Real()) : otherwise;
}

std::string Preferences::GetText(std::string_view key, std::string otherwise) const {
  const Json* value = Find(key, JsonKind::Text);
  return value ? value->Text() : otherwise;
}

void Preferences::Set(std::string_view key, Json value) {
  auto place = _values.find(key);
  if (place == _values.end()) {
    _values.emplace(key, std::move(value));
  } else if (place->second != value) {
    place->second = std::move(value);
  } else {
    // An equal value causes no write.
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
  ++_changes;
  // Three changes within a second start one countdown and end in one write, which holds all three.
  if (!std::exchange(_savesSoon, true)) SaveSoonAsync().Forget();
}

Task<> Preferences::SaveSoonAsync() {
  do {
    co_await RealSeconds(1);
  } while (Backlog() > 0);  // or a slow disk would fall behind, further and further
  _savesSoon = false;
  // Nothing to do if a Save or SaveAsync has covered all changes during the wait.
  if (_saved != _changes) Writer().Run([folder = *_folder, text = Write()] { folder.Write(fileName, text); });
}

size_t Preferences::Backlog() const { return _writer ? _writer->Backlog() : 0; }

Workers& Preferences::Writer() {
  if (!_writer) _writer = std::make_unique<Workers>("Preferences");
  return *_writer;
}

// Writes also when nothing has changed: callers want to know whether the disk takes anything.
bool Preferences::Save() {
  if (!_folder) return true;
  // Otherwise an older text still in the queue could be written over this newer one.
  if (_writer) _writer->Finish();
  try {
    _folder->Write(fileName, Write());
    _saved = _changes;
    return true;
  } catch (const std::exception& failure) {
    LogError("Preferences", "not saved: {}", failure.what());
    return false;
  }
}

Task<bool> Preferences::SaveAsync() {
  if (!_folder) co_return true;
  // Counted along with the text, before the wait: changes made meanwhile aren't in it.
  const int64_t changes = _changes;
  try {
    co_await Writer().RunAsync([folder = *_folder, text = Write()] { folder.Write(fileName, text); });
    // A Save during the wait may have got further: if this one covers 5 changes and that one 7, it
    // stays at 7.
    _saved = std::max(_saved, changes);
    co_return true;
  } catch (const std::exception& failure) {
    LogError("Preferences", "not saved: {}", failure.what());
    co_return false;
  }
}

std::string Preferences::Write() const {
  Json object = Json::Object();
  for (auto& [key, value] : _values) object.Set(key, value);
  return object.Write();
}

}  // namespace tidewheel
