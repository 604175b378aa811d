/*
 * Gives scripts small helpers for texts, tables and weighted draws. They hand the work to the
 * game's own tools and turn the results into lists and dictionaries that a script can walk
 * through; no state is kept between calls.
 */
#include "lua/script_tools.h"

#include "assets/listing.h"
#include "assets/tf_mgr.h"
#include "core/files/ini.h"
#include "core/files/tab_table.h"
#include "core/random/weight_random.h"
#include "core/text/string_util.h"

namespace Tolvaran {

Str ScriptTools::FormatTime(int64_t seconds) {
  return KStringUtl::FormatTimeCustomAll(seconds, TFMgr::Get("天"), TFMgr::Get("小时"), TFMgr::Get("分"),
                                         TFMgr::Get("秒"));
}

Str ScriptTools::ConvertNumb(int number) { return KStringUtl::ConvertNumb(number); }
Str ScriptTools::CleanStringColor(const Str& text) { return KStringUtl::CleanStringColor(text); }
Str ScriptTools::ListNames(const List<Str>& names) { return listNames(names); }

List<Str> ScriptTools::Split(const Str& text, const Str& separators) {
  auto parts = List<Str>::make();
  for (auto part : splitText(text, separators)) parts.Add(part);
  return parts;
}

List<Dict<Str, Str>> ScriptTools::ReadTable(const Str& text) {
  auto rows = List<Dict<Str, Str>>::make();
  auto table = KTabReader::OpenString(text);
  // Rows count from 1 and the first holds the titles, so the data starts at 2. Text that gives no
  // table leaves the list empty.
  for (int row = 2; table && row <= table->Row(); ++row) {
    auto cells = Dict<Str, Str>::make();
    // A missing cell adds no key, so a script may find nothing under that title.
    for (int column = 1; column <= table->ColumnCount(); ++column)
      if (auto cell = table->cell(row, column)) cells[*table->GetColumnName(column)] = *cell;
    rows.Add(cells);
  }
  return rows;
}

Dict<Str, Dict<Str, Str>> ScriptTools::ReadIni(const Str& text) {
  auto sections = Dict<Str, Dict<Str, Str>>::make();
  KIniObject ini = KIniReader::OpenString(text);
  for (auto& section : ini.Sections()) {
    auto values = Dict<Str, Str>::make();
    for (auto& [key, value] : section.KeysAndValues()) values[key] = value;
    sections[section.Name()] = values;
  }
  return sections;
}

// Weights {0, 2, 0, 3} leave the places {1, 3}. The draw is among these alone, at 2 to 3, and the
// answer is still an index into the full list.
int ScriptTools::RandomIndex(const List<float>& weights, GMathUtl::RandomType t) {
  auto places = List<int>::make();
  for (int i = 0; i < weights.Count(); ++i)
    if (weights[i] > 0) places.Add(i);
  if (places.empty()) return -1;
  return WeightRander::Random(
      places, WeightRander::all, 0, [&](int place) { return weights[place]; }, t);
}

}  // namespace Tolvaran

#include "lua/script_tools.inc"
