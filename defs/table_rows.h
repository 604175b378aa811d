#pragma once
#include "core/log/log.h"
#include "core/tables/table_record.h"
#include "core/text/format.h"
#include "defs/defs_loader.h"
#include "mods/mod_files.h"

namespace Tolvaran {

inline void reportBadRow(const DefsLoader::TabRow& row, const std::string& what) {
  const std::string& file = row.table().Source;
  ModFiles::reportBadFile(file, formatText("{0}, row {1}: {2}", file, row.Row(), what));
}

// Of a folder where one row counts for each "ID". Authors are told when another mod has the same one.
DefsLoader::Rows rowsByNumber(std::string_view folder);

// Each row in turn. One that fails is reported, and the others follow.
template <class F>
void forEachRow(const DefsLoader::Rows& rows, const F& f) {
  for (auto row : rows) try {
      f(row);
    } catch (const std::exception& e) { reportBadRow(row, e.what()); }
}
// use(row, worded) for each row of the game's own table. worded("Name") is in the player's language: a translation only
// words the rows, by their "ID".
using Worded = std::function<Str(const char* column)>;
void forEachWorded(const std::string& file, const std::function<void(const DefsLoader::TabRow&, const Worded&)>& use);

template <class T>
Ref<T> readRow(const DefsLoader::TabRow& row) {
  Ref<T> made = new T;
  TableForm::of(T::classInfo()).read(made, row.table(), row.Row(), ModFiles::reportBadFile);
  return made;
}
// use(definition, row) for each row of the folder's translation that has a definition with its "ID".
template <class Def, class F>
void forEachTranslation(std::string_view folder, const Dict<int, Ref<Def>>& defs, const F& use) {
  forEachRow(DefsLoader::LoadTabFolderLanguage(folder, DefsLoader::FirstRow, false), [&](auto& row) {
    Def* def = defs.get(row.template Get<int>("ID"));
    if (def && def->CanFillLanText(row.Flag())) use(*def, row);
  });
}

}  // namespace Tolvaran
