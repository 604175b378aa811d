#pragma once
#include "defs/def_base.h"

namespace Tolvaran {

// A table of definitions as scripts see it.
class DefTable : public Object {
  GAME_CLASS(DefTable)
 public:
  NameDefBase* GetDef(const Str& name) const { return find(name); }
  List<Str> Keys;
  Dict<Str, Ref<NameDefBase>> ForEachKey = Dict<Str, Ref<NameDefBase>>::make();  // the definitions themselves
  HIDDEN Fn<NameDefBase*(Str)> find;
};

template <class Table>
Ref<DefTable> tableForScripts(const Table& table) {
  auto view = make<DefTable>();
  view->Keys = table.ForEachKey().Keys();
  for (auto& [name, def] : table.ForEachKey()) view->ForEachKey[name] = table.GetDef(name);
  view->find = [&table](const Str& name) -> NameDefBase* { return table.GetDef(name); };
  return view;
}

}  // namespace Tolvaran
