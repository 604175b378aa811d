#pragma once
#include "defs/defs_loader.h"

namespace Tolvaran {

// What the definitions of mods have replaced. It comes back where the later one turns out to be faulty.
template <class Def>
class FormerDefs {
 public:
  void note(const Def* def, Def* former) {
    if (former) formers_[def->Name.str()].push_back(former);
  }
  // Before others take after the faulty one
  void restore(Dict<Str, Ref<Def>> defs, const std::function<bool(Def*)>& isFaulty) {
    for (auto& [name, formers] : formers_)
      for (; !formers.empty() && isFaulty(DefsLoader::GetDef(name, defs)); formers.pop_back())
        defs[name] = formers.back();
  }

 private:
  std::map<std::string, std::vector<Ref<Def>>> formers_;
};

}  // namespace Tolvaran
