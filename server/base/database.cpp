/*
 * Wraps one SQLite connection. Run takes a prepared statement from the cache or makes it, binds
 * the values, steps through the rows and resets the statement for the next time. The result codes
 * of opening, preparing, binding and stepping go through Check, which turns errors into exceptions
 * and tells a damaged file from other failures.
 */
#include "server/base/database.h"

#include <sqlite3.h>

#include <filesystem>

namespace tidewheel::server {
namespace {

int BindValue(sqlite3_stmt* statement, int place, const Json& value) {
  if (value.Kind() == JsonKind::Integer) return sqlite3_bind_int64(statement, place, value.Integer());
  if (value.Kind() == JsonKind::Real) return sqlite3_bind_double(statement, place, value.Real());
  const std::string_view text = value.View();
  // SQLITE_STATIC means the text isn't copied, so the value has to outlive the stepping, as the
  // `values` of Run do. A null pointer would bind NULL instead of an empty text, hence the "".
  return sqlite3_bind_text64(statement, place, text.empty() ? "" : text.data(), text.size(), SQLITE_STATIC,
                             SQLITE_UTF8);
}

Json ReadColumn(sqlite3_stmt* statement, int column) {
  const int type = sqlite3_column_type(statement, column);
  if (type == SQLITE_NULL) return nullptr;
  if (type == SQLITE_INTEGER) return sqlite3_column_int64(statement, column);
  if (type == SQLITE_FLOAT) return sqlite3_column_double(statement, column);
  // The text is asked for before its length, because this call may convert the value and so change
  // the number of bytes.
  const auto* text = reinterpret_cast<const char*>(sqlite3_column_text(statement, column));
  return std::string_view(text, static_cast<size_t>(sqlite3_column_bytes(statement, column)));
}

}  // namespace

// The statements are declared after the connection and so are destroyed before it; sqlite3_close
// refuses while any is left.
void Database::Close::operator()(sqlite3* connection) const { sqlite3_close(connection); }
void Database::Close::operator()(sqlite3_stmt* statement) const { sqlite3_finalize(statement); }

Database::Database(const std::string& file) : _file(file) {
  if (std::filesystem::exists(file) && !std::filesystem::is_regular_file(file))
    throw Damaged(file + ": this is no file of ours");
  sqlite3* connection = nullptr;
  const int opened = sqlite3_open(file.c_str(), &connection);
  // Owned before the check: even a failed open can leave a connection, which has to be closed and
  // holds the message for Check.
  _connection.reset(connection);
  Check(opened);
  for (const char* end : {"", "-wal", "-shm"}) {  // new ones beside it get the same rights
    using std::filesystem::perms;
    // With an error code, a "-wal" or "-shm" that doesn't exist is passed over instead of
    // throwing.
    std::error_code isMissing;
    std::filesystem::permissions(file + end, perms::owner_read | perms::owner_write, isMissing);
  }
  // Set before the first access in WAL mode, so that SQLite keeps the index of the log in its own
  // memory and needs no shared file.
  Run("PRAGMA locking_mode = EXCLUSIVE");
  Run("PRAGMA journal_mode = WAL");
  Run("PRAGMA synchronous = FULL");
}

Json Database::Run(const char* sql, std::initializer_list<Json> values) {
  // Resets rather than finalizes, since the cache owns the statement. This also happens when a
  // check below throws; a statement left half stepped would keep its transaction busy.
  const std::unique_ptr<sqlite3_stmt, int (*)(sqlite3_stmt*)> statement(Prepare(sql), sqlite3_reset);
  int place = 0;
  for (const Json& value : values) Check(BindValue(statement.get(), ++place, value));
  Json rows = Json::Array();
  int result;
  while ((result = sqlite3_step(statement.get())) == SQLITE_ROW) {
    Json row = Json::Array();
    for (int i = 0; i < sqlite3_column_count(statement.get()); ++i)
      row.Append(ReadColumn(statement.get(), i));
    rows.Append(row);
  }
  Check(result);
  return rows;
}

// Asks SQLite itself, because some errors, such as a full disk, can end a transaction without a
// ROLLBACK from here.
bool Database::IsInTransaction() const { return !sqlite3_get_autocommit(_connection.get()); }

sqlite3_stmt* Database::Prepare(const char* sql) {
  // The key is the address, not the text. A buffer filled with other SQL would get the old
  // statement, which is why `sql` has to be a literal.
  auto& statement = _statements[sql];
  if (!statement) {
    sqlite3_stmt* prepared = nullptr;
    Check(sqlite3_prepare_v2(_connection.get(), sql, -1, &prepared, nullptr));
    statement.reset(prepared);
  }
  return statement.get();
}

void Database::Check(int result) const {
  if (result == SQLITE_OK || result == SQLITE_DONE) return;
  const std::string why = _file + ": " + sqlite3_errmsg(_connection.get());
  // The ledger answers Damaged by setting the file aside and beginning anew, so only codes that
  // speak of the file's content may lead here.
  if (result == SQLITE_CORRUPT || result == SQLITE_NOTADB) throw Damaged(why);
  if (result == SQLITE_BUSY) throw Failure("another server has the same data folder");
  throw Failure(result == SQLITE_FULL ? "there is no room left for what the server keeps" : why);
}

}  // namespace tidewheel::server
