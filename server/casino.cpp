/*
 * Holds the house's data and the player's kept state, with a copy of the state as text. Calls
 * change the state through Kept; then Save writes it to the folder, or Restore parses the text
 * again. After Restore, parts that were handed out earlier no longer belong to the state.
 */
#include "server/casino.h"

#include <ctime>
#include <filesystem>
#include <fstream>
#include <set>
#include <sstream>

#include "engine/platform/kept_json.h"
#include "engine/task/loop.h"

namespace tidewheel::server {
namespace {

constexpr std::string_view fileName = "server.json";

std::string ReadFile(const std::filesystem::path& path) {
  std::ifstream in(path, std::ios::binary);
  if (!in) throw std::runtime_error("can't read " + path.string());
  return (std::ostringstream() << in.rdbuf()).str();
}

Json ReadData(const std::string& folder) {
  Json data = Json::Object();
  std::set<std::filesystem::directory_entry> files;  // by their names
  for (const auto& file : std::filesystem::directory_iterator(folder)) files.insert(file);
  for (const auto& file : files) {
    if (file.path().filename() == Casino::offered) continue;
    try {
      data.Set(file.path().stem().string(),
               file.is_directory() ? ReadData(file.path()) : Json::Parse(ReadFile(file.path())));
    } catch (const JsonError& error) {
      throw JsonError(file.path().string() + ": " + error.what());
    }
  }
  return data;
}

}  // namespace

Casino::Casino(const std::string& content, const std::string& folder)
    : data(ReadData(content)), _folder(folder), _saved("{}") {
  SetTime(static_cast<double>(std::time(nullptr)));
  if (Json kept = ReadKeptJson(_folder, fileName); !kept.IsNone()) _saved = kept.Write();
  Restore();
}

Json Casino::Kept(std::string_view name) {
  if (_kept[name].IsNone()) _kept.Set(name, Json::Object());
  Json part = _kept[name];
  for (auto [member, value] : data[name].Members()) {
    // Only a member that is absent is filled in, so a stored null stays. The copy keeps later
    // writes out of the data.
    if (part[member].Kind() == JsonKind::Absent) part.Set(member, value.Copy());
  }
  return part;
}

// The counter is itself kept state, so Restore takes back a number along with the thing that got
// it.
int64_t Casino::NextId(std::string_view kind) {
  Json last = Kept("last_ids");
  int64_t next = last[kind].IsNone() ? 1 : last[kind].Integer() + 1;
  last.Set(kind, next);
  return next;
}

double Casino::Clock() const { return _time + Time::Real() - _since; }

void Casino::SetTime(double seconds) {
  _time = seconds;
  _since = Time::Real();
}

void Casino::Save() {
  std::string text = _kept.Write();
  // A call that changed nothing doesn't touch the file.
  if (text == _saved) return;
  _folder.Write(fileName, text);
  // Set only once the file is written: if Write throws, Restore still goes back to the last saved
  // state.
  _saved = std::move(text);
}

void Casino::Restore() { _kept = Json::Parse(_saved); }

Json Event(std::string_view type, const Json& members) {
  Json event = Json::Object({{"type", type}});
  for (auto [name, value] : members.Members()) event.Set(name, value);
  return event;
}

}  // namespace tidewheel::server
