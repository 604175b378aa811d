#include "ui/windows/mods/mod_choices.h"

#include "core/text/string_util.h"
#include "lua/mods_mgr.h"

namespace Tolvaran {

static std::vector<Ref<ModData>> inUse() {
  std::vector<Ref<ModData>> mods;
  for (auto& [name, mod] : ModsMgr::Instance->Mods) mods.push_back(mod);
  return mods;
}

void ModChoices::read() {
  rows.clear();
  for (auto& [key, mod] : ModsMgr::Instance->AllMods)
    if (!mod->ofOtherWorld()) rows.push_back({mod, mod->Enable && mod->get_IsValid()});
}

bool ModChoices::store() {
  auto before = inUse();
  for (int row = 0; row < std::ssize(rows); ++row) {
    auto& [mod, on] = rows[row];
    if (on && !mod->Enable && !parentsAreFine(row)) on = false;
    mod->Enable = on;
    mod->Sort = row;
  }
  ModsMgr::Instance->SaveWorkShopInfos();
  ModsMgr::Instance->Init(true);
  auto key = [](auto& mod) { return mod->get_Modhash(); };
  return !std::ranges::equal(before, inUse(), {}, key, key);
}

// An entry reads "name,version,author,shown name,id". Mods without an id all have 0.
std::vector<ModChoices::Parent> ModChoices::parentsOf(int row) const {
  std::vector<Parent> parents;
  for (auto& entry : rows[row].mod->ParentModInfo) {
    auto fields = splitText(entry, ",");
    fields.resize(5);
    Str name(fields[0]), id(fields[4]);
    Parent parent{fields[3].empty() ? name : Str(fields[3]), Str(fields[1]), Str(fields[2])};
    for (int other = 0; other < std::ssize(rows) && !parent.on; ++other) {
      auto& [mod, on] = rows[other];
      if (id.empty() || id == "0" ? mod->Name != name : mod->ID != id) continue;
      parent.row = other;
      parent.on = on;
    }
    parents.push_back(parent);
  }
  return parents;
}

bool ModChoices::parentsAreFine(int row) const {
  return std::ranges::all_of(parentsOf(row), [&](auto& parent) { return parent.on && parent.row < row; });
}

Str ModChoices::parentsBelow(int row) const {
  Str names;
  for (auto& parent : parentsOf(row))
    if (parent.row > row) names += "\n" + parent.shown;
  return names;
}

Str ModChoices::childrenOf(int row) const {
  Str names;
  for (int child = 0; child < std::ssize(rows); ++child)
    for (auto& parent : parentsOf(child))
      if (parent.row == row) names += "\n" + rows[child].mod->DisplayName;
  return names;
}

}  // namespace Tolvaran
