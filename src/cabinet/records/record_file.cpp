#include "cabinet/records/record_file.h"

#include <sqlite3.h>

#include <filesystem>

#include "engine/object/world.h"
#include "engine/platform/folder.h"

namespace tidewheel::cabinet {
namespace {

int BindSqlValue(sqlite3_stmt* statement, int place, const SqlValue& value) {
  if (auto* integer = std::get_if<int64_t>(&value)) return sqlite3_bind_int64(statement, place, *integer);
  if (auto* real = std::get_if<double>(&value)) return sqlite3_bind_double(statement, place, *real);
  if (auto* text = std::get_if<std::string>(&value))
    return sqlite3_bind_text64(statement, place, text->data(), text->size(), SQLITE_STATIC, SQLITE_UTF8);
  if (auto* bytes = std::get_if<Bytes>(&value))
    return sqlite3_bind_blob64(statement, place, bytes->data(), bytes->size(), SQLITE_STATIC);
  return sqlite3_bind_null(statement, place);
}

SqlValue ReadSqlValue(sqlite3_stmt* statement, int column) {
  const int type = sqlite3_column_type(statement, column);
  if (type == SQLITE_NULL) return {};
  if (type == SQLITE_INTEGER) return int64_t{sqlite3_column_int64(statement, column)};
  if (type == SQLITE_FLOAT) return sqlite3_column_double(statement, column);
  auto* begin = static_cast<const uint8_t*>(sqlite3_column_blob(statement, column));
  auto* end = begin + sqlite3_column_bytes(statement, column);
  return type == SQLITE_TEXT ? SqlValue(std::string(begin, end)) : Bytes(begin, end);
}

}  // namespace

std::string SqlIdentifier(std::string_view name) {
  std::string quoted = "\"";
  for (char each : name) quoted.append(each == '"' ? 2 : 1, each);
  return quoted + '"';
}

RecordFile::RecordFile(const std::string& name) : _connection(nullptr, sqlite3_close) {
  const std::filesystem::path path =
      World::Get().App().Get<AppFolders>().data.Within("DataFiles").PathOf(name);
  std::filesystem::create_directories(path.parent_path());
  sqlite3* opened = nullptr;
  const int result = sqlite3_open(path.c_str(), &opened);
  _connection.reset(opened);
  Check(result);
  Run("PRAGMA journal_mode =wal;");
  Run("PRAGMA synchronous =full;");  // cabinets are switched off at the mains
}

void RecordFile::Check(int result) const {
  if (result != SQLITE_OK && result != SQLITE_DONE)
    throw std::runtime_error(std::string("the records' database: ") + sqlite3_errmsg(_connection.get()));
}

std::vector<RecordFile::Row> RecordFile::Run(const std::string& sql, const Row& values) {
  sqlite3_stmt* statement = nullptr;
  Check(sqlite3_prepare_v2(_connection.get(), sql.c_str(), -1, &statement, nullptr));
  const std::unique_ptr<sqlite3_stmt, int (*)(sqlite3_stmt*)> owner(statement, sqlite3_finalize);
  int place = 0;
  for (const SqlValue& value : values) Check(BindSqlValue(statement, ++place, value));
  std::vector<Row> rows;
  int result = 0;
  while ((result = sqlite3_step(statement)) == SQLITE_ROW) {
    Row& row = rows.emplace_back();
    for (int i = 0; i < sqlite3_column_count(statement); ++i) row.push_back(ReadSqlValue(statement, i));
  }
  Check(result);
  return rows;
}

void RecordFile::Together(const std::function<void()>& run) {
  Run("BEGIN;");
  try {
    run();
    Run("COMMIT;");
  } catch (...) {
    sqlite3_exec(_connection.get(), "ROLLBACK;", nullptr, nullptr, nullptr);
    throw;
  }
}

}  // namespace tidewheel::cabinet
