#pragma once

#include <functional>
#include <memory>
#include <string>
#include <variant>

#include "cabinet/control/bytes.h"

struct sqlite3;

namespace tidewheel::cabinet {

using SqlValue = std::variant<std::monostate, int64_t, double, std::string, Bytes>;

// Any text as the name of a table.
std::string SqlIdentifier(std::string_view name);

// A file of SQLite. What a call has written is on the disk when it returns; failures are runtime errors.
class RecordFile {
 public:
  using Row = std::vector<SqlValue>;

  // Within "DataFiles" of the app's data folder. Missing folders are made.
  explicit RecordFile(const std::string& name);

  // The values are for the statement's question marks.
  std::vector<Row> Run(const std::string& sql, const Row& values = {});
  // All of it, or nothing.
  void Together(const std::function<void()>& run);

 private:
  void Check(int result) const;

  std::unique_ptr<sqlite3, int (*)(sqlite3*)> _connection;
};

}  // namespace tidewheel::cabinet
