#include "story/modifiers/modifier_base.h"

#include "assets/tf_mgr.h"
#include "core/script/given_names.h"
#include "core/state/puts_back.h"
#include "core/text/convert.h"
#include "core/text/string_util.h"
#include "defs/enums/gong_kind.h"
#include "defs/enums/npc_specail_flag.h"
#include "defs/stand_ins.h"
#include "game/define/game_define.h"
#include "game/enums/event.h"
#include "game/enums/fight_driver_event.h"
#include "game/event_mgr.h"
#include "game/game_ult.h"
#include "game/kinds_of_game.h"
#include "game/runtime_var.h"
#include "game/script_bearer.h"
#include "game/world.h"
#include "game/world_mgr.h"
#include "lua/script_class.h"
#include "map/areas/area_room.h"
#include "map/map.h"
#include "map/things_data.h"
#include "mods/mod_faults.h"
#include "npc/enums/npc_sex.h"
#include "npc/evolution/animal_thoughts.h"
#include "npc/mind/npc_mood_mgr.h"
#include "npc/mind/npc_relation.h"
#include "npc/npc.h"
#include "npc/npc_base_property.h"
#include "npc/npc_body_data.h"
#include "npc/npc_property_mgr.h"
#include "npc/npc_skill_data.h"
#include "npc/population/npc_experience_mgr.h"
#include "npc/population/npc_feature_mgr.h"
#include "npc/population/npc_mgr.h"
#include "npc/property_mgr.h"
#include "practice/body_practice.h"
#include "practice/gods/god_guard_def.h"
#include "practice/gods/god_practice.h"
#include "practice/npc_practice.h"
#include "practice/practice_mgr.h"
#include "story/modifiers/modifier_mgr.h"
#include "story/modifiers/shared_effects.h"
#include "things/thing_mgr.h"
#include "work/job_npc_engine.h"

namespace Tolvaran {

namespace {

const char* sign(float v) { return v >= 0 ? "+" : ""; }

int baldHair(NpcPropertyMgr* mgr) {
  if (mgr->Race != "Human") return 0;
  return mgr->Sex == g_emNpcSex::Female ? 6 : 8;
}

// How many kinds of hair there are to draw from.
int hairCount(NpcPropertyMgr* mgr) {
  if (mgr->Sex != g_emNpcSex::Male) return 6;
  return mgr->Race == "Human" ? 11 : 5;
}

// Null unless the modifier teaches something that this body can learn.
BodyPractice* temperedBody(const ModifierDef& def, Npc* npc) {
  if (!def.QuenchingMethods && !def.UnLockAttitude) return nullptr;
  return npc->get_GongKind() == g_emGongKind::Body ? npc->get_Practice()->BodyPracticeData.get() : nullptr;
}

bool isAround(Npc* npc) { return npc && npc->IsValid && !npc->get_IsDeath(); }

}  // namespace

void ModifierBase::addToDesc(bool makedesc, const Str& line) {
  if (makedesc) ModifierDesc = ModifierDesc.str() + line.str();
}

void ModifierBase::unlock(bool makedesc) {
  Npc* npc = owner();
  PracticeMgr& defs = *PracticeMgr::Instance;
  const auto tell = [&](const Str& line) { addToDesc(makedesc, line); };
  if (GodPractice* god = def->UnLockGodGuards || def->UnLockGodCityBuildings ? GodPractice::of(npc) : nullptr) {
    for (auto& kind : def->UnLockGodGuards)
      if (Str name = god->UnLockGodGuard(kind, false, {}, true); !name.empty())
        tell(TFMgr::Get("获得神国护法：[color=#{2}][{0}·{1}][/color]\n",
                        {defs.GetGodGuardDef(kind)->DisplayName, name, defs.GetGodGuardDef(kind)->color()}));
    for (auto& name : def->UnLockGodCityBuildings)
      if (god->UnLockBuilding(name))
        tell(TFMgr::Get("解锁神国建筑:[{0}]\n", {defs.GetGodCityBuildingDef(name)->DisplayName}));
  }
  Scale > 0 ? teach(makedesc) : lockAgain();
}

void ModifierBase::teach(bool makedesc) {
  Npc* npc = owner();
  PracticeMgr& defs = *PracticeMgr::Instance;
  const auto tell = [&](const Str& line) { addToDesc(makedesc, line); };
  for (auto& name : def->UnLockMagic)
    if (MagicDef* magic = defs.GetMagicDef(name); magic && npc->get_Practice()->AddMagic(name))
      tell(TFMgr::Get("解锁神通:[{0}]\n", {magic->DisplayName}));
  BodyPractice* body = temperedBody(*def, npc);
  if (!body) return;
  for (auto& name : def->QuenchingMethods)
    if (body->AddQuenchingMethod(name))
      tell(TFMgr::Get("解锁淬体之法:[{0}]\n", {defs.GetBodyQuenchingMethodDef(name)->DisplayName}));
  for (auto& name : def->UnLockAttitude)
    if (body->UnLockAttitude(name))
      tell(TFMgr::Get("解锁战斗姿态:[{0}]\n", {defs.GetBodyAttitudeDef(name)->DisplayName}));
}

// A god's guardians and buildings stay.
void ModifierBase::lockAgain() {
  Npc* npc = owner();
  for (auto& name : def->UnLockMagic) npc->get_Practice()->RemoveMagic(name);
  BodyPractice* body = temperedBody(*def, npc);
  if (!body) return;
  for (auto& name : def->QuenchingMethods) body->RemoveQuenchingMethod(name);
  for (auto& name : def->UnLockAttitude) body->RemoveAttitude(name);
}

void ModifierHelper::Init(const Str& name) {
  if (Ref table = makeScriptClass("_ModifierScript", "NewClass", name)) GLuaTable::Init(table);
}

void ModifierHelper::act(ModifierBase* m, const char* operation, std::initializer_list<Value> arguments) {
  const Meanwhile its(scriptBearer, m->bearer());
  tell(operation, arguments);
}

void ModifierHelper::LoadData(ModifierBase* m, Npc* npc, const Str& data) try {
  takeBack(data, {m, npc, data});
} catch (const std::exception& e) { KLog::Err("{0}", e.what()); }

Npc* ModifierBase::owner() const { return Mgr ? Mgr->me : nullptr; }

void ModifierBase::Init(ModifierDef* d) {
  def = d;
  IsVaild = true;
  Stack = 1;
  IsEnter = false;
  startScript();
  OnInit();
}

void ModifierBase::startScript() {
  if (!helper && def && !def->LuaClassName.empty())
    helper = ModifierMgr::Instance->GetModifierScript(def->LuaClassName);
}

void ModifierBase::changeFlags(int times) {
  for (auto flag : def->SpecialFlags) owner()->AddSpecialFlag(flag, Scale > 0 ? times : -times);
  changeWorld(times);
}

void ModifierBase::changeWorld(int times) {
  changeWorldFlags(times);
  changeMapProperties(times);
}

void ModifierBase::changeWorldFlags(int times) {
  for (auto flag : def->WorldFlags) World::Instance->AddFlag(flag, Scale > 0 ? times : -times);
}

void ModifierBase::changeMapProperties(int times) {
  for (auto& p : def->MapProperties) owner()->get_map()->AddMapProperty(p->Name, Scale * p->Value * float(times));
}

void ModifierBase::shareWithMap(int sign) {
  if (!def) return;
  changeMapProperties(sign * Stack);
  Map& map = *World::Instance->map;
  const auto& shared = lisGloble ? lisGloble : def->GlobleModifiers;
  for (auto& name : shared) sign > 0 ? (void)++map.GlobleModofier[name] : map.RemoveGlobleModifier(name);
  if (sign > 0 && !shared.empty())
    for (auto& npc : map.Things->GetPlayerActiveNpcs().copy()) map.ApplyGlobleModifier(npc);
}

bool ModifierBase::isShared() const {
  return def && !(def->MapProperties.empty() && def->GlobleModifiers.empty() && def->WorldFlags.empty());
}

void ModifierBase::takeFromWorld() {
  if (std::exchange(isSilent_, true)) return;
  takeFromMap();
  if (def && !onSpecialMap()) changeWorldFlags(-Stack);  // those of a journey are the sect's, where he still has it
}

void ModifierBase::backInWorld() {
  if (!std::exchange(isSilent_, false)) return;
  giveToMap();
  if (def && !onSpecialMap()) changeWorldFlags(Stack);
}

Str ModifierBase::bearer() const { return formatText("{0} {1}", owner()->ID, def->Name); }

void ModifierBase::endScript() {
  if (!def || !Mgr) return;  // of a damaged save
  if (helper) {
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
  AddTimes.Add(World::now());
  listen(true);
  ModifierDesc = nullptr;
  if (positive) {
    changeShape(1);
    if (def->NoFog >= 1) liftFog(npc);
    changeHair();
  }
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
          if (!EnterNpcList.Contains(him->ID)) EnterNpcList.Add(him->ID);
          like(him);
        }
  }
  changeFlags(1);
  unlock(makedesc);
  if (helper) helper->Enter(this, npc);
  OnEnter();
  IsEnter = true;
  EventMgr::Instance->EventTrigger(g_emEvent::ModifierEvent, npc, {def->Name, false});
  if (def->MaxStack < 1) listen(false);
  EventMgr::Instance->FightDriverEventTrigger(g_emFightDriverEvent::ModifierAdd, npc, 0, 0, def->Name, {}, nullptr, 0);
}

// One that came round to itself would change the person again and again until the stack is full, and for good.
void ModifierBase::bringOthers() {
  static std::vector<const ModifierBase*> bringing;
  bringing.push_back(this);
  const AtEnd end([] { bringing.pop_back(); });
  lisModifier = List<int>::make();
  for (auto& name : def->Modifiers.copy()) {
    const auto bringsThis = [&](auto* other) { return other->Mgr == Mgr && other->def->Name == name; };
    if (std::ranges::any_of(bringing, bringsThis)) {
      ModFaults::tellOf(def->FromMod, formatText("{0} brings {1}, which brings it: left out", def->Name, name),
                        "Modifiers", def->Name);
      def->Modifiers.Remove(name);
    } else if (Ref more = Mgr->AddModifier(name, Scale, false, 1, false, Version)) {
      more->IsAdditional = true;
      lisModifier.Add(more->ID);
    }
  }
}

// Size and clothes
void ModifierBase::changeShape(int sign, bool clothes) {
  if (Scale <= 0) return;
  Npc* npc = owner();
  npc->ScaleAdd += float(sign) * def->ModScale;
  if (!clothes || def->NpcModPath.empty() || Mgr->Race != "Human") return;
  sign > 0 ? npc->AddNpcModPath(def->NpcModPath) : npc->RemoveNpcModPath(def->NpcModPath);
}

void ModifierBase::changeHair() {
  Npc* npc = owner();
  const int bald = baldHair(Mgr);
  if (def->Hair == 0 || (def->Hair == 1) != (npc->HairID == bald)) return;
  OldHair = npc->HairID;
  npc->HairID = def->Hair == 1 ? World::RandomRange(1, hairCount(Mgr)) : bald;
  if (npc->view) npc->view->UpdateModel();
}

void ModifierBase::changeBaseFive(int times) {
  int kind = 0;
  if (def->BaseFive.empty()) return;
  for (auto text : splitText(def->BaseFive, ",")) {
    const float v = toValue<float>(text) * (Scale * float(times));
    auto t = g_emNpcBasePropertyType(kind++);
    if (Version == FIVE_ADDBASE_V)
      Mgr->BaseData->AddBaseAddion(t, v);
    else
      Mgr->BaseData->AddAddion(t, v, 0, Version == 0);
  }
}

void ModifierBase::changeProperties(int times) {
  const float factor = Scale * float(times);
  for (auto& p : def->Properties)
    Mgr->ModifierProperty(p->Name, factor * p->AddV, factor * p->AddP, factor * p->BAddV, factor * p->BAddP);
}

void ModifierBase::enterSkills(bool makedesc) {
  auto tell = [&](const char* form, float v, ModifierSkillData* skill) {
    if (!makedesc) return;
    Str name = GameDefine::GetSkillName(skill->Name, owner()->get_IsDisciple(), owner()->get_GongKind());
    ModifierDesc = ModifierDesc.str() + formatText(TFMgr::Get(form), sign(v), v, name);
  };
  auto& skills = *Mgr->SkillData;
  for (auto& skill : def->Skills) {
    if (skill->Level != 0) {
      int levels = levelsOf(skill->Level, 1);
      skills.AddSkillLevelAddion(skill->Name, levels);
      tell("{0}{1:F0}  {2}等级\n", levels, skill);
    }
    if (skill->Exp != 0) {
      skills.AddSkillExp(skill->Name, skill->Exp);
      tell("{0}{1}  {2}经验\n", skill->Exp, skill);
    }
    if (skill->LevelOver != 0) {
      int levels = levelsOf(skill->LevelOver, 1);
      skills.AddSkillLevelOverAddion(skill->Name, levels);
      tell("{0}{1:F0}  {2}等级(提高上限)\n", levels, skill);
    }
  }
}

// Levels are whole, and a stack may give half a one: what all of them give together is rounded, so that nothing stays.
int ModifierBase::levelsOf(float each, int stacks) const { return GameUlt::Float2Int(Scale * each * float(stacks)); }

void ModifierBase::changeSkills(int before, int now) {
  const auto levels = [&](float each) { return levelsOf(each, now) - levelsOf(each, before); };
  for (auto& skill : def->Skills) {
    Mgr->SkillData->AddSkillLevelAddion(skill->Name, levels(skill->Level));
    if (skill->LevelOver != 0) Mgr->SkillData->AddSkillLevelOverAddion(skill->Name, levels(skill->LevelOver));
  }
}

// What the person's own sums hold of it
void ModifierBase::changeSums(int times) {
  changeBaseFive(times);
  changeProperties(times);
  changeSkills(0, times);
  if (Scale > 0)
    for (auto job : def->BanJobs) Mgr->BanJob(job, times > 0);
}

// Its definition does something else since the game was saved.
void ModifierBase::changeOver() {
  std::swap(def, former_);
  changeSums(-Stack);
  changeFlags(-Stack);
  changeShape(-1);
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
}

void ModifierBase::takeFormer(ModifierDef* former) {
  const bool isKnown = ModifierMgr::m_mapModifierDefs.ContainsKey(def->Name);
  def =
      isKnown ? Ref(ModifierMgr::Instance->GetDef(def->Name)) : StandIn::withNames<ModifierDef>[{Str(), former->Name}];
  if (def != former) former_ = former;
  if (former_ && Mgr) changeOver();
}

// Below 0: the latest heal.
void ModifierBase::addWounds(int count) {
  if (!def->Damages) return;
  if (!lisDamages) lisDamages = List<int>::make();
  for (; count > 0; --count)
    for (auto& d : def->Damages)
      if (auto wound = Mgr->BodyData->AddDamage(d->Part, d->Damage, Scale * d->Value, false)) lisDamages.Add(wound->ID);
  for (; count < 0 && !lisDamages.empty(); ++count) {
    Mgr->BodyData->RemoveDamage(lisDamages.last());
    lisDamages.RemoveAt(lisDamages.Count() - 1);
  }
}

// Below 0: the oldest pass.
void ModifierBase::addMoods(int count) {
  if (!def->Moods) return;
  if (!lisMoods) lisMoods = List<int>::make();
  for (int i = 0; i < count; ++i)
    for (auto& name : def->Moods)
      if (auto mood = owner()->AddMood(name, "")) lisMoods.Add(mood->ID);
  for (; count < 0 && !lisMoods.empty(); ++count) {
    Mgr->MoodData->RemoveMood(lisMoods[0]);
    lisMoods.RemoveAt(0);
  }
}

void ModifierBase::UpdateStack(int n) {
  if (n == 0) return;
  const int old = std::max(Stack, 0);  // a save or a script may say anything
  Stack = std::max(0, old + std::min(n, def->MaxStack - old));
  changeStacks(Stack - old);
  OnStackChange(old);
  for (int i = old; i < Stack; ++i) AddTimes.Add(World::now());
}

void ModifierBase::changeStacks(int change) {
  changeBaseFive(change);
  changeProperties(change);
  addWounds(change);
  changeSkills(Stack - change, Stack);
  addMoods(change);
  changeFlags(change);
  if (helper) helper->UpdateStack(this, owner(), change);
}

void ModifierBase::UpdateTime() {
  if (!AddTimes.empty()) AddTimes[AddTimes.Count() - 1] = World::now();
  for (int mood : lisMoods) Mgr->MoodData->UpdateMood(mood);
}

void ModifierBase::moveTimes(double seconds) {
  for (float& added : AddTimes.items()) added += float(seconds);
}

float ModifierBase::GetDuration() const {
  if (Duration != 0 || !def) return Duration;
  return def->Duration != 0 ? def->Duration : GameDefine::GetValueFromSting(def->DurationProperty, owner());
}

Vec2 ModifierBase::GetCurDuration() const {
  float whole = GetDuration();
  if (whole <= 0 || AddTimes.empty()) return {0, -1};
  return {(World::now() - AddTimes[0]) / whole, whole};
}

bool ModifierBase::CheckNeedRemove() {
  if (def->AnimalBodyOnly != 1) return false;
  return !owner()->AnimalHumanFrom || !owner()->AnimalHumanFrom->get_ShowAnimal();
}

bool ModifierBase::lockBroken() const {
  if (LockThingID >= 1) {
    Thing* thing = ThingMgr::Instance->FindThingByID(LockThingID);
    if (!thing || thing->get_IsDeath()) return true;
  }
  Npc* npc = owner();
  if (LockJobID != 0) {
    JobBase* job = npc->JobEngine ? npc->JobEngine->get_CurJob() : nullptr;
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
  if (Stack == 0 || !def || CheckNeedRemove()) return Kill();
  float duration = GetDuration();
  bool over = duration > 0 && !AddTimes.empty() && World::now() - AddTimes[0] >= duration;
  if (over || lockBroken()) {
    Stack == 1 ? Kill() : UpdateStack(-1);
    if (!AddTimes.empty()) AddTimes.RemoveAt(0);
  }
  if (!ApplyView && owner()->get_ViewRealdy()) showView();
}

void ModifierBase::Leave(NpcPropertyMgr* fmgr, bool effect) {
  if (!def) return;
  // What follows happens to that one alone.
  std::optional<Meanwhile<Ref<NpcPropertyMgr>>> there(std::in_place, Mgr, fmgr ? fmgr : Mgr.get());
  NpcPropertyMgr* mgr = Mgr;
  Npc* npc = mgr->me;
  changeShape(-1, /*clothes=*/!effect);
  if (OldHair > 0) {
    npc->HairID = OldHair;
    if (npc->view) npc->view->UpdateModel();
  }
  changeSums(-Stack);
  for (auto& part : def->BanBodyParts) mgr->BodyData->RevivePart(part);
  for (int id : lisModifier)
    if (!effect)
      mgr->RemoveModifier(id);
    else if (Ref more = ModifierMgr::Instance->FindByID(id))
      more->Leave(fmgr, true);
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
  if (!IsEnter || thing != owner() || objs.empty()) return;
  Npc* him = as<Npc>(objs[0].toObject());
  if (him != thing && isAround(him) && him->get_IsSmartRace() && !EnterNpcList.Contains(him->ID)) like(him);
}

void ModifierBase::like(Npc* him) {
  auto note = [&](List<Ref<LableData>>& labels, Npc* from, Npc* to, const Str& favour) {
    if (!from->get_RelationData() || !from->get_RelationData()->AddFavour(to, favour)) return;
    if (!labels) labels = List<Ref<LableData>>::make();
    Ref label = new LableData;
    label->Name = favour;
    label->OwnerID = him->ID;
    labels.Add(label);
  };
  for (auto& favour : def->GiveFavours) note(lisGiveLables, him, owner(), favour);
  for (auto& favour : def->GetFavours) note(lisGetLables, owner(), him, favour);
}

void ModifierBase::unlike() {
  auto find = [](LableData* label) { return Npc::byId(label->OwnerID); };
  for (auto& label : lisGiveLables)
    if (Npc* him = find(label); him && him->get_RelationData())
      him->get_RelationData()->RemoveFavour(owner(), label->Name);
  for (auto& label : lisGetLables)
    if (Npc* him = find(label)) Mgr->RelationData->RemoveFavour(him, label->Name);
}

// --- Looks ---
static Str boneOf(const EffectBind& effect) { return effect.Bip.empty() ? Str("Root") : effect.Bip; }

static Value valueOf(const MaterialData& material) {
  return material.Color.empty() ? Value(material.Value) : Value(GameUlt::HtmlString2Color(material.Color));
}

void ModifierBase::showView() {
  ApplyView = true;
  NpcPicture* view = owner()->view;
  for (auto& m : def->MaterialDatas) view->ChangeMaterial(m->Name, valueOf(*m));
  for (auto& effect : def->EffectBind) view->BindMod(effect->Path, boneOf(*effect));
}

void ModifierBase::clearView() {
  if (!ApplyView || !def || !owner() || !owner()->get_ViewRealdy()) return;
  NpcPicture* view = owner()->view;
  for (auto& m : def->MaterialDatas) view->RestoreMaterial(m->Name, valueOf(*m));
  for (auto& effect : def->EffectBind) view->RemoveBindObj(effect->Path, boneOf(*effect));
}

// --- Saved ---
Ref<SL_Modifier> ModifierBase::GetSaveData() {
  Ref data = new SL_Modifier;
  if (owner()) data->OwnerID = owner()->ID;
  if (def && !def->FromFeature.empty())
    data->FromFeature = def->FromFeature;
  else if (def && !def->FromExperience.empty())
    data->FromExperience = def->FromExperience;
  else if (def)
    data->DefName = def->Name;
  if (helper)
    data->LuaSave = helper->GetSaveData();
  else if (_data)
    data->LuaSave = _data->LuaSave;
  return data;
}

void ModifierBase::LoadSaveData(SL_Modifier* data) {
  // Divided by nought by a mod's script: it gives next to nothing from now on, and still takes back the rest.
  if (std::isinf(Scale)) Scale = std::copysign(std::numeric_limits<float>::min(), Scale);
  _data = data;
  if (!data) return;
  using StandIn::keepingName;
  auto& mgr = *ModifierMgr::Instance;
  if (!data->FromFeature.empty())
    def =
        mgr.GetDefFromFeature(keepingName(data->FromFeature, NpcMgr::Instance->FeatureMgr->GetDef(data->FromFeature)));
  else if (!data->FromExperience.empty())
    def = mgr.GetDefFromExperience(
        keepingName(data->FromExperience, NpcMgr::Instance->ExperienceMgr->GetDef(data->FromExperience)));
  else if (def = mgr.GetDef(data->DefName); !def) {  // it waits without doing anything
    def = keepingName(data->DefName, static_cast<ModifierDef*>(defaultObject(ModifierDef::classInfo())));
    if (def->Name.empty()) def = nullptr;
  }
}

void ModifierBase::AfterLoad(NpcPropertyMgr* mgr) {
  Mgr = mgr;
  if (!def) return Kill();
  if (former_) changeOver();
  bool scripted = helper;
  if (!owner()->RealClone) startScript();
  if (helper && !scripted && _data && !_data->LuaSave.empty()) helper->LoadData(this, owner(), _data->LuaSave);
  if (helper || !_data || _data->LuaSave.empty()) _data = nullptr;  // else it waits for the mod that has the script
  OnAfterLoad();
  listen(true);
}

void ModifierBase::Refush(NpcPropertyMgr* mgr) {
  Mgr = mgr;
  ApplyView = false;
  startScript();
}

Str ModifierBase::GetName() const { return Name.empty() && def ? TFMgr::Get(def->DisplayName) : Name; }

}  // namespace Tolvaran

#include "story/modifiers/modifier_base.inc"
