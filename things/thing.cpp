/*
 * Carries a thing from its definition to its end. Init binds the definition, starts the script
 * class and, for a new thing, fills in default values before the OnInit hook of the subclass. Many
 * getters prefer a value set on the thing itself and fall back on the definition. PickUp takes the
 * thing off the map, and Destroy goes through PickUp once the attached steps have left. Changes to
 * name, rank, count, camp and steps are announced through tellUpdate.
 */
#include "things/thing.h"

#include "assets/tf_mgr.h"
#include "core/script/before_call.h"
#include "core/script/piles.h"
#include "core/text/format.h"
#include "defs/enums/element_kind.h"
#include "defs/enums/thing_type.h"
#include "defs/thing_def.h"
#include "fight/fight_body.h"
#include "game/define/game_define.h"
#include "game/enums/event.h"
#include "game/enums/game_mode.h"
#include "game/event_mgr.h"
#include "game/game_watch.h"
#include "game/runtime_var.h"
#include "game/script_bearer.h"
#include "game/stage/stage.h"
#include "game/world.h"
#include "game/world_mgr.h"
#include "map/ling_map_data.h"
#include "map/map.h"
#include "map/things_data.h"
#include "things/crowd.h"
#include "things/lua_btn_data.h"
#include "things/player_news.h"
#include "things/space_thing.h"
#include "things/spirits/tong_ling_mgr.h"
#include "things/steps/thing_steps.h"
#include "things/tag_data.h"
#include "things/thing_class_base.h"
#include "things/thing_mgr.h"
#include "work/lock_tool.h"
#include "world/fight_maps/travellers.h"

namespace Tolvaran {

// Told only exists so that the assignment to hasLeftGame runs during static initialisation.
[[maybe_unused]] static const auto Told = hasLeftGame = [](const Object* object) {
  auto thing = as<Thing>(const_cast<Object*>(object));
  return thing && !thing->IsValid;
};

Thing::Thing() = default;

// The map argument is ignored, as get_map asks the running world.
Thing::Thing(g_emThingType type, Map*, g_emThingDir dir)
    : ThingType(type),
      IsValid(true),
      Count(1),
      Dir(dir),
      Priority(1),
      Lock(new LockTool(1)),
      CMDLock(new LockTool(1)) {}

Thing::~Thing() = default;

void Thing::Init(ThingDef* d, bool load) {
  // The locks take over the ID here, so it has to be set before Init.
  Lock->OwenerID = CMDLock->OwenerID = ID;
  TagData = new Tolvaran::TagData(this);  // before the script, which may give it a rank at once
  if (d->Flammability && !load) BurningPoint = d->Flammability->BurningPoint;
  def = d;
  // A loaded thing keeps the mod it was saved with and takes the definition's only when it has
  // none.
  if (!load || FromMod.isNull()) FromMod = d->FromMod;
  if (!d->ClassName.empty() && !isOnlyRead && !(load && isComingHome(ID))) {
    luaclass = new ThingClassBase;
    luaclass->Init(this);
  }
  for (auto& tag : d->Tags) TagData->SetTag(tag->Name, tag->Level);
  if (d->Collider) InitCollider(d->Collider);
  // A loaded thing skips these, or its saved health and Ling would be overwritten.
  if (!load) {
    takeDefaults();
    TempRate = d->Rate;
  }
  OnInit(d, load);
}

void Thing::takeDefaults() {
  // Never below 1, even when the definition gives no hit points.
  Hp = std::max(get_MaxHp(), 1.f);
  TagData->SetTag("_Rate", def->Rate);
  // LingNum counts per piece: 2 on a stack of 5 gives 10.
  if (def->Ling && def->Ling->LingNum > 0) set_LingV(def->Ling->LingNum * Count);
}

void Thing::ChangeDef(ThingDef* d) {
  // A building without what its definition says of buildings can neither be used nor saved.
  if (d->Type != ThingType) throw std::invalid_argument(formatText("{0} is no {1}", d->Name, ThingType));
  def = d;
  if (AtG) get_map()->Ling->somethingCame(Key);
  // Starts from empty tags, so those set during play are lost and only the new definition's
  // remain.
  TagData = new Tolvaran::TagData(this);
  for (auto& tag : d->Tags) TagData->SetTag(tag->Name, tag->Level);
  takeDefaults();
  if (d->Collider) InitCollider(d->Collider);
  // The true tells the subclass to treat this as a load, though health and Ling have just been
  // reset above.
  OnInit(d, true);
}

// The world that runs is the only one whose things move.
Map* Thing::get_map() const { return get_world() ? get_world()->map.get() : nullptr; }
World* Thing::get_world() const { return World::Instance; }

void Thing::tellUpdate() {
  // Ready-made items are read with the settings, when nobody listens yet.
  if (EventMgr::Instance) EventMgr::Instance->EventTrigger(g_emEvent::ThingUpdate, this);
}

// --- Names and looks ---

Str Thing::ToString() { return formatText("{0}:{1}-ID:{2}", ThingType, GetName(), ID); }

Str Thing::GetDebugLog() {
  return formatText("[{0}]{1} Gird:{2} Count:{3} Hp:{4}", ID, def ? def->Name : Str(), Key, Count, Hp);
}

Str Thing::GetBaseName() {
  if (!m_szName.empty()) return m_szName;
  return def ? def->get_ThingName() : Str();
}

Str Thing::GetName() {
  Str name = GetBaseName();
  // Virtual things keep the plain name, and so does everything while no spirit manager is there.
  if (IsVirtual || !TongLingMgr::Instance || !TongLingMgr::Instance->IsJingGuai(ID)) return name;
  return TFMgr::Get("通灵的") + TFMgr::Instance->get_SpaceConnectStr() + name;
}

Str Thing::GetDesc() { return !m_sDesc.empty() || !def ? m_sDesc : def->get_Desc(); }

Str Thing::GetModPath() { return !m_sMod.empty() || !def ? m_sMod : def->ModPath; }

Str Thing::GetEquptMod() {
  if (!m_sEqMod.empty()) return m_sEqMod;
  return def && def->Item && def->Item->Equip ? def->Item->Equip->ModPath : Str();
}

void Thing::SetName(const Str& name) {
  m_szName = name;
  tellUpdate();
}

// --- Values of the definition and the material ---

bool Thing::get_IsSelectAble() const {
  return (def && def->SelectAble > 0) || GameWatch::Instance()->Mode == g_emGameMode::EditorRPG;
}

float Thing::get_Flammability() const {
  // A value set on the thing is returned as it is; only the definition's is clamped to 0 to 1.
  if (m_fFlammability != 0) return m_fFlammability;
  return def && def->Flammability ? std::clamp(def->Flammability->Flammability, 0.f, 1.f) : 0;
}

float Thing::get_MaxHp() const { return m_nMaxHp != 0 || !def ? m_nMaxHp : def->MaxHitPoints; }

// Without a positive LingMax there is practically no limit.
float Thing::get_MaxLing() const { return def && def->LingMax > 0 ? def->LingMax : std::numeric_limits<float>::max(); }

float Thing::get_ElementPower() const {
  if (!def || !def->Element) return 0;
  auto material = materialOf(StuffDef);
  // The main material adds to the definition: 5 and 2 give 7. Without an Element the answer is 0
  // whatever the material.
  return def->Element->Value + (material ? material->ElementPowerWhenBeMain : 0);
}

g_emElementKind Thing::get_ElementKind() const {
  if (m_mElementKind != g_emElementKind::None) return m_mElementKind;
  // NoElementKind makes a None of the definition final, so the material isn't asked.
  if (def && (def->ElementKind != g_emElementKind::None || def->NoElementKind >= 1)) return def->ElementKind;
  return StuffDef ? StuffDef->ElementKind : g_emElementKind::None;
}

bool Thing::get_IsInRemote() const { return TagData && TagData->GetTagLevel("_Remote") > 0; }

int Thing::get_Rate() const {
  static const Str Rate = "_Rate";
  // Refreshes TempRate with each read, so the last known rank still answers when there are no
  // tags.
  return TempRate = TagData ? TagData->GetTagLevel(Rate) : TempRate;
}

void Thing::set_Rate(int v) {
  if (v == get_Rate()) return;
  TagData->SetTag("_Rate", v);
  TempRate = v;
  tellUpdate();
}

int Thing::get_Beauty() const { return m_nBeauty != 0 || !def ? m_nBeauty : def->Beauty; }

float Thing::GetQuality() const {
  bool has = ThingType == g_emThingType::Item && def && def->Item && GameDefine::CheckLableHasQuality(def->Item->Lable);
  // -1 marks a thing that has no quality at all.
  return has ? Quality : -1;
}

// --- Count, camp, switches ---

void Thing::ChangeCount(int c, bool del) {
  if (Count == c) return;
  int old = std::exchange(Count, c);
  Lock->ChangeTotalCount(c, !del);
  // The command lock is told only of growth; a smaller count reaches just the ordinary lock.
  if (c > old) CMDLock->ChangeTotalCount(c, !del);
  OnChangeCount(c - old);
  Ref<Tolvaran::SpaceThing> slot = get_SpaceThing();
  if (c == 0) {
    // The old count is taken out here. A later PickUp takes out nothing more, because Count is
    // already 0.
    if (slot) slot->PickOutThing(old);
    ThingMgr::Instance->RemoveThing(this);
  } else if (slot) {
    slot->UpdateLock();
  }
  // Listeners get the difference, so 5 to 3 reports -2, and they are called even after the thing
  // was removed.
  if (EventOnCountChange) EventOnCountChange(this, c - old);
  tellUpdate();
}

void Thing::SetCamp(g_emFightCamp value) {
  if (Camp == value) return;
  if (FightBody) FightBody->SetCamp(value, false);
  prevCamp = std::exchange(Camp, value);
  OnChangeCamp();
  tellUpdate();
}

void Thing::SetActable(bool b) {
  // ActDisable is the opposite of b, so being unequal means the wanted state is already there.
  if (ActDisable != b) return;
  ActDisable = !b;
  OnSetActable(b);
}

// --- Life ---

void Thing::PickUp() {
  // Lets Destroy call this for a carried thing too, which has nothing to take back from the map.
  if (!AtG) return;
  get_map()->Things->RemoveThing(this);
  AtG = false;
  if (ThingType == g_emThingType::Npc) Crowd::changed();
  if (IsSelected) Stage::Get().Changed("selected thing left", this);
  if (CheckWorkingAfterPutdown()) DoStopWorking();
  if (Ref<Tolvaran::SpaceThing> slot = get_SpaceThing()) {
    if (Count > 0) slot->PickOutThing(Count);
    m_SpaceID = 0;
  }
  if (!RoofDef.empty()) {
    // The roof is shown again without its definition, so that it goes with the thing.
    RoofDef = nullptr;
    ShowRoof();
  }
  if (FightBody) FightBody->OnPickUp();
  // A class that isn't there can't take back what it did. It does that anew, unless it remembers what it has done.
  const bool isForgotten = !luaclass && ThingType != g_emThingType::Npc && !ThingClassBase::isAwaited(this);
  if (luaclass) luaclass->PickUp();
  if (isForgotten && !isAtHomeToo(*this)) RuntimeVar::get_Var()->endBearer(bearerOf(ID));
  Selected(false);
  OnPickUp();
  ClearDraw();
  // Cleared only after OnPickUp and ClearDraw, which can still read the cell the thing stood on.
  // Listeners of the event below already find 0.
  Key = 0;
  FrishRender = false;
  EventMgr::Instance->EventTrigger(g_emEvent::PickUpItem, nullptr, {this});
}

void Thing::Destroy(bool) {
  // Holds the thing until the end of the call, as the steps below may drop the last other
  // reference.
  Ref<Thing> self = this;
  const bool isCarried = !AtG;  // its class hears nothing of the end
  if (TongLingMgr::Instance) TongLingMgr::Instance->RemoveTongLingData(ID);
  // The steps leave first, while the thing is still valid and in its place.
  RemoveAllStep();
  PickUp();
  IsValid = false;
  ScriptPiles::leave(this);
  if (EventOnDestroy) EventOnDestroy(this);
  if (FightBody) FightBody->Destroy();
  if (ThingType == g_emThingType::Npc) PlayerNews::forget(this);
  if (luaclass) {
    // A class object bound to another thing is only let go, not ended.
    if (luaclass->bind == this) luaclass->Destory();
    luaclass = nullptr;
  }
  if (!isAtHomeToo(*this)) RuntimeVar::get_Var()->endBearer(bearerOf(ID), isCarried);
  CallOnDestory_Lua();
  OnDestroy();
  FightBody = nullptr;  // now only: it knows who struck last
}

void Thing::CallOnDestory_Lua() {
  // Walks a copy, so a listener may remove itself or others meanwhile.
  for (auto& [key, listener] : EventOnDestroy_Lua.copy()) listener(ID, this);
}

void Thing::SetAutoDestroy(float t) {
  // A running timer is reused: 10 and then 3 leaves 3 seconds, not two timers.
  auto step = GetStep<AutoDestroyStep>();
  if (!step) AddStep(step = new AutoDestroyStep);
  step->T = t;
}

void Thing::Draw() {
  // The flag is true for the first drawing since the picture was last cleared, and false for a
  // mere refresh.
  OnDraw(!FrishRender);
  FrishRender = true;
  LastRenderKey = Key;
}

void Thing::ClearDraw() {
  OnClearDraw();
  FrishRender = false;
}

// --- Attached steps ---

ThingStepBase* Thing::AddStep(ThingStepBase* step, const List<Value>& objs) {
  // Added before Enter, so the step already finds itself in the list when it starts.
  m_listStep.Add(step);
  step->Enter(this, objs);
  tellUpdate();
  return step;
}

void Thing::detachSteps(const Fn<bool(ThingStepBase*)>& test) {
  if (!m_listStep) return;
  // The steps are held here and leave only once the list is settled, so Leave can change the list
  // without disturbing the removal.
  List<Ref<ThingStepBase>> leaving;
  m_listStep.RemoveAll([&](auto& step) {
    if (!test(step)) return false;
    leaving.Add(step);
    return true;
  });
  for (auto& step : leaving) step->Leave(this);
  tellUpdate();
}

void Thing::RemoveAllStep() {
  // Unlike in detachSteps, the steps are still listed while they leave, and the list is being
  // walked.
  for (auto& step : m_listStep) step->Leave(this);
  m_listStep.Clear();
}

// --- Buttons of scripts ---

LuaBtnData* Thing::GetLuaBtnData(int idx) const {
  if (idx < 0 || idx >= GetLuaBtnCount()) return nullptr;
  // Saved buttons come first: with two of them, index 3 is the second unsaved one.
  return idx < savebtns.Count() ? savebtns[idx] : nosavebtns[idx - savebtns.Count()];
}

static Ref<LuaBtnData> button(Thing* thing, const Str& name, const Str& icon, const Str& lua, const Str& desc,
                              const Str& cmd) {
  auto data = make<LuaBtnData>();
  data->name = name;
  data->icon = icon;
  data->lua = lua;
  data->desc = desc;
  data->cmd = cmd;
  // The bearer is noted only when some script other than the thing's own class adds the button.
  if (const Str bearer = bearerAtWork(); bearer != ThingClassBase::bearer(thing).name) data->Bearer = bearer;
  return data;
}

// A class may add its button with each load, when the former is there from the save.
LuaBtnData* Thing::AddSaveBtnData(const Str& name, const Str& icon, const Str& lua, const Str& desc, const Str& cmd) {
  // Drops a former button with the same name, script and command, so repeated loads don't pile up
  // copies.
  for (auto list : {savebtns, btns})
    list.RemoveAll([&](auto& former) { return former->name == name && former->lua == lua && former->cmd == cmd; });
  savebtns.Add(button(this, name, icon, lua, desc, cmd));
  // Both lists share one object, so a removal has to clear it from each.
  btns.Add(savebtns.last());
  return btns.last();
}

LuaBtnData* Thing::AddBtnData(const Str& name, const Str& icon, const Str& lua, const Str& desc, const Str& cmd) {
  nosavebtns.Add(button(this, name, icon, lua, desc, cmd));
  btns.Add(nosavebtns.last());
  return btns.last();
}

void Thing::RemoveBtnData(const Str& name) {
  // Goes by name alone, so several buttons of that name all disappear.
  for (auto list : {savebtns, nosavebtns, btns}) list.RemoveAll([&](auto& data) { return data->name == name; });
}

}  // namespace Tolvaran

#include "things/thing.inc"
