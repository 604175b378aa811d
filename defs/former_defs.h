#pragma once
#include "defs/defs_loader.h"

namespace Tolvaran {

// What the definitions of mods have replaced. It comes back where the later one turns out to be faulty. One that has
// replaced nothing isn't used at all then.
template <class Def>
class FormerDefs {
 public:
  void note(const Def* def, Def* former) {
    if (former) formers_[def->Name.str()].push_back(former);
  }
  void dropFaulty(Dict<Str, Ref<Def>> defs, const std::function<bool(Def*)>& isFaulty) {
    for (auto& [name, formers] : formers_)  // before others take after the faulty one
      for (; !formers.empty() && isFaulty(DefsLoader::GetDef(name, defs)); formers.pop_back())
        defs[name] = formers.back();
    for (auto& name : defs.Keys()) DefsLoader::GetDef(name, defs);  // takes after its parent before that may go
    for (auto& [name, def] : defs.copy())
      if (isFaulty(def)) defs.Remove(name);
  }

 private:
  std::map<std::string, std::vector<Ref<Def>>> formers_;
};

}  // namespace Tolvaran
