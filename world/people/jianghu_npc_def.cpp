/*
 * Answers questions about one person's definition: which facts apply, which item a fact is about,
 * and how the name and secret art read. A fact splits into a family and a place in it, and that
 * place indexes the matching list. For likes, hates and carried things itemOf indexes unchecked,
 * so DataExits must have said yes first.
 */
#include "world/people/jianghu_npc_def.h"

#include "assets/tf_mgr.h"
#include "defs/thing_aspects.h"
#include "game/define/game_define.h"
#include "npc/enums/npc_sex.h"
#include "practice/enums/esoterica_type.h"
#include "practice/esoterica_mgr.h"
#include "world/enums/jh_npc_feature.h"
#include "world/people/facts.h"

namespace Tolvaran {

bool JianghuNpcDef::DataExits(Fact t) const {
  int index = placeInFamily(t);
  switch (familyOf(t)) {
    case Fact::Feature: return Feature != g_emJHNpc_Feature::None;
    case Fact::LikeItem: return index < LikeItems.Count();
    case Fact::HateItem: return index < HateItems.Count();
    case Fact::Carry: return index < Carry.Count();
    case Fact::Esoterica: return Esoterica;
    case Fact::Hobby: return index < Hobby.Count();
    case Fact::Secret: return index < Secret.Count();
    // Other families have no list here that could run out.
    default: return true;
  }
}

Str JianghuNpcDef::itemOf(Fact fact) const {
  int index = placeInFamily(fact);
  switch (familyOf(fact)) {
    case Fact::LikeItem: return LikeItems[index];
    case Fact::HateItem: return HateItems[index];
    case Fact::Carry: return Carry[index]->ThingDef;
    default: return {};
  }
}

Str JianghuNpcDef::fullName() const { return TFMgr::Instance->GetNpcFullName(LastName, FristName); }
bool JianghuNpcDef::isFemale() const { return Sex == g_emNpcSex::Female; }

Str JianghuNpcDef::artName() const {
  if (Esoterica && !Esoterica->Name.empty()) {
    // A named art that the manager can't find does not fall back on its Type; it ends as none.
    if (auto art = EsotericaMgr::Instance->GetEsotericaDef(Esoterica->Name, true)) return art->DisplayName;
  } else if (Esoterica && Esoterica->Type != g_emEsotericaType::None) {
    return GameDefine::GetEsotericaTypeStr(Esoterica->Type) + TFMgr::Get("之法");
  }
  return TFMgr::Get("无");
}

}  // namespace Tolvaran

#include "world/people/jianghu_npc_def.inc"
