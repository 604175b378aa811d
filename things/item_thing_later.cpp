// Operations that are declared and not built yet.
#include "things/item_thing.h"

namespace Tolvaran {

ItemThing::ItemThing(Map*, int) {}
int ItemThing::get_FreeCount() const { return LATER("item thing: free count"); }
bool ItemThing::get_IsMiBao() const { return LATER("item thing: is mi bao"); }
bool ItemThing::get_IsFish() const { return LATER("item thing: is fish"); }
float ItemThing::get_GetFishBaseWeight() const { return LATER("item thing: get fish base weight"); }
bool ItemThing::get_IsPreciousFish() const { return LATER("item thing: is precious fish"); }
bool ItemThing::get_IsEditRPGItem() const { return LATER("item thing: is edit rpgitem"); }
ItemThing* ItemThing::Split(int, bool) { return LATER("item thing: split"); }
void ItemThing::FoundMe() { LATER("item thing: found me"); }
void ItemThing::FixItem() { LATER("item thing: fix item"); }
float ItemThing::GetQualityEquipValue(bool) const { return LATER("item thing: get quality equip value"); }
void ItemThing::AddEquiptData(const Str&, float, float, float, float, g_emNpcSpecailFlag, const Str&, bool) {
  LATER("item thing: add equipt data");
}
void ItemThing::AddEquiptSkillData(g_emNpcSkillType, float, float) { LATER("item thing: add equipt skill data"); }
Color ItemThing::GetEquptColor() const { return LATER("item thing: get equpt color"); }
Tolvaran::HorseData* ItemThing::GetHorseData() const { return LATER("item thing: get horse data"); }
Tolvaran::CapeData* ItemThing::GetCapeData() { return LATER("item thing: get cape data"); }
void ItemThing::BindItem2Npc(Npc*) { LATER("item thing: bind item2npc"); }
void ItemThing::UnBindNpc() { LATER("item thing: un bind npc"); }
bool ItemThing::EatAble() const { return LATER("item thing: eat able"); }
bool ItemThing::CheckCanUse(Npc*) const { return LATER("item thing: check can use"); }
bool ItemThing::UseItem(Npc*) { return LATER("item thing: use item"); }
void ItemThing::SetCarryTime(int, float, float) { LATER("item thing: set carry time"); }
float ItemThing::GetCarryTime(int) const { return LATER("item thing: get carry time"); }
ItemThing* ItemThing::GetRPGNormalItem(Thing*) { return LATER("item thing: get rpgnormal item"); }
ItemThing* ItemThing::GetRPGSourceItem(Thing*) { return LATER("item thing: get rpgsource item"); }
void ItemThing::DoDropFromBag() { LATER("item thing: do drop from bag"); }
void ItemThing::SetArtData(Object*) { LATER("item thing: set art data"); }
Str ItemThing::GetFengshuiItemDesc() { return LATER("item thing: get fengshui item desc"); }
Str ItemThing::GetFishScaleStr() const { return LATER("item thing: get fish scale str"); }
ItemThing* ItemThing::ActiveFabaoEmbryo() { return LATER("item thing: active fabao embryo"); }
void ItemThing::InitFabao(ItemThing*, g_emItemLable, float, float, float, bool, bool, float) {
  LATER("item thing: init fabao");
}
void ItemThing::InitFabao(int, ThingDef*, const Str&, const Str&, g_emItemLable, float, const Str&, g_emElementKind,
                          bool, bool, float) {
  LATER("item thing: init fabao");
}
void ItemThing::AddFabaoAbilityData(FabaoSpecialAbility*) { LATER("item thing: add fabao ability data"); }
void ItemThing::ClearFabaoAbilityData() { LATER("item thing: clear fabao ability data"); }
bool ItemThing::SoulCrystalYouPowerUp(float, float, int, float) {
  return LATER("item thing: soul crystal you power up");
}
bool ItemThing::DoSoulCrystalYouPowerUp(Out<Ref<ItemThing>>, float, float, int, float, int) {
  return LATER("item thing: do soul crystal you power up");
}
bool ItemThing::SoulCrystalLingPowerUp(float, float, float) { return LATER("item thing: soul crystal ling power up"); }
bool ItemThing::DoSoulCrystalLingPowerUp(Out<Ref<ItemThing>>, float, float, float) {
  return LATER("item thing: do soul crystal ling power up");
}
void ItemThing::InitEsoterica(EsotericaData*, bool) { LATER("item thing: init esoterica"); }
void ItemThing::InitGong(const Str&) { LATER("item thing: init gong"); }
FengshuiItemData* ItemThing::get_FengshuiItem() { return LATER("item thing: fengshui item"); }
void ItemThing::MakeFengshuiItemData() { LATER("item thing: make fengshui item data"); }
void ItemThing::CopyFSItemData(ItemThing*) { LATER("item thing: copy fsitem data"); }
void ItemThing::InitHelian(Npc*, FabaoHelianData*, const Str&) { LATER("item thing: init helian"); }
void ItemThing::MakePackAnimal(TradeAnimal*) { LATER("item thing: make pack animal"); }
void ItemThing::FreePackAnimal() { LATER("item thing: free pack animal"); }
bool ItemThing::get_CanStack() const { return LATER("item thing: can stack"); }
float ItemThing::get_MaxLing() const { return LATER("item thing: max ling"); }
g_emElementKind ItemThing::get_ElementKind() const { return LATER("item thing: element kind"); }
Str ItemThing::GetName() { return LATER("item thing: get name"); }
Str ItemThing::GetNameSuffix() { return LATER("item thing: get name suffix"); }
Str ItemThing::GetDesc() { return LATER("item thing: get desc"); }
Str ItemThing::GetDebugLog() { return LATER("item thing: get debug log"); }
void ItemThing::OnSetActable(bool) { LATER("item thing: on set actable"); }
void ItemThing::OnDeath(g_emDamageSource) { LATER("item thing: on death"); }
void ItemThing::OnChangeCount(int) { LATER("item thing: on change count"); }
void ItemThing::OnAfterLoad(SL_Thing*) { LATER("item thing: on after load"); }
void ItemThing::OnPutToGround() { LATER("item thing: on put to ground"); }
void ItemThing::OnPickUp() { LATER("item thing: on pick up"); }
void ItemThing::OnInheritFromStuff(ThingDef*, int, const List<Ref<ItemGroup>>&, bool) {
  LATER("item thing: on inherit from stuff");
}
void ItemThing::OnSelected(bool) { LATER("item thing: on selected"); }
void ItemThing::OnInit(ThingDef*, bool) { LATER("item thing: on init"); }
void ItemThing::OnDestroy() { LATER("item thing: on destroy"); }
void ItemThing::OnStep(float) { LATER("item thing: on step"); }
void ItemThing::OnDraw(bool) { LATER("item thing: on draw"); }
void ItemThing::OnClearDraw() { LATER("item thing: on clear draw"); }
void ItemThing::OnEnterRoom(AreaRoom*) { LATER("item thing: on enter room"); }
float ItemThing::powerUpChance(float, float, float, float) const { return LATER("item thing: power up chance"); }
void ItemThing::reportFailure(FabaoEvenType) { LATER("item thing: report failure"); }
void ItemThing::showRay() { LATER("item thing: show ray"); }
void ItemThing::becomeFengshui() { LATER("item thing: become fengshui"); }
void ItemThing::light(bool) { LATER("item thing: light"); }
void ItemThing::countInWarehouse() { LATER("item thing: count in warehouse"); }
void ItemThing::decideFengshui() { LATER("item thing: decide fengshui"); }
void ItemThing::bindEmbryo() { LATER("item thing: bind embryo"); }
void ItemThing::rot(float) { LATER("item thing: rot"); }
ItemThing* ItemThing::splitForPower(bool&) { return LATER("item thing: split for power"); }
void ItemThing::dropBeside(ItemThing*) { LATER("item thing: drop beside"); }

}  // namespace Tolvaran
