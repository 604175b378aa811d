/*
 * Keeps a player's difficulty choices right when a label's list of choices changes, and copies
 * them between packs. Beside a place number stand the name and value found there: noteChoices
 * writes them, placeOfChoice searches by them, and GetLabelSelect uses the number only when that
 * search fails.
 */
#include "game/difficulty_pack.h"

#include "core/text/string_util.h"
#include "game/difficulty_mgr.h"

namespace Tolvaran {

namespace {
Set<Str> copyOf(const Set<Str>& set) {
  auto copy = Set<Str>::make();
  for (auto& item : set) copy.Add(item);
  return copy;
}
List<Str> copyOf(const List<Str>& list) { return list ? list.copy() : List<Str>::make(); }
}  // namespace

int DifficultyPack::placeOfChoice(const Str& label) const {
  const Str* chosen = DifficultyMgr::HasLabelDef(label) ? ChosenNames.find(label) : nullptr;
  if (!chosen) return -1;
  const Str value = ChosenValues.get(label);
  auto& values = DifficultyMgr::GetLabelDef(label)->Values;
  int place = -1, most = 0;
  for (int i = 0; i < values.Count(); ++i) {
    // Choices may have no name, or share it.
    const bool hasName = !chosen->empty() && values[i]->nameInFile == *chosen;
    // A name counts 2 and a value 1. For a noted "Hard" with "3", a choice "Hard" with "4" scores
    // 2 and beats "Easy" with "3", which scores 1. Of equals the first wins.
    const int likeness = 2 * hasName + (values[i]->Value == value);
    if (likeness > most) place = i, most = likeness;
  }
  return place;
}

int DifficultyPack::GetLabelSelect(const Str& name) const {
  if (int place = placeOfChoice(name); place >= 0) return place;
  if (int* selected = LabelSelect.find(name)) return *selected;
  return DifficultyMgr::HasLabelDef(name) ? DifficultyMgr::GetLabelDef(name)->Default : 0;
}

void DifficultyPack::SetLabelSelect(const Str& name, int s) {
  LabelSelect[name] = s;
  // Old notes would outweigh the new number in GetLabelSelect.
  ChosenNames.Remove(name);
  ChosenValues.Remove(name);
}

float DifficultyPack::GetSelectValue(const Str& name, int index) const {
  auto& values = DifficultyMgr::GetLabelDef(name)->Values;
  const bool isGone = ChosenNames.ContainsKey(name) && placeOfChoice(name) < 0;
  const Str chosen =
      isGone ? ChosenValues.get(name) : values[std::clamp(GetLabelSelect(name), 0, values.Count() - 1)]->Value;
  // From "1.5,2", index 1 gives 2. A negative index becomes a huge size_t and so gives 0, like one
  // past the end.
  auto numbers = splitText(chosen, ",");
  return size_t(index) < numbers.size() ? toValue<float>(numbers[index]) : 0;
}

void DifficultyPack::noteChoices() {
  for (auto& [label, place] : LabelSelect) {
    // A choice that is gone keeps its notes, so it is found again if it returns.
    if (!DifficultyMgr::HasLabelDef(label) || (ChosenNames.ContainsKey(label) && placeOfChoice(label) < 0)) continue;
    auto& values = DifficultyMgr::GetLabelDef(label)->Values;
    place = std::clamp(GetLabelSelect(label), 0, values.Count() - 1);
    ChosenNames[label] = values[place]->nameInFile;
    ChosenValues[label] = values[place]->Value;
  }
}

void DifficultyPack::CopyConstraints(DifficultyPack* from) {
  // Without a source set, both the constraints and the mutations of this pack stay as they were.
  if (!from || !from->Constraints) return;
  Constraints = copyOf(from->Constraints);
  MutationSelect = copyOf(from->MutationSelect);
}

void DifficultyPack::CopyTo(DifficultyPack* p) const {
  p->Seed = Seed;
  p->szSetLv = szSetLv;
  p->LabelSelect = LabelSelect.copy();
  p->ChosenNames = ChosenNames.copy();
  p->ChosenValues = ChosenValues.copy();
  p->ClosedDLC = copyOf(ClosedDLC);
  p->CopyConstraints(const_cast<DifficultyPack*>(this));
}

}  // namespace Tolvaran

#include "game/difficulty_pack.inc"
