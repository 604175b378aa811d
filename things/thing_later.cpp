// Operations that are declared and not built yet.
#include "things/thing.h"

namespace Tolvaran {

// Placeholder bodies for the operations of Thing. The constructors and the destructor are empty;
// every other body hands a label to LATER and, where there is a result, returns what LATER yields.
// That has to convert to each result type used here, from bool, float and Str to lists, Refs,
// enums and plain pointers. Arguments are unnamed, so none is read and no output is written. Other
// code of the registry and the map effects already calls some of these, and the notes below say
// what those callers count on.
Thing::Thing() {}
// Kind, map and direction aren't stored here, so the members start with what their declarations
// give them.
Thing::Thing(g_emThingType, Map*, g_emThingDir) {}
Thing::~Thing() {}
Str Thing::ToString() { return LATER("thing: to string"); }
// The record is handed out as a Ref and so belongs to the caller too, while LoadSaveData takes a
// plain pointer: whoever calls that has to keep the record alive during the call.
Ref<SL_Thing> Thing::GetSaveData() { return LATER("thing: get save data"); }
void Thing::LoadSaveData(SL_Thing*) { LATER("thing: load save data"); }
void Thing::Draw() { LATER("thing: draw"); }
// ThingMgr::RemoveThing calls this before Destroy, so a body can still count on a thing that
// hasn't been destroyed.
void Thing::ClearDraw() { LATER("thing: clear draw"); }
bool Thing::get_IsSelectAble() const { return LATER("thing: is select able"); }
float Thing::get_Flammability() const { return LATER("thing: flammability"); }
float Thing::get_MaxHp() const { return LATER("thing: max hp"); }
float Thing::get_MaxLing() const { return LATER("thing: max ling"); }
// SetElement uses this twice: multiplied by the quality it decides whether there is a source, and
// multiplied by the scale it is the amount. With 0 nothing is spread.
float Thing::get_ElementPower() const { return LATER("thing: element power"); }
// SetElement asks for this only if the definition's element data names no kind. If None comes back
// as well, no element source is added.
g_emElementKind Thing::get_ElementKind() const { return LATER("thing: element kind"); }
// The Out argument has no name and stays unwritten, so a caller that reads it afterwards needs a
// value in it beforehand.
bool Thing::RedeceDamage(float, DamageInfo*, Out<float>) { return LATER("thing: redece damage"); }
bool Thing::ReduceDamage(float, Npc*, g_emElementKind, g_emDamageSource, Vec3, float, const Str&, FabaoBase*) {
  return LATER("thing: reduce damage");
}
bool Thing::CheckBlockFog() { return LATER("thing: check block fog"); }
bool Thing::CheckBlockMissile() { return LATER("thing: check block missile"); }
void Thing::OnDeath(g_emDamageSource) { LATER("thing: on death"); }
void Thing::AddLing(float, int) { LATER("thing: add ling"); }
float Thing::GetAddLingSpeed() { return LATER("thing: get add ling speed"); }
List<int> Thing::GetObstacle() { return LATER("thing: get obstacle"); }
Str Thing::GetName() { return LATER("thing: get name"); }
Str Thing::GetBaseName() { return LATER("thing: get base name"); }
Str Thing::GetDesc() { return LATER("thing: get desc"); }
Str Thing::GetModPath() { return LATER("thing: get mod path"); }
Str Thing::GetEquptMod() { return LATER("thing: get equpt mod"); }
Str Thing::GetDebugLog() { return LATER("thing: get debug log"); }
void Thing::OnSelected(bool) { LATER("thing: on selected"); }
void Thing::OnDestroy() { LATER("thing: on destroy"); }
void Thing::Render(float) { LATER("thing: render"); }
void Thing::CastOrCleanShadow(bool) { LATER("thing: cast or clean shadow"); }
// Callers are ready for a null result: removeSource skips a null source, and the methods for extra
// effects add only what isn't null to their list.
Ref<MapEffectSourceData> Thing::AddEffectSource(int, g_emMapEffectKind, float, float, int, int, float, bool) {
  return LATER("thing: add effect source");
}
void Thing::Init(ThingDef*, bool) { LATER("thing: init"); }
void Thing::ChangeDef(ThingDef*) { LATER("thing: change def"); }
// Null has a meaning for the registry: a building without a map has nothing falling with it. The
// effect setters use the result directly, so they need a thing that has a map.
Map* Thing::get_map() const { return LATER("thing: map"); }
World* Thing::get_world() const { return LATER("thing: world"); }
void Thing::tellUpdate() { LATER("thing: tell update"); }
void Thing::SetName(const Str&) { LATER("thing: set name"); }
void Thing::ChangeCount(int, bool) { LATER("thing: change count"); }
void Thing::SetCamp(g_emFightCamp) { LATER("thing: set camp"); }
void Thing::SetActable(bool) { LATER("thing: set actable"); }
void Thing::SetRPGIdentity(const Str&, const Str&) { LATER("thing: set rpgidentity"); }
bool Thing::get_IsInRemote() const { return LATER("thing: is in remote"); }
bool Thing::get_NoDeathDrop() const { return LATER("thing: no death drop"); }
int Thing::get_Rate() const { return LATER("thing: rate"); }
// Reader and writer share one label, so the label alone doesn't tell which of them was called. The
// same holds for the pair of SpaceThing.
void Thing::set_Rate(int) { LATER("thing: rate"); }
int Thing::get_Beauty() const { return LATER("thing: beauty"); }
// Heat, light and added ling multiply by the absolute value, so the sign makes no difference
// there: a quality of -2 turns a light of 10 into 20. For elements it only matters whether the
// product with the power is 0.
float Thing::GetQuality() const { return LATER("thing: get quality"); }
void Thing::PickUp() { LATER("thing: pick up"); }
// RemoveThing passes its npcdestroy on as this flag and holds a Ref to the thing meanwhile, so a
// body may drop other references without the thing being freed under it. Roofs and unfinished
// buildings that fall with another get here directly, with false and without ClearDraw.
void Thing::Destroy(bool) { LATER("thing: destroy"); }
void Thing::SetAutoDestroy(float) { LATER("thing: set auto destroy"); }
void Thing::CallOnDestory_Lua() { LATER("thing: call on destory lua"); }
void Thing::AfterLoad() { LATER("thing: after load"); }
void Thing::Step(float) { LATER("thing: step"); }
void Thing::OverFire() { LATER("thing: over fire"); }
void Thing::AddHealth(float, g_emDamageSource, Npc*) { LATER("thing: add health"); }
// This overload takes the skill's definition where the other begins with a plain amount. Both have
// the same label.
bool Thing::ReduceDamage(FightSkillDef*, Npc*, float, const Str&, float, float) {
  return LATER("thing: reduce damage");
}
void Thing::SetKey(int, bool, bool) { LATER("thing: set key"); }
void Thing::SetPostion(int, bool, bool, bool, bool) { LATER("thing: set postion"); }
// Takes a point, where the overload above takes an int; the label is the same for both.
void Thing::SetPostion(Vec3, bool) { LATER("thing: set postion"); }
void Thing::SetPostionOnly(int) { LATER("thing: set postion only"); }
void Thing::FixPosition() { LATER("thing: fix position"); }
void Thing::TeleportNextStep(int) { LATER("thing: teleport next step"); }
void Thing::ClearKeyInfo() { LATER("thing: clear key info"); }
bool Thing::get_InLight() const { return LATER("thing: in light"); }
bool Thing::get_InDark() const { return LATER("thing: in dark"); }
void Thing::Rot(g_emThingDir) { LATER("thing: rot"); }
void Thing::InitCollider(ThingColliderData*) { LATER("thing: init collider"); }
void Thing::SetupObstacle() { LATER("thing: setup obstacle"); }
void Thing::RemoveObstacle() { LATER("thing: remove obstacle"); }
void Thing::ChangeBeauty(int) { LATER("thing: change beauty"); }
void Thing::SetLightObstacle(bool) { LATER("thing: set light obstacle"); }
void Thing::SetFogObstacle(bool) { LATER("thing: set fog obstacle"); }
void Thing::SetMissileObstacle(bool) { LATER("thing: set missile obstacle"); }
void Thing::EnterRoom(AreaRoom*) { LATER("thing: enter room"); }
void Thing::LeaveRoom() { LATER("thing: leave room"); }
List<int> Thing::GetRoomCheckKeys() { return LATER("thing: get room check keys"); }
void Thing::ShowRoof() { LATER("thing: show roof"); }
void Thing::RemoveObstacleGridArea(int) { LATER("thing: remove obstacle grid area"); }
void Thing::ClearRoomAtObstacle() { LATER("thing: clear room at obstacle"); }
void Thing::ClearThingAtObstacle(const List<g_emThingType>&) { LATER("thing: clear thing at obstacle"); }
int Thing::GetWalkAbleTouchGrid(int, g_emPathEndMode, bool, bool) { return LATER("thing: get walk able touch grid"); }
int Thing::GetWalkAbleTouchGrid(int, bool, bool, bool) { return LATER("thing: get walk able touch grid"); }
// A plain 0 as the first argument picks the overloads with int, since that fits exactly. To say no
// thing, a caller has to write nullptr or pass a Thing pointer.
int Thing::GetWalkAbleTouchGrid(Thing*, g_emPathEndMode, bool, bool) {
  return LATER("thing: get walk able touch grid");
}
int Thing::GetWalkAbleTouchGrid(Thing*, bool, bool, bool) { return LATER("thing: get walk able touch grid"); }
SpaceThing* Thing::get_SpaceThing() { return LATER("thing: space thing"); }
void Thing::set_SpaceThing(SpaceThing*) { LATER("thing: space thing"); }
void Thing::RecordAddLingByLingMap(float, int) { LATER("thing: record add ling by ling map"); }
bool Thing::IsNoRecoverLing() const { return LATER("thing: is no recover ling"); }
float Thing::get_Attenuation() const { return LATER("thing: attenuation"); }
float Thing::get_Absorption() const { return LATER("thing: absorption"); }
float Thing::get_Accommodate() const { return LATER("thing: accommodate"); }
Command* Thing::AddCommand(const Str&, const List<Value>&) { return LATER("thing: add command"); }
Command* Thing::AddCommandIfNotExist(const Str&, const List<Value>&) {
  return LATER("thing: add command if not exist");
}
List<Ref<Command>> Thing::CheckCommand(const Str&, bool) { return LATER("thing: check command"); }
// Gives a plain pointer that keeps nothing alive, whereas the list from CheckCommand holds Refs to
// its commands.
Command* Thing::CheckCommandSingle(const Str&, bool) { return LATER("thing: check command single"); }
void Thing::RemoveCommand(const Str&, bool) { LATER("thing: remove command"); }
Command* Thing::AddRPGCommand(Npc*, const Str&, const List<Value>&) { return LATER("thing: add rpgcommand"); }
// Three texts in a row, and two more at the end, have the same type: the compiler can't notice
// when a caller swaps them.
CommandSimpleAction* Thing::AddSimpleActionCommand(float, const Str&, const Str&, const Str&, float, Command*, int,
                                                   const Str&, const Str&) {
  return LATER("thing: add simple action command");
}
void Thing::DoPreWorking() { LATER("thing: do pre working"); }
void Thing::DoStopWorking() { LATER("thing: do stop working"); }
void Thing::SetPropertyByDefAndStuff(ThingDef*, ThingDef*, int, bool) { LATER("thing: set property by def and stuff"); }
void Thing::InheritDataFromMade(ThingDef*, int, float, const List<Ref<ItemGroup>>&, float) {
  LATER("thing: inherit data from made");
}
void Thing::Selected(bool) { LATER("thing: selected"); }
bool Thing::get_IsSelectByPlayer() const { return LATER("thing: is select by player"); }
bool Thing::IsForbidFabao() const { return LATER("thing: is forbid fabao"); }
bool Thing::IsForbidSkill() const { return LATER("thing: is forbid skill"); }
bool Thing::IsNoRecovery() const { return LATER("thing: is no recovery"); }
// From here to ResetMapEffectAura, thing_effects.cpp defines the same members with full bodies, as
// it does for AddEffectSource and removeSource. A signature that changes has to change there and
// in the class as well.
void Thing::SetHeat(bool) { LATER("thing: set heat"); }
void Thing::SetLight(bool, LightData*) { LATER("thing: set light"); }
void Thing::SetElement(bool, float) { LATER("thing: set element"); }
void Thing::SetLing(bool) { LATER("thing: set ling"); }
void Thing::SetFertility(bool) { LATER("thing: set fertility"); }
void Thing::SetExtraEffect(bool) { LATER("thing: set extra effect"); }
void Thing::SetMapEffectAura_NoElement(bool) { LATER("thing: set map effect aura no element"); }
void Thing::AddThingMapEffect() { LATER("thing: add thing map effect"); }
void Thing::AddExtraEffectSource(g_emMapEffectKind, float, float, int, int, float, bool) {
  LATER("thing: add extra effect source");
}
void Thing::ResetMapEffectAura(const List<g_emMapEffectKind>&) { LATER("thing: reset map effect aura"); }
void Thing::ResetMapEffectAura(int) { LATER("thing: reset map effect aura"); }
int Thing::AddSpecialFlag(int, int) { return LATER("thing: add special flag"); }
// IHandleFlag::HandleFlag wants the old value beside the new one, so a body that reports a change
// through it has to read the flag before writing it.
void Thing::SetSpecialFlag(int, int) { LATER("thing: set special flag"); }
void Thing::SubSpecialFlag(int, int) { LATER("thing: sub special flag"); }
void Thing::RemoveSpecialFlag(int) { LATER("thing: remove special flag"); }
ThingStepBase* Thing::AddStep(ThingStepBase*, const List<Value>&) { return LATER("thing: add step"); }
void Thing::RemoveAllStep() { LATER("thing: remove all step"); }
// The method is const but its result isn't: through it a caller can change the button's data even
// of a const thing.
LuaBtnData* Thing::GetLuaBtnData(int) const { return LATER("thing: get lua btn data"); }
LuaBtnData* Thing::AddSaveBtnData(const Str&, const Str&, const Str&, const Str&, const Str&) {
  return LATER("thing: add save btn data");
}
LuaBtnData* Thing::AddBtnData(const Str&, const Str&, const Str&, const Str&, const Str&) {
  return LATER("thing: add btn data");
}
void Thing::RemoveBtnData(const Str&) { LATER("thing: remove btn data"); }
void Thing::leaveRemains(int) { LATER("thing: leave remains"); }
void Thing::takeDefaults() { LATER("thing: take defaults"); }
void Thing::putDown(bool) { LATER("thing: put down"); }
bool Thing::drawable() const { return LATER("thing: drawable"); }
void Thing::considerSpirit() { LATER("thing: consider spirit"); }
void Thing::stepFire(float) { LATER("thing: step fire"); }
bool Thing::stepAttached(float) { return LATER("thing: step attached"); }
// The Ref comes by reference so that the caller's member can be emptied together with the map's
// entry. SetHeat returns right after this when nothing is to be added, and counts on the member
// being null by then.
void Thing::removeSource(Ref<MapEffectSourceData>&) { LATER("thing: remove source"); }
void Thing::loadScript(const Str&) { LATER("thing: load script"); }
void Thing::detachSteps(const Fn<bool(ThingStepBase*)>&) { LATER("thing: detach steps"); }
void Thing::markOnMap(g_emTileMapType, int, const List<int>&) { LATER("thing: mark on map"); }
int Thing::touchGrid(Thing*, int, g_emPathEndMode, bool, bool) { return LATER("thing: touch grid"); }

}  // namespace Tolvaran
