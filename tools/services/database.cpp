/*
 * Carries questions to SQLite and brings back whole answers. A statement is prepared, gets its
 * values bound by place, and is stepped until it is done, with all rows copied into memory.
 * Failures of these steps are thrown as runtime_error with SQLite's own message.
 */
#include "tools/services/database.h"

namespace Tolvaran::Services {

Database::Database(const std::string& file) {
  check(sqlite3_open(file.c_str(), &data_));
  run("pragma journal_mode = wal");
}

Database::~Database() { sqlite3_close(data_); }

void Database::check(int result) const {
  if (result != SQLITE_OK) throw std::runtime_error(sqlite3_errmsg(data_));
}

Database::Statement Database::prepare(const char* question) {
  sqlite3_stmt* statement = nullptr;
  check(sqlite3_prepare_v2(data_, question, -1, &statement, nullptr));
  return {statement, sqlite3_finalize};
}

void Database::bind(sqlite3_stmt* statement, int place, std::string_view bytes) {
  // A null pointer would bind NULL rather than an empty text. SQLITE_TRANSIENT makes SQLite copy
  // the bytes, so the caller's may go.
  check(sqlite3_bind_text64(statement, place, bytes.data() ? bytes.data() : "", bytes.size(), SQLITE_TRANSIENT,
                            SQLITE_UTF8));
}

void Database::bind(sqlite3_stmt* statement, int place, int64_t number) {
  check(sqlite3_bind_int64(statement, place, number));
}

std::vector<Row> Database::rows(sqlite3_stmt* statement) {
  std::vector<Row> found;
  int result;
  while ((result = sqlite3_step(statement)) == SQLITE_ROW) {
    std::vector<std::string> fields;
    for (int i = 0; i < sqlite3_column_count(statement); ++i) {
      // Numbers arrive as their decimal text. NULL and empty values both become an empty text.
      auto bytes = static_cast<const char*>(sqlite3_column_blob(statement, i));
      fields.emplace_back(bytes ? bytes : "", bytes ? sqlite3_column_bytes(statement, i) : 0);
    }
    found.emplace_back(std::move(fields));
  }
  if (result != SQLITE_DONE) throw std::runtime_error(sqlite3_errmsg(data_));
  return found;
}

}  // namespace Tolvaran::Services
