/*
 * Draws names from tables that are opened at the first request. A line comes from the first table
 * that has text for it, is split at its commas once and is then kept. The draws share find, which
 * may cut the kept words down to those that a running game knows.
 */
#include "practice/random_gongs/text_name.h"

#include "core/files/tab_table.h"
#include "core/text/string_util.h"
#include "game/world.h"
#include "mods/mod_files.h"
#include "mods/mods_mgr.h"
#include "npc/population/noted_lists.h"
#include "practice/practice_mgr.h"
#include "practice/random_gongs/random_gong_mgr.h"

namespace Tolvaran {

const KTabObject* TextName::LoadTab() {
  if (tables_.empty()) {
    // The order is the precedence: GetRow takes a line from the first table that fills it.
    tables_ = {ModsMgr::Instance->OpenTableLanguageOveride(file), ModFiles::tableWithoutMods(file)};
    if (auto untranslated = KTabReader::Open(file.sv()))
      tables_.push_back(std::make_shared<const KTabObject>(std::move(*untranslated)));
    std::erase(tables_, nullptr);
  }
  return tables_.empty() ? nullptr : tables_.front().get();
}

Str TextName::GetRow(int idx) {
  LoadTab();
  for (auto& table : tables_)
    if (const std::string* line = table->cell(idx, 1); line && !line->empty()) return *line;
  return nullptr;
}

Str TextName::GetRow() {
  const KTabObject* table = LoadTab();
  return table ? GetRow(World::RandomRange(1, table->Row() + 1, randt)) : Str();
}

List<Str> TextName::find(int idx, GMathUtl::RandomType t) {
  List<Str>& words = idxStrs[idx];
  if (words.isNull()) {
    const Str line = GetRow(idx + 1);
    if (line.isNull()) return nullptr;
    words = List<Str>::make();
    for (auto word : splitText(line.sv(), ",")) words.Add(word);
  }
  // The kept list stays whole, because the cut depends on the kind of random numbers, which may
  // differ from call to call.
  if (!NotedLists::countFor(t) || !PracticeMgr::Instance) return words;
  const std::string_view name = file.sv().substr(file.sv().rfind('/') + 1);
  return PracticeMgr::Instance->RGongMgr->asKnown(formatText("{0} {1}", name, idx), words, /*labels=*/1);
}

List<Str> TextName::GetStrs(int idx) {
  List<Str> words = find(idx, randt);
  if (words.isNull()) throw std::runtime_error(formatText("{0} has no line {1}", file, idx + 1));
  return words;
}

// One draw even if there is no choice: words must not decide what is drawn after them.
static Str anyOf(const List<Str>& words, GMathUtl::RandomType t) {
  // Counting from 1 passes over the label. With a label alone, 1 is not below the count of 1, so
  // the name is empty.
  const int drawn = World::RandomRange(1, std::max(words.Count(), 2), t);
  return drawn < words.Count() ? words[drawn] : Str("");
}

Str TextName::GetStr(int idx) { return anyOf(GetStrs(idx), randt); }

Str TextName::any(int idx, GMathUtl::RandomType t) {
  const List<Str> words = find(idx, t);
  // Unlike in GetStr, a missing line is no error here; it gives an empty name and uses up no draw.
  return words.isNull() ? Str("") : anyOf(words, t);
}

}  // namespace Tolvaran

#include "practice/random_gongs/text_name.inc"
