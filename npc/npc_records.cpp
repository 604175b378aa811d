/*
 * Works out what a hall's title shows from the hall itself, and keeps a queue of ids for each
 * modifier name, taken from the front.
 */
#include "npc/npc_records.h"

#include "assets/tf_mgr.h"
#include "npc/enums/npc_title_type.h"
#include "world/schools/school_mgr.h"

namespace Tolvaran {

Str NpcTitle::GetTitle() const {
  if (type != g_emNpcTitleType::Tang && type != g_emNpcTitleType::TangMaster) return title;
  // param is the hall's id; without the hall or the school manager the stored title stands.
  auto* hall = SchoolMgr::Instance ? SchoolMgr::Instance->GetTang(param) : nullptr;
  if (!hall) return title;
  return hall->Name.str() + TFMgr::Get(type == g_emNpcTitleType::Tang ? "成员" : "堂主").str();
}
int NpcTitle::GetLevel() const {
  return type == g_emNpcTitleType::Tang ? 0 : type == g_emNpcTitleType::TangMaster ? 3 : level;
}

void MutationNpcGlobalModifierData::RecordModify(const Str& modifierName, int modifierId) {
  if (!dicModifierNameToIds) dicModifierNameToIds = Dict<Str, List<int>>::make();
  auto& ids = dicModifierNameToIds[modifierName];
  if (!ids) ids = List<int>::make();
  ids.Add(modifierId);
}
bool MutationNpcGlobalModifierData::RemoveOneModifier(const Str& modifiername, Out<int> id) {
  id = 0;
  List<int> ids = dicModifierNameToIds.get(modifiername);
  if (ids.empty()) return false;
  id = ids[0];
  ids.RemoveAt(0);
  // An emptied list goes together with its name, so that a name stays only while it has ids.
  if (ids.empty()) dicModifierNameToIds.Remove(modifiername);
  return true;
}

}  // namespace Tolvaran

#include "npc/npc_records.inc"
