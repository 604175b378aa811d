/*
 * Gives scripts one uniform view of different tables of definitions. The dictionary is filled
 * once, when the view is made, while GetDef asks the real table at each call and so also finds
 * what was added since.
 */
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

template <class Defs, class Find>
Ref<DefTable> tableForScripts(const Defs& defs, Find find) {
  auto view = make<DefTable>();
  view->Keys = defs.Keys();
  // Takes the result of find rather than def, since a definition is completed when it is looked
  // up. Making the view thus looks up the whole table.
  for (auto& [name, def] : defs) view->ForEachKey[name] = find(name);
  view->find = [find](const Str& name) -> NameDefBase* { return find(name); };
  return view;
}
template <class Table>
Ref<DefTable> tableForScripts(const Table& table) {
  // The view keeps a reference to the table, which must outlive it.
  return tableForScripts(table.ForEachKey(), [&table](const Str& name) { return table.GetDef(name); });
}

}  // namespace Tolvaran
