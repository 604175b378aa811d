/*
 * Implements the lookups of a rule and of its neck, tree and description parts. They all go
 * through lastOf and differ in the key they compare and in what a miss gives: null, None, the
 * entry for stage 0 or a default text.
 */
#include "practice/random_gongs/random_gong_def.h"

#include "assets/tf_mgr.h"
#include "core/text/format.h"
#include "practice/enums/gong_bottle_neck_type.h"

namespace Tolvaran {

// Of entries with the same key the last counts.
template <class Entry, class Test>
static Entry* lastOf(const List<Ref<Entry>>& entries, Test fits) {
  // Searching from the end makes the first hit the last entry: of two entries for level 3 at
  // places 0 and 4, the one at 4 is returned.
  for (int i = entries.Count() - 1; i >= 0; --i)
    if (fits(*entries[i])) return entries[i];
  return nullptr;
}

Str RandomGongFiveNeed::ToString() const {
  return formatText("count:{0}~{1} value:{2}~{3}", MinCount, MaxCount, MinNeed, MaxNeed);
}
Str RandomGongElementKindInfo::ToString() const { return formatText("{0}-{1}", T, Weight); }

RandomGongLv* RandomGongDef::GetLvInfo(int lv) const {
  return lastOf(lvInfos, [&](auto& level) { return level.Lv == lv; });
}
RGFiveNeedInfo* RandomGongDef::GetFiveNeed(int lv) const {
  return lastOf(FiveNeeds, [&](auto& need) { return need.Lv == lv; });
}

g_emGongBottleNeckType RG_NeckInfo::GetNeckType(int stagelv) const {
  auto special = lastOf(SpecialNeck, [&](auto& neck) { return neck.Stage == stagelv; });
  return special ? special->Type : g_emGongBottleNeckType::None;
}
RG_NeckModifier* RG_NeckInfo::GetStageModifier(int stagelv) const {
  return lastOf(NeckModifier, [&](auto& modifier) { return modifier.Stage == stagelv; });
}
RG_NeckBroken* RG_NeckInfo::GetRGBroken(g_emGongBottleNeckType type, int stagelv) const {
  auto own = lastOf(NeckBroken, [&](auto& terms) { return terms.Type == type && terms.Stage == stagelv; });
  // The fallback recurses at most once, because the call for stage 0 returns its own result, even
  // null.
  return own || stagelv == 0 ? own : GetRGBroken(type, 0);
}

RG_RandomNodeInfo* RG_RandomNode::GetRNodeInfo(int GongLv, g_emGongStageLevel StageLevel) const {
  // Both the gong's level and the stage level must match; there is no fallback to a neighbouring
  // row.
  return lastOf(NodeInfo, [&](auto& row) { return row.GongLv == GongLv && row.Level == StageLevel; });
}

RG_GongDesFormat* RG_Desc::GetLvFormat(int lv) const {
  return lastOf(Format, [&](auto& format) { return format.Level == lv; });
}
Str RG_Desc::GetElementDesc(g_emElementKind elementKind) const {
  auto known = lastOf(ElementKind, [&](auto& element) { return element.T == elementKind; });
  // An element without an entry still gets a text, so callers need no null check.
  return known ? known->Desc : TFMgr::Get("无极");
}
Str RG_Desc::GetSchoolDesc(int school) const {
  auto known = lastOf(School, [&](auto& entry) { return entry.Id == school; });
  return known ? known->Name : TFMgr::Get("流传在修行界诸多失落传承");
}

}  // namespace Tolvaran

#include "practice/random_gongs/random_gong_def.inc"
