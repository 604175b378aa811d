#include "practice/random_gongs/text_name.h"

#include "core/text/string_util.h"
#include "game/world.h"
#include "mods/mods_mgr.h"

namespace Tolvaran {

const KTabObject& TextName::LoadTab() {
  if (!tabObj) tabObj = ModsMgr::Instance->OpenTableLanguageOveride(file);
  if (!tabObj) throw std::runtime_error("there is no table of names " + file.str());
  return *tabObj;
}

Str TextName::GetRow(int idx) {
  const std::string* line = LoadTab().cell(idx, 1);
  return line ? Str(*line) : Str();
}

Str TextName::GetRow() { return GetRow(World::RandomRange(1, LoadTab().Row() + 1, randt)); }

List<Str> TextName::GetStrs(int idx) {
  if (List<Str> known = idxStrs.get(idx)) return known;
  const Str line = GetRow(idx + 1);
  if (line.isNull()) throw std::runtime_error(formatText("{0} has no line {1}", file, idx + 1));
  auto words = List<Str>::make();
  for (auto word : splitText(line.sv(), ",")) words.Add(word);
  return idxStrs[idx] = words;
}

Str TextName::GetStr(int idx) {
  List<Str> words = GetStrs(idx);
  int drawn = World::RandomRange(1, words.Count(), randt);
  return words.Count() > 1 ? words[drawn] : Str("");
}

}  // namespace Tolvaran

#include "practice/random_gongs/text_name.inc"
