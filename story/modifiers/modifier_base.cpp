/*
 * Runs an effect on an NPC from its start to its end. Init binds the definition and its script,
 * Enter applies one stack, Step watches time and locks, UpdateStack applies the difference, and
 * Leave takes everything back by means of the ids and labels noted meanwhile. Mgr leads to the
 * owner and has to be set before most of this works. A loaded effect isn't entered again:
 * LoadSaveData finds its definition, and AfterLoad sets Mgr, carries over a changed definition and
 * starts the script.
 */
#include "story/modifiers/modifier_base.h"

#include "assets/tf_mgr.h"
#include "core/script/given_names.h"
#include "core/script/piles.h"
#include "core/state/puts_back.h"
#include "defs/enums/npc_specail_flag.h"
#include "defs/stand_ins.h"
#include "game/define/game_define.h"
#include "game/enums/event.h"
#include "game/enums/fight_driver_event.h"
#include "game/event_mgr.h"
#include "game/runtime_var.h"
#include "game/script_bearer.h"
#include "game/world.h"
#include "game/world_mgr.h"
#include "lua/script_class.h"
#include "map/areas/area_room.h"
#include "map/map.h"
#include "map/things_data.h"
#include "mods/mod_faults.h"
#include "npc/evolution/animal_thoughts.h"
#include "npc/mind/npc_mood_mgr.h"
#include "npc/mind/npc_relation.h"
#include "npc/npc.h"
#include "npc/npc_body_data.h"
#include "npc/npc_property_mgr.h"
#include "npc/population/npc_experience_mgr.h"
#include "npc/population/npc_feature_mgr.h"
#include "npc/population/npc_mgr.h"
#include "npc/property_mgr.h"
#include "story/modifiers/modifier_mgr.h"
#include "story/modifiers/shared_effects.h"
#include "things/thing_mgr.h"
#include "work/job_npc_engine.h"
#include "world/fight_maps/travellers.h"

namespace Tolvaran {

static bool isAround(Npc* npc) { return npc && npc->IsValid && !npc->get_IsDeath(); }

void ModifierHelper::Init(const Str& className) {
  Ref table = makeScriptClass("_ModifierScript", "NewClass", className);
  // The helper then has no table, which is why beginClass and GetSaveData ask for one before they
  // exchange data with it.
  if (!table) return;
  GLuaTable::Init(table);
  name = classWithMod("_ModifierScript", className);
}

void ModifierHelper::act(ModifierBase* m, const char* operation, std::initializer_list<Value> arguments) {
  // While the script runs, this effect counts as the bearer; the former one returns when the scope
  // ends, also after an exception.
  const Meanwhile its(scriptBearer, m->bearer());
  tell(operation, arguments);
}

// An exception from the script's data is logged and goes no further, so one bad text doesn't stop
// the loading of the game.
void ModifierHelper::LoadData(ModifierBase* m, Npc* npc, const Str& data) try {
  const Meanwhile its(scriptBearer, m->bearer());
  takeBack(data, {m, npc, data});
} catch (const std::exception& e) { KLog::Err("{0}", e.what()); }

// Null until Enter, AfterLoad or Refush has set Mgr. Most methods here use the result unchecked.
Npc* ModifierBase::owner() const { return Mgr ? Mgr->me : nullptr; }

void ModifierBase::Init(ModifierDef* d) {
  def = d;
  IsVaild = true;
  Stack = 1;
  // Enter sets this at its end. Until then OnNpcFristMeet ignores what it is told.
  IsEnter = false;
  beginClass();
  OnInit();
}

void ModifierBase::beginClass() {
  // An existing helper is kept, so Init, AfterLoad and Refush can all call this without starting
  // the script twice.
  if (helper || !def || def->LuaClassName.empty()) return;
  helper = ModifierMgr::Instance->GetModifierScript(def->LuaClassName);
  if (!_data || !helper->GetTable()) return;
  chooseText(_data->LuaSave, _data->LuaClass, _data->LuaOfOthers, "_ModifierScript", def->LuaClassName);
  if (!_data->LuaSave.empty()) helper->LoadData(this, owner(), _data->LuaSave);
}

// Two effects with the same definition on one NPC share this name, so endScript may not end the
// bearer while the other is still there.
Str ModifierBase::bearer() const { return bearerOf(owner()->ID, def->Name); }

void ModifierBase::endScript() {
  if (!def || !Mgr) return;  // of a damaged save
  if (helper) {
    // The script has to take its leave before its table is destroyed.
    helper->Leave(this, owner());
    helper->Destory();
    helper = nullptr;
  }
  if (!Mgr->FindModifier(def->Name)) RuntimeVar::get_Var()->endBearer(bearer());  // else another takes its place
}

static void liftFog(Npc* npc) {
  if (npc->get_IsPlayerThing())
    npc->get_map()->SetNoFog();
  else
    npc->AddSpecialFlag(g_emNpcSpecailFlag::NoFog_Wait4Use);
}

void ModifierBase::Enter(NpcPropertyMgr* mgr, bool makedesc) {
  Mgr = mgr;
  Npc* npc = owner();
  bool positive = Scale > 0;
  // There is one time for each stack, the oldest in front. Step counts the duration from that one.
  AddTimes.Add(World::now());
  listen(true);
  ModifierDesc = nullptr;
  if (positive) {
    changeShape(1);
    if (def->NoFog >= 1) liftFog(npc);
    changeHair();
  }
  // Enter applies a single stack; further ones come through UpdateStack with the same helpers.
  changeBaseFive(1);
  if (makedesc)
    for (auto& p : def->Properties)
      ModifierDesc = ModifierDesc.str() +
                     PropertyMgr::Instance
                         ->GetPropertyAddtionDesc(p->Name, npc, Scale * p->AddV, Scale * p->AddP, Scale * p->BAddV,
                                                  Scale * p->BAddP)
                         .str() +
                     "\n";
  changeProperties(1);
  enterSkills(makedesc);
  for (auto job : def->BanJobs) mgr->BanJob(job, positive);
  if (positive)
    for (auto& part : def->BanBodyParts) mgr->BodyData->CutPart(part, false);
  if (def->Modifiers) bringOthers();
  lisGloble = List<Str>::make();
  for (auto& name : def->GlobleModifiers) {
    // Shared effects don't go to the map. Noting just the names that were added lets Leave remove
    // these and no others.
    if (SharedEffects::contain(name)) continue;
    lisGloble.Add(name);
    World::Instance->map->AddGlobleModifier(name);
  }
  if (positive) {
    addWounds(1);
    addMoods(1);
    if (def->GiveFavours || def->GetFavours)
      for (auto& him : List<Ref<Npc>>(ThingMgr::Instance->NpcList))
        if (him != npc && isAround(him)) {
          // The noted id keeps a later first meeting with the same person from adding the favours
          // again.
          if (!EnterNpcList.Contains(him->ID)) EnterNpcList.Add(him->ID);
          like(him);
        }
  }
  changeFlags(1);
  unlock(makedesc);
  if (helper) helper->Enter(this, npc);
  OnEnter();
  IsEnter = true;
  // The flag tells whether the effect has ended: false here, true in Leave. IsEnter is already
  // set, so handlers find the effect complete.
  EventMgr::Instance->EventTrigger(g_emEvent::ModifierEvent, npc, {def->Name, false});
  if (def->MaxStack < 1) listen(false);
  EventMgr::Instance->FightDriverEventTrigger(g_emFightDriverEvent::ModifierAdd, npc, 0, 0, def->Name, {}, nullptr, 0);
}

void ModifierBase::UpdateStack(int n) {
  if (n == 0) return;
  const int old = std::max(Stack, 0);  // a save or a script may say anything
  // Keeps the count between 0 and MaxStack: with 2 of 5, a change of 7 is cut to 3 and gives 5,
  // while -3 would give -1 and is raised to 0.
  Stack = std::max(0, old + std::min(n, def->MaxStack - old));
  // Passes on the change that really took place, not n. Otherwise Leave, which takes back Stack
  // times the effect, wouldn't match what was given.
  changeStacks(Stack - old);
  OnStackChange(old);
  for (int i = old; i < Stack; ++i) AddTimes.Add(World::now());
}

void ModifierBase::changeStacks(int change) {
  changeBaseFive(change);
  changeProperties(change);
  addWounds(change);
  // Stack must already hold the new count here, as the old one is worked out from it: 5 after a
  // change of 3 means from 2 to 5.
  changeSkills(Stack - change, Stack);
  addMoods(change);
  changeFlags(change);
  if (helper) helper->UpdateStack(this, owner(), change);
}

void ModifierBase::UpdateTime() {
  // Renews the latest stack alone. Times 10 and 20 become 10 and 30 at 30, so the next stack still
  // runs out counted from 10.
  if (!AddTimes.empty()) AddTimes[AddTimes.Count() - 1] = World::now();
  for (int mood : lisMoods) Mgr->MoodData->UpdateMood(mood);
}

void ModifierBase::moveTimes(double seconds) {
  // If the clock jumps by some seconds, moving the starts by as many leaves the elapsed time as it
  // was.
  for (float& added : AddTimes.items()) added += float(seconds);
}

float ModifierBase::GetDuration() const {
  // Zero means not set, so the effect's own value comes first, then the definition's number, then
  // its property. A negative value counts as set and stands for an effect that doesn't run out.
  if (Duration != 0 || !def) return Duration;
  return def->Duration != 0 ? def->Duration : GameDefine::GetValueFromSting(def->DurationProperty, owner());
}

Vec2 ModifierBase::GetCurDuration() const {
  float whole = GetDuration();
  // A length of -1 marks an effect without an end. Otherwise the first number is the elapsed
  // share: added at 100 and lasting 120, at 130 it gives 0.25 and 120.
  if (whole <= 0 || AddTimes.empty()) return {0, -1};
  return {(World::now() - AddTimes[0]) / whole, whole};
}

bool ModifierBase::CheckNeedRemove() {
  // An effect tied to the animal body goes as soon as its owner has no such form or doesn't show
  // it.
  if (def->AnimalBodyOnly != 1) return false;
  return !owner()->AnimalHumanFrom || !owner()->AnimalHumanFrom->get_ShowAnimal();
}

bool ModifierBase::lockBroken() const {
  // A lock of 0 isn't in use. Of those in use, a single broken one is enough.
  if (LockThingID >= 1) {
    Thing* thing = ThingMgr::Instance->FindThingByID(LockThingID);
    if (!thing || thing->get_IsDeath()) return true;
  }
  Npc* npc = owner();
  if (LockJobID != 0) {
    JobBase* job = npc->JobEngine ? npc->JobEngine->get_CurJob() : nullptr;
    // Having no job counts as 0, so an owner who falls idle breaks the lock as well.
    if (LockJobID != (job ? job->ID : 0)) return true;
  }
  return BindRoom != 0 && (!npc->AtRoom || npc->AtRoom->ID != BindRoom);
}

// Nobody can eat meanwhile.
bool ModifierBase::leavesHelpless() const {
  return def && def->SpecialFlags.Contains(g_emNpcSpecailFlag::FLAG_MAGICING) && GetDuration() <= 0;
}

void ModifierBase::noteGiver(ModifierBase* given) {
  if (given && given->leavesHelpless() && GivenNames::isByMod()) given->hold_.begin();
}

bool ModifierBase::isForgotten(float dt) {
  // An effect's own script comes back with it.
  if (Giver.empty() || helper || !leavesHelpless() || !owner()->get_IsPlayerThing()) return false;
  // Time counts only in steps in which the conditions above hold.
  hold_.pass(dt);
  return hold_.isForgotten();
}

void ModifierBase::endForgotten() {
  ModFaults::tellOf(Giver, formatText("{0} was helpless by {1} when the game was saved, and goes on now, as no script "
                                      "has ended that since. OnInit is the place for that",
                                      owner()->GetName(), GetName()));
  Map* map = owner()->get_map();
  while (map->GlobleModofier.ContainsKey(def->Name)) map->RemoveGlobleModifier(def->Name);  // who joins would have it
  Mgr->RemoveFeature(def->FromFeature);
  Kill();
}

void ModifierBase::Step(float dt) {
  if (WorldMgr::Instance->IsLoading || !IsVaild) return;
  if (isForgotten(dt)) return endForgotten();
  if (helper) helper->Step(this, owner(), dt);
  OnStep(dt);
  // The script or OnStep may have changed the effect just now, so its state is looked at after
  // them. CheckNeedRemove reads the definition and so has to come after the test for it.
  if (Stack == 0 || !def || CheckNeedRemove()) return Kill();
  float duration = GetDuration();
  bool over = duration > 0 && !AddTimes.empty() && World::now() - AddTimes[0] >= duration;
  if (over || lockBroken()) {
    // One stack at most goes in a step. With times 0 and 5 and a duration of 10, the first goes at
    // 10 and its time is dropped below, then the second at 15. The last one ends through Kill, so
    // that the whole effect is taken back.
    Stack == 1 ? Kill() : UpdateStack(-1);
    if (!AddTimes.empty()) AddTimes.RemoveAt(0);
  }
  // The owner's view may not be ready when the effect begins, so this is tried at each step until
  // it has been shown.
  if (!ApplyView && owner()->get_ViewRealdy()) showView();
}

// With effect set, this merely takes the effect's influence out of fmgr. The effect itself goes
// on: favours, map effects, view, script and listeners stay, and no event is sent.
void ModifierBase::Leave(NpcPropertyMgr* fmgr, bool effect) {
  if (!def) return;
  // What follows happens to that one alone.
  std::optional<Meanwhile<Ref<NpcPropertyMgr>>> there(std::in_place, Mgr, fmgr ? fmgr : Mgr.get());
  // From here to the reset below, Mgr is the manager passed in, so owner() and the helpers that
  // use it act on that one.
  NpcPropertyMgr* mgr = Mgr;
  Npc* npc = mgr->me;
  changeShape(-1, /*clothes=*/!effect);
  if (OldHair > 0) {
    npc->HairID = OldHair;
    if (npc->view) npc->view->UpdateModel();
  }
  changeSums(-Stack);
  for (auto& part : def->BanBodyParts) mgr->BodyData->RevivePart(part);
  // For a mere withdrawal from fmgr, the modifiers brought along withdraw from it in the same way;
  // otherwise they are removed for good.
  for (int id : lisModifier)
    if (!effect)
      mgr->RemoveModifier(id);
    else if (Ref more = ModifierMgr::Instance->FindByID(id))
      more->Leave(fmgr, true);
  // Where Enter hasn't noted which names it added, the definition's whole list is used.
  if (!effect && !isSilent_)
    for (auto& name : lisGloble ? lisGloble : def->GlobleModifiers) World::Instance->map->RemoveGlobleModifier(name);
  for (int id : lisDamages) mgr->BodyData->RemoveDamage(id);
  for (int id : lisMoods) mgr->MoodData->RemoveMood(id);
  if (!effect) unlike();
  for (auto flag : def->SpecialFlags) npc->SubSpecialFlag(flag, Scale > 0 ? Stack : -Stack);
  if (!effect && !isSilent_) changeWorld(-Stack);
  lockAgain();
  if (!effect) {
    if (!def->EndModifier.empty()) npc->AddModifier(def->EndModifier);
    clearView();
    endScript();
  }
  // OnLeave and the events are to find the effect's own manager again.
  there.reset();
  if (effect) return;
  OnLeave();
  listen(false);
  EventMgr::Instance->EventTrigger(g_emEvent::ModifierEvent, npc, {def->Name, true});
  EventMgr::Instance->FightDriverEventTrigger(g_emFightDriverEvent::ModifierRemove, npc, 0, 0, def->Name, {}, nullptr,
                                              0);
}

// --- What others think of the NPC, and it of them ---
void ModifierBase::listen(bool on) {
  auto meeting = method(this, &ModifierBase::OnNpcFristMeet);
  if (!EventMgr::Instance) return;
  on ? EventMgr::Instance->RegisterEvent(g_emEvent::FristMeet, meeting)
     : EventMgr::Instance->RemoveEvent(g_emEvent::FristMeet, meeting);
}

void ModifierBase::OnNpcFristMeet(Thing* thing, const List<Tolvaran::Value>& objs) {
  // The event is sent for other people too, so meetings that don't involve the owner are passed
  // over. One that happened during Enter is ignored, as Enter goes through the list of people
  // itself.
  if (!IsEnter || thing != owner() || objs.empty()) return;
  Npc* him = as<Npc>(objs[0].toObject());
  if (him != thing && isAround(him) && him->get_IsSmartRace() && !EnterNpcList.Contains(him->ID)) like(him);
}

void ModifierBase::like(Npc* him) {
  auto note = [&](List<Ref<LableData>>& labels, Npc* from, Npc* to, const Str& favour) {
    // A favour that wasn't added gets no label, so unlike takes back nothing that this effect
    // didn't bring.
    if (!from->get_RelationData() || !from->get_RelationData()->AddFavour(to, favour)) return;
    if (!labels) labels = List<Ref<LableData>>::make();
    Ref label = new LableData;
    label->Name = favour;
    // This is the other person's ID in both lists, whichever way the favour goes.
    label->OwnerID = him->ID;
    labels.Add(label);
  };
  for (auto& favour : def->GiveFavours) note(lisGiveLables, him, owner(), favour);
  for (auto& favour : def->GetFavours) note(lisGetLables, owner(), him, favour);
}

void ModifierBase::unlike() {
  // Someone who can't be found any more is passed over, in both loops.
  auto find = [](LableData* label) { return Npc::byId(label->OwnerID); };
  for (auto& label : lisGiveLables)
    if (Npc* him = find(label); him && him->get_RelationData())
      him->get_RelationData()->RemoveFavour(owner(), label->Name);
  for (auto& label : lisGetLables)
    if (Npc* him = find(label)) Mgr->RelationData->RemoveFavour(him, label->Name);
}

// --- Saved ---
Ref<SL_Modifier> ModifierBase::GetSaveData() {
  Ref data = new SL_Modifier;
  if (owner()) data->OwnerID = owner()->ID;
  data->Pile = ScriptPiles::of(this);
  // One source is saved, with the feature before the experience and the plain name last.
  // LoadSaveData asks in the same order and builds the definition from that source.
  if (def && !def->FromFeature.empty())
    data->FromFeature = def->FromFeature;
  else if (def && !def->FromExperience.empty())
    data->FromExperience = def->FromExperience;
  else if (def)
    data->DefName = def->Name;
  if (_data) {  // else no class has kept anything
    data->LuaSave = _data->LuaSave;
    data->LuaClass = _data->LuaClass;
    data->LuaOfOthers = _data->LuaOfOthers.copy();
  }
  // Without a running script, the texts from the last save go out again unchanged. A running one
  // replaces its own text and class, while LuaOfOthers stays as copied.
  if (!helper || !helper->GetTable()) return data;
  data->LuaSave = helper->GetSaveData();
  data->LuaClass = helper->name;  // without a text it says that the class has begun
  return data;
}

void ModifierBase::LoadSaveData(SL_Modifier* data) {
  // Divided by nought by a mod's script: it gives next to nothing from now on, and still takes back the rest.
  if (std::isinf(Scale)) Scale = std::copysign(std::numeric_limits<float>::min(), Scale);
  _data = data;
  if (!data) return;
  ScriptPiles::putBack(this, data->Pile);
  using StandIn::keepingName;
  auto& mgr = *ModifierMgr::Instance;
  if (!data->FromFeature.empty())
    def =
        mgr.GetDefFromFeature(keepingName(data->FromFeature, NpcMgr::Instance->FeatureMgr->GetDef(data->FromFeature)));
  else if (!data->FromExperience.empty())
    def = mgr.GetDefFromExperience(
        keepingName(data->FromExperience, NpcMgr::Instance->ExperienceMgr->GetDef(data->FromExperience)));
  else if (def = mgr.GetDef(data->DefName); !def) {  // it waits without doing anything
    // The substitute carries the saved name, so the next save writes that name again. If there is
    // no name at all, the definition stays null and AfterLoad ends the effect.
    def = keepingName(data->DefName, static_cast<ModifierDef*>(defaultObject(ModifierDef::classInfo())));
    if (def->Name.empty()) def = nullptr;
  }
}

void ModifierBase::takeFormer(ModifierDef* former) {
  const bool isKnown = ModifierMgr::m_mapModifierDefs.ContainsKey(def->Name);
  def = isKnown ? Ref(ModifierMgr::Instance->GetDef(def->Name))
                : StandIn::withNames<ModifierDef>()[{Str(), former->Name}];
  // Only a definition that differs calls for a change. Before Mgr is known there is nothing to act
  // on, so former_ is kept for AfterLoad.
  if (def != former) former_ = former;
  if (former_ && Mgr) changeOver();
}

// Its definition does something else since the game was saved.
void ModifierBase::changeOver() {
  // Taken before anything changes, for the comparison at the end: if 120 years become 100, 20 are
  // taken off tempdata's MaxAge, while a gain changes nothing there.
  const float years = owner()->get_MaxAge();
  // The helpers read def, so the old definition is put in its place while its share is taken back,
  // and the second swap brings the new one in before its share is applied.
  std::swap(def, former_);
  changeSums(-Stack);
  changeFlags(-Stack);
  changeShape(-1);
  // Parts that both definitions ban are left alone: if the old one bans A and B and the new one B
  // and C, A is revived here and C cut below.
  for (auto& part : def->BanBodyParts)
    if (!former_->BanBodyParts.Contains(part)) Mgr->BodyData->RevivePart(part);
  lockAgain();
  std::swap(def, former_);
  changeSums(Stack);
  changeFlags(Stack);
  changeShape(1);
  if (Scale > 0) {
    teach(false);
    for (auto& part : def->BanBodyParts)
      if (!former_->BanBodyParts.Contains(part)) Mgr->BodyData->CutPart(part, false);
  }
  former_ = nullptr;
  // Years are kept for whoever would die without a mod (keepYears): not if it is there, and gives fewer.
  if (Mgr->tempdata && !def->FromMod.empty()) Mgr->tempdata->MaxAge -= std::max(years - owner()->get_MaxAge(), 0.f);
}

void ModifierBase::AfterLoad(NpcPropertyMgr* mgr) {
  Mgr = mgr;
  // LoadSaveData leaves no definition when the save names none.
  if (!def) return Kill();
  if (former_) changeOver();
  if (!owner()->RealClone && !isComingHome(owner()->ID)) beginClass();
  const bool hasBegun = _data && !(_data->LuaSave.empty() && _data->LuaClass.empty());  // older saves name no class
  const bool isTaken = _data && (!hasBegun || (helper && helper->GetTable()));
  // Once the script has its data, or there was none to take, the saved record is no longer needed.
  // Kept, it lets GetSaveData write the same texts out again.
  if (isTaken && _data->LuaOfOthers.empty()) _data = nullptr;  // else it waits for the mod that has the script
  OnAfterLoad();
  // Enter doesn't run for a loaded effect, so it has to be registered for meetings here.
  listen(true);
}

void ModifierBase::Refush(NpcPropertyMgr* mgr) {
  Mgr = mgr;
  // Makes Step show the effect again on the owner's view.
  ApplyView = false;
  beginClass();
}

Str ModifierBase::GetName() const { return Name.empty() && def ? TFMgr::Get(def->DisplayName) : Name; }

}  // namespace Tolvaran

#include "story/modifiers/modifier_base.inc"
