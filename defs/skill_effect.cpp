/*
 * Reads the numbered effects from a settings table into a map, then finds an effect by its number
 * or picks a number that suits a spell. Both ways go through table(), which holds the one shared
 * map. pick has no random source of its own: its result follows from its arguments and the table
 * alone, so the same draw gives the same effect again.
 */
#include "defs/skill_effect.h"

#include <map>

#include "core/log/log.h"
#include "defs/defs_loader.h"
#include "defs/enums/element_kind.h"
#include "defs/from_settings.h"
#include "fight/enums/fight_skill_target_team.h"

namespace Tolvaran {

using Team = g_emFightSkillTargetTeam;

static std::map<int, SkillEffect> readEffects() {
  std::map<int, SkillEffect> all;
  for (auto row : DefsLoader::LoadTab("Settings/Fight/SkillEffect.txt", DefsLoader::FirstRow)) {
    int id = row.Get<int>("ID");
    SkillEffect effect{row["Path"], row.Get<g_emSkillShape>("Shape"), row.Get<Team>("Feel"),
                       row.Get<g_emElementKind>("Element"), row.Get<int>("Color") > 0};
    // Rows numbered 0 are left out because pick returns 0 for no effect. Of two rows with one
    // number the first stays, and the later one is only logged.
    if (id != 0 && !all.emplace(id, effect).second)
      KLog::Err("{0}\nROW:{1}\ntwo effects have the number {2}", row.table().Source, row.Row(), id);
  }
  return all;
}

static const std::map<int, SkillEffect>& table() {
  static FromSettings all(readEffects);
  return all();
}

const SkillEffect* SkillEffect::find(int id) {
  auto found = table().find(id);
  return found == table().end() ? nullptr : &found->second;
}

int SkillEffect::pick(g_emSkillShape shape, Team feel, g_emElementKind element, float draw) {
  constexpr float Plain = 0.3f;  // so often it looks like any other, for its side or for its element
  // Makes a new number from the last by keeping the fraction of 17 times it: 0.3 gives 5.1, so
  // 0.1, then 1.7, so 0.7.
  auto lot = [&draw] { return draw = draw * 17 - std::floor(draw * 17); };
  if (feel == Team::Friendly && lot() < Plain) feel = Team::None;
  if (lot() < Plain) element = g_emElementKind::None;
  // The last number has just decided about the element. Used again below, a value under 0.3 would
  // favour the first of the fitting effects.
  lot();
  auto isFor = [&](auto& entry) { return entry.second.Shape == shape && entry.second.Feel == feel; };
  if (feel == Team::Friendly && std::ranges::none_of(table(), isFor))
    feel = Team::None, element = g_emElementKind::None;
  // The element is given up before the side: a friendly fire spell tries friendly fire, friendly
  // plain, neutral fire, then neutral plain. Enemy spells start at the neutral ones, so effects
  // marked Enemy are not picked.
  for (Team side : {feel == Team::Enemy ? Team::None : feel, Team::None})
    for (g_emElementKind kind : {element, g_emElementKind::None}) {
      std::vector<int> fitting;
      for (auto& [id, def] : table())
        if (def.Shape == shape && def.Feel == side && def.Element == kind) fitting.push_back(id);
      // With 4 fitting effects a draw of 0.9 gives 3.6, so index 3. The minimum keeps the index
      // inside even if the product reached the size.
      if (!fitting.empty()) return fitting[std::min(size_t(draw * float(fitting.size())), fitting.size() - 1)];
    }
  return 0;
}

}  // namespace Tolvaran
