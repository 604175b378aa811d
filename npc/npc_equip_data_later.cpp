// Operations that are declared and not built yet.
#include "npc/npc_equip_data.h"

namespace Tolvaran {

// Gives bodies to operations of NpcEquipData that do one thing: call LATER with a short phrase
// naming the operation. Where a result is due, the value of LATER itself is returned, so it has to
// convert to bool, int, float, an item pointer and a list alike. The parameters have no names
// because no body reads them. No body touches a field or calls another method of the class
// directly, so the order of these functions doesn't matter.
void NpcEquipData::Init(Npc*) { LATER("init"); }
void NpcEquipData::EquipItem(ItemThing*, g_emEquipType, bool) { LATER("equip item"); }
// This overload finds its piece by slot and the next one by the item itself. Both hand over the
// same phrase, so the phrase alone doesn't tell which of them was reached.
ItemThing* NpcEquipData::UnEquipItem(g_emEquipType, bool, int) { return LATER("un equip item"); }
ItemThing* NpcEquipData::UnEquipItem(ItemThing*, bool, int) { return LATER("un equip item"); }
void NpcEquipData::UnEquipAll(bool) { LATER("un equip all"); }
void NpcEquipData::OnItemDestroy(Thing*) { LATER("on item destroy"); }
void NpcEquipData::RepalceItem(g_emEquipType, ItemThing*) { LATER("repalce item"); }
ItemThing* NpcEquipData::GetEquipReal(g_emEquipType) const { return LATER("get equip real"); }
ItemThing* NpcEquipData::GetEquip(g_emEquipType) const { return LATER("get equip"); }
ItemThing* NpcEquipData::GetWeapon() const { return LATER("get weapon"); }
bool NpcEquipData::NoWeapon() const { return LATER("no weapon"); }
ItemThing* NpcEquipData::FindTool(const Str&) const { return LATER("find tool"); }
ItemThing* NpcEquipData::GetFishRot() const { return LATER("get fish rot"); }
List<Ref<ItemThing>> NpcEquipData::GetEquipAll(bool, bool) const { return LATER("get equip all"); }
bool NpcEquipData::HasEquip() const { return LATER("has equip"); }
bool NpcEquipData::HasEquip(const Str&) const { return LATER("has equip"); }
int NpcEquipData::CheckEquptCount(const Str&, const Str&, int, int) const { return LATER("check equpt count"); }
ItemThing* NpcEquipData::FindResurrectionItem() const { return LATER("find resurrection item"); }
ItemThing* NpcEquipData::GetRandomEqupt() const { return LATER("get random equpt"); }
// The filter is not called here, so nothing a caller does inside it takes place.
List<Ref<ItemThing>> NpcEquipData::FindFabao(const Fn<bool(ItemThing*)>&) const { return LATER("find fabao"); }
bool NpcEquipData::WaitActiveFabaoEmbryo() const { return LATER("wait active fabao embryo"); }
void NpcEquipData::SetNormalAttackWeapon(ItemThing*) { LATER("set normal attack weapon"); }
void NpcEquipData::UpdateAtkFabaoCount() { LATER("update atk fabao count"); }
void NpcEquipData::DamageBroken(g_emEquipType, float) { LATER("damage broken"); }
// The property comes as text here and as a number in the next overload; again the two share one
// phrase.
void NpcEquipData::OnPropertyModify(const Str&) { LATER("on property modify"); }
void NpcEquipData::OnPropertyModify(int) { LATER("on property modify"); }
void NpcEquipData::Step(float) { LATER("step"); }
// The body doesn't look at the record, so nothing is written into it from here.
void NpcEquipData::GetSaveData(SL_Npc*) { LATER("get save data"); }
void NpcEquipData::AfterLoad(SL_Npc*) { LATER("after load"); }
void NpcEquipData::FitOldVersion() { LATER("fit old version"); }
bool NpcEquipData::ActiveItemThing(ItemThing*, g_emEquipType, bool, bool) { return LATER("active item thing"); }
void NpcEquipData::CloseItemthing(ItemThing*, g_emEquipType, bool, bool) { LATER("close itemthing"); }
bool NpcEquipData::CheckActive(g_emEquipType) const { return LATER("check active"); }
bool NpcEquipData::CheckFuActiveMax(g_emEquipType) const { return LATER("check fu active max"); }
void NpcEquipData::RefreshFu() { LATER("refresh fu"); }
// Callers may leave out the later arguments because their defaults stand in the class declaration.
// The definition repeats just the types, which must match that declaration exactly.
void NpcEquipData::CheckHelianActive(ItemThing*, bool, bool, const Str&) { LATER("check helian active"); }
List<Ref<ItemThing>> NpcEquipData::GetHelianThings(int) const { return LATER("get helian things"); }
void NpcEquipData::AddFabaoModifier(ItemThing*) { LATER("add fabao modifier"); }
float NpcEquipData::GetDefEquipDataScale(ItemEquptData*, ItemThing*) { return LATER("get def equip data scale"); }
void NpcEquipData::ActiveAllDefEquipData(ItemThing*, float) { LATER("active all def equip data"); }
// The list comes by const reference, so the call neither copies nor changes it.
void NpcEquipData::ActiveDefEquipData(const List<Ref<ItemEquptData>>&, float, ItemThing*) {
  LATER("active def equip data");
}
void NpcEquipData::DeactiveAllDefEquipData(ItemThing*, float) { LATER("deactive all def equip data"); }
void NpcEquipData::DeactiveDefEquipData(ItemEquptData*, float, float) { LATER("deactive def equip data"); }
void NpcEquipData::ReactiveAllDefEquipData() { LATER("reactive all def equip data"); }
int NpcEquipData::talismanSlot(ItemThing*, g_emEquipType) const { return LATER("talisman slot"); }
void NpcEquipData::tellChange(ItemThing*, g_emEquipType, int, ItemThing*) { LATER("tell change"); }
void NpcEquipData::removeNeedMessages(ItemThing*, g_emEquipType) { LATER("remove need messages"); }
void NpcEquipData::recover(ItemThing*, float, bool) { LATER("recover"); }
int NpcEquipData::mostTalismans() const { return LATER("most talismans"); }
void NpcEquipData::giveOwn(ItemThing*, float, int) { LATER("give own"); }
void NpcEquipData::switchHelian(ItemThing*, bool) { LATER("switch helian"); }

}  // namespace Tolvaran
