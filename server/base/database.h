#pragma once

#include <map>
#include <memory>
#include <stdexcept>
#include <string>

#include "engine/json/json.h"

struct sqlite3;
struct sqlite3_stmt;

namespace tidewheel::server {

// A file of SQLite that nobody else has open, and only its owner can read. What is committed is on the disk.
class Database {
 public:
  explicit Database(const std::string& file);

  // Gives the rows, each an array. `sql` is a literal; `values` are numbers and texts, for its question
  // marks.
  Json Run(const char* sql, std::initializer_list<Json> values = {});
  bool IsInTransaction() const;

  // The file can't be read or written.
  struct Failure : std::runtime_error {
    using std::runtime_error::runtime_error;
  };
  struct Damaged : Failure {
    using Failure::Failure;
  };

 private:
  struct Close {
    void operator()(sqlite3* connection) const;
    void operator()(sqlite3_stmt* statement) const;
  };
  sqlite3_stmt* Prepare(const char* sql);
  void Check(int result) const;

  const std::string _file;
  std::unique_ptr<sqlite3, Close> _connection;
  std::map<const char*, std::unique_ptr<sqlite3_stmt, Close>> _statements;
};

}  // namespace tidewheel::server
