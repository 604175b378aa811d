/*
 * Holds a working copy of the mods' order and switches, which a window can change freely before it
 * is written back. read() fills the rows from the mods' records, differ() compares them with a
 * fresh reading, and store() writes switches and positions into the records. What a mod needs is
 * judged by the rows alone: a parent must be on and stand above its child.
 */
#include "ui/windows/mods/mod_choices.h"

#include "mods/mods_mgr.h"

namespace Tolvaran {

void ModChoices::read() {
  rows.clear();
  // An enabled mod that isn't valid comes in as off, so store() disables it unless it is switched
  // on again.
  for (auto& [key, mod] : ModsMgr::Instance->AllMods)
    if (mod->isListed()) rows.push_back({mod, mod->Enable && mod->get_IsValid()});
  std::ranges::stable_sort(rows, {}, [](const Choice& row) { return row.mod->Sort; });
}

bool ModChoices::differ() const {
  ModChoices known;
  known.read();
  return rows != known.rows;
}

bool ModChoices::store() {
  bool changed = false;
  // This must come before the loop: refusals() knows a newly switched mod by its old Enable, which
  // the loop overwrites.
  const auto refused = refusals();
  for (int row = 0; row < std::ssize(rows); ++row) {
    auto& [mod, on] = rows[row];
    if (on && !ModsMgr::Instance->GetModForID(mod->get_Modhash()))
      ModsMgr::Instance->waitActiveMods.Add(mod->get_uID());
    if (std::ranges::count(refused, row, &Refusal::row) > 0) on = false;
    changed |= mod->Enable != on;
    mod->Enable = on;
    mod->Sort = row;
  }
  ModsMgr::Instance->SaveWorkShopInfos();
  return changed;
}

static bool isFine(const ModChoices::Parent& parent, int row) { return parent.on && parent.row < row; }

// One that stays off takes those along that need it.
std::vector<ModChoices::Refusal> ModChoices::refusals() const {
  std::vector<Refusal> refused;
  // In this copy the refused ones are off. If row 0 lacks its parent, a newly switched row 1 that
  // needs row 0 is refused too. One pass from the top is enough, since parents must stand above.
  ModChoices kept = *this;
  for (int row = 0; row < std::ssize(rows); ++row) {
    if (!rows[row].on || rows[row].mod->Enable) continue;
    const auto parents = kept.parentsOf(row);
    const auto lacking = std::ranges::find_if(parents, [&](auto& parent) { return !isFine(parent, row); });
    if (lacking == parents.end()) continue;
    kept.rows[row].on = false;
    refused.push_back({row, *lacking});
  }
  return refused;
}

std::vector<ModChoices::Parent> ModChoices::parentsOf(int row) const {
  std::vector<Parent> parents;
  for (auto& entry : rows[row].mod->ParentModInfo) {
    Parent parent{ModEntry::parse(entry)};
    // The search ends at the first match that is on. If no match is on, the last one found gives
    // the row.
    for (int other = 0; other < std::ssize(rows) && !parent.on; ++other) {
      auto& [mod, on] = rows[other];
      if (parent.id == 0 ? mod->Name != parent.name : mod->get_uID() != parent.id) continue;
      parent.row = other;
      parent.on = on;
    }
    parents.push_back(parent);
  }
  return parents;
}

bool ModChoices::parentsAreFine(int row) const {
  return std::ranges::all_of(parentsOf(row), [&](auto& parent) { return isFine(parent, row); });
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
