/*
 * Supplies the naming seed of a fixed person and the skill tables and description texts of a
 * backstory.
 */
#include "npc/population/reincarnate_data.h"

#include "core/text/name_hash.h"
#include "core/text/string_util.h"
#include "defs/enums/npc_skill_type.h"
#include "npc/npc.h"
#include "npc/npc_property_mgr.h"

namespace Tolvaran {

int ReincarnateData::get_Seed() const {
  // Zero means unset; the seed then comes from names and sex, so renaming changes it.
  if (_seed) return _seed;
  std::string name = (LastName + FristName + enumOf<g_emNpcSex>()->nameOf(int(Sex))).str();
  std::erase_if(name, [](char c) { return c == '\n' || c == '\t' || c == '\0'; });
  return nameHash(name);
}

NpcBackstoryData::NpcBackstoryData() {
  // Counts up to Zhen inclusive, so both lists can be indexed by kind of skill.
  for (int i = 0; i <= int(g_emNpcSkillType::Zhen); ++i) {
    SkillLevel.Add(0);
    SkillLove.Add(0);
  }
}

Str NpcBackstoryData::GetDesc(Npc* npc) const {
  return npc ? npc->PropertyMgr->GetStoryDesc(const_cast<NpcBackstoryData*>(this)) : Desc;
}
Str NpcBackstoryData::GetReplaceDesc(Npc* npc) const { return replaceAll(GetDesc(npc).str(), "\\n", "\n"); }

}  // namespace Tolvaran

#include "npc/population/reincarnate_data.inc"
