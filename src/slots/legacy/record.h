#pragma once

#include <string>
#include <string_view>

#include "engine/json/json.h"
#include "engine/stream/subject.h"
#include "shell/lobby/initialize_game_data.h"

namespace tidewheel::legacy {

// A JSON object that tells how it changes, and knows what it was before.
class Record : public Scoped {
 public:
  // Tells those who watch a key whose value is another one than before; the first time, of every key. What is
  // new later, or gone, tells nobody.
  void Update(const Json& data);

  const Json& Data() const { return _data; }
  const Json& DataBefore() const { return _before; }
  bool IsReady() const { return !_data["id"].IsNone(); }
  int ID() const;

  const Stream<Json>& OnDataChange() const { return _changed; }  // after each Update
  Stream<Nothing> OnChange(std::string key) const;

 private:
  Json _data, _before;
  Subject<Json> _changed;
  Subject<std::string> _keyChanged;
};

// What the server's results say of the game that the player is in: "freespins", "free_mode" and what else the
// title knows. Until it has an "id", it reads as empty.
class GameSessionRecord : public Record, public shell::IGameSessionRecord {
 public:
  void Update(const Json& game) override { Record::Update(game); }
  // Absent, 0 or empty where there is no such key.
  Json GetAttr(std::string_view key) const { return IsReady() ? Data()[key] : Json(); }
  int64_t GetLong(std::string_view key) const;
  int GetInteger(std::string_view key) const { return static_cast<int>(GetLong(key)); }
  bool GetBool(std::string_view key) const { return GetAttr(key) == Json(true); }
  std::string GetString(std::string_view key) const { return GetAttr(key).Text(); }
  bool ContainsKey(std::string_view key) const { return !GetAttr(key).IsNone(); }
};

}  // namespace tidewheel::legacy
