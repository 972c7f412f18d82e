/*
 * Holds each record in a database table of its own and copies the values to the board by writes
 * that are answered later. _owed, kept in the database too, is what the board may lack;
 * _unconfirmed lists the writes sent, and an answer counts only for the first of them. FollowBoard
 * moves _state: an opening leads from Away to Doubted, then to Believed if the identifiers match,
 * or else to Filling. Closing leads back to Away and keeps the debts.
 */
#include "cabinet/records/board_mirror.h"

#include <fmt/core.h>

#include <algorithm>
#include <random>

#include "cabinet/records/record_values.h"
#include "engine/base/log.h"

namespace tidewheel::cabinet {
namespace {

constexpr uint32_t idAddress = 0, noAddress = UINT32_MAX;
constexpr uint8_t idLength = 16;

// Of version 4. Not from the game's luck, which two cabinets may have alike.
Bytes NewIdentifier() {
  std::random_device chance;
  Bytes id(idLength);
  for (uint8_t& byte : id) byte = static_cast<uint8_t>(chance());
  // 0xAB becomes 0x4B. The version stands in byte 7 because the GUID's third field has its low
  // byte first here.
  id[7] = 0x40 | (id[7] & 0x0F);
  id[8] = 0x80 | (id[8] & 0x3F);
  return id;
}

BoardPlace PlaceInRow(const RecordFile::Row& row) {
  return {FromSql<uint32_t>(row.at(1)), FromSql<uint8_t>(row.at(2))};
}

}  // namespace

HotFileDBFRAM_Updater::HotFileDBFRAM_Updater(const std::string& fileName) : _file(fileName) {
  _file.Together([this] {
    _file.Run("CREATE TABLE IF NOT EXISTS _DB_GUID(Val BLOB);");
    _file.Run("CREATE TABLE IF NOT EXISTS _DB_OWED(Address INTEGER PRIMARY KEY, Val BLOB);");
    if (_file.Run("SELECT * FROM _DB_GUID;").empty())
      _file.Run("INSERT INTO _DB_GUID VALUES (?);", {NewIdentifier()});
  });
  _id = FromSql<Bytes>(_file.Run("SELECT * FROM _DB_GUID;").at(0).at(0));
  if (_id.size() != idLength) throw std::runtime_error("the identifier of the records' database is damaged");
  for (auto& row : _file.Run("SELECT Address, Val FROM _DB_OWED;"))
    _owed[FromSql<uint32_t>(row[0])] = FromSql<Bytes>(row[1]);
}

std::vector<HotFileDBFRAM_Updater::Record> HotFileDBFRAM_Updater::Records() {
  std::vector<Record> records;
  // The updater's own two tables have no Length column, so they don't count as records.
  for (auto& table : _file.Run("SELECT t.name FROM sqlite_master t, pragma_table_info(t.name) c "
                               "WHERE t.type = 'table' AND c.name = 'Length';")) {
    auto rows = _file.Run("SELECT * FROM " + SqlIdentifier(FromSql<std::string>(table[0])));
    if (!rows.empty() && PlaceInRow(rows[0]).address != noAddress)
      records.push_back({PlaceInRow(rows[0]), rows[0][0]});
  }
  return records;
}

BoardPlace HotFileDBFRAM_Updater::Reg(const std::string& key, const char* column, uint8_t length) {
  const std::string table = SqlIdentifier(key);
  _file.Run(fmt::format(
      "CREATE TABLE IF NOT EXISTS {}(Val {},Address INTEGER DEFAULT {},Length INTEGER DEFAULT {});", table,
      column, noAddress, length));
  auto rows = _file.Run("SELECT Val, Address, Length FROM " + table);
  // The identifier takes addresses 0 to 15, so the first record lies at 16. With records at 16 of
  // length 4 and at 20 of length 8, the next lies at 28.
  BoardPlace place = rows.empty() ? BoardPlace{idLength, length} : PlaceInRow(rows[0]);
  if (rows.empty()) {
    for (const Record& other : Records())
      place.address = std::max(place.address, other.place.address + other.place.length);
    // Whatever the board holds there is not this record's.
    _file.Together([&] {
      _file.Run("INSERT INTO " + table + "(Address) VALUES (?);", {int64_t{place.address}});
      Owe(place.address, Bytes(length));
    });
    // A filling took its list of records when it began, so a new one must be sent by itself.
    if (_state == State::Filling || _state == State::Believed) Send(place.address, Bytes(length));
  }
  FollowBoard();
  return place;
}

std::optional<Bytes> HotFileDBFRAM_Updater::Read(BoardPlace place) {
  FollowBoard();
  // Owed with no write waiting means refused: the board may still have an older value, so none is
  // given.
  const bool wasRefused = _owed.contains(place.address) && !IsOnItsWay(place.address);
  Bytes bytes;
  if (_state != State::Believed || wasRefused || !_board->Read_Block(place.address, place.length, bytes))
    return {};
  return bytes;
}

void HotFileDBFRAM_Updater::Write(uint32_t address, const Bytes& bytes) {
  FollowBoard();
  if (_state == State::Away) {
    _missed.insert(address);
    return;
  }
  Owe(address, bytes);
  _missed.erase(address);
  if (_state != State::Doubted) Send(address, bytes);
}

void HotFileDBFRAM_Updater::Flush(uint32_t address, const Bytes& bytes, const std::function<void()>& write) {
  FollowBoard();
  // Write has already sent the value to a believed board, so only the database lacks it.
  if (_state == State::Believed && !_missed.contains(address)) return write();
  _file.Together([&] {
    write();
    Owe(address, bytes);
  });
  _missed.erase(address);
  if (_state == State::Filling || _state == State::Believed) Send(address, bytes);
}

// Before each use too: others may hear of an opening first, and a board may come after the stores.
void HotFileDBFRAM_Updater::FollowBoard() {
  if (!_board) {
    Closed();
    _board = IPelkControlIOSinglton::Get();
    if (!_board) return;
    _board->EvtOpened.Subscribe(*this, [this] { FollowBoard(); }).EndWith(_listening);
    _board->EvtClosed.Subscribe(*this, [this] { Closed(); }).EndWith(_listening);
    _board->EvtResultReadWrite.Subscribe(*this, [this](const ResultReadWrite& result) { Answered(result); })
        .EndWith(_listening);
  }
  if (!_board->IsOpen()) return Closed();
  if (_state == State::Away) Opened();
}

void HotFileDBFRAM_Updater::Opened() {
  // If the read below fails, this stays until the board closes, and nothing is sent to it.
  _state = State::Doubted;
  Bytes found;
  if (!_board->Read_Block(idAddress, idLength, found)) return;
  LogInfo("HotFileDBFRAM_Updater", "open guid:{}", ByteArrayToString(_id));
  if (found == _id) {
    _state = State::Believed;
    for (auto& [address, bytes] : _owed) Send(address, bytes);
    return;
  }
  LogInfo("HotFileDBFRAM_Updater", "open guid differs, the board is filled:{}", ByteArrayToString(_id));
  const std::vector<Record> records = Records();
  // The blank goes first, so that a filling that is cut off leaves no identifier that matches.
  Send(idAddress, Bytes(idLength));
  for (auto& [place, value] : records) {
    const auto owed = _owed.find(place.address);
    // A debt can be newer than the table, as Write notes the debt at once and the table waits for
    // Flush.
    Send(place.address, owed != _owed.end() ? owed->second : ToBoardBytes(value, place.length));
  }
  _state = State::Filling;
  _isIdSent = false;
}

void HotFileDBFRAM_Updater::Closed() {
  _unconfirmed.clear();
  _state = State::Away;
}

void HotFileDBFRAM_Updater::Send(uint32_t address, const Bytes& bytes) {
  // Noted before the request, so that an answer that comes at once finds it.
  _unconfirmed.push_back(address);
  _board->RequestReadWrite(true, address, static_cast<uint8_t>(bytes.size()), bytes);
}

void HotFileDBFRAM_Updater::Answered(const ResultReadWrite& result) {
  if (!result.IsWrite || _unconfirmed.empty() || _unconfirmed.front() != result.Address) return;
  _unconfirmed.pop_front();
  if (_state == State::Filling) return AnsweredWhileFilling(result.Address, result.IsSuccess());
  // If A and then B were sent to one address, A's answer leaves the debt, which is B by then, and
  // B's answer settles it. A refusal leaves it for the next opening.
  if (_state == State::Believed && result.IsSuccess() && !IsOnItsWay(result.Address)) Settle(result.Address);
}

void HotFileDBFRAM_Updater::AnsweredWhileFilling(uint32_t address, bool isDone) {
  if (!isDone) {
    LogWarning("HotFileDBFRAM_Updater", "the board has refused a write at {}: only the database counts",
               address);
    _state = State::Doubted;
  } else if (_isIdSent && address == idAddress) {
    _state = State::Believed;
    // Debts were kept during the filling in case it broke off. Settle erases from _owed, so the
    // loop goes over a copy.
    for (auto& [owed, bytes] : std::map(_owed)) {
      if (!IsOnItsWay(owed)) Settle(owed);
    }
  } else if (!_isIdSent && _unconfirmed.empty()) {
    // All values and the blank are confirmed. The flag tells the two writes at address 0 apart.
    _isIdSent = true;
    Send(idAddress, _id);
  }
}

bool HotFileDBFRAM_Updater::IsOnItsWay(uint32_t address) const {
  return std::ranges::find(_unconfirmed, address) != _unconfirmed.end();
}

void HotFileDBFRAM_Updater::Owe(uint32_t address, const Bytes& bytes) {
  _file.Run("REPLACE INTO _DB_OWED VALUES (?, ?);", {int64_t{address}, bytes});
  _owed[address] = bytes;
}

void HotFileDBFRAM_Updater::Settle(uint32_t address) {
  // Without a debt at this address the database is left alone.
  if (_owed.erase(address)) _file.Run("DELETE FROM _DB_OWED WHERE Address = ?;", {int64_t{address}});
}

}  // namespace tidewheel::cabinet
