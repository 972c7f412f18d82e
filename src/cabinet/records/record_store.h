#pragma once

#include "cabinet/records/board_mirror.h"
#include "cabinet/records/record_values.h"

namespace tidewheel::cabinet {

// One value that outlives a power cut, in a table of its own. The stores of a kind share a database, which is
// open until the last of them is released; that happens by itself when their scene or the app ends. Failures
// of the database are thrown, except by FlushWrite, which logs them.
class RecordStore : public Tracked {
 public:
  // For the next opening. The mirrored stores' file lies in a folder of its own.
  static inline std::string DataBaseName = "Fishing.db";

  // It can't be used after this.
  void Release();

 protected:
  // Without a copy on the board; a new record holds `first`.
  RecordStore(const std::string& key, const char* column, const SqlValue& first);
  // With a copy of so many bytes.
  RecordStore(const std::string& key, const char* column, uint8_t length);

  SqlValue ReadDatabase() const;
  void Flush(const SqlValue& value);
  std::optional<Bytes> ReadBoard(size_t length) const;
  void WriteBoard(const SqlValue& value);

 private:
  RecordFile& File() const;

  std::string _table;
  std::shared_ptr<RecordFile> _file;
  std::shared_ptr<HotFileDBFRAM_Updater> _mirror;
  BoardPlace _place;
};

// A number or a text in the database alone. It begins as zero or empty; an int32_t as 1898555821.
template <class T>
class HotFileDatabaseIO : public RecordStore {
 public:
  explicit HotFileDatabaseIO(const std::string& key)
      : RecordStore(key, ColumnOf<T>(), std::same_as<T, int32_t> ? ToSql(1898555821) : ToSql(T())) {}

  T Read() const { return FromSql<T>(ReadDatabase()); }
  void FlushWrite(const T& value) { Flush(ToSql(value)); }
};

// A number with a copy in the control board's memory. It begins as zero.
template <RecordNumber T>
class HotFileDbFRAMIO : public RecordStore {
 public:
  explicit HotFileDbFRAMIO(const std::string& key) : RecordStore(key, ColumnOf<T>(), uint8_t{sizeof(T)}) {}

  // The board's copy, while that is there and to be believed.
  T Read() const {
    std::optional<Bytes> copy = ReadBoard(sizeof(T));
    return copy ? FromBoardBytes<T>(*copy) : FromSql<T>(ReadDatabase());
  }
  // To the database only. A board that is away gets it when it is back; one that has missed a write, at once.
  void FlushWrite(T value) { Flush(ToSql(value)); }
  // To the board only, if it is open.
  void WriteToFRAM(T value) { WriteBoard(ToSql(value)); }
  void UpdateToFRAM() { WriteToFRAM(FromSql<T>(ReadDatabase())); }
};

}  // namespace tidewheel::cabinet
