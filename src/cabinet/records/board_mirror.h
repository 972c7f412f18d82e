#pragma once

#include <deque>
#include <map>
#include <optional>
#include <set>

#include "cabinet/control/control_io.h"
#include "cabinet/records/record_file.h"

namespace tidewheel::cabinet {

// Where a record lies in the board's memory.
struct BoardPlace {
  uint32_t address = 0;
  uint8_t length = 0;
};

// Keeps the control board's memory in step with a database of records. The first 16 bytes there are the
// identifier of the database whose values follow.
//
// At each opening the identifiers are compared. The database's own board first gets what it has missed. Any
// other has its identifier blanked, gets all values, and the new identifier last, once they are confirmed: a
// board that is cut off half-way is never believed.
class HotFileDBFRAM_Updater : public Scoped {
 public:
  explicit HotFileDBFRAM_Updater(const std::string& fileName);

  RecordFile& File() { return _file; }
  // Of the record with this key. A new one is made with this column, behind all others, and is zero.
  BoardPlace Reg(const std::string& key, const char* column, uint8_t length);

  // None unless the board is open and to be believed.
  std::optional<Bytes> Read(BoardPlace place);
  // While the board is closed it misses that, until the value's next Flush.
  void Write(uint32_t address, const Bytes& bytes);
  // Runs what writes a value to the database. A board that can't be believed now gets it too, in time.
  void Flush(uint32_t address, const Bytes& bytes, const std::function<void()>& write);

 private:
  enum class State { Away, Doubted, Filling, Believed };
  struct Record {
    BoardPlace place;
    SqlValue value;
  };

  std::vector<Record> Records();
  void FollowBoard();
  void Opened();
  void Closed();
  void Send(uint32_t address, const Bytes& bytes);
  void Answered(const ResultReadWrite& result);
  void AnsweredWhileFilling(uint32_t address, bool isDone);
  bool IsOnItsWay(uint32_t address) const;
  void Owe(uint32_t address, const Bytes& bytes);
  void Settle(uint32_t address);

  RecordFile _file;
  Bytes _id;
  Ref<IPelkControlIO> _board;
  Subscriptions _listening;
  State _state = State::Away;
  std::deque<uint32_t> _unconfirmed;  // the addresses of what was sent, in order
  std::map<uint32_t, Bytes> _owed;  // what the board hasn't confirmed, by address; the database notes it too
  std::set<uint32_t> _missed;       // the addresses of what was written while it was closed
  bool _isIdSent = false;
};

}  // namespace tidewheel::cabinet
