/*
 * Rates how well an NPC would lead a hall. bonuses() lists each reason with its value, and both
 * the level and the text for the player are made from that list, so a new reason added there
 * reaches both.
 */
#include "defs/tang_mastery_def.h"

#include "assets/tf_mgr.h"
#include "core/text/string_util.h"
#include "game/define/game_define.h"
#include "game/game_ult.h"
#include "npc/npc.h"
#include "npc/npc_base_property.h"
#include "npc/npc_property_mgr.h"
#include "npc/npc_skill_data.h"
#include "practice/gong_def.h"
#include "practice/npc_practice.h"

namespace Tolvaran {

const List<int>& TangMasteryDef::GetGRank() {
  if (GRankA) return GRankA;
  // Filling the cache before parsing gives short lists zeros at the end: "1,2" becomes 1, 2, 0, 0,
  // 0. Numbers after the fifth are dropped. Later changes to GRank are not seen once this is
  // filled.
  GRankA = {0, 0, 0, 0, 0};
  if (GRank.empty()) return GRankA;
  auto numbers = KStringUtl::SplitArray<int>(GRank, ",");
  std::copy_n(numbers.begin(), std::min<size_t>(numbers.size(), 5), &GRankA[0]);
  return GRankA;
}

// One reason for or against an NPC.
struct TangMasteryDef::Bonus {
  const char* line;
  Str name;
  float value;
};

std::vector<TangMasteryDef::Bonus> TangMasteryDef::bonuses(Npc* npc) {
  std::vector<Bonus> all;
  NpcPractice* practice = npc->get_Practice();
  for (auto kind : Skills) {
    // Level 15 is neutral: level 12 gives -3, and level 30 is capped at 5.
    int level = npc->PropertyMgr->SkillData->GetSkillLevel(kind);
    all.push_back({"{0}加成：{1}\n", GameDefine::GetSkillName(kind, npc->get_IsDisciple(), npc->get_GongKind()),
                   float(std::clamp(level - 15, -5, 5))});
  }
  // Here 5 is neutral, and fractions count: 7.5 gives 2.5.
  for (auto kind : FiveBases)
    all.push_back({"{0}加成：{1}\n", GameDefine::GetBasePropertyName(kind),
                   std::clamp(npc->PropertyMgr->BaseData->GetValue(kind) - 5, -5.f, 5.f)});
  int stage = practice ? int(practice->get_GongStateLevel()) : 0;
  // Stages count from 1 and the list from 0, so stage 3 of "1,2,3,4,5" reads index 2 and gives 3.
  // Stage 0, also used for an NPC without practice, adds no line.
  if (!GRank.empty() && stage > 0) all.push_back({"境界加成：{0}\n", {}, float(GetGRank()[stage - 1])});
  // A ratio without a cap: twice the DaoHang asked for gives 2.
  if (DaoHang > 0) all.push_back({"道行加成：{0}\n", {}, practice ? practice->DaoHang / DaoHang : 0});
  if (!GongSkill.empty()) {
    bool has = practice && practice->get_Gong() && practice->get_Gong()->Skill.Contains(GongSkill);
    all.push_back({"功法加成：{0}\n", {}, has ? 5.f : 0.f});
  }
  return all;
}

int TangMasteryDef::GetLevel(Npc* npc) {
  float sum = 0;
  for (auto& bonus : bonuses(npc)) sum += bonus.value;
  // The sum is cut toward zero only at the end, so 2.5 and 1.8 give 4, and -0.5 gives 0.
  return int(sum);
}

Str TangMasteryDef::GetPowerDesc(Npc* npc) {
  std::string text = formatText(TFMgr::Get("[color=#bf642f]分堂掌管能力：{0}[/color]\n"),
                                GameDefine::GetValueByMap(GameDefine::TangMasterPowerDesc, GetLevel(npc)));
  for (auto& [line, name, value] : bonuses(npc)) {
    Str signs = GameUlt::GetPlusFlagString(value, 0, 1, true, 5);
    text += name.empty() ? formatText(TFMgr::Get(line), signs) : formatText(TFMgr::Get(line), name, signs);
  }
  return text;
}

}  // namespace Tolvaran

#include "defs/tang_mastery_def.inc"
