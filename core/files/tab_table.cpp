/*
 * Holds a table as rows of strings, with a map from title to column number, and converts it from
 * and to text with tabs. OpenString splits each line and gives it to addRow, whose first call
 * fills the map; from then on the number of titles is the width that rows are compared with and
 * that Save writes. Reading and setting of cells both rely on cell for the check of their range.
 */
#include "core/files/tab_table.h"

#include "core/files/file_io.h"
#include "core/files/file_util.h"
#include "core/log/assert.h"
#include "core/log/log.h"
#include "core/text/lines.h"
#include "core/text/string_util.h"
#include "core/text/unicode.h"

namespace Tolvaran {

// The 0 for an unknown title is outside the range that cell accepts, so GetValue then gives its
// default and SetValue returns false.
int KTabObject::GetColumnNumber(std::string_view title) const {
  auto found = titles_.find(std::string(title));
  return found == titles_.end() ? 0 : found->second;
}

std::optional<std::string> KTabObject::GetColumnName(int column) const {
  const std::string* title = cell(1, column);
  return title ? std::optional(*title) : std::nullopt;
}

const std::string* KTabObject::cell(int row, int column) const {
  // Measured by the row's own length, as a row may be shorter or longer than the titles.
  if (row < 1 || row > Row() || column < 1 || column > int(rows_[row - 1].size())) return nullptr;
  return &rows_[row - 1][column - 1];
}

bool KTabObject::SetValue(int row, int column, const Arg& value) {
  if (!cell(row, column)) return false;
  rows_[row - 1][column - 1] = value.text();
  return true;
}

void KTabObject::addRow(std::vector<std::string> cells) {
  if (rows_.empty()) {
    for (const std::string& title : cells) {
      // The size is taken before the title goes in, so the titles "a" and "b" get 1 and 2. Two
      // empty titles are a duplicate as well.
      if (!titles_.emplace(title, int(titles_.size()) + 1).second) {
        throw std::invalid_argument("the column '" + title + "' is there twice");
      }
    }
  }
  rows_.push_back(std::move(cells));
}

std::optional<KTabObject> KTabReader::Open(std::string_view file, bool fullPath) {
  auto text = GFileUtil::ReadTXT(file, fullPath);
  return text ? OpenString(*text, file) : std::nullopt;
}

std::optional<KTabObject> KTabReader::OpenString(std::string_view text, std::string_view name) {
  if (text.empty()) return std::nullopt;
  text = withoutMark(text);
  KTabObject table;
  table.Source = name;
  std::string warnings;
  try {
    for (std::string_view line; nextLine(text, line);) {
      auto cells = splitText(line, "\t");
      // Some writers end each row with a tab.
      if (int(cells.size()) == table.ColumnCount() + 1 && table.Row() > 0 && cells.back().empty()) cells.pop_back();
      // Added before the check below, so that the titles are compared with their own count and not
      // with 0, and Row() is already the number of this line.
      table.addRow({cells.begin(), cells.end()});
      // Surplus cells stay in the row and can be read by number, but Save leaves them out.
      if (int(cells.size()) > table.ColumnCount()) {
        warnings += formatText("{0} items but only {1} titleColumn in line {2}\n", cells.size(), table.ColumnCount(),
                               table.Row());
      }
    }
  } catch (const std::invalid_argument& e) {
    GException::ErrorMsg(formatText("load {0} exception: {1}", name, e.what()));
    return std::nullopt;
  }
  if (!warnings.empty()) KLog::Warn("exception:{1}\nload {0} ", name, warnings);
  return table;
}

void KTabSaver::Save(const KTabObject& table, const std::string& file) {
  std::string text = "\xEF\xBB\xBF";
  for (int row = 1; row <= table.Row(); ++row) {
    for (int column = 1; column <= table.ColumnCount(); ++column) {
      if (column > 1) text += '\t';
      // A cell that is missing still gets its tab, so short rows are filled up: "a" under three
      // titles is written as "a" and two tabs.
      if (const std::string* cell = table.cell(row, column)) text += *cell;
    }
    text += '\n';
  }
  writeFile(file, text);
}

}  // namespace Tolvaran
