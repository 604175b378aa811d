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

int DifficultyPack::GetLabelSelect(const Str& name) const {
  if (int* selected = LabelSelect.find(name)) return *selected;
  return DifficultyMgr::HasLabelDef(name) ? DifficultyMgr::GetLabelDef(name)->Default : 0;
}

float DifficultyPack::GetSelectValue(const Str& name, int index) const {
  auto& values = DifficultyMgr::GetLabelDef(name)->Values;
  int chosen = std::clamp(GetLabelSelect(name), 0, values.Count() - 1);
  auto numbers = splitText(values[chosen]->Value, ",");
  return size_t(index) < numbers.size() ? toValue<float>(numbers[index]) : 0;
}

void DifficultyPack::CopyConstraints(DifficultyPack* from) {
  if (!from || !from->Constraints) return;
  Constraints = copyOf(from->Constraints);
  MutationSelect = copyOf(from->MutationSelect);
}

void DifficultyPack::CopyTo(DifficultyPack* p) const {
  p->Seed = Seed;
  p->szSetLv = szSetLv;
  p->LabelSelect = LabelSelect.copy();
  p->ClosedDLC = copyOf(ClosedDLC);
  p->CopyConstraints(const_cast<DifficultyPack*>(this));
}

}  // namespace Tolvaran

#include "game/difficulty_pack.inc"
