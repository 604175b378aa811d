#pragma once
// Settings tables: a record per line, cells between tabs, titles in the first line.
// Rows and columns count from 1; row 1 is the titles, so records begin at row 2.
#include <optional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "core/text/convert.h"
#include "core/text/format.h"

namespace Tolvaran {

class KTabObject {
 public:
  std::string Source;  // its file, for messages

  int Row() const { return int(rows_.size()); }
  int ColumnCount() const { return int(titles_.size()); }
  int GetColumnNumber(std::string_view title) const;  // 0 when there is none
  std::optional<std::string> GetColumnName(int column) const;

  // A cell that is missing or doesn't read as a T gives the default.
  template <class T>
  T GetValue(int row, int column, T otherwise) const {
    const std::string* text = cell(row, column);
    return text ? toValue<T>(*text, std::move(otherwise)) : std::move(otherwise);
  }
  template <class T>
  T GetValue(int row, std::string_view title, T otherwise) const {
    return GetValue<T>(row, GetColumnNumber(title), std::move(otherwise));
  }
  const std::string* cell(int row, int column) const;

  // Only cells that are there can be set.
  bool SetValue(int row, int column, const Arg& value);
  bool SetValue(int row, std::string_view title, const Arg& value) {
    return SetValue(row, GetColumnNumber(title), value);
  }
  void addRow(std::vector<std::string> cells);  // the first one holds the titles, each once

 private:
  std::vector<std::vector<std::string>> rows_;
  std::unordered_map<std::string, int> titles_;
};

struct KTabReader {
  static std::optional<KTabObject> Open(std::string_view file, bool fullPath = false);
  // Nothing for an empty text or one that is no table; `name` stands in messages.
  static std::optional<KTabObject> OpenString(std::string_view text, std::string_view name = "text");
};

struct KTabSaver {
  static void Save(const KTabObject& table, const std::string& file);
};

}  // namespace Tolvaran
