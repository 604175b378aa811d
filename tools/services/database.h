/*
 * Gives the services one call, run, for every question to the database. It prepares the question,
 * binds the values in order and returns the rows as texts, which Row hands out or reads as whole
 * numbers.
 */
#pragma once
#include <sqlite3.h>

#include "core/prelude.h"

namespace Tolvaran::Services {

// What a question found: row.text(0), row.whole(1)
class Row {
 public:
  explicit Row(std::vector<std::string> fields) : fields_(std::move(fields)) {}
  const std::string& text(size_t column) const { return fields_.at(column); }
  // An empty text, and so NULL, gives 0. A column that isn't there throws.
  int64_t whole(size_t column) const { return std::strtoll(text(column).c_str(), nullptr, 10); }

 private:
  std::vector<std::string> fields_;
};

// One file of SQLite. Values always travel beside the question:
//   data.run("update players set name = ? where id = ?", name, id);
class Database {
 public:
  explicit Database(const std::string& file);
  ~Database();
  Database(const Database&) = delete;

  template <class... Values>
  std::vector<Row> run(const char* question, const Values&... values) {
    Statement statement = prepare(question);
    // SQLite counts places from 1, and the fold goes from left to right, so the first value meets
    // the first question mark.
    int place = 0;
    (bind(statement.get(), ++place, values), ...);
    return rows(statement.get());
  }
  // Ask right after the insert: an ignored one leaves the earlier number standing.
  int64_t lastId() const { return sqlite3_last_insert_rowid(data_); }
  int changes() const { return sqlite3_changes(data_); }

 private:
  using Statement = std::unique_ptr<sqlite3_stmt, decltype(&sqlite3_finalize)>;
  Statement prepare(const char* question);
  void bind(sqlite3_stmt* statement, int place, std::string_view bytes);
  void bind(sqlite3_stmt* statement, int place, int64_t number);
  std::vector<Row> rows(sqlite3_stmt* statement);
  void check(int result) const;

  sqlite3* data_ = nullptr;
};

}  // namespace Tolvaran::Services
