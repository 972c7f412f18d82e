#pragma once

#include <string>
#include <string_view>

#include "engine/json/json.h"
#include "engine/stream/subject.h"
#include "shell/lobby/entering/initialize_game_data.h"

namespace tidewheel::legacy {

struct KeyJsonDataPair {
  std::string Key;
  Json Value;
};

// A JSON object that tells how it changes, and knows what it was before.
class Record : public Scoped {
 public:
  // Tells those who watch a key whose value is another one than before; the first time, of every key. What is
  // new later, or gone, tells nobody.
  void Update(const Json& data);
  // Tells nobody, and what it was before stays as it is.
  void Set(const Json& data);

  const Json& Data() const { return _data; }
  const Json& DataBefore() const { return _before; }
  bool IsReady() const { return ContainsKey("id"); }
  int ID() const { return GetInteger("id"); }
  bool isJustUpdated() const;  // by its "updated_at": less than 3 seconds ago

  // Absent, 0 or empty where there is no such key.
  Json GetAttr(std::string_view key) const { return _data[key]; }
  bool ContainsKey(std::string_view key) const { return !GetAttr(key).IsNone(); }
  int64_t GetLong(std::string_view key) const;
  int GetInteger(std::string_view key) const { return static_cast<int>(GetLong(key)); }
  float GetFloat(std::string_view key) const;
  bool GetBool(std::string_view key) const;
  std::string GetString(std::string_view key) const { return ValueOf(key).Text(); }
  std::string GetDottedNumber(std::string_view key) const;  // 1,234,567

  const Stream<Json>& OnDataChange() const { return _changed; }  // after each Update
  Stream<Nothing> OnChange(std::string key) const;

 protected:
  // Around each Set and Update.
  virtual void BeforeSet(const Json& data) {}
  virtual void AfterSet(const Json& data) {}
  // What numbers, texts and switches are read from.
  virtual Json ValueOf(std::string_view key) const { return GetAttr(key); }

 private:
  Json _data, _before;
  Subject<Json> _changed;
  Subject<std::string> _keyChanged;
};

// What the server's results say of the game that the player is in: "freespins", "free_mode" and what else the
// title knows. Until it has an "id", its numbers, texts and switches read as empty.
class GameSessionRecord : public Record, public shell::IGameSessionRecord {
 public:
  void Update(const Json& game) override { Record::Update(game); }
  int gameTypeID() const { return core::GetInt(Data(), "game_type_id", 0); }

 private:
  Json ValueOf(std::string_view key) const override { return IsReady() ? GetAttr(key) : Json(); }
};

}  // namespace tidewheel::legacy
